/*
 * Builds one list of page descriptors for the ceremony screens and hands it to `tour` in a single
 * call. A descriptor names a page and the extras it opens with and, where needed, an account, a
 * sample to play, texts to tap or a page that should show. The small builders above the list cover
 * entries that differ just in a kind, an award or a year. `home` is spread into a second entry, so
 * the same page is visited both bare and with candidates and taps.
 */
import { CEREMONY } from '../../../sample/ceremony/ceremonies'
import type { TestPhone } from '../phone'
import { tour } from '../tour'
import { fancier } from '../wallet/paying'

const as = fancier.account
const candidates = ({ sample }: TestPhone) => sample.play('ceremonyCandidates')
const results = ({ sample }: TestPhone) => sample.play('ceremonyResults')

const home = { page: 'ban_jiang/award_ceremony_index_main', extras: { unique_key: CEREMONY } } as const
/**
 * The function name of `before` becomes part of the entry's name: `prize('product', candidates)`
 * is 'product candidates', while `prize('product')` is 'product announced'. That keeps the two
 * visits to one page apart, and renaming `candidates` or `results` renames the entries too.
 */
const prize = (unique_key: string, before?: typeof results) =>
  ({
    page: 'ban_jiang/award_ceremony_prize_detail_main',
    as,
    name: `${unique_key} ${before?.name ?? 'announced'}`,
    extras: { unique_key },
    before,
  }) as const
/**
 * Kind and award are separate because they can differ: `candidate('company', 'trust')` opens
 * `candidate_company_detail_main` with the key 'trustn1'.
 */
const candidate = <Kind extends string>(kind: Kind, award: string) =>
  ({ page: `ban_jiang/candidate_${kind}_detail_main`, as, extras: { unique_key: `${award}n1` } }) as const
/**
 * An empty year gives the page without a suffix, so `winner('', 'race', 'expect')` opens
 * `award_ceremon_rewarded_intro` with the key 'expectn1'.
 */
const winner = <Year extends '' | '2018' | '2019'>(year: Year, AwardType: string, award: string) =>
  ({
    page: `ban_jiang/award_ceremon_rewarded_intro${year}`,
    extras: { unique_key: `${award}n1`, AwardType },
  }) as const

const CeremonyPrizeData = { prize: { unique_key: 'auctioneer', source_limit: 3 } }
const form = <Kind extends string>(kind: Kind) =>
  ({ page: `ban_jiang/ceremony_rec_${kind}_main`, extras: { CeremonyPrizeData } }) as const
/**
 * Shared by the three signup pages that follow one another in the list; the info list spreads it
 * and adds its status, so a changed price reaches all three.
 */
const terms = { SignupUniqueKey: 'luntan', SignupPrice: 380, HotelPrice: 260 }
const AwardSingupInfo = {
  name: '张三',
  tel: '13800001001',
  number: 1,
  code: '482913',
  address: '北京市',
  hotel: [{ boarder: '张三' }],
  invoice: { invoice_title: '云栖公棚' },
}

tour([
  home,
  { ...home, before: candidates, taps: ['年度最受鸽友欢迎信鸽产品', '产品奖项'] },
  { page: 'ban_jiang/award_ceremon_vote_tips', extras: { prize_key: 'product' } },
  { page: 'ban_jiang/award_ceremon_vote_succeed' },
  prize('product'),
  prize('product', candidates),
  prize('company', candidates),
  prize('association', candidates),
  prize('house', results),
  {
    page: 'ban_jiang/award_ceremony_prize_result_main',
    extras: { PrizeKey: 'house2018', ChosenType: 2, Title: '年度卓越鸽舍' },
  },
  { page: 'ban_jiang/award_ceremon_goods_result_main', extras: { PrizeKey: 'product2018', ChosenType: 3 } },
  { page: 'ban_jiang/ceremony_result_auctioneer_main' },
  candidate('auctioneer', 'auctioneer'),
  candidate('company', 'trust'),
  candidate('goods', 'product'),
  candidate('house', 'house'),
  candidate('innovate', 'science'),
  candidate('match', 'expect'),
  winner('', 'race', 'expect'),
  winner('2018', 'referee', 'referee2018'),
  winner('2019', 'auctioneer', 'auctioneer'),
  form('company'),
  form('goods_company'),
  form('goods'),
  form('auctioneer'),
  form('house'),
  form('innovate'),
  form('match'),
  { page: 'ban_jiang/ceremony_rec_goods_list', extras: { CeremonyPrizeData } },
  { page: 'ban_jiang/ceremony_rec_auctioneer_list', extras: { CeremonyPrizeData } },
  { page: 'ban_jiang/ceremony_signup_index_main', extras: terms },
  { page: 'ban_jiang/ceremony_signup_info_main', as, extras: terms, taps: ['邮寄发票'] },
  { page: 'ban_jiang/ceremony_signup_info_list', as, extras: { ...terms, SignupActivityStatus: 3 } },
  { page: 'ban_jiang/ceremony_signup_result_main', as, extras: { AwardSingupInfo } },
  { page: 'ban_jiang/activity_detail_main', extras: { unique_key: 'huati' } },
  {
    page: 'ban_jiang/activity_detail_main',
    as,
    extras: { unique_key: 'huati' },
    taps: ['我要提话题'],
    shows: 'ban_jiang/activity_submit_topic_main',
  },
  { page: 'ban_jiang/activity_submit_success', extras: { ActivityName: '论坛话题征集' } },
])
