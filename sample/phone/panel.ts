import type { Outside } from '../../src/runtime/browser/outside'
import type { Phone } from '../../src/runtime/browser/phone'
import style from './panel.css?inline'
import { escape } from './sheet'

/** What a feature brings to the host page: the default export of a file `<name>.phone.ts` in its folder. */
export interface PhoneFeature {
  /** The services of the outside world that it plays. */
  outside?: Partial<Outside>
  /** The buttons of the panel by their heading and their label. A text that one gives is shown in the panel. */
  scenes?: Record<string, Record<string, (phone: Phone) => string | void | Promise<string | void>>>
}

interface Offer {
  scenes: { heading: string; name: string; label: string; restarts?: boolean }[]
  password: string
  accounts: [role: string, name: string, account: string][]
}

type Play = () => string | void | Promise<string | void>

const SYSTEM = 'sample:system'

/** A panel beside the phone that lets things happen to the app which otherwise only the world does. */
export async function showPanel(phone: Phone, features: PhoneFeature[]) {
  const { scenes, password, accounts }: Offer = await (await fetch('/scenes')).json()
  const plays: Play[] = []
  const button = (content: string, play: Play, isChosen = false) =>
    `<button data-play="${plays.push(play) - 1}" class="${isChosen ? 'chosen' : ''}">${content}</button>`

  const groups: Record<string, string[]> = {}
  for (const { heading, name, label, restarts } of scenes) {
    groups[heading] ??= []
    groups[heading].push(button(escape(label), () => playAtServer(phone, name, restarts)))
  }
  for (const [heading, group] of features.flatMap(({ scenes = {} }) => Object.entries(scenes))) {
    groups[heading] ??= []
    groups[heading].push(
      ...Object.entries(group).map(([label, play]) => button(escape(label), () => play(phone))),
    )
  }

  const system = (name: string, label: string) =>
    button(label, () => switchSystem(name), localStorage.getItem(SYSTEM) === name)
  const account = ([role, name, account]: string[]) =>
    button(`<b>${escape(account)}</b><span>${escape(name)}</span><i>${escape(role)}</i>`, () => copy(account))

  const panel = document.createElement('details')
  panel.className = 'scenes'
  // In a narrower window it lies over the phone.
  const beside = matchMedia('(min-width: 1000px)')
  panel.open = beside.matches
  beside.onchange = () => (panel.open = beside.matches)
  panel.innerHTML = `
    <summary>场景</summary>
    <h2>手机</h2>
    <div class="scenes-row">${system('android', 'Android')}${system('ios', 'iPhone')}</div>
    <h2>账号 <small>点击复制，密码均为 ${button(password, () => copy(password))}</small></h2>
    <ul>${accounts.map((row) => `<li>${account(row)}</li>`).join('')}</ul>
    ${Object.entries(groups)
      .map(
        ([heading, buttons]) =>
          `<details name="scenes"><summary>${escape(heading)}</summary><div>${buttons.join('')}</div></details>`,
      )
      .join('')}`
  document.head.append(Object.assign(document.createElement('style'), { textContent: style }))
  document.body.append(panel)

  // The phone keeps the focus: its next key is typed there.
  panel.addEventListener('mousedown', (event) => event.preventDefault())
  let timer: number | undefined
  panel.addEventListener('click', async ({ target }) => {
    const pressed = (target as Element).closest('button')
    if (!pressed) return
    panel.dataset.said = (await plays[Number(pressed.dataset.play)]()) ?? pressed.textContent
    clearTimeout(timer)
    timer = window.setTimeout(() => delete panel.dataset.said, 2500)
  })
}

async function playAtServer(phone: Phone, name: string, restarts?: boolean) {
  const token = phone.storage.getItem('HttpToken') ?? ''
  const response = await fetch(`/scene/${name}`, { method: 'POST', body: new URLSearchParams({ token }) })
  if (!response.ok) return '这个场景现在无法上演'
  if (restarts) location.reload()
  return (await response.json()).said as string | undefined
}

function switchSystem(name: string) {
  localStorage.setItem(SYSTEM, name)
  location.reload()
}

async function copy(text: string) {
  await navigator.clipboard.writeText(text)
  return `已复制 ${text}`
}
