/*
 * Shows a user's referee card and binds a new one to the account. A chip card goes through a
 * challenge, a proof that leaves a permit with the user, and a submit that must present that
 * permit; a card found by its QR code needs no permit. The binding steps all call freeCard again,
 * because the card or the user may have been bound since the step before. A successful submit adds
 * a referee to the register, which the info route then reads.
 */
import { randomUUID } from 'node:crypto'
import type { RefereeCardInfo, RefereePersonalData } from '../../src/referees/card/referee_card'
import { woxGetCityName } from '../../src/widgets/places/region_tables'
import { keptForUser, type Feature, type SampleRequest } from '../feature'
import { found } from '../kit'
import { challenge, checkProof } from '../member_cards/card_checks'
import { cardStock } from '../member_cards/card_stock'
import { keepDataUrl } from '../uploads'
import { associations } from '../world'
import { codePicture, findReferee, levelName, refereesOf, refuse, storedPath } from './register'
import { registrationOf } from './registration'
import { stagesFor } from './stages'

/** What a passed check of a chip allows. */
const permitOf = keptForUser(() => ({ auth: '', card: '' }))

/**
 * Finds the referee card in stock by chip uid or QR text and checks that both it and the user are
 * still unbound. The order of the refusals matters: a user who holds this very card also meets the
 * second condition, so 5512 has to be tested before 5502.
 */
function freeCard({ sample, user, form }: SampleRequest, way: 'uid' | 'qr') {
  const card = found(
    cardStock.find((card) => card.kind === 'referee' && card[way] === form.card_id),
    5500,
  )
  const own = findReferee(sample, user.data.account)
  refuse(
    [own?.card === card, 5512],
    [own, 5502],
    [refereesOf(sample).some((other) => other.card === card), 5501],
  )
  return card
}

export default {
  routes: {
    'GET referee-info.html': ({ sample, user }): RefereeCardInfo => {
      const referee = findReferee(sample, user.data.account)
      if (!referee) return { is_bind: false }
      return {
        is_bind: true,
        info: {
          name: referee.name,
          level_name: levelName(referee),
          association: referee.association.name,
          card_no: referee.card!.no,
          qr: codePicture(referee.card!.qr),
          wait_count: stagesFor(sample, referee, false).length,
          total_count: stagesFor(sample, referee, true).length,
        },
      }
    },

    'POST referee-card-bind-init-card.html': (request) => challenge(request.sample, freeCard(request, 'uid')),
    'POST referee-card-bind-puf-do.html': (request) => {
      // The permit is written after the proof has been checked. A user has one permit, so a new
      // proof replaces the auth and card of the one before, and submit then expects the new pair.
      const card = freeCard(request, 'uid')
      checkProof(request.sample, card, request.form, { failure: 4502 })
      return { auth: Object.assign(permitOf(request.user), { auth: randomUUID(), card: card.no }).auth }
    },
    'POST referee-card-bind-init-qr.html': (request) => void freeCard(request, 'qr'),

    'GET referee-card-bind-get-info.html': ({ user }): RefereePersonalData | null => {
      const { record } = registrationOf(user)
      if (!record) return null
      const { name, tel, cardid, state, city, address, image } = record
      return { name, tel, cardid, state, city, region: 0, address, before_no: '', icon: image }
    },

    'POST referee-card-upload-icon.html': ({ sample, session, form, origins }) => {
      sample.userOf(session)
      // A missing image gets 5509, the same code that submit gives for a missing icon.
      const url = keepDataUrl(found(form.uploadImage, 5509))
      return { url, origin: `${origins.app}/static${url}` }
    },

    'POST referee-card-bind-submit-{type:card|qr}.html': (request) => {
      const { sample, user, keys, form } = request
      const card = freeCard(request, keys.type === 'qr' ? 'qr' : 'uid')
      const permit = permitOf(user)
      const { name = '', address = '', before_no = '' } = form
      // Both the card number and the auth must match, so a proof made for one card can't bind
      // another. Presence is tested before length or content, which gives an empty field its own
      // code. The limits are inclusive: a name of 20 characters passes, one of 21 gets 5504.
      refuse(
        [keys.type === 'card' && (permit.card !== card.no || permit.auth !== form.puf_auth), 4502],
        [!name, 5503],
        [name.length > 20, 5504],
        [!Number(form.state), 5505],
        [!woxGetCityName(form.state, form.city), 5506],
        [!address, 5507],
        [address.length > 100, 5508],
        [!form.icon, 5509],
        [!storedPath(form.icon), 5510],
        [before_no.length > 16, 5511],
      )
      // The new id is the length plus one, which stays unique as long as no referee is removed
      // from the list. The card is stored as the stock object itself, since freeCard compares
      // cards by identity. The level comes from the user's registration, or is 3 without one.
      const referees = refereesOf(sample)
      referees.push({
        id: referees.length + 1,
        name,
        level: Number(registrationOf(user).record?.level ?? 3),
        association: associations.find(({ number }) => number === card.association)!,
        state: Number(form.state),
        city: Number(form.city),
        icon: storedPath(form.icon)!,
        tel: form.tel,
        account: user.data.account,
        card,
      })
      return { card_no: card.no }
    },
  },
} satisfies Feature
