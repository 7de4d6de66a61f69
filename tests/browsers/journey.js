// Runs in the host page of a browser that no driver steers, and reports each step to the server.
const report = (text) => fetch('/journey', { method: 'POST', body: text })
const pause = (ms) => new Promise((resolve) => setTimeout(resolve, ms))

/**
 * Asks again after pauses of 50 ms, for up to 20 seconds, and returns the first truthy answer.
 * `ask` must answer directly: a promise would count as found at once.
 */
async function until(what, ask) {
  for (const end = Date.now() + 20000; Date.now() < end; await pause(50)) {
    const found = ask()
    if (found) return found
  }
  throw new Error(`Waited in vain for ${what}`)
}

/**
 * Searches the last visible window of that name in the phone's list. While there is none the
 * result is empty rather than an error, so that `until` can go on asking.
 */
const all = (page, selector) => {
  const shown = phone.windows.list.findLast(({ frame, visible }) => frame.name === page && visible)
  return [...(shown?.frame.contentDocument.querySelectorAll(selector) ?? [])]
}

/**
 * Waits for the first visible element that contains the text. A part is enough: '登录' also fits a
 * button '密码登录', so the selector has to tell them apart.
 */
const find = (page, selector, text = '') =>
  until(`${selector} ${text} in ${page}`, () =>
    all(page, selector).find(
      (element) =>
        element.textContent.includes(text) && element.checkVisibility({ visibilityProperty: true }),
    ),
  )

const tap = async (page, selector, text) => (await find(page, selector, text)).click()

/** As a finger does it: only then does the browser's own back button lead back. */
async function press(element) {
  // Its window may still slide in.
  await pause(600)
  // The element's box counts from its frame, the frame's from the host page, and the hand's place
  // from the screen. With the frame at 0, an element at 100 that is 20 wide is pressed at x = 110.
  // This holds while the browser's window lies in the upper left corner of the screen and its bars
  // are above the page.
  const { left, top, width, height } = element.getBoundingClientRect()
  const frame = element.ownerDocument.defaultView.frameElement.getBoundingClientRect()
  const toolbar = outerHeight - innerHeight
  const place = [frame.left + left + width / 2, toolbar + frame.top + top + height / 2]
  await fetch('/hand', { method: 'POST', body: place.map(Math.round).join(' ') })
}

async function type(page, placeholder, value) {
  const field = await find(page, `input[placeholder*="${placeholder}"]`)
  // Setting the value from a script fires no event, so the page learns of it only by the `input`
  // event that follows.
  field.value = value
  field.dispatchEvent(new Event('input'))
  await pause(100)
}

/**
 * Leads back to the first tab, where the next step begins. Ten presses are allowed, each with 600
 * ms for its window to close; if the home page isn't on top after them, the journey fails.
 */
async function goHome() {
  const first = phone.windows.find('vexa_index')
  for (let presses = 0; !first.onTop; presses++) {
    if (presses === 10) throw new Error('The back key leads to no home page')
    phone.windows.back()
    await pause(600)
  }
  await tap('vexa_index', 'button', '首页')
}

/**
 * Run in this order, under the names that are reported. `start` comes first because it gives the
 * consent, and `photo` needs the account that `login` has signed in.
 */
