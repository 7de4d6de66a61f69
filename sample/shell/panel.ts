/*
 * Answers the panel's requests: the phone's script, the list of scenes and sample accounts, and
 * the playing of one scene. Scenes are gathered from the features' own declarations, so one that a
 * feature declares appears on the panel and can be played by its name. The scenes declared here
 * move the sample's clock or disturb the next awaited answer.
 */
import { SAMPLE_PASSWORD } from '../account/users'
import type { Feature, Scene } from '../feature'
import { json } from '../files'
import { DAY, HOUR, MINUTE } from '../kit'
import { phoneScript } from '../phone/build'
import type { Sample } from '../sample'

const roles = { ass_manager: '协会', shack_manager: '公棚', club_manager: '俱乐部', bSeller: '商家' } as const

/** One account of every set of roles. */
function accountsOf({ users }: Sample) {
  // The first account met with a set of roles stands for it. One that holds both 协会 and 公棚 gets
  // the label `协会、公棚` and so a row of its own, apart from either role alone.
  const shown = new Map<string, string[]>()
  for (const { data } of users) {
    const held = Object.entries(roles).filter(([role]) => data[role as keyof typeof roles])
    const role = held.map(([, label]) => label).join('、') || '鸽友'
    if (!shown.has(role)) shown.set(role, [role, data.nickname ?? '', data.account])
  }
  return [...shown.values()]
}

const scenesOf = ({ features }: Sample) =>
  features
    .flatMap(({ scenes = {} }) => Object.entries(scenes))
    .flatMap(([heading, group]) =>
      Object.entries(group).map(([name, { label, restarts }]) => ({ heading, name, label, restarts })),
    )

const later = (label: string, seconds: number): Scene => ({
  label,
  // The clock counts seconds, while `Date` takes milliseconds.
  play({ clock }) {
    clock.advance(seconds)
    return `协会时间 ${new Date(clock.now() * 1000).toLocaleString('zh-CN')}`
  },
})

/** All but the statistics, which nobody waits for. */
const AWAITED = /^(?!data-)/

/** Answers the panel beside the phone. */
export default {
  raw: {
    'phone.js': async () => ({ type: 'text/javascript', body: await phoneScript() }),
    scenes: ({ sample }) =>
      json({ scenes: scenesOf(sample), password: SAMPLE_PASSWORD, accounts: accountsOf(sample) }),
    'scene/{name:any}': ({ sample, keys, form }) => {
      // A name that no feature declares ends here, before anything is played.
      if (!scenesOf(sample).some(({ name }) => name === keys.name)) return
      return json({ said: sample.play(keys.name, sample.session(form.token).account) })
    },
  },
  scenes: {
    协会的时间: {
      'minutes-later': later('快进五分钟', 5 * MINUTE),
      'hour-later': later('快进一小时', HOUR),
      'day-later': later('快进一天', DAY),
    },
    网络: {
      'late-answer': { label: '下一个应答迟到五秒', play: (sample) => sample.delay(AWAITED, 5000) },
      'lost-answer': { label: '下一个应答丢失', play: (sample) => sample.lose(AWAITED) },
    },
  },
} satisfies Feature
