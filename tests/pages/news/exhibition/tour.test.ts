/*
 * Gives `tour` a list of exhibition screens to visit, each with the extras it opens with and, for
 * some, texts to tap and the page these lead to. A tap can also be a function of the phone, as in
 * the last stop, which sends an article by event.
 */
import { tour } from '../../tour'
import { fire } from '../steps'

const extras = { unique_key: 'lf1' }
const exhibitor = { unique_key: 'lf1a0s0' }
/**
 * The name counts: the last stop passes it in shorthand, so it becomes the key in the event's
 * detail.
 */
const NewsJsonData = {
  id: 1,
  unique_key: 'n',
  title: '博览会开幕',
  add_time: 1714536000,
  content: '<p>今天开幕。</p>',
}

tour([
  { page: 'lf_index_main', extras },
  { page: 'lf_index_main', extras, taps: ['展会专访'], shows: 'lf_brank_main' },
  { page: 'lf_index_main', extras, taps: ['现场活动'], shows: 'lf_act_index' },
  { page: 'lf_index_main', extras, taps: ['展会指南', '展厅地图'], shows: 'lf_guide_main' },
  { page: 'lf_bussiness', extras },
  { page: 'lf_bussiness', extras: { unique_key: 'lf2' }, name: 'two areas' },
  { page: 'lf_bussiness', extras: { unique_key: 'lf3' }, name: 'one area' },
  { page: 'lf_bussiness_main_detail', extras: exhibitor },
  {
    page: 'lf_bussiness_main_detail',
    extras: exhibitor,
    taps: ['赛鸽比赛期高能混合粮 20kg'],
    shows: 'lf_commodiy_detail',
  },
  {
    page: 'lf_act_detail',
    extras: { title: '名鸽品评会', content: '<p>每天10:00</p>', startTime: 1714536000, endTime: 1714708800 },
  },
  { page: 'lf_brank_detail', extras: { title: '三代人，一座棚', content: '<p>养鸽六十年。</p>' } },
  {
    page: 'lf_read_news',
    taps: [(phone) => fire(phone, 'lf_read_news', 'OpenReadNewsView', { NewsJsonData })],
  },
])
