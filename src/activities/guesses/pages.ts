declare module '@/core/windows' {
  interface PageExtras {
    guess_activity_list_main: Record<never, never>
    guess_activity_list_sub: Record<never, never>
    guess_activity_my_main: Record<never, never>
    guess_activity_my_sub: Record<never, never>
    guess_activity_rule_main: Record<never, never>
    guess_activity_detail_main: { unique_key: string }
    guess_activity_detail_sub: Record<never, never>
    guess_submit_succeed: Record<never, never>
    guess_submit_confirm: { ConfirmTipText?: string }
  }
  interface PageEvents {
    ShowGuessListView: void
    CancelSubmit: void
    ConfirmSubmit: void
  }
}
