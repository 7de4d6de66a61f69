export {}

declare module '@/core/windows' {
  interface PageEvents {
    /** From the results at their search frame; the keyword goes into its field. */
    CloseSoftKeyboard: { SearchKey?: string } | undefined
  }
}
