/*
 * Lets a user claim rings that are registered to someone else. A submission is checked ring by
 * ring and stored as pending; one minute later on the sample's clock decide compares each check
 * code with the certificate's and hands the matching rings over through giveRing. The list of
 * appeals is kept per sample, and its objects are changed in place.
 */
import { formatPigeonFootringNumber } from '../../src/pigeons/rings/footring'
import type { RingAppeal, RingAppealItem } from '../../src/pigeons/rings/pages'
import { Failure, kept, type Feature } from '../feature'
import { MINUTE, pageOf } from '../kit'
import type { Sample } from '../sample'
import { keepDataUrl } from '../uploads'
import { daysFromNow, people, picture, pigeons } from '../world'
import { checkCodeOf } from './certificates'
import { giveRing, issuedText, RECORDED, wearerOf } from './register'

type Appeal = RingAppeal & { account: string; item: RingAppealItem[] }

/**
 * An audit_status of 0 means undecided; verdictOn later replaces it with 1 or 2.
 */
const itemOf = (foot_ring: string, checkcode: string, evidence: string): RingAppealItem => ({
  foot_ring,
  type: formatPigeonFootringNumber(foot_ring).type,
  checkcode,
  evidence,
  audit_status: 0,
})

/** Who knows a ring's check code holds its certificate. */
const verdictOn = ({ foot_ring, checkcode }: RingAppealItem) =>
  checkcode === checkCodeOf(foot_ring)
    ? { audit_status: 1, audit_desc: '足环证与举证材料一致，已为您注册' }
    : { audit_status: 2, audit_desc: '校验码与足环证不符' }

/** The newest first. */
const appealsOf = kept((): Appeal[] => {
  const { ring } = pigeons[2]!
  const items = [
    itemOf(ring, checkCodeOf(ring), picture('wing', 3)),
    itemOf('2026-01-0230101', '204816', picture('wing', 8)),
  ]
  // This one starts out decided. Its verdicts are only written into the items, without giveRing,
  // so no ring changes hands.
  return [
    {
      account: people[0]!.account,
      appeal_time: daysFromNow(-20),
      appeal_status: 1,
      appeal_desc: '足环是从协会领取的，足环证一直由本人保管。',
      item: items.map((item) => ({ ...item, ...verdictOn(item) })),
    },
  ]
})

/**
 * Only undecided appeals count. Without an account, anyone's appeal for the ring does.
 */
export const isAppealing = (sample: Sample, ring: string, account?: string) =>
  appealsOf(sample).some(
    (appeal) =>
      !appeal.appeal_status &&
      (!account || appeal.account === account) &&
      appeal.item.some(({ foot_ring }) => foot_ring === ring),
  )

/**
 * Status 1 means that the appeal was handled, even if every item was refused; the outcome for each
 * ring is in its item.
 */
function decide(sample: Sample, appeal: Appeal) {
  appeal.appeal_status = 1
  for (const item of appeal.item) {
    Object.assign(item, verdictOn(item))
    if (item.audit_status === 1) giveRing(sample, item.foot_ring, appeal.account)
  }
}

export default {
  routes: {
    'GET appeal-{page}.html': ({ sample, user, keys }) =>
      pageOf(
        appealsOf(sample).filter(({ account }) => account === user.data.account),
        keys.page,
      ),

    'POST appeal-submit.html': ({ sample, user, form }) => {
      const { account } = user.data
      const { desc = '', footring = [''], captcha = [], evidence = [] } = form
      if (footring.length > 20) throw new Failure(517)
      if (typeof desc !== 'string') throw new Failure(518)
      if (desc.length > 200) throw new Failure(519)
      // Ring, check code and picture belong together by index. A failure in any of them ends the
      // request before the appeal is stored.
      const item = Object.values<string>(footring).map((text, index) => {
        const ring = issuedText(text)
        const wearer = wearerOf(sample, ring)
        if (!captcha[index]) throw new Failure(502)
        if (!evidence[index]) throw new Failure(515)
        if (!/^data:image\/(jpeg|png);/.test(evidence[index])) throw new Failure(516)
        // Only a registered ring can be appealed for; one that is free or merely recorded needs no
        // appeal.
        if (!wearer || wearer.status === RECORDED) throw new Failure(520)
        if (wearer.owner_account === account) throw new Failure(510)
        if (isAppealing(sample, ring)) throw new Failure(521)
        return itemOf(ring, captcha[index], keepDataUrl(evidence[index]))
      })
      const appeal = { account, appeal_time: sample.clock.now(), appeal_status: 0, appeal_desc: desc, item }
      // The stored object is the one that decide gets, so its changes show up in the list.
      appealsOf(sample).unshift(appeal)
      sample.clock.after(MINUTE, () => decide(sample, appeal))
    },
  },
} satisfies Feature
