/*
 * Plays the member card pages: signing in by phone, uploading pictures, and applying for a card or
 * editing an application. Both forms pass through `checked`, which throws a numbered failure or
 * returns the fields to store, and then through `submitted`, which starts the review where one is
 * needed. Memberships are shared state that the timer and the scenes change later. In this code
 * status 1 waits for review, 2 is refused, 3 has passed and 4 is lost.
 */
import type {
  ApplyParams,
  MemberApplication,
  SubmitAnswer,
} from '../../src/member_cards/application/application'
import type { CardList, CardStatus } from '../../src/member_cards/cards/member_card'
import { woxGetCityName } from '../../src/widgets/places/region_tables'
import { checkCaptcha, knownUser, login, newUser, sendCaptcha } from '../account/account'
import { Failure, type Feature, type Form, type SampleRequest, type Scene } from '../feature'
import { found, menuItem } from '../kit'
import { drawPicture } from '../pictures'
import type { Sample } from '../sample'
import { findUpload, keepDataUrl } from '../uploads'
import { associations } from '../world'
import {
  addressOf,
  heldBy,
  membershipsOf,
  originsOf,
  ownMembership,
  provinces,
  type Membership,
} from './register'

export const REVIEW_SECONDS = 60

/**
 * A path that was never given doesn't count as gone, so optional pictures may be left out.
 */
const isGone = (path?: string) => !!path && !findUpload(path.replace('/uploads/', '')) && !drawPicture(path)

function checked(form: Form) {
  const { name = '', address = '', house_number = '', old_number = '' } = form
  const parts = ['longitude', 'latitude'].flatMap((axis) =>
    ['degree', 'minute', 'second'].map((unit) => form[`${axis}_${unit}`]),
  )
  // In the order of `parts`: degree, minute and second of the longitude, then those of the
  // latitude.
  const limits = [180, 60, 60, 90, 60, 60]
  // The first fault that holds is the one reported, so the order matters: a missing value stands
  // before the tests of its length or range.
  const faults: [unknown, number][] = [
    [!name, 4301],
    [name.length > 20, 4302],
    [form.card_type === '2' && !/^[HM]\d{8}$/i.test(form.cardid), 4326],
    [!Number(form.city), 4303],
    [!woxGetCityName(form.state, form.city), 4304],
    [!address, 4305],
    [address.length > 100, 4306],
    [old_number.length > 20, 4307],
    [isGone(form.old_picon) || isGone(form.old_hicon), 4308],
    [!house_number, 4309],
    [house_number.length > 20, 4310],
    [!form.icon, 4311],
    [isGone(form.icon), 4312],
    [parts.some((part) => !part), 4313],
    [parts.some((part, index) => !(Math.abs(part) <= limits[index]!)), 4314],
  ]
  // The range test above is written as "not within", because NaN fails each comparison and would
  // slip through a plain "greater than".
  const fault = faults.find(([failed]) => failed)
  if (fault) throw new Failure(fault[1])
  const { mode, association } = found(
    provinces.find(({ state }) => state === Number(form.state)),
    4322,
  )
  // Who chooses none applies to the one of his province.
  if (form.association_id && (mode !== 1 || form.association_id !== association.number))
    throw new Failure(4315)
  // Only mode 1 waits for a review; the other modes pass at once. The form is copied, so each
  // submission has an application object of its own, which `submitted` relies on.
  return {
    type: mode,
    status: (mode === 1 ? 1 : 3) as CardStatus,
    application: { ...form } as MemberApplication,
    association: mode === 3 ? undefined : association,
  }
}

function submitted(sample: Sample, membership: Membership): SubmitAnswer {
  const { id, type, application, association } = membership
  if (type === 1)
    sample.clock.after(REVIEW_SECONDS, () => {
      // Compares the object itself, not its content. If the application was edited meanwhile, the
      // older timer does nothing and the newer one decides; a card that a scene has already
      // refused stays refused.
      if (membership.status === 1 && membership.application === application) membership.status = 3
    })
  return {
    id,
    enroll_type: type,
    status: type === 1 ? 1 : 3,
    association: association && { name: association.name },
  }
}

function uploaded({ form, sample, session }: SampleRequest) {
  sample.userOf(session)
  // Takes either a data URL, which is stored first, or the file that came with the form.
  const url = form.uploadImage ? keepDataUrl(form.uploadImage) : found(form.myfile, 4308)
  return { url, origin: url }
}

