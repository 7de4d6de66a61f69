/*
 * Lists the activity pages for the tour, with the extras, account and taps that bring each into
 * the wanted state. The confirm and look pages are opened directly, so flow and bodyData supply
 * what they would otherwise get from the pages before them.
 */
import { tour } from '../../tour'
import type { TestPhone } from '../../phone'

const as = '10026001'
const flow = {
  unique_key: 'hd2',
  name: '交鸽有礼',
  statio: [
    { name: '中国杯', list: [{ id: 101, name: '燕赵长风公棚' }] },
    { name: '世界杯', list: [{ id: 104, name: '运河白帆公棚' }] },
  ],
}
const bodyData = {
  user_name: '林远翔',
  user_tel: '13800001001',
  name: '远翔鸽舍',
  other: '',
  number: { 101: 12 },
}

/**
 * Puts a report into the sample data without tapping through the form. The session needs the same
 * account as the page, or the report would belong to somebody else. The spread makes a copy, so
 * bodyData keeps its empty other for the confirm page.
 */
function report({ sample }: TestPhone) {
  const session = Object.assign(sample.session(), { account: as })
  sample.handle('POST', 'activity-cross-hd2.html', { ...bodyData, other: '世界杯：远翔二棚' }, session)
}

tour([
  { page: 'activity_detail', extras: { unique_key: 'hd1' } },
  { page: 'activity_detail', extras: { unique_key: 'hd8' }, name: 'ended' },
  { page: 'activity_apply', extras: { unique_key: 'hd1' }, as },
  { page: 'activity_apply', extras: { unique_key: 'hd1' }, as, taps: ['报名'], optional: true },
  { page: 'signup_activity/signup_pigeon_detail', extras: { unique_key: 'hd2' }, as, before: report },
  { page: 'signup_activity/signup_pigeon_detail', extras: { unique_key: 'hd2' }, as, taps: ['登记交鸽'] },
  { page: 'signup_activity/signup_pigeon_confirm_main', extras: { ...flow, bodyData }, as },
  {
    page: 'signup_activity/signup_pigeon_confirm_main',
    extras: { ...flow, bodyData },
    as,
    taps: ['提交'],
    optional: true,
  },
  {
    page: 'signup_activity/signup_pigeon_look_main',
    extras: { ...flow, canSingup: true },
    as,
    before: report,
  },
])
