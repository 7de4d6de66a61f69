/*
 * Shows an auction hall and speaks its announcements. `hallOf` builds the whole screen around the
 * lot that is up; the interval route adds a topic on which `announce` compares the hall with what
 * it announced last and publishes the number of a voice. Those voices are WAV files that `chime`
 * computes from `TUNES`. The state in `announced` is shared by all who listen to a hall, and has
 * to be set before the first `announce`.
 */
import type { HallDetail } from '../../src/auction/halls/hall_detail'
import { kept, type Feature, type SampleRequest } from '../feature'
import { cycle, found, MINUTE } from '../kit'
import { notifyConfig, publish, whileListened } from '../live/broker'
import { addressesOf, streamOf } from '../live/streams'
import type { Sample } from '../sample'
import { creditOfferOf } from '../wallet/credit'
import { balanceOf, yuanOf } from '../wallet/ledger'
import { isWaiting } from '../wallet/order_book'
import { picture } from '../world'
import { currentLot, lotsOf, type Lot } from './house'
import { proxyPriceOf, winsOf } from './offers'
import { bidRecords, fullLot, topicInfo } from './records'
import { sessionOf, type AuctionSession } from './sessions'

const NOTICES = [
  '欢迎来到拍卖现场，网络出价与现场出价同时有效',
  '保证金不足的鸽友请提前交纳，以免错过心仪的拍品',
  '成交后请在三日内付清余款，拍卖方在七日内发鸽',
]

/** The notes of each announcement in Hz, by its type. */
const TUNES: Record<string, number[]> = {
  1: [523, 659, 784],
  2: [880, 880],
  3: [784, 659, 523, 392],
  4: [988],
}
const WARNING_SECONDS = 10

/** Eight-bit mono, a fifth of a second for each note. */
function chime(notes: number[], rate = 8000) {
  // Samples in a note: 8000 / 5 = 1600, so three notes make 4800 bytes. `rate` must be a multiple
  // of 5.
  const length = rate / 5
  // Silence is 128 in unsigned eight-bit sound. A swing of 70 stays between 58 and 198, inside a
  // byte, and fades towards the note's end so that the next one starts without a click.
  const sound = notes.flatMap((hertz) =>
    Array.from(
      { length },
      (_, at) => 128 + 70 * (1 - at / length) * Math.sin((2 * Math.PI * hertz * at) / rate),
    ),
  )
  // The 44 bytes of a WAV header; the dots hold the places of the numbers below, so its length
  // must not change.
  const head = Buffer.from('RIFF....WAVEfmt ....................data....')
  // Offsets and little-endian values. Two of them hold a pair of 16-bit fields: 0x10001 is PCM and
  // one channel, 0x80001 is one byte a frame and eight bits a sample. The size at 4 leaves out the
  // first eight bytes, hence 36 and not 44.
  const fields = {
    4: 36 + sound.length,
    16: 16,
    20: 0x10001,
    24: rate,
    28: rate,
    32: 0x80001,
    40: sound.length,
  }
  for (const [offset, value] of Object.entries(fields)) head.writeUInt32LE(value, Number(offset))
  return Buffer.concat([head, Uint8Array.from(sound)])
}

/** A child session is held in its parent's hall. */
function hallSession(key?: string) {
  const session = found(sessionOf(key), 1500)
  return sessionOf(session.parent) ?? session
}

