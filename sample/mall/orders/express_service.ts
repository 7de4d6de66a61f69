/** Plays the outside service that tracks parcels. */
import { createHash } from 'node:crypto'
import type { Feature } from '../../feature'

const account = { EXPRESS_BUSINESS_ID: 'sample1001', EXPRESS_API_KEY: '00000000-5a3e-4c1d-8b7f-000000002026' }

/**
 * The app gets its settings from the same `account` that the answer is checked against, so both
 * sides agree on the key.
 */
export default {
  settings: ({ app }) => ({ ...account, EXPRESS_GATEWAY_URL: `${app}/express/query` }),
  raw: {
    'express/query': ({ form }) => {
      const query = decodeURIComponent(form.RequestData)
      // The digest is taken as hex text, and `btoa` encodes that text, not the raw bytes. The
      // query must be decoded first, because the signature covers its plain form.
      const digest = createHash('md5')
        .update(query + account.EXPRESS_API_KEY)
        .digest('hex')
      const Success = form.EBusinessID === account.EXPRESS_BUSINESS_ID && form.DataSign === btoa(digest)
      const answer = Success
        ? { ...JSON.parse(query), Traces: [{ AcceptStation: '快件已揽收' }] }
        : { Reason: '签名错误' }
      return { type: 'application/json', body: JSON.stringify({ Success, ...answer }) }
    },
  },
} satisfies Feature
