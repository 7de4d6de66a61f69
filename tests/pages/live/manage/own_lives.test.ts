/*
 * Drives the live-broadcast management pages on a simulated phone, from application through paid
 * time and broadcasting to replay, and then the older company pages. Each test starts its own
 * phone, acts through page frames and checks both what the screens show and the requests that
 * phone.sent recorded. Between steps the tests change the sample data directly or make a request
 * fail, so later expectations depend on the exact order of earlier steps. The small helpers at the
 * top carry the photo, field, storage and receipt handling that the tests share.
 */
import type { FrameLocator } from 'playwright-core'
import { expect, test } from 'vitest'
import { SAMPLE_CAPTCHA } from '../../../../sample/account/account'
import { applicantOf, ORGANISER } from '../../../../sample/live/manage/applications'
import { studioOf } from '../../../../sample/live/manage/studio'
import { ordersOf, receivePayment } from '../../../../sample/wallet/order_book'
import { clubs, lofts } from '../../../../sample/world'
import { PaymentChannelId } from '../../../../src/wallet/payment/payment_records'
import { eventually, startPhone, type TestPhone } from '../../phone'
import { choosePhoto, pick } from '../../pigeons/steps'
import { holdBack } from '../../steps'
import { answerDialog, answerPayer, fancier, see, tap, userOf } from '../../wallet/paying'
import { framesAdvance, videoOf } from '../video'

const LIST = 'live_manage/match_live_list_main'

/**
 * Returns without waiting for the upload, so a test can use it alone where the upload is meant to
 * fail.
 */
async function crop(phone: TestPhone, page: FrameLocator, slot: string) {
  await choosePhoto(phone, page.getByRole('button', { name: slot }))
  await page.getByText('使用照片').click()
}

/**
 * The image inside the slot's button marks the end of the upload; submitting before it appears
 * would meet the dialog about files not yet uploaded.
 */
async function upload(phone: TestPhone, page: FrameLocator, slot: string) {
  await crop(phone, page, slot)
  await page.getByRole('button', { name: slot }).locator('img').waitFor()
}

/**
 * The label matches as a substring, so it must occur in one field of the page, or Playwright's
 * strict mode rejects the action.
 */
const row = (page: FrameLocator, label: string) =>
  page.locator('.van-field', { hasText: label }).locator('input')

/**
 * Puts both storages into one string, so a single negative match covers every key and value.
 */
const storedTexts = ({ host }: TestPhone) =>
  host.evaluate(() => JSON.stringify([localStorage, sessionStorage]))

/** Goes back in the moment that the receipt is there. */
async function leaveReceipt() {
  // Runs inside the page through evaluate, which sends the function as source text: it cannot use
  // imports or variables of this module.
  const { windows } = globalThis.phone
  while (!windows.topWindow()?.id.startsWith('order_payment_success'))
    await new Promise((done) => setTimeout(done, 10))
  windows.back()
}

/**
 * Sets the accepted review before any live page opens. With the default of 0 no time is added,
 * which the payment test relies on.
 */
async function startAccepted(minutes = 0) {
  const phone = await startPhone({ as: fancier })
  applicantOf(userOf(phone)).review = { review: true, status: 1 }
  const studio = studioOf(phone.sample, userOf(phone))
  if (minutes) studio.addTime(minutes, '赠送')
  return { phone, studio, list: phone.screen('live_manage/match_live_list_sub') }
}

