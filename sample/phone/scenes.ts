/*
 * Builds a panel of buttons that restart the app in a chosen situation, send it an event, switch
 * the system or copy an account. One click listener serves them all: a button's data attribute
 * names the action and its value the choice. System and start scenes take effect through a reload,
 * while events act on the running phone through its windows.
 */
import type { Phone } from '../../src/runtime/browser/phone'
import { escape } from './sheet'
import style from './scenes.css?inline'

const SYSTEM = 'sample:system'

/**
 * The keys go to the server as the last part of `/scene/…`, the texts are the button labels.
 */
const starts = {
  normal: '正常启动',
  'forced-update': '强制更新',
  'new-statement': '隐私政策更新（iPhone）',
  'popup-advert': '弹窗广告',
  'full-advert': '全屏广告',
  grey: '首页置灰',
  failure: '版本检查失败',
  'new-package': '资源包更新',
}

const events = {
  away: '离开五分钟后返回',
  news: '推送：打开一篇新闻',
  race: '推送：打开赛事列表',
}

/** A panel beside the phone that lets things happen to the app which otherwise only the world does. */
export async function showScenes(phone: Phone) {
  const { password, accounts } = await (await fetch('/scene/accounts')).json()
  const buttons = (kind: string, texts: Record<string, string>) =>
    Object.entries(texts)
      .map(([name, text]) => `<button data-${kind}="${name}">${text}</button>`)
      .join('')
  const system = localStorage.getItem(SYSTEM)

  const panel = document.createElement('details')
  panel.className = 'scenes'
  panel.open = innerWidth >= 1000
  panel.innerHTML = `
    <summary>场景</summary>
    <h2>手机</h2>
    <div class="scenes-row">${buttons('system', { android: 'Android', ios: 'iPhone' })}</div>
    <h2>重新启动，并且</h2>
    <div>${buttons('start', starts)}</div>
    <h2>现在</h2>
    <div>${buttons('event', events)}</div>
    <h2>账号 <small>点击复制，密码均为 <button data-copy="${password}">${password}</button></small></h2>
    <ul>${accounts
      .map(
        ([role, name, account]: string[]) =>
          `<li><button data-copy="${escape(account)}"><b>${escape(account)}</b><span>${escape(name)}</span><i>${escape(role)}</i></button></li>`,
      )
      .join('')}</ul>`
  // With no system stored the selector looks for `null`, finds nothing, and neither button is
  // marked.
  panel.querySelector(`[data-system="${system}"]`)?.classList.add('chosen')
  document.head.append(Object.assign(document.createElement('style'), { textContent: style }))
  document.body.append(panel)

  panel.addEventListener('click', async (event) => {
    // A click beside the buttons gives an empty object, so none of the branches below runs.
    const {
      system,
      start,
      event: happening,
      copy,
    } = (event.target as Element).closest('button')?.dataset ?? {}
    if (system) localStorage.setItem(SYSTEM, system)
    // Awaited so that the server has answered the scene before the page reloads.
    if (start) await fetch(`/scene/${start}`)
    if (system || start) location.reload()
    if (happening === 'away') stayAway(phone)
    else if (happening) void openPush(phone, happening)
    if (copy) {
      await navigator.clipboard.writeText(copy)
      panel.dataset.copied = `已复制 ${copy}`
      setTimeout(() => delete panel.dataset.copied, 1500)
    }
  })
}

/** The entry page measures the time in the background, so it is its clock that moves on. */
function stayAway({ windows: { list } }: Phone) {
  list.forEach((window) => window.fire('pause'))
  setTimeout(() => {
    // The window inside the frame has its own Date, so the host page's clock stays as it is.
    const { Date: clock } = list[0]!.frame.contentWindow as Window & typeof globalThis
    const { now } = clock
    // Adds 300000 ms, five minutes, to `Date.now` alone. It wraps the function found there, so
    // being away twice in the same frame moves the clock by ten minutes. The change lies between
    // pause and resume, so the time measured between them includes it.
    clock.now = () => now() + 300000
    list.forEach((window) => window.fire('resume'))
  }, 500)
}

async function openPush(phone: Phone, what: string) {
  const [title, content, target] =
    what === 'news'
      ? ['协会通知', '关于做好秋季赛事集鸽与放飞安全工作的通知', { type: 1, unique_key: '6701' }]
      : ['赛事提醒', '本周末的比赛开始集鸽', { type: 33, unique_key: '' }]
  document.title = `(1) ${document.title}`
  const { plugin } = phone.windows.list[0]!.frame.runtime!
  await plugin.displayNotification({ title, content, time: '现在', icon: '/icon.svg' })
  // Reached once the displayed notice has resolved, so the index window hears of the push after
  // the notice.
  phone.windows.find('vexa_index')?.fire('NotificationOpened', target)
}
