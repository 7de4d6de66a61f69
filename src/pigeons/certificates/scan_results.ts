import type { Failure } from '@/core/server'
import { plusStorageGetNewest, plusStorageSetItem } from '@/core/storage'

export type HistoryKey = 'PigeonBarcodeHistory' | 'ToolsBarcodeHistory'

/** The "First" look is that of the newest result. */
export interface BarcodeScanResult {
  Succeed: boolean
  FirstIcon: string
  ResultIcon: string
  FirstColor: string
  ResultColor: string
  Text: string
}

export function scanResult(Succeed: boolean, Text: string): BarcodeScanResult {
  const icon = `../images/icon_barcode_${Succeed ? 'succeed' : 'fail'}`
  return {
    Succeed,
    FirstIcon: `${icon}_first.png`,
    ResultIcon: `${icon}.png`,
    FirstColor: Succeed ? '#28b5ff' : '#ff0000',
    ResultColor: Succeed ? '#0080c2' : '#e04040',
    Text,
  }
}

/** The oldest first. */
export function readHistory(key: HistoryKey): BarcodeScanResult[] {
  try {
    const stored = JSON.parse(plusStorageGetNewest(key) ?? '[]')
    return Array.isArray(stored) ? stored : []
  } catch {
    return []
  }
}

export const onSaveResult = (key: HistoryKey, result: BarcodeScanResult) =>
  plusStorageSetItem(key, JSON.stringify([...readHistory(key).slice(-100), result]))

/** What a certificate's code holds after its first "?", which only the server can read. */
export function encryptedPart(text: string, unquote = false): string | undefined {
  if (text.indexOf('?') < 1) return
  const plain = unquote ? text.replace(/"([^"]*)"/g, '$1') : text
  return plain.slice(plain.indexOf('?') + 1)
}

/** Any other failure says nothing about whether a ring is genuine. */
export const isAboutRing = ({ code = 0 }: Pick<Failure, 'code'>) => code >= 500 && code <= 521