function checkNumber(tel = '') {
  if (!/^1[3-9]\d{9}$/.test(tel)) throw new Failure(314)
  return tel
}

const change = (label: string, applies: (membership: Membership) => unknown, status: CardStatus): Scene => ({
  label,
  play(sample, user) {
    // Changes one card per play, the last in the list that fits; playing the scene again takes the
    // next one.
    const membership = heldBy(sample, user).findLast(applies)
    if (!membership) return '当前账号没有这样的会员卡'
    membership.status = status
    return '已处理，重新打开会员卡列表可见'
  },
})

export default {
  home: { nav: [menuItem('会员卡', 'card', 1052)] },
  scenes: {
    会员卡: {
      'member-card-passed': change('通过会员卡申请', ({ status }) => status === 1, 3),
      'member-card-refused': change('拒绝会员卡申请', ({ status }) => status === 1, 2),
      'member-card-lost': change('挂失会员卡', ({ status, card }) => status === 3 && card, 4),
    },
  },
  routes: {
    'POST passport-membercard-loginsms.html': ({ sample, session, form }) =>
      sendCaptcha(sample, session, checkNumber(form.tel)),

    'POST passport-membercard-login.html': ({ sample, session, form }) => {
      // Comes before the account is made, so that a failure here leaves no new user behind.
      checkCaptcha(sample, session, form.captcha, checkNumber(form.tel))
      if (!sample.users.some(({ data }) => data.tel === form.tel))
        sample.users.push(newUser(sample, form.tel))
      return login(sample, session, knownUser(sample, form.tel))
    },

    'GET membercard-list.html': ({ sample, user }): CardList => ({
      card: heldBy(sample, user).map(({ id, status, type, card, association, application }) => ({
        id,
        status,
        b_activate: Boolean(card),
        enroll_type: type,
        association_id: association?.number,
        card_no: card?.no,
        name: application.name,
        address: addressOf(application),
      })),
      association: Object.fromEntries(associations.map(({ number, name }) => [number, name])),
    }),

    'GET membercard-apply-param.html': ({ sample, user }): ApplyParams => {
      // The user's first membership fills in name and identity card for the next application.
      const earlier = heldBy(sample, user)[0]?.application
      const byState = <Value>(value: (province: (typeof provinces)[number]) => Value) =>
        Object.fromEntries(provinces.map((province) => [province.state, value(province)]))
      return {
        enroll: byState(({ mode }) => mode),
        association: {
          left: byState(({ state, association }) => [{ id: state, name: association.province }]),
          right: byState(({ association }) => [{ id: association.number, name: association.name }]),
        },
        info: earlier ? { name: earlier.name, card_type: earlier.card_type, cardid: earlier.cardid } : {},
      }
    },

    'GET membercard-apply-edit-info-{id}.html': ({ sample, user, keys }) => {
      const { application } = ownMembership(sample, user, keys.id)
      return { ...application, ...originsOf(application) }
    },

    'POST membercard-upload-icon.html': uploaded,
    'POST membercard-upload-oldpicon.html': uploaded,
    'POST membercard-upload-oldhicon.html': uploaded,

    'POST membercard-apply-add.html': ({ sample, user, form }) => {
      if (heldBy(sample, user).length >= 5) throw new Failure(4321)
      const all = membershipsOf(sample)
      // Ids follow the position in the list that all accounts share, starting at 1. `checked` runs
      // before `push` does, so a faulty form adds nothing.
      all.push({ id: all.length + 1, account: user.data.account, formerCards: [], ...checked(form) })
      return submitted(sample, all.at(-1)!)
    },

    'POST membercard-apply-edit-{id}.html': ({ sample, user, keys, form }) => {
      const membership = ownMembership(sample, user, keys.id)
      const { status, type, card } = membership
      // Open to refused applications, and to passed ones of type 2 as long as no card is bound.
      if (status !== 2 && !(status === 3 && type === 2 && !card)) throw new Failure(4323)
      // `checked` throws before anything is assigned, so a faulty edit leaves the membership as it
      // was. Id, account and card stay, as it doesn't return them.
      return submitted(sample, Object.assign(membership, checked(form)))
    },
  },
} satisfies Feature
