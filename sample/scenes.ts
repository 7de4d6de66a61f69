/*
 * Lets the panel beside the phone choose what the app hears when it asks for its version, and
 * lists accounts to log in with. `playScene` looks up a scene by name and puts its answer in place
 * of the route's. The package scene has to be played before its file can be fetched, because
 * playing it is what makes the package.
 */
import { existsSync } from 'node:fs'
import type { VersionAnswer } from '../src/shell/vexa_check_version'
import { packApp } from '../scripts/package.mjs'
import { versionAnswer } from './shell/home'
import type { Sample } from './sample'
import { SAMPLE_PASSWORD } from './account/users'
import { lofts, picture } from './world'

/**
 * The merge is shallow: a scene's `app` or `resource` replaces the whole of the usual one.
 */
const answer = (changes: Partial<VersionAnswer>) => ({ code: 0, data: { ...versionAnswer, ...changes } })
const newPackage = '1.0.1'
let packed: ReturnType<typeof packApp> | undefined

/** What the app can meet at its start. */
const scenes = {
  // Not the same as removing the answer: it sets one with nothing changed, which displaces the
  // scene played before.
  normal: () => answer({}),
  'forced-update': () =>
    answer({
      version: '2.1.0',
      lowest: '2.0.0',
      app: {
        content:
          '1. 全新赛事直播，归巢名次实时更新\n2. 足环验证支持一次扫描多枚\n3. 拍卖出价更顺畅\n4. 修复已知问题',
        download: 'https://www.vexa.example/download',
      },
    }),
  'new-statement': () => answer({ version: `1.0.${Math.floor(Date.now() / 1000)}` }),
  'popup-advert': () =>
    answer({
      alert: [
        { image: picture('advert', 3, '秋季联赛', '报名火热进行中'), width: 600, type: 33, unique_key: '' },
      ],
    }),
  'full-advert': () =>
    answer({
      full: [
        { image: picture('advert', 8, '春季收鸽', '百座公棚同步开启'), type: 19, unique_key: lofts[0]!.key },
      ],
    }),
  grey: () => answer({ background_grey: true }),
  failure: () => ({ code: 100 }),
  'new-package': (dist: string) => {
    // Packed once for as long as the process runs, so the hash sent here and the file served later
    // belong together. A later build of the app is not picked up until a restart.
    packed ??= packApp(dist)
    return answer({ resource: { version: newPackage, base: '/scene/package-', sha256: packed.sha256 } })
  },
}

/** Answers the panel beside the phone. */
export function playScene(sample: Sample, name: string, dist: string): string | Uint8Array | undefined {
  // Undefined until `new-package` has been played.
  if (name === `package-${newPackage}.wgt`) return packed?.data
  if (name === 'accounts') return JSON.stringify(accountsOf(sample))
  // A package is made of the built app, which a server for development may lack.
  if (!Object.hasOwn(scenes, name) || (name === 'new-package' && !existsSync(dist))) return
  // Scenes share this one path, and `answer` drops the earlier entry for it, so the last scene
  // played counts.
  sample.answer('app-version.html', scenes[name as keyof typeof scenes](dist))
  // Empty but not undefined, which stands for a name that cannot be served.
  return ''
}

/** Runs in the host page before the phone: the panel's choice of a system is the browser's then. */
export const systemScript = `{
  const agents = { ios: '(iPhone; CPU iPhone OS 18_5 like Mac OS X)', android: '(Linux; Android 15; Pixel 9)' }
  const agent = agents[localStorage.getItem('sample:system')]
  if (agent) Object.defineProperty(navigator, 'userAgent', { value: 'Mozilla/5.0 ' + agent })
}`

const roles = { ass_manager: '协会', shack_manager: '公棚', club_manager: '俱乐部', bSeller: '商家' } as const

/** One account of every set of roles. */
function accountsOf({ users }: Sample) {
  // Keyed by the joined labels, so the first user with a set of roles represents it and later ones
  // are passed over.
  const shown = new Map<string, string[]>()
  for (const { data } of users) {
    // The order of `roles` fixes the label: an association manager who also sells is `协会、商家`, and
    // someone without a role is `鸽友`.
    const held = Object.entries(roles).filter(([role]) => data[role as keyof typeof roles])
    const role = held.map(([, label]) => label).join('、') || '鸽友'
    if (!shown.has(role)) shown.set(role, [role, data.nickname ?? '', data.account])
  }
  return { password: SAMPLE_PASSWORD, accounts: [...shown.values()] }
}
