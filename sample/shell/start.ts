/*
 * Answers the app's version check and lets scenes replace that answer, so that a restart shows an
 * update, an advert, a grey home page or a failure. A scene merges its changes into the normal
 * answer and hands the result to `sample.answer`. The new-package scene also builds the archive
 * that the raw route then serves.
 */
import { existsSync } from 'node:fs'
import { packApp } from '../../scripts/package.mjs'
import type { VersionAnswer } from '../../src/shell/updates/vexa_check_version'
import type { Feature, Scene } from '../feature'
import { dist } from '../files'
import { found } from '../kit'
import { lofts, picture } from '../world'

/** What the app hears at its start; a scene changes it. */
export const versionAnswer: VersionAnswer = { version: '1.0.0', lowest: '1.0.0' }

/**
 * Used for both the route's address and the announced version, which keeps them in step.
 */
const NEW_PACKAGE = '1.0.1'
/**
 * Built when the new-package scene is first played and then kept for later plays; until then the
 * package route has nothing to give.
 */
let packed: ReturnType<typeof packApp> | undefined

/**
 * `changes` is a function so that its values are worked out when the scene is played, not at load:
 * the time in a version, or the building of the package. Playing `grey` gives version and lowest
 * `1.0.0` plus `background_grey: true`; `failure` changes no data, just the code to 100.
 */
const start = (label: string, changes: () => Partial<VersionAnswer>, code = 0): Scene => ({
  label,
  restarts: true,
  play: (sample) => sample.answer('app-version.html', { code, data: { ...versionAnswer, ...changes() } }),
})

export default {
  routes: {
    'GET app-version.html': () => versionAnswer,
    'POST data-open.html': () => null,
    'POST data-browse.html': () => null,
    'POST data-subject.html': () => null,
  },
  raw: {
    'statistics/{what:.*}': ({ response }) => void response.writeHead(204).end(),
    [`scene/package-${NEW_PACKAGE}.wgt`]: () => packed && { type: 'application/zip', body: packed.data },
  },
  scenes: {
    '重新启动，并且': {
      normal: start('正常启动', () => ({})),
      'forced-update': start('强制更新', () => ({
        version: '2.1.0',
        lowest: '2.0.0',
        app: {
          content:
            '1. 全新赛事直播，归巢名次实时更新\n2. 足环验证支持一次扫描多枚\n3. 拍卖出价更顺畅\n4. 修复已知问题',
          download: 'https://www.vexa.example/download',
        },
      })),
      'new-statement': start('隐私政策更新', () => ({
        version: `1.0.${Math.floor(Date.now() / 1000)}`,
      })),
      'popup-advert': start('弹窗广告', () => ({
        alert: [
          {
            image: picture('advert', 3, '秋季联赛', '百座公棚 同场竞翔'),
            width: 600,
            type: 33,
            unique_key: '',
          },
        ],
      })),
      'full-advert': start('全屏广告', () => ({
        full: [
          {
            image: picture('advert', 8, '春季收鸽', '百座公棚同步开启'),
            type: 19,
            unique_key: lofts[0]!.key,
          },
        ],
      })),
      grey: start('首页置灰', () => ({ background_grey: true })),
      failure: start('版本检查失败', () => ({}), 100),
      'new-package': start('资源包更新', () => {
        // A package is made of the built app, which a server for development may lack.
        packed ??= found(existsSync(dist) ? packApp(dist) : undefined)
        const { runtime, sha256 } = packed
        return { resource: { version: NEW_PACKAGE, base: '/scene/package-', runtime, sha256 } }
      }),
    },
  },
} satisfies Feature
