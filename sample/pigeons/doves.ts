/*
 * Serves the lists, details and edits of pigeons. The birds come from the register as shared
 * objects, so an edit here shows wherever the register is read. Edits and removals go through
 * ownBird, which looks only in the user's own loft, while speeds and races are worked out anew
 * from the results at the sample's current time.
 */
import type { PigeonDetail, PigeonRace } from '../../src/pigeons/detail/pigeon_detail'
import { Failure, type Feature, type SampleRequest } from '../feature'
import { found, matches, pageOf } from '../kit'
import { racesOfRing } from '../races/entries'
import { placingsOfRing, stageCodeOf } from '../races/results'
import type { Sample } from '../sample'
import { keepDataUrl } from '../uploads'
import { isAppealing } from './appeals'
import { birdsOf, INVALID, loftOf, RECORDED, wearerOf, type Bird } from './register'

/** With its best speed. */
function doveOf(sample: Sample, dove: Bird) {
  const speeds = placingsOfRing(dove.foot_ring, sample.clock.now()).map(({ speed }) => speed)
  // The added 0 gives a pigeon without placings a speed of 0 instead of -Infinity. The pedigree is
  // left out here because the detail route sends it separately.
  return { ...dove, pedigree: undefined, speed: Math.round(Math.max(0, ...speeds)) }
}

/**
 * The count covers all the birds, but speeds are worked out only for those on the page.
 */
const listed = (sample: Sample, birds: Bird[], page: string) => ({
  count: birds.length,
  dove: pageOf(birds, page, 20).map((bird) => doveOf(sample, bird)),
})

/**
 * Finds invalid pigeons too, unlike wearerOf, so callers that mustn't touch them check the status
 * themselves.
 */
const ownBird = ({ sample, user }: SampleRequest, ring?: string) =>
  found(
    loftOf(sample, user.data.account).find(({ foot_ring }) => foot_ring === ring),
    504,
  )

/** Its placings, then the races from which it has none. */
function racesOf(ring: string, now: number): PigeonRace[] {
  const placings = placingsOfRing(ring, now)
  // Races yet to start are left out. The comparison is by identity, so entries and placings must
  // refer to the same race objects.
  const unplaced = racesOfRing(ring).filter(
    (race) => race.start < now && !placings.some((placing) => placing.race === race),
  )
  return [
    ...placings.map((placing) => {
      const { race, speed, rank } = placing
      return { unique_key: race.key, name: race.name, stage: stageCodeOf(placing), speed, rank }
    }),
    ...unplaced.map(({ key, name }) => ({ unique_key: key, name, rank: 0 })),
  ]
}

/**
 * Serves both the new and the edit route: the ring must already be in the user's loft, and no
 * pigeon is created here.
 */
function describe(request: SampleRequest) {
  const { form } = request
  const bird = ownBird(request, form.foot_ring)
  if (bird.status === INVALID) throw new Failure(505)
  for (const field of ['name', 'bloodline', 'featherOther'] as const) bird[field] = form[field]
  for (const field of ['gender', 'feather', 'eye'] as const) bird[field] = Number(form[field])
  // A picture that isn't sent keeps its former value, while the text and number fields above are
  // always overwritten.
  for (const field of ['body_icon', 'eye_icon', 'wing_icon'] as const)
    if (form[field]) bird[field] = keepDataUrl(form[field])
  // Moves only among the states 1 to 4. A recorded pigeon stays recorded until its ring is
  // registered.
  if (bird.status !== RECORDED && /^[1-4]$/.test(form.status)) bird.status = Number(form.status)
}

export default {
  routes: {
    // With an account, another owner's pigeons.
    'POST dove-{page}.html': (request) => {
      const { sample, form, keys } = request
      const birds = loftOf(sample, form.account ?? request.user.data.account)
      return listed(
        sample,
        birds.filter(({ status }) => !form.account || status !== INVALID),
        keys.page,
      )
    },

    'POST dove-search-{page}.html': ({ sample, user, form: { keyword, year, status, match }, keys }) => {
      // An empty condition lets every pigeon through. A match of 1 keeps those entered in races,
      // any other value those without.
      const hits = loftOf(sample, user.data.account).filter(
        (bird) =>
          matches(keyword, bird.foot_ring, bird.name, bird.bloodline) &&
          (!year || bird.foot_ring.startsWith(year)) &&
          (!status || bird.status === Number(status)) &&
          (!match || racesOfRing(bird.foot_ring).length > 0 === (match === '1')),
      )
      return listed(sample, hits, keys.page)
    },

    'POST dove-remove.html': (request) => {
      const bird = ownBird(request, request.form.foot_ring)
      // A registered pigeon can't be removed, only one that is invalid or merely recorded.
      if (bird.status !== INVALID && bird.status !== RECORDED) throw new Failure(632)
      // Needs the register's own array; loftOf returns a filtered copy, and splicing that would
      // remove nothing.
      const birds = birdsOf(request.sample)
      birds.splice(birds.indexOf(bird), 1)
    },

    'GET dove-{mode:self|other}-detail-{ring:any}-{page}.html': (request): PigeonDetail => {
      const { sample, keys } = request
      const { mode, ring, page } = keys
      // The owner may open an invalid pigeon of his own; others see the one that wears the ring
      // now.
      const bird = mode === 'self' ? ownBird(request, ring) : found(wearerOf(sample, ring), 504)
      return {
        dove: {
          ...doveOf(sample, bird),
          bAppeal: Number(isAppealing(sample, ring, bird.owner_account)),
          educator_name: sample.findUser(bird.owner_account)?.data.name,
        },
        bloodline: bird.pedigree,
        race: pageOf(racesOf(ring, sample.clock.now()), page, 20),
      }
    },

    'POST dove-new.html': describe,
    'POST dove-edit.html': describe,
    'POST dove-blood-{ring:any}.html': (request) =>
      void (ownBird(request, request.keys.ring).pedigree = request.form),
  },
} satisfies Feature
