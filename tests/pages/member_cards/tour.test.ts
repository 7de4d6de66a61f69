/*
 * Hands the shared tour the member card screens, each with the account and extras that put it into
 * a certain state. The card holder is imported under the name `as`, so that it fits the entries as
 * a shorthand property. Where a page comes up several times, `name` tells its entries apart.
 */
import { cardNamed } from '../../../sample/member_cards/card_stock'
import { applicationOf, CARD_HOLDER as as } from '../../../sample/member_cards/register'
import { tour } from '../tour'
import { scanCode } from '../widgets/camera'
import { OFFICE } from './cards'

/**
 * Serves both the confirmation, which takes the name by the association's number, and the results,
 * which take the whole object.
 */
const association = { name: '北京市信鸽协会' }
/**
 * The three activation screens share this account and card, so they differ only in their page.
 */
const byNumber = { as: '10026006', extras: { CardSerialId: 7, EnrollType: 3 } }

// The result screen is listed once for each status from 1 to 3, with the literal types kept so
// that the extras still fit the page. The code verification needs a scan first, and the tour then
// expects the detail screen in its place.
tour([
  { page: 'member_card/member_login_main' },
  { page: 'member_card/member_list_main', as },
  { page: 'member_card/member_list_main', as: '10026006', name: 'to bind' },
  { page: 'member_card/member_list_main', as: '10026001', name: 'empty' },
  { page: 'member_card/member_binding_tel', as },
  { page: 'member_card/my_member_card', as, extras: { CardSerialId: 1 } },
  { page: 'member_card/member_info_edit_main', as: '10026001' },
  {
    page: 'member_card/member_info_edit_main',
    as,
    name: 'refused',
    extras: { Change: true, CardSerialId: 3 },
  },
  {
    page: 'member_card/member_info_confirm_main',
    as,
    extras: { BodyData: applicationOf(as), CardsBefore: [], AssocNameData: { '010000': association.name } },
  },
  ...([1, 2, 3] as const).map((status) => ({
    page: 'member_card/member_info_submit_result' as const,
    as,
    name: `status ${status}`,
    extras: { CardSerialId: 2, ResultData: { id: 2, enroll_type: 1 as const, status, association } },
  })),
  {
    page: 'member_card/member_info_submit_result_2',
    as: '10026004',
    extras: { CardSerialId: 6, EnrollType: '2' },
  },
  { page: 'member_card/card_activate_index', ...byNumber },
  { page: 'member_card/card_activate_nfc', ...byNumber },
  { page: 'member_card/card_activate_qrcode', ...byNumber },
  {
    page: 'member_card/card_activate_success',
    as,
    extras: { CardSerialId: 1, ActivateData: { card_no: '016008', number: '20260001' } },
  },
  { page: 'member_card/card_verify_index', as: OFFICE },
  { page: 'member_card/card_verify_nfc', as: OFFICE },
  {
    page: 'member_card/card_verify_qrcode',
    as: OFFICE,
    taps: [scanCode(cardNamed('已使用的卡').qr)],
    shows: 'member_card/member_card_detail_info',
    optional: true,
  },
  {
    page: 'member_card/member_card_detail_info',
    as: OFFICE,
    extras: {
      DetailData: {
        info: { name: '苏晴岚', id: '20260004', card_no: '036009', association: '河北省信鸽协会', status: 2 },
      },
    },
  },
])
