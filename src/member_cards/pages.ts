/*
 * Holds types only: it merges the parameters of the member card pages, and one event, into the
 * interfaces of '@/core/windows'. The imports make this a module, which is what lets `declare
 * module` extend the existing declarations instead of declaring a new module.
 */
import type { FromData } from '@/core/from_data'
import type { MemberApplication, OriginImg, SubmitAnswer } from './application/application'
import type { ActivateData, MemberCard } from './cards/member_card'
import type { VerifyAnswer } from './verification/member_record'

interface Return {
  FromData?: FromData | null
}
/**
 * The base for pages that deal with one card. Pages that can open without a card take it as
 * `Partial`, and those that cannot do without a result make `ResultData` required by intersection.
 */
interface OfCard extends Return {
  CardSerialId: string | number
  EnrollType?: string | number
  Change?: boolean
  ResultData?: SubmitAnswer
}

declare module '@/core/windows' {
  interface PageExtras {
    'member_card/member_login_main': Return
    'member_card/member_login_sub': Return
    'member_card/member_list_main': Return
    'member_card/member_binding_tel': Return
    'member_card/my_member_card': OfCard
    'member_card/member_info_edit_main': Partial<OfCard>
    'member_card/member_info_edit_sub': Return
    'member_card/member_info_confirm_main': Partial<OfCard> & {
      BodyData: MemberApplication
      CardsBefore: MemberCard[]
      AssocNameData?: Record<string, string>
      OriginImg?: OriginImg
    }
    'member_card/member_info_submit_result': OfCard & { ResultData: SubmitAnswer }
    'member_card/member_info_submit_result_2': OfCard
    'member_card/card_activate_index': OfCard
    'member_card/card_activate_nfc': OfCard
    'member_card/card_activate_qrcode': OfCard
    'member_card/card_activate_success': OfCard & { ActivateData: ActivateData }
    'member_card/card_verify_index': Return
    'member_card/card_verify_nfc': Return
    'member_card/card_verify_qrcode': Return
    'member_card/member_card_detail_info': { DetailData: VerifyAnswer }
  }
  // `void` means that the event carries no data.
  interface PageEvents {
    RefreshMemberCardList: void
  }
}
