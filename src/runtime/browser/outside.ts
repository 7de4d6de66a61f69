import type {
  CardChallenge,
  MapPoint,
  NfcTag,
  PaymentAnswer,
  PaymentService,
  ScanSheet,
  Push,
} from '../types'

/** What lies outside a browser's reach. Every handler can be left out; a rejection's message is shown to the user. */
export interface Outside {
  nfc?: {
    isOn(): boolean
    /** Gives the function that ends the listening. */
    listen(technologies: string[], discovered: (tag: NfcTag) => void): () => void
    readCard(sheet: ScanSheet): Promise<string>
    /** The card's answer to the server's challenge: token, helper and code. */
    authenticate(challenge: CardChallenge, sheet: ScanSheet): Promise<[string, string, string]>
    write(data: string, sheet: ScanSheet): Promise<string>
    readData(): Promise<string>
    stop(): void
  }
  payment?: PaymentService & {
    openApp(address: string): Promise<void>
    /** A bank's app; rejects with a `PaymentAnswer` when nothing was paid. */
    pay(order: object): Promise<PaymentAnswer>
    /** The payment mini program, which tells nobody how it ended. */
    openMiniProgram(path: string): void
  }
  camera?: {
    /** Nothing leaves it to the browser's own camera. */
    open(): Promise<MediaStream> | undefined
    /** The sound of a code that has been read. */
    beep(): void
  }
  push?: Push
  /** The satellites' fix, in GPS coordinates. Where it gives none, the browser is asked. */
  satellites?(): Promise<MapPoint | undefined>
  permission?: {
    /** "granted", "denied", "permanentdenied" or "undetermined". */
    check(permissions: string[]): string
    openSettings(permissions: string[]): Promise<string>
  }
}