const steps = {
  async start() {
    const agree = await find('privacy_policy_main', 'button.agree')
    const policy = await until('the policy', () => phone.windows.find('about_statement'))
    await pause(1500)
    // The policy's lower edge less the button's upper one: 620 and 600 mean that 20 px are
    // covered, while zero or less leaves the button free.
    const covered = policy.frame.offsetTop + policy.frame.offsetHeight - agree.getBoundingClientRect().top
    if (covered > 0) throw new Error(`The policy covers ${covered} px of the buttons`)
    await press(agree)
    await find('vexa_home', '.news-cell')
    await until('the end of the splash screen', () => !document.querySelector('.splash'))
    await pause(500)
  },

  // The windows are opened with real clicks because the browser's own back button must close them.
  // The first return takes away only the question and stays on its page; the next two lead one
  // page back each.
  async 'back button'() {
    await press(await find('vexa_index', 'button', '我的'))
    await press(await find('vexa_my_center_main', 'button', '官方信息'))
    await press(await find('about_list', 'button', '更多信息'))
    await find('about_more_info', 'main')
    const page = () => phone.windows.topWindow()
    // Not awaited, as the question stays open until the back button answers it, and the step would
    // hang here.
    void page().frame.runtime.dialogs.confirm('确定离开？')
    const isAsked = () => document.querySelector('[role=dialog]')?.checkVisibility()
    await until('the question', isAsked)
    for (const name of ['about_more_info', 'about_list', 'vexa_index']) {
      await pause(600)
      // Without a body the server presses the browser's back button; with a place it clicks there.
      await fetch('/hand', { method: 'POST' })
      await until(`${name} on top`, () => page().frame.name === name && !isAsked())
    }
  },

  async article({ title }) {
    await tap('vexa_home', '.news-cell', title)
    await find('read_news', '.rich-text p')
  },

  async login({ account, password }) {
    const form = 'account_login_sub'
    await tap('vexa_index', 'button', '我的')
    await tap('vexa_my_center_main', 'h1', '登录')
    await tap(form, 'button, .van-tab', '密码登录')
    await tap(form, '.van-checkbox__icon')
    await pause(100)
    await type(form, '手机号', account)
    await type(form, '密码', password)
    await tap(form, '.van-button', '登录')
    await find('vexa_my_center_main', 'p', account)
  },

  async photo() {
    const [info, choice] = ['personal/personal_account_info', '从手机相册选择']
    await tap('vexa_index', 'button', '我的')
    await tap('vexa_my_center_main', 'h1')
    await tap(info, '[aria-label="修改头像"]')
    // The sheet is drawn in the host page, where `find` doesn't look: it searches the windows'
    // documents.
    const choices = () => [...document.querySelectorAll('.van-action-sheet__item')]
    const item = await until(choice, () => choices().find(({ textContent }) => textContent.includes(choice)))
    item.click()
    // WebKit opens a chooser only within the tap, which ends with its microtasks.
    for (let rest = 100; rest; rest--) await Promise.resolve()
    // The rounds above let the tap's promise chains run on without giving way to a timer. `until`
    // would wait with one, and so accept a chooser that comes too late for WebKit.
    const chooser = document.querySelector('input[type=file]')
    if (!chooser) throw new Error('The chooser comes too late after the tap')
    // A blank canvas gives a real PNG without any file on the disk.
    const photo = await new Promise((resolve) => document.createElement('canvas').toBlob(resolve))
    const chosen = new DataTransfer()
    chosen.items.add(new File([photo], 'photo.png', { type: photo.type }))
    // A script can't name a file for an input, but it can hand over the list of a `DataTransfer`.
    // The `change` event is sent by hand, as this fires none.
    chooser.files = chosen.files
    chooser.dispatchEvent(new Event('change'))
    await tap(info, 'button', '使用照片')
    await until('the new portrait', () => document.querySelector('.van-toast')?.textContent.includes('成功'))
  },

  async 'race table'({ race }) {
    const page = 'match_detail/match_result_sub'
    await tap('vexa_home', 'button', '赛事规程')
    await tap('vexa_match_list_sub', '.race-cell', race)
    await tap('match_detail/match_details_main', 'nav button, nav .van-tabbar-item', '比赛结果')
    await find(page, '.medal')
    const table = await find(page, '.slide-table')
    const [head, body] = [await find(page, '.slide-head .stays'), await find(page, '.slide-body')]
    // Measured before the scrolling, since the checks below compare with the head's first place
    // and the height of the first results.
    const [place, firstPage] = [head.getBoundingClientRect(), body.offsetHeight]
    // Goes to the far right and the bottom at once; reaching the bottom has to bring further
    // results, which make the body higher.
    table.scrollTo(table.scrollWidth, table.scrollHeight)
    await until('further results', () => body.offsetHeight > firstPage)
    if (!table.scrollLeft) throw new Error("The table doesn't scroll sideways")
    const { left, top } = head.getBoundingClientRect()
    // Sideways, 1 px is left for rounding. Upwards the head may move until it meets the page's
    // upper edge: from 200 to 0 is fine, to -5 is not.
    if (Math.abs(left - place.left) > 1 || top < 0) throw new Error("The table's head has scrolled away")
  },

  async purchase({ goods, payPassword }) {
    const [order, verify] = ['mall/order/order_submit_by_normal', 'wallet/payment_password_verify']
    await tap('vexa_home', 'button', '网上商城')
    await tap('vexa_online_mall_new', '.mall-card', goods)
    await tap('mall_details_main', '.van-button', '立即购买')
    const total = (await find(order, '.pay-bar .price')).textContent
    await tap(order, '.van-button', '提交订单')
    await tap('vexa_common_confirm', 'button', '确认')
    await tap('wallet/payment_channel_list', '.van-button', '确认支付')
    await tap(verify, 'button', '密码支付')
    for (const key of payPassword) await tap(verify, '.number-keyboard button', key)
    await find('mall/order/order_payment_success', 'body', '恭喜您，支付成功')
    // The sign before the amount is cut off, and the rounding removes fractions such as 19.99 *
    // 100 = 1998.9999999999998. `/spent` counts from the server's start, so a second step that
    // spends money would upset the comparison.
    const [shown, taken] = [Math.round(total.slice(1) * 100), await (await fetch('/spent')).json()]
    if (shown !== taken) throw new Error(`${shown} cents were shown and ${taken} taken`)
  },

  async 'live room'({ live }) {
    // The picture and the chat are pages of their own, so each is searched by its own name.
    const [view, chat] = ['vexa_normal_live_play_video', 'vexa_normal_live_play_chat']
    await tap('vexa_home', 'button', '视频直播')
    await tap('live_manage/vexa_live_video_paixu_sub', '.live-cell', live)
    await plays(view)
    await staysAboveKeyboard(await find(chat, 'input[placeholder*="我来说两句"]'))
    await type(chat, '我来说两句', '好鸽好运')
    await tap(chat, '.van-button', '发送')
    await find(chat, '.own', '好鸽好运')
  },

  async "seller's room"({ sellerLive }) {
    await tap('vexa_home', 'button', '商家直播')
    await tap('seller_live/seller_live_list_sub', '.seller-live-cell', sellerLive)
    await plays('seller_live/seller_video_live_player')
  },
}

