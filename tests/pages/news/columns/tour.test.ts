/*
 * Lists the column pages for the tour. The entries for culture_apply repeat the taps of the one
 * before and add one more, because each starts from a fresh page and has to reach its step by
 * itself.
 */
import { enter, tour } from '../../tour'

const writer = '10026003'

tour([
  { page: 'culture_apply', as: '10026001' },
  { page: 'culture_apply', as: '10026001', taps: ['我要申请专栏作家'] },
  { page: 'culture_apply', as: '10026001', taps: ['我要申请专栏作家', '同意'] },
  { page: 'culture_apply', as: '10026001', taps: ['我要申请专栏作家', '同意', '确定'] },
  { page: 'culture_personal_special_main', as: writer },
  { page: 'culture_personal_special_main', as: writer, taps: ['发文章'] },
  { page: 'culture_personal_special_look_main', extras: { account: writer } },
  { page: 'culture_personal_special_look_main', extras: { account: '10027001' }, taps: ['燕山鸽痴'] },
  { page: 'culture_auther' },
  { page: 'culture_search' },
  { page: 'culture_search', taps: [enter('江南')], name: 'hits' },
])
