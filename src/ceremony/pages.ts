/*
 * Tells the type checker which extras each ceremony page takes and what each ceremony event
 * carries. Both lists are added to the interfaces of `@/core/windows` by module augmentation, so a
 * path or event name has to be entered here to be known there. Paths that follow a pattern come in
 * through `Families`; the others are listed singly. All imports are types, so nothing of this
 * exists at run time.
 */
import type { Figure } from '@/core/format'
import type { FromData } from '@/core/from_data'
import type { AwardRanking, AwardRecProduct } from './awards/records'
import type { CastVote } from './awards/vote'
import type { RecommendExtras, RecommendFormPage, RecommendPage } from './recommend/recommend_pages'
import type { AwardSignupRecord, SignupTerms } from './signup/signup'

/**
 * Comes down to `{}`: a page with this type asks for no member.
 */
type NoExtras = Record<never, never>
type Key = { unique_key: string }
type Return = { FromData?: FromData | null }
type FinalTable = { PrizeKey: string; ChosenType: number; Year?: Figure; Title?: string }
type Winner = Key & { AwardType: string }
type Submitted = Return & { ActivityName?: string; SubmitSuccessText?: string }
/**
 * Expands to six paths. A name added to the inner union gets both its `_main` and its `_sub` entry
 * in `Families`.
 */
type Candidate =
  `ban_jiang/candidate_${'auctioneer' | 'company' | 'goods' | 'house' | 'innovate' | 'match'}_detail`

/**
 * The `_main` pages need the key of what they show; the matching `_sub` pages and the recommend
 * forms ask for no extras.
 */
type Families = Record<`${Candidate}_main`, Return & Key> &
  Record<RecommendPage, RecommendExtras> &
  Record<`${Candidate}_sub` | RecommendFormPage, NoExtras>

/**
 * This extends the module only because the file has imports of its own. Without any top-level
 * import or export, the block would declare the module anew.
 */
declare module '@/core/windows' {
  interface PageExtras extends Families {
    'ban_jiang/award_ceremony_index_main': Key
    'ban_jiang/award_ceremony_index_sub': Key
    'ban_jiang/award_ceremon_vote_tips': { prize_key?: string; title?: string }
    'ban_jiang/award_ceremon_vote_succeed': NoExtras

    'ban_jiang/award_ceremony_prize_detail_main': Return & Key
    'ban_jiang/award_ceremony_prize_detail_one': { PrizeKey: string }
    'ban_jiang/award_ceremony_prize_detail_two': { PrizeKey: string }
    'ban_jiang/award_ceremony_prize_detail_three': { PrizeKey: string }
    'ban_jiang/award_ceremony_prize_result_main': FinalTable
    'ban_jiang/award_ceremony_prize_result_sub': NoExtras
    'ban_jiang/award_ceremon_goods_result_main': FinalTable
    'ban_jiang/award_ceremon_goods_result_sub': NoExtras
    'ban_jiang/ceremony_result_auctioneer_main': NoExtras
    'ban_jiang/ceremony_result_auctioneer_sub': NoExtras

    'ban_jiang/award_ceremon_rewarded_intro': Winner
    'ban_jiang/award_ceremon_rewarded_intro2018': Winner
    'ban_jiang/award_ceremon_rewarded_intro2019': Winner

    'ban_jiang/ceremony_signup_index_main': { SignupUniqueKey: string }
    'ban_jiang/ceremony_signup_index_sub': NoExtras
    'ban_jiang/ceremony_signup_info_main': Return & SignupTerms
    'ban_jiang/ceremony_signup_info_sub': NoExtras
    'ban_jiang/ceremony_signup_info_list': SignupTerms & {
      SignupActivityStatus: number
      /**
       * Limit and count may each be null or absent, so readers have to allow for both.
       */
      SignupLimitCount?: number | null
      SignupCurCount?: number | null
    }
    'ban_jiang/ceremony_signup_result_main': { AwardSingupInfo: AwardSignupRecord }
    'ban_jiang/ceremony_signup_result_sub': NoExtras

    'ban_jiang/activity_detail_main': Key
    'ban_jiang/activity_detail_sub': NoExtras
    'ban_jiang/activity_submit_topic_main': Key & Submitted & { SubmitTitle?: string; SubmitTip?: string }
    'ban_jiang/activity_submit_topic_sub': NoExtras
    'ban_jiang/activity_submit_success': Submitted
  }

  interface PageEvents {
    /** Between the ceremony's tabs and its content. */
    ClickTable: { ActiveIndex: number }
    UpdateTableActive: { ActiveIndex: number }
    CeremonyVoteSucceed: CastVote
    /** The first page of a final table, for the page above it; nothing once it is out of date. */
    UpdatePrizeInfo: { jsonData?: AwardRanking }
    /**
     * An event typed `void` is a bare signal without data, whereas `RefreshAwardGoodsList` brings
     * the products along.
     */
    RefreshRecommentInfo: void
    RefreshCeremonyAuctioneerList: void
    RefreshAwardGoodsList: { GoodsListData: AwardRecProduct[] }
    RefreshAwardSignupActivityDetail: void
    RefreshAwardSignupList: void
    AwardSignupSubmitInfo: void
    onRefreshActivityDetail: void
  }
}
