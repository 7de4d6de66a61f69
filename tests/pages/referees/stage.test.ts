/*
 * Follows a race stage from the organiser's application to the chief referee's final report, as
 * the organiser, the chief and a second referee meet it on their phones. Phones started beside one
 * another share one sample, so what is done on one has to show on the other. The tests also reach
 * into the sample's stage record, to prepare the crew and its jobs or to read what was stored.
 * Lost or held-back answers, an offline stretch and moved clocks are arranged before the action
 * they are meant to disturb.
 */
import { copyFileSync, mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { clipFile } from '../../../sample/live/clips'
import { CHIEF, ORGANISER, REVIEW_SECONDS, SECOND } from '../../../sample/referees/register'
import { JOBS, refereeingOf, stageCode, WAITING_STAGE as GameID } from '../../../sample/referees/stages'
import { eventually, startPhone, type TestPhone } from '../phone'
import { doubleTap, holdBack, isInSight, placePhone } from '../steps'
import { answerDialog } from '../wallet/paying'
import { showCode } from '../widgets/camera'
import { answer, chooseFile, fill, pick, readyToDrive } from './steps'

const DETAIL = 'referee_card/wait_referee_match_detail_sub'

/**
 * Takes the way through the card and the pending list instead of opening the stage directly, which
 * leaves those pages beneath it for later checks. It picks the first pending entry, and the tests
 * rely on that being stage GameID.
 */
async function openStage(phone: TestPhone) {
  const card = await phone.open('referee_card/my_referee_card_main')
  await card.getByText('待执裁赛事').click()
  await phone.screen('referee_card/wait_referee_match_sub').getByText('前往执裁').first().click()
  return phone.screen(DETAIL)
}

test('the organiser applies for supervision and for a stage, which gets its referees', async () => {
  const phone = await startPhone({ as: ORGANISER })
  await (await phone.open('referee_card/loft_referee_match_list_main')).getByText('申请监赛').click()
  const form = phone.screen('referee_card/apply_supervise_match_sub')
  await fill(form, { 请输入赛事名称: '春季联赛' })
  await form.getByPlaceholder('请选择比赛时间').click()
  await pick(form)
  // Two rows must result from the double tap, not three: 删除 is tapped later by a locator that
  // fails on more than one match.
  await doubleTap(form.getByText('+新增'))
  // Both rows get the same association on purpose, so that the submission is refused as a
  // duplicate until one row is deleted.
  for (const row of [0, 1]) {
    await form.getByPlaceholder('请选择监赛单位').nth(row).click()
    await pick(form, '天津市信鸽协会')
  }
  await form.getByText('提交申请').click()
  await phone.toast('赛事执裁单位重复')
  await form.getByText('-删除').click()
  // The pattern matches the application for a race and the one for a stage, such as
  // race-judge-apply.html and race-judge-game-apply-5.html. Either form is submitted with one tap
  // and has to reach its success page all the same.
  phone.sample.lose(/^race-judge-(game-)?apply-?\d*\.html/, 2)
  await form.getByText('提交申请').click()
  await phone.screen('referee_card/apply_supervise_success').getByText('返回').click()

  await phone.screen('referee_card/loft_referee_match_list_sub').getByText('春季联赛').click()
  const stages = phone.screen('referee_card/loft_match_game_list_sub')
  await stages.getByText('暂无关卡').waitFor()
  await phone.screen('referee_card/loft_match_game_list_main').getByText('申请执裁').click()
  const second = phone.screen('referee_card/apply_referee_match_sub')
  await second.getByPlaceholder('请选择比赛时间').click()
  await pick(second)
  await fill(second, { 如预赛: '收费站' })
  await second.getByText('提交申请').click()
  await phone.screen('referee_card/apply_referee_success').getByText('返回').click()

  // Referees are there only after the review time has passed on the sample's clock; the stage is
  // opened after that.
  phone.sample.clock.advance(REVIEW_SECONDS)
  await stages.getByText('收费站').click()
  await phone.screen('referee_card/loft_referee_match_game_detail').getByText('赵守田').waitFor()
})

test('the chief signs in where he is now, and a second referee scans his code and gets a job', async () => {
  // A remembered address far from the coordinates set later. The sign-in has to offer 四川省成都市,
  // which shows that it asks for the present position and doesn't reuse this one.
  const home = JSON.stringify({ province: '北京市', street: '家门口' })
  const chief = await startPhone({ as: CHIEF, storage: { LocationInfo: home } })
  const second = await startPhone({ as: SECOND, beside: chief })
  const [his, hers] = [await openStage(chief), await openStage(second)]
  await hers.getByText('现场执裁登记').click()
  await answer(second, '请联系总裁判长进行扫码登记')
  await hers.getByText('监放执裁').click()
  await answer(second, '请等待监放裁判录入')
  // Stage numbers start at 1 and the array at 0, hence the subtraction. Entry 1 of the crew is the
  // second referee.
  const { crew } = refereeingOf(chief.sample).stages[GameID - 1]!
  const before = crew[1]!.jobs
  // She gets the collecting job for a single tap, to reach the message that the chief hasn't
  // signed in. The array is replaced, not changed, so that before still holds her old jobs for
  // putting back.
  crew[1]!.jobs = [JOBS.collect]
  await hers.getByText('集鸽执裁').click()
  await answer(second, '总裁判长尚未进行现场登记')
  crew[1]!.jobs = before

  await his.getByText('集鸽执裁').click()
  await answer(chief, '请先进行现场登记')
  expect(await his.getByText('未到场').count()).toBeGreaterThan(1)
  await placePhone(chief, '104.0633,30.6599')
  chief.sample.lose(`referee-race-chiefverify-${GameID}.html`)
  await his.getByText('现场执裁登记').click()
  await answer(chief, '四川省成都市', '确定签到')
  // force skips Playwright's check that the button can be used. The tap must still be answered
  // with the reason why the stage can't be completed yet.
  await his.getByText('完成执裁').click({ force: true })
  await answer(chief, '全部提交后才可完成执裁')
  expect(chief.sent(`referee-race-chiefverify-${GameID}.html`)[0]!.address).toContain('成都市')
  // Once the chief has signed in, the same tap opens the scanner instead of a refusal. She leaves
  // without scanning, because the end of this test needs her not yet registered.
  await hers.getByText('现场执裁登记').click()
  await eventually(second.pages).toContain('referee_card/scene_referee_match_register')
  await second.back()

  await his.getByText('职责分配').click()
  const jobs = chief.screen('referee_card/referee_job_allocation_sub')
  await jobs.getByLabel('修改苏晴岚的职责').click()
  const checklist = chief.screen('referee_card/referee_job_allocation_select')
  for (const job of ['监放裁判', '司放裁判']) await checklist.getByText(job).click()
  expect(await checklist.getByText('总裁判长').count()).toBe(0)
  // Closing the checklist is what saves it. When the answer is lost it stays open with its ticks,
  // so closing it again repeats the request; index 1 below is that repeat.
  chief.sample.lose(`referee-race-wait-job-edit-${GameID}.html`)
  await checklist.getByLabel('关闭').click()
  await chief.toast('网络连接异常')
  await checklist.getByLabel('关闭').click()
  await eventually(() => chief.sent(`referee-race-wait-job-edit-${GameID}.html`)[1]).toEqual({
    referee: '2',
    job: ['3', '4'],
  })
  await jobs.getByText('司放裁判').waitFor()

  await jobs.getByLabel('修改高永康的职责').click()
  await checklist.getByText('集鸽裁判').click()
  // holdBack returns the function that lets the answer through. Holding both the save and the list
  // keeps open the two moments in which a tap could spoil the new job; save() ends the first and
  // answerList() the second.
  const answerList = holdBack(chief, `referee-race-wait-job-${GameID}.html`)
  const save = holdBack(chief, `referee-race-wait-job-edit-${GameID}.html`)
  await checklist.getByLabel('关闭').click()
  // Tapped while the save is under way. A dispatched event reaches the element even if something
  // covers it, so the checklist itself has to ignore the tap, and only 集鸽裁判 stays ticked.
  await checklist.getByText('监放裁判').dispatchEvent('click')
  expect(await checklist.getByRole('checkbox', { checked: true }).allInnerTexts()).toEqual(['集鸽裁判'])
  save()
  // Opened again before the list has the new job, which closing would take back.
  await jobs.getByLabel('修改高永康的职责').click()
  answerList()
  await checklist.getByRole('checkbox', { name: '集鸽裁判', checked: true }).waitFor()
  await checklist.getByLabel('关闭').click()

  await hers.getByText('职责分配').click()
  // The second referee may look at the allocation but not change it, so the job appears in a
  // disabled button.
  await second
    .screen('referee_card/referee_job_allocation_sub')
    .locator('button:disabled', { hasText: '司放裁判' })
    .waitFor()
  await second.back()
  await hers.getByText('司放裁判、监放裁判').waitFor()
  await hers.getByText('监放执裁').click()
  await answer(second, '需要按照以下顺序提交')
  // Who isn't registered yet when the duty is submitted does so above its form.
  refereeingOf(chief.sample).stages[GameID - 1]!.collect = {}
  // The empty collect record is enough for that duty to count as submitted, so the order of the
  // duties no longer keeps her out.
  await hers.getByText('监放执裁').click()
  const form = second.screen('referee_card/referee_watch_info_edit_sub')
  await form.getByText('确认提交').waitFor()
  for (const input of await form.locator('textarea, input:not([readonly])').all()) await input.fill('12')
  await form.getByPlaceholder('请选择司放时间').click()
  await pick(form)
  await form.getByText('确认提交').click()
  // The code of the following stage has to be refused, and the right one must still get through
  // after it.
  await showCode(second, stageCode(GameID + 1), stageCode(GameID))
  await answer(second, '扫描数据无效')
  await second.screen('referee_card/scene_referee_match_register_suc').getByText('返回').click()
  await eventually(second.pages).not.toContain('referee_card/scene_referee_match_register')
  // Registering doesn't submit the form. What was typed has to be there still, and the 12 in each
  // field gives the 12度12分12秒 shown next.
  await form.getByText('确认提交').click()
  await second.screen('referee_card/referee_watch_info_show_sub').getByText('12度12分12秒').first().waitFor()
  // The form must have left the stack, or the single step back would lead to it and not to the
  // stage.
  await eventually(second.pages).not.toContain('referee_card/referee_watch_info_edit_main')
  await second.back()
  await eventually(() => hers.getByText('已到场').count()).toBe(2)
}, 120000)

test('a drive is recorded through a stretch without network, and asks before it is left', async () => {
  // The clock has to be installed before the pages run, so that fastForward can later drive their
  // timers without real waiting.
  const phone = await startPhone({ as: SECOND, isOwn: true, prepare: (host) => host.clock.install() })
  const stage = readyToDrive(phone)
  // splice(0) empties the crew member's array in place and returns what was in it. With nobody
  // assigned to drive, recording must not start; the jobs are put back afterwards.
  const jobs = stage.crew[1]!.jobs.splice(0)
  await (await openStage(phone)).getByText('司放执裁').click()
  const drive = phone.screen('referee_card/fly_car_path_survey_sub')
  await drive.getByText('司放位置信息记录').waitFor()
  await drive.getByText('开启司放路线监测').click()
  await answer(phone, '请等待司放裁判录入')
  stage.crew[1]!.jobs = jobs
  await drive.getByText('开启司放路线监测').click()
  await answer(phone, '您是否确认开启司放路线监测')
  await drive.getByLabel('司放车').waitFor()
  await phone.host.getByText('监测期间请让本页面留在屏幕上').waitFor()
  await phone.host.getByRole('button', { name: '确定' }).click()
  await phone.back()
  await answer(phone, '确认要退出吗', '取消')
  const chief = await startPhone({ as: CHIEF, beside: phone, prepare: (host) => host.clock.install() })
  await (await openStage(chief)).getByText('司放执裁').click()
  const watched = chief.screen('referee_card/fly_car_path_survey_sub')
  await watched.getByLabel('司放车').waitFor()
  // Another page now covers the chief's map, so he misses the rest of the drive until he comes
  // back.
  await chief.open('my_honor')

  await phone.host.context().setOffline(true)
  // Two places are passed while offline: one recorded by the tap on 定位, the other after five
  // seconds of the page's clock. Both must be kept and counted as waiting.
  await placePhone(phone, '116.44,39.91')
  await drive.getByLabel('定位').click()
  await placePhone(phone, '116.45,39.90')
  await phone.host.clock.fastForward(5000)
  await drive.getByText('2个轨迹点等待上传').waitFor()
  await phone.offline(false)
  await drive.getByText('到达放飞点').click()
  await answer(phone, '您是否确认到达放飞点')
  await drive.locator('.map-pin.end').waitFor()
  // In order: the start, the two points recorded offline, and the arrival, which repeats the last
  // place. Number and toFixed allow for a latitude stored as text or with more digits.
  expect(stage.track!.map(({ lat }) => Number(lat).toFixed(2))).toEqual(['39.92', '39.91', '39.90', '39.90'])
  expect(stage.hasArrived).toBe(true)

  // His timers run on by 31 seconds while the map is covered. After he returns, the end of the way
  // must be there and lie within view.
  await chief.host.clock.fastForward(31000)
  await chief.back()
  await eventually(() => isInSight(watched.locator('.map-pin.end'))).toBe(true)
})

test('who looks on with his phone on its side sees the whole way beside the panel', async () => {
  const phone = await startPhone({ as: CHIEF })
  // Four points, each 0.05 degrees further east and south, so the last lies at 116.55, 39.75.
  // Start and car are thus far apart, and both are in sight only if the map fits the whole way.
  readyToDrive(phone).track = [0, 1, 2, 3].map((step) => ({
    long: 116.4 + step / 20,
    lat: 39.9 - step / 20,
    apart: step ? 5 : 1_800_000_000,
  }))
  await phone.host.setViewportSize({ width: 667, height: 375 })
  await (await openStage(phone)).getByText('司放执裁').click()
  const drive = phone.screen('referee_card/fly_car_path_survey_sub')
  await drive.getByText('司放位置信息记录').waitFor()
  for (const mark of [drive.locator('.map-pin.start'), drive.getByLabel('司放车')])
    await eventually(() => isInSight(mark)).toBe(true)
})

test('a referee replaces what a colleague has submitted meanwhile only if he wants to; his own comes after a lost answer', async () => {
  const chief = await startPhone({ as: CHIEF })
  const second = await startPhone({ as: SECOND, beside: chief })
  const stage = readyToDrive(chief)
  stage.crew[1]!.jobs = [JOBS.collect]
  // Puts the same text into each field that can be typed in, so that the stored record later tells
  // whose entry it is: 12 for the chief, 34 for the second referee.
  const enter = async (phone: TestPhone, text: string) => {
    await (await openStage(phone)).getByText('集鸽执裁').click()
    const form = phone.screen('referee_card/referee_collect_info_edit_sub')
    await form.getByPlaceholder('请选择集鸽时间').click()
    await pick(form)
    for (const input of await form.locator('textarea, input:not([readonly])').all()) await input.fill(text)
    return form
  }
  // Both forms are open before either is submitted, so neither referee has seen the other's entry.
  const [his, hers] = [await enter(chief, '12'), await enter(second, '34')]
  await his.getByText('添加图片').click()
  await chooseFile(chief)
  await his.getByLabel('删除图片').waitFor()
  const submitPath = `referee-race-wait-collect-submit-${GameID}.html`
  chief.sample.lose(submitPath)
  await his.getByText('确认提交').click()
  await chief.toast('网络连接异常')
  // Changed after the lost answer, and sent without any question about another referee: whatever
  // the first attempt left behind counts as his own.
  await fill(his, { 请输入集鸽总羽数: '13' })
  await his.getByText('确认提交').click()
  await chief.toast('提交成功')

  // Until it is certain that her few words may be sent, they would be lost with the page.
  const read = holdBack(second, `referee-race-wait-collect-${GameID}.html`)
  // Submitting first reads what is stored, and that answer is being held. Leaving at this moment
  // has to ask, and once the answer comes the colleague's entry is announced before anything is
  // replaced.
  await hers.getByText('确认提交').click()
  await second.back()
  await answerDialog(second, '写好的内容不会保留', '取消')
  read()
  await answerDialog(second, '其他裁判员已提交', '取消')
  expect(stage.collect).toMatchObject({ number: '13', cage: '12' })
  // Having declined once settles nothing: the next submission asks again, and only the
  // confirmation replaces 13 and 12 by her 34.
  await hers.getByText('确认提交').click()
  await answerDialog(second, '其他裁判员已提交')
  await second.toast('提交成功')
  expect(stage.collect).toMatchObject({ number: '34', cage: '34' })
})

test('a film goes up as it lies on the phone, which stays awake; one that has gone from there is told', async () => {
  const phone = await startPhone({ as: CHIEF, isOwn: true })
  readyToDrive(phone).crew[0]!.jobs.push(JOBS.watch)
  await phone.open('referee_card/referee_watch_info_edit_main', { GameID, is_allow: true })
  const form = phone.screen('referee_card/referee_watch_info_edit_sub')
  // An iPhone grants the first lock only just after a tap.
  await phone.host.evaluate(() => {
    // The first request succeeds only while a tap still counts as user activation; from then on
    // isKnown lets the others through. Grants and releases are written to the body in order, and a
    // refused request leaves no trace there.
    let isKnown = false
    document.body.dataset.locks = ''
    const note = (what: string) => (document.body.dataset.locks += what)
    const request = async () => {
      isKnown ||= navigator.userActivation.isActive
      if (!isKnown) throw new DOMException('', 'NotAllowedError')
      note('on ')
      return { release: () => note('off ') }
    }
    Object.defineProperty(navigator, 'wakeLock', { value: { request } })
  })
  await form.getByText('点击上传').click()
  // In the form's frame, turning a Response into a blob now fails as if memory had run out. The
  // film must therefore go up without being read whole that way.
  await form.locator('body').evaluate(() => {
    Response.prototype.blob = () => Promise.reject(new RangeError('Out of memory'))
  })
  // A copy in a temporary folder, since the file is deleted after its first upload was lost. The
  // second attempt then has to say that it can't be read any more.
  const film = join(mkdtempSync(join(tmpdir(), 'film-')), 'release.mp4')
  copyFileSync(clipFile('release'), film)
  phone.sample.lose('referee-race-upload-watch.html')
  await chooseFile(phone, film)
  await phone.host.getByText('还有1个文件未上传').waitFor()
  rmSync(film)
  await answerDialog(phone, '还有1个文件未上传')
  await answerDialog(phone, '文件已无法读取')

  await form.getByText('点击上传').click()
  await chooseFile(phone, clipFile('release'))
  await form.getByText('重新上传').waitFor()
  // Four locks, each released before the next is taken. One left on or two overlapping would
  // change this string.
  expect(await phone.host.evaluate(() => document.body.dataset.locks)).toBe('on off '.repeat(4))
})

test('the three duties are filled and corrected, and the completed stage leaves the pending list', async () => {
  const phone = await startPhone({ as: CHIEF, isOwn: true })
  readyToDrive(phone).crew[0]!.jobs.push(JOBS.watch)
  const detail = await openStage(phone)

  // Waits for the button first because all() lists only the fields present at that moment. The
  // time is optional since the signup form is filled without one.
  async function enter(duty: 'collect' | 'watch' | 'signup', time?: string) {
    const form = phone.screen(`referee_card/referee_${duty}_info_edit_sub`)
    await form.getByText('确认提交').waitFor()
    for (const input of await form.locator('textarea, input:not([readonly])').all()) await input.fill('12')
    if (time)
      await form
        .getByPlaceholder(time)
        .click()
        .then(() => pick(form))
    return form
  }
  // Right after submitting, the shown duty offers no 重新修改; it appears when the duty is opened
  // again from the stage. The form must also be gone before the step back, which should end at the
  // stage.
  async function submit(duty: 'collect' | 'watch' | 'signup', shows: string) {
    await phone.screen(`referee_card/referee_${duty}_info_edit_sub`).getByText('确认提交').click()
    await phone.screen(`referee_card/referee_${duty}_info_show_sub`).getByText(shows).first().waitFor()
    await eventually(phone.pages).not.toContain(`referee_card/referee_${duty}_info_edit_main`)
    expect(
      await phone.screen(`referee_card/referee_${duty}_info_show_main`).getByText('重新修改').count(),
    ).toBe(0)
    await phone.back()
  }

  await detail.getByText('报到执裁').click()
  await answer(phone, '需要按照以下顺序提交')
  await detail.getByText('集鸽执裁').click()
  const collect = await enter('collect', '请选择集鸽时间')
  await collect.getByText('添加图片').click()
  await chooseFile(phone)
  await collect.getByLabel('删除图片').waitFor()
  await submit('collect', '集鸽羽数')

  await detail.getByText('监放执裁').click()
  const watch = await enter('watch', '请选择司放时间')
  await watch.getByText('点击上传').click()
  await chooseFile(phone, clipFile('release'))
  await watch.getByText('重新上传').waitFor()
  await submit('watch', '点击播放视频')

  await detail.getByText('集鸽执裁').click()
  await phone.screen('referee_card/referee_collect_info_show_main').getByText('重新修改').click()
  await fill(collect, { 请输入集鸽总羽数: '3456' })
  await submit('collect', '3456')
  const [first, corrected] = phone.sent(`referee-race-wait-collect-submit-${GameID}.html`)
  // Only the number was typed again, so all other values must have been filled in from the stored
  // record. The kept picture is sent with its full address: a first /a.png would become the
  // phone's address followed by /static/a.png.
  expect(corrected).toEqual({ ...first, number: '3456', icon: [`${phone.address}/static${first!.icon[0]}`] })

  await detail.getByText('报到执裁').click()
  await enter('signup')
  await submit('signup', '暂无图片')

  await detail.locator('.van-button--warning', { hasText: '完成执裁' }).click()
  const report = phone.screen('referee_card/referee_summary_report')
  await fill(report, { 请输入本场赛事的执裁总结: '一切顺利' })
  // The button gives way to the keyboard, but not to a browser's bar that goes and comes back.
  const screen = phone.host.viewportSize()!
  // Changes count from the original height. At 60 the window is taller than at the start, and the
  // drop to -300 after it must still be taken for the keyboard.
  for (const [change, state] of [
    [-300, 'detached'],
    [60, 'visible'],
    [-300, 'detached'],
    [0, 'visible'],
  ] as const) {
    await phone.host.setViewportSize({ ...screen, height: screen.height + change })
    await report.getByText('确定').waitFor({ state })
  }
  // Turning the phone also costs height, but the width changes with it, so the button has to stay.
  await phone.host.setViewportSize({ width: screen.height, height: screen.width })
  await report.getByText('确定').waitFor()
  await phone.host.setViewportSize(screen)
  // The stage is completed although the answer is lost: the page beneath turns grey while the
  // report stays open. The second tap must then close the report like a success.
  phone.sample.lose(/wait-complete/)
  await report.getByText('确定').click()
  await detail.locator('.grey', { hasText: '完成执裁' }).waitFor()
  await report.getByText('确定').click()
  await eventually(phone.pages).not.toContain('referee_card/referee_summary_report')
  expect(refereeingOf(phone.sample).stages[GameID - 1]!.summary).toBe('一切顺利')
  // The pending list beneath was loaded before the completion, so it has to refresh by itself.
  await eventually(() =>
    phone.screen('referee_card/wait_referee_match_sub').getByText('前往执裁').count(),
  ).toBe(2)
  await phone
    .screen('referee_card/my_referee_card_main')
    .getByText('(已执裁13场)')
    .waitFor({ state: 'attached' })
})