test(
  'a fancier applies from the home page, is refused, applies again and is accepted',
  { timeout: 120000 },
  async () => {
    const phone = await startPhone({ as: fancier, start: 'vexa_home' })
    const form = phone.screen('live_manage/live_video_apply_info_sub')
    const status = phone.screen('live_manage/vexa_live_video_examine')
    // A dispatched event skips Playwright's checks for visibility and overlap that a normal click
    // makes.
    const enter = () => phone.screen('vexa_home').getByText('我要直播').dispatchEvent('click')
    // Joining the page ids lets one substring check cover every page whose id contains
    // live_manage.
    const isHome = () => eventually(async () => (await phone.pages()).join()).not.toContain('live_manage')

    // Leaves out the portrait side, the logo and the checkbox, which the callers handle. The short
    // number 1380 must be refused before the full one is entered.
    async function fillIn() {
      await tap(phone.screen('live_manage/live_video_apply_index'), '下一步')
      await tap(phone.screen('live_manage/live_video_apply_policy'), '同意')
      await form.getByPlaceholder('姓名需要和身份证一致').fill(fancier.name)
      await form.getByPlaceholder('请输入团队名称').fill('远翔&朋友')
      await form.getByPlaceholder('请输入团队人员数').fill('3')
      await form.getByPlaceholder('请输入申请人手机号').fill('1380')
      await tap(form, '获取验证码')
      await phone.toast('手机号码格式错误')
      await form.getByPlaceholder('请输入申请人手机号').fill(fancier.phone)
      await tap(form, '获取验证码')
      await form.getByPlaceholder('请输入手机验证码').fill(SAMPLE_CAPTCHA)
      await form.getByPlaceholder('请输入团队业务能力').fill('直播过三届决赛')
      for (const slot of ['手持身份证', '国徽面']) await upload(phone, form, slot)
    }
    // A single step back must lead home, so no page of the application may remain beneath the
    // status page.
    async function submit() {
      await tap(form, '确定')
      await see(status, '申请审核中...')
      await tap(status, '申请审核中...')
      await phone.back()
      await isHome()
    }

    await enter()
    await fillIn()
    // The portrait upload fails here, hence crop instead of upload: waiting for the image would
    // time out. Cancelling the dialog leaves the slot empty, and submitting is then refused.
    phone.sample.lose('live-upload-front.html')
    await crop(phone, form, '人像面')
    await answerDialog(phone, '还有1个文件未上传', '取消')
    await tap(form, '确定')
    await phone.toast('请传入身份证')
    await upload(phone, form, '人像面')
    // The box starts ticked: this click clears it, which brings the refusal, and the next one
    // ticks it again.
    await form.getByRole('checkbox').click()
    await tap(form, '确定')
    await phone.toast('同意隐私协议才能提交资料')
    await form.getByRole('checkbox').click()
    // Read before submitting, while the form is still open, to compare the displayed address with
    // the one sent.
    const front = await form.getByRole('button', { name: '人像面' }).locator('img').getAttribute('src')
    await submit()
    // The one-element array also proves that the two refused attempts sent no application.
    expect(phone.sent('live-open.html')).toEqual([expect.objectContaining({ team_name: '远翔&朋友', front })])
    expect(phone.sent('live-open.html')[0]).not.toHaveProperty('team_logo')

    phone.sample.play('live application refused', fancier.account)
    await enter()
    await see(status, '未通过原因：身份证照片不清晰')
    await tap(status, '重新申请')
    await fillIn()
    for (const slot of ['人像面', 'Logo']) await upload(phone, form, slot)
    await submit()
    expect(phone.sent('live-open.html')[1]!.team_logo).toMatch(/^http.*\/uploads\//)

    phone.sample.play('live application passed', fancier.account)
    await enter()
    await tap(status, '下一步')
    await tap(phone.screen('live_manage/vexa_live_video_administration'), '视频直播管理')
    await phone.back()
    await isHome()
    await enter()
    await see(phone.screen('live_manage/vexa_live_video_administration'), '赛事视频直播')
    // Once the applicant has gone on from the accepted notice, entering again must skip the status
    // page.
    expect(await phone.pages()).not.toContain('live_manage/vexa_live_video_examine')
    expect(await storedTexts(phone)).not.toMatch(/uploads|data:image/)
  },
)

test('a live needs time, which comes with the payment; the list is then next below the receipt', async () => {
  const { phone, studio, list } = await startAccepted()
  phone.sample.lose('live-mylist-1.html')
  await phone.open(LIST)
  await list.getByRole('button', { name: /重试|刷新|重新加载/ }).waitFor()
  await tap(list, '创建直播')
  await answerDialog(phone, '剩余直播时长不足60分钟')
  // No step taps the retry button, yet a second list request has gone out by the time the dialog
  // about missing time is answered.
  expect(phone.sent('live-mylist-1.html')).toHaveLength(2)

  await tap(list, '购买')
  const packages = phone.screen('live_manage/live_time_buy_sub')
  await tap(packages, '300分钟套餐')
  await tap(packages, '购买')
  const checkout = phone.screen('common_payment_sub')
  await see(checkout, '￥135')
  await phone.back()
  await eventually(phone.pages).not.toContain('common_payment_main')
  const order = [...ordersOf(phone.sample).values()].at(-1)!
  // Amounts count hundredths of a yuan: 5000 is ￥50, so the ￥135 order has ￥85 left to pay.
  receivePayment(phone.sample, order, PaymentChannelId.wechat, 5000)
  await tap(packages, '购买')
  await see(checkout, '￥85')
  await tap(checkout, '微信')
  // A part payment must not grant any time.
  expect(studio.seconds).toBe(0)
  await tap(checkout, '确认支付')
  // Deliberately not awaited: the polling must already run when the payer answers, or the receipt
  // could not be left at once.
  const isLeft = phone.host.evaluate(leaveReceipt)
  await answerPayer(phone, '85.00')
  await isLeft
  // The receipt was gone before it could be read.
  await tap(list, '购买')
  await tap(packages, '300分钟套餐')
  await tap(packages, '购买')
  await eventually(async () => (await phone.pages()).slice(1)).toEqual([
    LIST,
    'live_manage/match_live_list_sub',
    'mall/order/order_payment_success',
  ])
  // The package was bought by three taps, but one order request went out: the later taps continue
  // the same order, and the last one leads straight to its receipt.
  expect(phone.sent('live-timer.html')).toHaveLength(1)
  const receipt = phone.screen('mall/order/order_payment_success')
  await see(receipt, '继续购买')
  expect(await receipt.getByText('返回我的订单').count()).toBe(0)
  await tap(receipt, '继续购买')
  await see(list, '300分钟')
  await tap(list, '消费明细')
  await see(phone.screen('live_manage/match_live_consume_recharege'), '剩余：300分钟')
})

test(
  'a live is created, pushed, watched, edited, closed and made a replay',
  { timeout: 120000 },
  async () => {
    // 100 minutes clears the 60-minute minimum for creating a live.
    const { phone, studio, list } = await startAccepted(100)
    await phone.open(LIST)
    await tap(list, '创建直播')
    const form = phone.screen('live_manage/vexa_live_video_create_sub')
    async function findObject(type: string, name: string) {
      await pick(form, row(form, '直播类型'), type)
      // On the second call an object of the previous type was already chosen, so this proves that
      // changing the type clears it.
      expect(await row(form, '直播对象').inputValue()).toBe('')
      await tap(form, '确定')
      await phone.toast('请输入直播对象')
      await row(form, '直播对象').click()
      const field = phone.screen('live_manage/vexa_live_video_search_main').getByRole('searchbox')
      await field.fill(name.slice(0, 4))
      await field.press('Enter')
      await tap(phone.screen('live_manage/vexa_live_video_search_sub'), name)
      await eventually(() => row(form, '直播对象').inputValue()).toBe(name)
      await eventually(phone.pages).not.toContain('live_manage/vexa_live_video_search_main')
    }
    await findObject('俱乐部', clubs[0]!.name)
    await findObject('公棚', lofts[0]!.name)
    await row(form, '直播标题').fill('清棚实况')
    await upload(phone, form, '视频封面')
    await row(form, '直播开始时间').click()
    await form.getByText('确认').click()
    await form.locator('.van-picker').waitFor({ state: 'hidden' })
    const start = await row(form, '直播开始时间').inputValue()
    await pick(form, row(form, '是否显示'), '显示')
    await pick(form, row(form, '直播状态'), '预告')
    await form.getByPlaceholder('请输入直播介绍').fill('全程清棚')
    // The close pattern is a regular expression because the live's key does not exist until the
    // live is created.
    for (const path of ['live-create.html', /^live-close/]) phone.sample.lose(path)
    await tap(form, '确定')
    await phone.toast('创建成功')
    await see(list, lofts[0]!.name)
    const { key, start: kept } = studio.openLive!.live
    // The field holds date text while the live holds seconds, so the parsed milliseconds are
    // divided by 1000.
    expect(kept).toBe(Date.parse(start) / 1000)

    phone.sample.play('encoder starts', fancier.account)
    await tap(list, '预览')
    await eventually(phone.pages).toContain('vexa_normal_live_play_main')
    await framesAdvance(videoOf(phone.screen('vexa_normal_live_play_video')))
    phone.sample.clock.advance(600)
    await phone.back()
    // 600 seconds are 10 minutes; real time passing during the test may push the figure to 11.
    await see(list, /^1[01]分钟$/)
    await tap(list, '编辑')
    await row(form, '直播标题').fill('决赛清棚实况')
    // Changed behind the open form: the save must reread the live and keep this text, as the form
    // did not touch it.
    studio.openLive!.desc = '同事改过的介绍'
    phone.sample.answer(`live-edit-info-${key}.html`, { code: 300 })
    await tap(form, '确定')
    await eventually(phone.pages).toContain('account_login')
    await phone.back()
    phone.sample.answer(`live-edit-info-${key}.html`)
    studio.openLive!.live.status = 4
    await tap(form, '确定')
    await phone.toast('请选择直播状态')
    studio.openLive!.live.status = 2
    await pick(form, row(form, '直播状态'), '直播')
    // Holding the reply keeps the save pending while the title is emptied; the request must carry
    // the title as it stood at the tap.
    const release = holdBack(phone, `live-edit-info-${key}.html`)
    await tap(form, '确定')
    await row(form, '直播标题').fill('')
    release()
    await see(list, '决赛清棚实况')
    expect(phone.sent(`live-edit-${key}.html`)).toEqual([
      { ...phone.sent('live-create.html')[0], title: '决赛清棚实况', desc: '同事改过的介绍', status: '2' },
    ])

    // Together with the earlier 600 seconds this makes 1800, which the expense page later shows as
    // 30 or 31 minutes.
    phone.sample.clock.advance(1200)
    phone.sample.play('encoder stops', fancier.account)
    await tap(list, '创建直播')
    await tap(phone.screen('vexa_common_confirm'), '去关闭')
    const detail = phone.screen('live_manage/vexa_live_video_detail_sub')
    await phone.host.context().grantPermissions(['clipboard-read', 'clipboard-write'])
    await tap(detail, '复制')
    await phone.toast('复制成功')
    expect(await phone.host.evaluate(() => navigator.clipboard.readText())).toMatch(`/live/${key}?auth_key=`)
    for (const answer of ['取消', '确定']) {
      await tap(detail, '关闭直播')
      await tap(phone.screen('vexa_common_confirm'), answer)
    }
    await see(detail, '已结束')
    expect(await detail.getByRole('button', { name: '关闭直播' }).count()).toBe(0)
    // Cancelling sent nothing, and confirming sent one request even though that call was set to be
    // lost.
    expect(phone.sent(`live-close-${key}.html`)).toHaveLength(1)
    await phone.back()
    await see(list, '已结束')

    await tap(list, '编辑')
    const edit = phone.screen('live_manage/vexa_live_video_edit_sub')
    await pick(edit, row(edit, '直播状态'), '回放')
    await tap(edit, '确定')
    await phone.toast('请输入视频通用代码')
    await edit.locator('textarea').fill('<video src="/clip.mp4?a=1&b=2"></video>')
    await tap(edit, '确定')
    await see(list, '回放')
    // Quotes and the ampersand must arrive unescaped.
    expect(studio.lives[0]!.live.embed).toBe('<video src="/clip.mp4?a=1&b=2"></video>')

    await tap(list, '消费明细')
    await tap(phone.screen('live_manage/match_live_consume_detail'), '消费明细')
    await see(phone.screen('live_manage/match_live_consume_expend'), /^3[01]分\d+秒$/)
    expect(await storedTexts(phone)).not.toContain('auth_key')
  },
)

test('the older pages create by a prompt, reload a running live every minute, and end it', async () => {
  // The fake clock goes in during preparation, so that the pages' timers run on it from the start.
  const phone = await startPhone({ as: ORGANISER, isOwn: true, prepare: (host) => host.clock.install() })
  const studio = studioOf(phone.sample, phone.sample.findUser(ORGANISER)!)
  const path = `company-manage-live-${studio.openLive!.live.key}.html`
  await phone.open('loft_live_manager_main')
  const list = phone.screen('loft_live_manager_sub')
  const detail = phone.screen('loft_live_manager_details')
  await see(list, '决赛机位试播')
  await tap(list, '创建直播')
  await answerDialog(phone, '请先结束直播')
  await tap(list, '决赛机位试播')
  await see(detail, '直播中')
  const { seconds } = studio
  // 750 seconds overdrawn are 12.5 minutes, shown as 13.
  studio.seconds = -750
  await phone.host.clock.fastForward(60000)
  await see(detail, /超时时长：\s*13分钟/)
  studio.seconds = seconds
  // Nobody looks at it now.
  await (await phone.open('wallet_balance_disabled_info')).getByText('说明').first().waitFor()
  await phone.host.clock.fastForward(60000)
  // One request from opening and one from the first minute; the minute spent under another page
  // adds none.
  expect(phone.sent(path)).toHaveLength(2)
  await phone.back()
  await tap(detail, '结束直播')
  await answerDialog(phone, '是否结束直播?')
  await see(detail, '已结束')
  await phone.host.clock.runFor(1000)
  // Taken after the end has settled, as the baseline: another minute and the return to the list
  // must add no request.
  const asked = phone.sent(path).length
  await phone.host.clock.fastForward(60000)
  await phone.back()
  await list.locator('article', { hasText: '决赛机位试播' }).getByText('已结束').waitFor()
  expect(phone.sent(path)).toHaveLength(asked)

  await tap(list, '创建直播')
  await answerDialog(phone, '直播标题', '确认')
  await phone.toast('请输入直播标题')
  await tap(list, '创建直播')
  // Skips the previous prompt while it animates away and waits for focus, since the keyboard types
  // into whatever element has it.
  await phone.host.locator('.van-dialog:not(.van-dialog-bounce-leave-active) input:focus').waitFor()
  await phone.host.keyboard.insertText('训放直播')
  await phone.host.keyboard.press('Enter')
  await see(list, '训放直播')
})
