/*
 * Gives `tour` the pages of this feature by address, some with the extras they open with; the
 * video page gets its path from `clip`, put under `/static`.
 */
import { clip } from '../../../sample/live/clips'
import { tour } from '../tour'

tour([
  { page: 'vexa_common_confirm', extras: { Title: '提示', ConfirmTipText: '确定删除这个地址吗？' } },
  { page: 'vexa_common_region_select' },
  { page: 'vexa_common_text_show', extras: { Cate: 'dove-score', unique_key: '1' } },
  { page: 'vexa_common_text_show_new', extras: { Cate: 'subject-rule', unique_key: 'zc1' } },
  { page: 'login_ended' },
  { page: 'photo_swipe_view', extras: { unique_key: 'spring' } },
  { page: 'slide_table' },
  { page: 'vexa_full_screen_video', extras: { VideoUrl: `/static${clip('flight')}` } },
])
