/*
 * Merges the pages for buying and sending group messages into the window types, with the events
 * between them. A choice of members travels as an SmsChoice, whose places are those of the member
 * list.
 */
import type { FromData } from '@/core/from_data'
import type { SmsChoice } from './group_sms'

type NoExtras = Record<never, never>

declare module '@/core/windows' {
  interface PageExtras {
    messaging_list_main: NoExtras
    messaging_list_sub: NoExtras
    messaging_number_buy: NoExtras
    /**
     * Here the association's word is vexa, not the association of UnitKind.
     */
    messaging_number_payment: { Cate: 'vexa' | 'gp'; BuyId: number | string; FromData?: FromData }
    messaging_send_main: { MesSign: string; MessagingCount: number }
    messaging_send_sub: NoExtras
    messaging_select_member_main: { MemberType: number; MessagingCount: number }
    messaging_select_member_sub: { MessagingCount: number }
    messaging_select_member_sublist: { MemberType: number }
    messaging_result: { MesID: string }
  }
  interface PageEvents {
    ShowMessagingBut: void
    OpenSendMessagingView: void
    RefreshMessagingList: void
    RefreshMessagingNumber: void
    ClickSendBut: void
    /**
     * Members may hold null at places not chosen, so its length is no count of recipients.
     */
    SelectMemberFinish: { Members: SmsChoice }
    SelectMemberOkButton: void
    ShowYearSelectPicker: void
    ChangeAllCheckboxState: { Check: boolean }
    MemberDataReqComplete: { ShowAllCheck: boolean; Year: string }
    CloseMask: void
    RefreshSelectMemData: { SelectAll: boolean; SelectMemCount: number; SelectMemData: SmsChoice }
  }
}
