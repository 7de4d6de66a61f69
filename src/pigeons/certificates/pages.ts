/**
 * Types the extras and events of the pages that scan certificates and check rings.
 */
declare module '@/core/windows' {
  // `Record<never, never>` stands for a page that takes no extras.
  interface PageExtras {
    pigeon_barcode_register_main: Record<never, never>
    pigeon_barcode_register_sub: Record<never, never>
    pigeon_barcode_register_history: Record<never, never>
    tools_barcode_verify: Record<never, never>
    tools_barcode_verify_sub: Record<never, never>
    tools_barcode_verify_history: Record<never, never>
    tools_barcode_verify_tip: { FootringNumber: string; VerifyViewId: string }
    tools_footring_verify_main: Record<never, never>
    tools_footring_image_verify_main: { ImageUrl?: string }
  }
  // An event typed `void` carries no detail; the other two must bring their text.
  interface PageEvents {
    ScanImageSucceed: { Result: string }
    ShowBarcodeVerifyTip: { FootringNumber: string }
    CloseBarcodeVerifyTip: void
  }
}