/**
 * For the second run, after the reload: the server then drops requests for the app, so these pages
 * must come from what the browser has stored.
 */
const laterSteps = {
  async 'start from the phone alone'() {
    await find('vexa_home', '.news-cell')
    await tap('vexa_index', 'button', '我的')
    await find('vexa_my_center_main', 'p')
  },
}

/**
 * A video counts once it is shown, has a picture size and isn't paused. Then its clock must gain
 * more than 2 seconds and new frames must be drawn, as the clock alone could run on over a still
 * picture.
 */
async function plays(page) {
  const video = await until(`a picture in ${page}`, () =>
    all(page, 'video').find(({ offsetWidth, videoWidth, paused }) => offsetWidth && videoWidth && !paused),
  )
  const frames = () => video.getVideoPlaybackQuality().totalVideoFrames
  const [time, drawn] = [video.currentTime, frames()]
  await until(`moving pictures in ${page}`, () => video.currentTime > time + 2 && frames() > drawn)
}

/** Plays the keyboard of an iPhone: it lies over the page, and only the visual viewport gets lower. */
async function staysAboveKeyboard(field) {
  const { frameElement } = field.ownerDocument.defaultView
  const lowerEdge = () => frameElement.getBoundingClientRect().top + field.getBoundingClientRect().bottom
  // The keyboard takes 40 % of the height: of 800 px, 480 are left. A field that ends above that
  // line would pass without moving, so it is refused.
  const height = Math.round(innerHeight * 0.6)
  if (lowerEdge() < height) throw new Error('The keyboard would not cover the field')
  field.focus()
  // The property on the object itself hides the browser's own getter. It has to be configurable,
  // or the `delete` below couldn't bring the real height back.
  Object.defineProperty(visualViewport, 'height', { value: height, configurable: true })
  visualViewport.dispatchEvent(new Event('resize'))
  await until('the field above the keyboard', () => lowerEdge() <= height)
  delete visualViewport.height
  visualViewport.dispatchEvent(new Event('resize'))
  await until('the room that the keyboard took', () => lowerEdge() > height)
}

/**
 * Reports each step once it is done and goes home before the next. The first error ends the run,
 * with its reason and the visible windows in the last report.
 */
export async function journey(facts) {
  try {
    for (const [name, step] of Object.entries(facts.isCut ? laterSteps : steps)) {
      await step(facts)
      await report(name)
      await goHome()
    }
    if (facts.isCut) return await report('passed')
    // The reload finds the server cut off, so the start page has to be in the cache first.
    while (!(await caches.match('/'))) await pause(500)
    // The server destroys this very request, so its failure is expected and mustn't end the
    // journey.
    await fetch('/cut').catch(() => {})
    location.reload()
  } catch (error) {
    const pages = phone.windows.list.filter(({ visible }) => visible).map(({ frame }) => frame.name)
    await report(`failed: ${error.message} (open: ${pages.join(', ')})`)
  }
}
