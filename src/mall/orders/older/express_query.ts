import { md5 } from '@noble/hashes/legacy.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'

const TRIAL_PARCEL = { OrderCode: '', ShipperCode: 'YT0', LogisticCode: '1234561', IsHandleInfo: '0' }

/** The signed form that asks the tracking service for its trial parcel. The key itself never leaves the phone. */
export function expressQuery(merchantId: string, apiKey: string) {
  const query = JSON.stringify(TRIAL_PARCEL)
  return new URLSearchParams({
    EBusinessID: merchantId,
    DataType: '2',
    RequestType: '8001',
    RequestData: encodeURIComponent(query),
    DataSign: btoa(bytesToHex(md5(utf8ToBytes(query + apiKey)))),
  })
}
