/*
 * Lists the gene testing pages for the shared tour, most of them with the account of fancier.
 * Besides texts, its taps may be functions that get the phone, which is how fill and search enter
 * rings before the tour goes on.
 */
import { pastRing, testOrdersOf } from '../../../sample/dna/laboratory'
import type { TestPhone } from '../phone'
import { tour } from '../tour'
import { fancier } from '../wallet/paying'

const as = fancier.account
/**
 * All forms share one page, so the product key also serves as the name of the entry.
 */
const form = (unique_key: string) =>
  ({ page: 'dna/dna_confirm_order_main', as, name: unique_key, extras: { unique_key } }) as const
/**
 * A function, because the key of an order can be read only from the sample of a started phone.
 */
const order = (index: number) => (phone: TestPhone) => ({
  unique_key: testOrdersOf(phone.sample)[index]!.payment.key,
})

const fill =
  (page: 'dna/dna_confirm_order_sub1' | 'dna/dna_confirm_order_sub2') => async (phone: TestPhone) => {
    const fields = phone.screen(page).locator('.ring-field input')
    // The first field gets ring 40 and the others ring 0. With two fields the rings thus differ,
    // as a comparison of a ring with itself is refused.
    for (const [index, field] of (await fields.all()).entries()) await field.fill(pastRing(index ? 0 : 40))
    await phone.screen(page).getByLabel('客户名称').fill('张三')
  }

const search = async (phone: TestPhone) => {
  const field = phone.screen('dna/dna_report_list_search').locator('input')
  await field.fill(pastRing(0))
  await field.press('Enter')
}

// Taps run in order: 确定 closes the dialog before a form can be filled, and the coupons or the
// letter come after.
tour([
  { page: 'dna/dna_index', as },
  { page: 'dna/dna_index', as, taps: ['我的'] },
  { page: 'dna/dna_product_intro', extras: { cate: 'service', title: '采样教学及服务' } },
  { page: 'dna/dna_common_ad' },
  form('flight'),
  form('service'),
  { ...form('sex'), taps: ['确定'] },
  { ...form('individual'), taps: ['确定', '增加一组新的个体识别'] },
  { ...form('family'), taps: ['确定', fill('dna/dna_confirm_order_sub2')] },
  { ...form('family'), name: 'coupons', taps: ['确定', fill('dna/dna_confirm_order_sub2'), '平台优惠券'] },
  { ...form('identity'), taps: ['确定', fill('dna/dna_confirm_order_sub1'), '提交订单'] },
  { page: 'dna/dna_order_list_main', as },
  { page: 'dna/dna_order_detail', as, name: 'unpaid', extras: order(0) },
  { page: 'dna/dna_order_detail', as, name: 'finished', extras: order(6) },
  { page: 'dna/dna_payment_success', as },
  { page: 'dna/dna_report_list_main', as },
  { page: 'dna/dna_report_list_main', as, taps: ['信鸽亲子检测报告'], shows: 'photo_swipe_view' },
  { page: 'dna/dna_report_list_search', as, taps: [search] },
])