function hallOf(request: SampleRequest, session: AuctionSession): HallDetail {
  const { sample, origins } = request
  const user = sample.findUser(request.session.account)
  // With no lot open, before the start or after the end, the hall shows the last one listed.
  const lot = currentLot(sample, session) ?? lotsOf(sample, session).at(-1)!
  const { dove_owner, ...product } = fullLot(request, lot)
  const info = topicInfo(request, session)
  const rostrum = addressesOf(streamOf(sample, `${session.key}-rostrum`, 'release'), origins)
  const dove = addressesOf(streamOf(sample, `${session.key}-dove`, 'pigeon'), origins)
  const price = proxyPriceOf(sample, lot, request.session.account)
  // The ticker moves on every two minutes of the sample's clock. Guests get `null` for their
  // balance and no credit.
  return {
    subject: {
      ...info,
      horse_lamp: cycle(NOTICES, Math.floor(sample.clock.now() / (2 * MINUTE))),
      horse_loop: true,
      horse_times: 1,
      live_status: info.status === 4 ? 3 : info.scene_start ? 2 : 1,
      live_cover: picture('race', 3),
      isRTC: true,
      rostrum_video_url: rostrum.src,
      rostrum_video_udp: rostrum.rtsSrc,
      dove_video_url: dove.src,
      dove_video_udp: dove.rtsSrc,
    },
    product: { ...product, dove_user: dove_owner },
    record: bidRecords(request, lot).slice(0, 10),
    left_amount: user ? yuanOf(balanceOf(user)) : null,
    proxy: price ? { price } : undefined,
    sync_rate: 1,
    seller: { entity_name: session.seller.name, icon: session.seller.logo },
    order_number: user && winsOf(user).filter(({ order }) => isWaiting(order)).length,
    advert_list: [{ image: picture('advert', 3), type: 0 }],
    credit_amount: (user && yuanOf(creditOfferOf(user))) || undefined,
  }
}

/** What has been announced last in each hall. */
const announced = kept(() => new Map<AuctionSession, { lot?: Lot; bids: number; isWarned: boolean }>())

function announce(sample: Sample, session: AuctionSession, say: (type: number) => void) {
  const lot = currentLot(sample, session)
  // Needs the entry that the interval route has set.
  const last = announced(sample).get(session)!
  const isWarned = Boolean(lot && lot.end - sample.clock.now() <= WARNING_SECONDS)
  // One kind of news at a time: a change of lot goes before a bid, a bid before the warning. From
  // one lot to the next it says 3 and then 1, after the last lot only 3. Lots are compared as
  // objects, which works because a sample makes each just once.
  if (lot !== last.lot) [last.lot && 3, lot && 1].forEach((type) => type && say(type))
  else if (lot && lot.bids.length > last.bids) say(4)
  else if (isWarned && !last.isWarned) say(2)
  // `isWarned` falls back when a late bid moves the end out of the last seconds, so the lot can be
  // warned of again.
  announced(sample).set(session, { lot, bids: lot?.bids.length ?? 0, isWarned })
}

export const announcementTopic = ({ key }: AuctionSession) => `hall_${key}`

export default {
  routes: {
    'GET hall-detail-{key}.html': (request) => hallOf(request, hallSession(request.keys.key)),

    'GET hall-interval-detail-{key}.html': (request): HallDetail => {
      const { sample, origins, keys, form } = request
      const session = hallSession(keys.key)
      const hall = hallOf(request, session)
      // Without `fq` the caller gets the plain detail, and nothing is published for it.
      if (!form.fq) return hall

      const topic = announcementTopic(session)
      // Has to match the path under `raw`, which knows the types 1 to 4.
      const voiceOf = (type: number) => `${origins.app}/voices/${type}.wav`
      const say = (type: number) => publish(sample, topic, 601, { type, path: voiceOf(type) })
      const lot = currentLot(sample, session)
      // Starts from the hall as it is, so the bids already taken aren't announced as new.
      announced(sample).set(session, { lot, bids: lot?.bids.length ?? 0, isWarned: false })
      whileListened(sample, topic, 1, () => announce(sample, session, say))
      return {
        ...hall,
        notify_config: notifyConfig(request, [topic]),
        live_topic: topic,
        voice: voiceOf(1),
        offer_voice: hall.record?.length ? voiceOf(4) : '',
      }
    },
  },
  raw: {
    'voices/{type:[1-4]}.wav': ({ keys }) => ({
      type: 'audio/wav',
      body: chime(TUNES[keys.type!]!),
      maxAge: 3600,
    }),
  },
} satisfies Feature
