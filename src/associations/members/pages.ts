/**
 * Declares the extras and events of the member and application pages. The two detail pages must be
 * given an account id, and the refresh events carry one too, so a listener can tell whose row is
 * concerned.
 */
type NoExtras = Record<never, never>

declare module '@/core/windows' {
  interface PageExtras {
    assoc_manager_member_list_main: NoExtras
    assoc_manager_member_list_sub: NoExtras
    assoc_mgr_mem_search_main: NoExtras
    assoc_mgr_mem_search_sub: NoExtras
    assoc_manager_member_details: { AccountId: string }
    assoc_mgr_apply_mem_list_main: NoExtras
    assoc_mgr_apply_mem_list: NoExtras
    assoc_mgr_apply_mem_details: { AccountId: string }
  }
  interface PageEvents {
    RefreshAssocManagerMemList: { AccountId: string }
    AssocMgrSearchMember: { Keyword: string }
    RefreshAssocMemApprovalList: { AccountId: string }
  }
}
