/**
 * Types the windows about one pigeon owner; whoever opens one must pass the owner's AccountId.
 */
type OfOwner = { AccountId: string }

declare module '@/core/windows' {
  interface PageExtras {
    pigeon_user_details: OfOwner
    pigeon_user_base_info: OfOwner
    pigeon_user_match_main: OfOwner
    pigeon_user_match_sub: OfOwner
    pigeon_user_pigeon_main: OfOwner
    pigeon_user_pigeon_sub: OfOwner
  }
}
