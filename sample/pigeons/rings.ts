/*
 * Registers, verifies and records foot rings for the signed-in account. A ring comes as separate
 * fields, as text or as a scanned code, and is resolved to an issued ring first; typed rings must
 * then match their check code before `registerRing` sees them. Recording needs no check code,
 * takes a batch, and answers with a code for each ring instead of failing as a whole.
 */
import { formatPigeonFootringNumber } from '../../src/pigeons/rings/footring'
import type { RecordedRingLists, RingRecordResult } from '../../src/pigeons/rings/pages'
import { Failure, type Feature, type Form } from '../feature'
import { found } from '../kit'
import type { Sample } from '../sample'
import { checkCodeOf, ringOfQr } from './certificates'
import { giveRing, issued, issuedText, loftOf, RECORDED, registerRing, wearerOf } from './register'

const ringOfForm = ({ type, year, batch, number }: Form) =>
  issued({ type: Number(type), year, area: batch, number })
const ringOfCode = ({ encrypt_str = '' }: Form) => issuedText(found(ringOfQr(encrypt_str), 504))

/**
 * Hands the ring back so that it can wrap an argument. The ring is resolved before this runs, so a
 * bad ring is reported ahead of a missing (502) or wrong (503) code.
 */
function proven(ring: string, captcha?: string) {
  if (!captcha) throw new Failure(502)
  if (captcha !== checkCodeOf(ring)) throw new Failure(503)
  return ring
}

const recordedBy = (sample: Sample, account: string) =>
  loftOf(sample, account).filter(({ status }) => status === RECORDED)

function record(sample: Sample, text: string, account: string) {
  try {
    const ring = issuedText(text)
    const wearer = wearerOf(sample, ring)
    const isOwn = wearer?.owner_account === account
    // A recorded ring has its own pair of codes, so this test must come before the general one for
    // a ring with a wearer.
    if (wearer?.status === RECORDED) return isOwn ? 512 : 511
    if (wearer) return isOwn ? 510 : 505
    giveRing(sample, ring, account, RECORDED)
    return 0
  } catch (error) {
    // Only a Failure becomes the ring's code; any other error still ends the request.
    if (error instanceof Failure) return error.code
    throw error
  }
}

export default {
  routes: {
    'POST footring-normal.html': ({ sample, user, form }) =>
      registerRing(sample, proven(ringOfForm(form), form.captcha), user.data.account),
    'POST footring-recorded.html': ({ sample, user, form }) =>
      registerRing(sample, proven(issuedText(form.footring), form.captcha), user.data.account),
    'POST footring-scan.html': ({ sample, user, form }) =>
      registerRing(sample, ringOfCode(form), user.data.account),
    'POST footring-auth.html': ({ form }) => ({ foot_ring: ringOfCode(form) }),
    'POST footring-verify.html': ({ form }) => ({ foot_ring: proven(ringOfForm(form), form.captcha) }),

    'GET record-footring.html': ({ sample, user }) => {
      const lists: RecordedRingLists = {}
      for (const { foot_ring } of recordedBy(sample, user.data.account))
        (lists[formatPigeonFootringNumber(foot_ring).type] ??= []).push(foot_ring)
      for (const rings of Object.values(lists)) rings!.sort()
      // Without rings the answer is an empty array, not an empty object.
      return Object.keys(lists).length ? lists : []
    },

    'POST footring-record.html': ({ sample, user, form }): RingRecordResult[] => {
      const { account } = user.data
      const rings = Object.values<string>(found(form.footring, 500))
      if (rings.length > 20) throw new Failure(513)
      // Rings are counted before they are looked at, so those that would be refused count too:
      // with 190 recorded, sending 11 gives 201 and ends in 514.
      if (recordedBy(sample, account).length + rings.length > 200) throw new Failure(514)
      return rings.map((foot_ring) => ({ foot_ring, code: record(sample, foot_ring, account) }))
    },
  },
} satisfies Feature
