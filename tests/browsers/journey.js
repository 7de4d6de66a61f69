// Runs in the host page of a browser that no driver steers, and reports each step to the server.
const report = (text) => fetch('/journey', { method: 'POST', body: text })
const pause = (ms) => new Promise((resolve) => setTimeout(resolve, ms))

async function until(what, ask) {
  for (const end = Date.now() + 20000; Date.now() < end; await pause(50)) {
    const found = ask()
    if (found) return found
  }
  throw new Error(`Waited in vain for ${what}`)
}

const find = (page, selector, text = '') =>
  until(`${selector} ${text} in ${page}`, () => {
    const shown = phone.windows.list.findLast(({ frame, visible }) => frame.name === page && visible)
    const all = shown?.frame.contentDocument.querySelectorAll(selector) ?? []
    return [...all].find((element) => element.textContent.includes(text))
  })

async function type(placeholder, value) {
  const field = await find('account_login_sub', `input[placeholder*="${placeholder}"]`)
  field.value = value
  field.dispatchEvent(new Event('input'))
}

export async function journey({ title, account, password }) {
  try {
    const agree = await find('privacy_policy_main', 'button.agree')
    const policy = await until('the policy', () => phone.windows.find('about_statement'))
    await pause(1500)
    const covered = policy.frame.offsetTop + policy.frame.offsetHeight - agree.getBoundingClientRect().top
    if (covered > 0) throw new Error(`The policy covers ${covered} px of the buttons`)
    agree.click()
    await find('vexa_home', '.news-cell')
    await until('the end of the splash screen', () => !document.querySelector('.splash'))
    await report('start')

    await pause(500)
    ;(await find('vexa_home', '.news-cell', title)).click()
    await find('read_news', '.rich-text p')
    await report('article')

    phone.windows.back()
    ;(await find('vexa_index', 'button', '我的')).click()
    ;(await find('vexa_my_center_main', 'h1', '登录')).click()
    ;(await find('account_login_sub', 'button, .van-tab', '密码登录')).click()
    ;(await find('account_login_sub', '.van-checkbox__icon')).click()
    await pause(100)
    await type('手机号', account)
    await type('密码', password)
    await pause(100)
    ;(await find('account_login_sub', '.van-button', '登录')).click()
    await find('vexa_my_center_main', 'p', account)
    await report('login')
    await report('passed')
  } catch (error) {
    await report(`failed: ${error.message}`)
  }
}
