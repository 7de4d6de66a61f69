/*
 * Declares, for the type checker only, which extras the shell's pages are opened with and what its
 * events carry. The entries merge with those that other features add to the same two interfaces,
 * so a page name repeated elsewhere must have the same type.
 */
import type { DecorationItem, JumpTarget } from '@/navigation/jump'
import type { FromData } from '@/core/from_data'

/**
 * It has no known keys, so reading an extra of such a page does not compile.
 */
type NoExtras = Record<never, never>

declare module '@/core/windows' {
  interface PageExtras {
    index: NoExtras
    vexa_index: NoExtras
    vexa_home: NoExtras
    vexa_my_center_main: NoExtras
    system_set_main: NoExtras
    about_list: NoExtras
    about_more_info: NoExtras
    'about/service_agreement_list': NoExtras
    read_agreement: NoExtras
    read_agreement_sub: NoExtras
    my_tools: NoExtras
    about_regulations_list_main: NoExtras
    advertising: NoExtras
    guide: NoExtras
    android_version_mask: NoExtras
    runtime_full_ad_view: { AdData: DecorationItem[] }
    runtime_popup_ad_view: { AdData: DecorationItem[] }
    privacy_policy_main: { ServerVer: string; FromData: FromData | null }
    android_version: { LocalVersion: string; ServerVersion: string; UpdateContent: string; UpdateUrl: string }
    vexa_update: {
      HotFullDownloadUrl: string
      HotBaseUrl: string
      HotVersion: string
      /**
       * The one member here that may be absent; a reader needs a path for undefined.
       */
      HotCDNVersion?: string
      HotPackageDigest: string
    }
  }
  interface PageEvents {
    /**
     * Events typed void carry no payload.
     */
    ConfirmPrivacyPolicy: void
    VexaIndexLoagComplete: void
    MainPagesOnTop: void
    VexaIndexLoginSucceed: void
    UpdateIndexViewTipState: void
    ShowVersionUpdateView: void
    /**
     * The total may come as text, so convert it before adding or comparing: '9' + 1 is '91'.
     */
    RefreshFollowUnreadTotal: { unreadTotal: number | string }
    SendShare: Record<string, string>
    /**
     * Listeners must handle null, a notification without a target.
     */
    NotificationOpened: JumpTarget | null
    AutomaticLoginEnded: void
    AdvertTapped: DecorationItem
    ChangeTabbarSubView: { TabIndex: number }
    ShowTabbarHomeView: void
    ShowTabbarMatchView: void
    ShowVexaFollowView: void
    ShowMyCenterView: void
    RefreshWalletBalance: void
  }
}
