/*
 * Hands tour a table of referee pages, each in a state worth seeing. An entry names its page and
 * may add who is signed in, the extras it opens with, taps that lead further and a before step
 * that changes the sample. Entries for the stage page are built by one helper and spread with
 * different taps. The same stage number goes to some pages as gameID and to others as GameID, so
 * each entry has to keep its own spelling.
 */
import { CHIEF as as, ORGANISER, SECOND } from '../../../sample/referees/register'
import { COMPLETED_STAGE, stageCode, WAITING_STAGE } from '../../../sample/referees/stages'
import type { RefereeRecord } from '../../../src/referees/registration/registration'
import { tour } from '../tour'
import { scanCode } from '../widgets/camera'
import { readyToDrive } from './steps'

const FANCIER = '10026001'
const verify = { name: '2026年度信鸽裁判员注册登记表', end_data: '2027-12-31' }
/**
 * The annotation lets the compiler compare this record with the registration's own type, so a
 * field renamed there shows up here; birday and cardid follow that type's spelling. The values
 * agree with one another: digits 7 to 14 of cardid are 19840516, the date in birday.
 */
const record: RefereeRecord = {
  number: '010000',
  image: '/person/2.svg',
  level: 2,
  approval_time: '2019-06-01',
  name: '林远翔',
  birday: '1984-05-16',
  gender: 'm',
  cardid: '110000198405160011',
  education: 6,
  nation: '汉',
  tel: '13800001001',
  work: '远翔鸽舍 负责人',
  state: 1,
  city: 1,
  address: '样例路12号',
  lang: '英语四级',
  email: 'lin@vexa.example',
  intro: '养鸽二十年。',
  resume: [{ start_time: '2019-06-01', end_time: '2025-11-30', level: 2, intro: '京津冀联翔赛集鸽裁判' }],
}
const review = { status: 1, auditor_user: '周立新', auditor_time: 1790000000 }
/**
 * The two reviews differ on purpose. The second spreads review first and then overrides its status
 * with 2 and adds a remark, so the result page has both kinds to show at once.
 */
const RegisterData = {
  record,
  verify,
  association: review,
  vexa: { ...review, status: 2, auditor_intro: '请补充经历' },
}
/**
 * as const keeps the page a literal type, also after the object is spread into other entries;
 * otherwise it would widen to string.
 */
const stage = (gameID: number) => ({
  page: 'referee_card/wait_referee_match_detail_main' as const,
  as,
  extras: { gameID },
})
const GameID = WAITING_STAGE

// A page is listed again where its look depends on the person or the taps: the card page comes
// once for the chief and once, named unbound, for a fancier. The duties are tapped on the
// completed stage, while their forms are opened directly for the waiting one.
tour([
  { page: 'about_referee_register_main', as: FANCIER, extras: { RegisterData: { record: null, verify } } },
  { page: 'about_referee_register_result_main', as: FANCIER, extras: { RegisterData } },
  { page: 'about_referee_team_main' },
  { page: 'about_referee_filtrate' },
  { page: 'about_referee_search_main', blank: true },
  { page: 'about_referee_team_fci_main' },
  { page: 'referee/referee_questions_index' },
  { page: 'referee/referee_questions_list' },
  { page: 'referee/questions_practise_main', extras: { type: 'list' } },
  { page: 'referee/questions_practise_main', extras: { type: 'list' }, taps: ['下一题', 'A、', '答题卡'] },
  { page: 'referee/questions_practise_set', extras: { FromViewId: '' } },

  { page: 'referee_card/my_referee_card_main', as },
  { page: 'referee_card/my_referee_card_main', as: FANCIER, name: 'unbound' },
  { page: 'referee_card/referee_card_bind_mode', as: FANCIER },
  { page: 'referee_card/referee_card_bind_nfc', as: FANCIER },
  { page: 'referee_card/referee_card_bind_qrcode', as: FANCIER },
  {
    page: 'referee_card/referee_info_edit_main',
    as: FANCIER,
    extras: { type: 'qr', cardUID: 'x' },
    optional: true,
  },
  { page: 'referee_card/referee_card_bind_success', as, extras: { BindData: { card_no: '016012' } } },
  { page: 'referee_card/referee_experience_main', as },

  { page: 'referee_card/loft_referee_match_list_main', as: ORGANISER },
  {
    page: 'referee_card/loft_match_game_list_main',
    as: ORGANISER,
    extras: { MatchID: 5, MatchName: '首都精英大奖赛' },
  },
  { page: 'referee_card/loft_referee_match_game_detail', as: ORGANISER, extras: { gameID: COMPLETED_STAGE } },
  { page: 'referee_card/loft_referee_match_game_qrcode', as: ORGANISER, extras: { gameID: GameID } },
  { page: 'referee_card/apply_supervise_match_main', as: ORGANISER },
  { page: 'referee_card/apply_referee_match_main', as: ORGANISER, extras: { MatchID: 5 } },
  {
    page: 'referee_card/apply_supervise_success',
    as: ORGANISER,
    extras: { ApplyData: { list: ['河北省信鸽协会', '天津市信鸽协会'] } },
  },
  {
    page: 'referee_card/apply_referee_success',
    as: ORGANISER,
    extras: { ResultData: { time: '2027-04-18', name: '预赛' } },
  },

  { page: 'referee_card/wait_referee_match_main', as },
  stage(GameID),
  { ...stage(GameID), taps: ['现场执裁登记'] },
  { ...stage(COMPLETED_STAGE), taps: ['完成执裁'] },
  ...['集鸽执裁', '司放执裁', '监放执裁', '报到执裁'].map((duty) => ({
    ...stage(COMPLETED_STAGE),
    taps: [duty],
  })),
  { page: 'referee_card/referee_collect_info_edit_main', as, extras: { GameID } },
  { page: 'referee_card/referee_watch_info_edit_main', as, extras: { GameID } },
  {
    page: 'referee_card/referee_signup_info_edit_main',
    as,
    extras: { GameID, MatchInfo: { name: '首都精英大奖赛', game: '第一关' } },
  },
  { page: 'referee_card/referee_job_allocation_main', as, extras: { GameID: COMPLETED_STAGE } },
  { page: 'referee_card/referee_job_allocation_main', as, extras: { GameID }, taps: ['修改苏晴岚的职责'] },
  {
    page: 'referee_card/scene_referee_match_register',
    as: SECOND,
    extras: { gameID: GameID },
    // readyToDrive puts the whole crew on site, so the second referee is taken off again; the
    // scanned code then has someone to register, and the page named in shows can follow.
    before: (phone) => (readyToDrive(phone).crew[1]!.isOnSite = false),
    taps: [scanCode(stageCode(GameID))],
    shows: 'referee_card/scene_referee_match_register_suc',
    optional: true,
  },
  {
    page: 'referee_card/fly_car_path_survey_main',
    as: SECOND,
    extras: { GameID, is_allow: true, RefereeName: '苏晴岚' },
    // readyToDrive returns the sample's own stage, so the assignment changes what the page will
    // load. Longitude grows evenly by 0.0125 while latitude falls with the square of the step,
    // from 39.95 over about 39.947 and 39.937 to 39.92, which gives a bend instead of a straight
    // line.
    before: (phone) =>
      (readyToDrive(phone).track = [0, 1, 2, 3].map((step) => ({
        long: 116.4 + step / 80,
        lat: 39.95 - step ** 2 / 300,
        apart: 5,
      }))),
    optional: true,
  },
])
