import type { PedigreeExtras, PigeonDetail } from './pigeon_detail'

type Text = string | null

declare module '@/core/windows' {
  interface PageExtras {
    /** Without `SelfPigeon` it shows what others see of the pigeon. */
    look_pigeon_info: { FootRing: string; SelfPigeon?: boolean }
    look_pigeon_info_sub: Record<never, never>
    other_pigeon_details: { FootRing: string; SelfPigeon?: false }
    other_pigeon_details_sub: Record<never, never>
    other_pigeon_bloodline_book: { data: PigeonDetail }
    edit_pigeon_info: {
      /** Absent for a pigeon whose ring has just been registered. */
      ChangeInfo?: boolean
      FootRing: string
      Name?: Text
      Gender?: number
      Feather?: number
      FeatherOther?: Text
      Eye?: number
      State?: number
      Bloodline?: Text
      BodyIcon?: Text
      EyeIcon?: Text
      WingIcon?: Text
    }
    edit_pigeon_info_sub: PageExtras['edit_pigeon_info']
    pigeon_bloodline_book_main: PedigreeExtras & { FootRing: string }
    pigeon_bloodline_book_sub: Record<never, never>
  }
  interface PageEvents {
    /** From the content to the page around it; without data while what that page holds is out of date. */
    UpdateLookPigeonInfo: { JsonData?: PigeonDetail }
    ShowPigeonRingAppealView: void
    HidePigeonRingAppealView: void
    UpdatePigeonDetailInfo: void
    UpdatePigeonStatus: { Footring: string; Status?: number; Appealing?: number }
    ResetOpenOtherPigeonDetailsView: { PigeonFootring: string }
  }
}
