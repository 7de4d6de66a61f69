/*
 * Takes in what users recommend for the awards: companies, products, lofts, races and the like. A
 * request finds its prize, which must still accept entries, and then the reader for that kind of
 * prize turns the form into an entry's fields or fails with the code of the first bad one. Those
 * fields start a new entry or overwrite one of the user's own. The product prize takes two steps:
 * a company is registered first, and its key then leads to the prize when products are handed in.
 */
import { Chosen, Stage } from '../../src/ceremony/awards/award_tables'
import { woxGetAddressText } from '../../src/widgets/places/region_tables'
import { Failure, type Feature, type Form, type SampleRequest } from '../feature'
import { found } from '../kit'
import { keepDataUrl } from '../uploads'
import { enter, entriesBy, prizeOf, prizesOf, type Prize } from './ceremonies'
import type { Entry } from './prizes'

/**
 * Stands both for an entry over the prize's limit and for a second company of one account.
 */
const TOO_MANY = 2335

/** The value, or the end of the request. */
const given = (value: any, code: number) => found(value || null, code)
/**
 * Gives the text unchanged, not a number. '0' and '12.5' pass; '-1' and '1e3' fail with the wrong
 * code, an empty value with the missing one.
 */
const figure = (value: string, missing: number, wrong = missing) =>
  /^\d+(\.\d+)?$/.test(given(value, missing)) ? value : given('', wrong)

/** Pictures come as absolute addresses, and are kept as paths. */
const pathOf = (address: string, code: number): string =>
  given(/^https?:\/\/.+\/static(\/.+)/.exec(address ?? '')?.[1], code)
/**
 * No list gives an empty one, but a single bad address fails the whole form.
 */
const pathsOf = (addresses: string[] = []) => addresses.map((address) => pathOf(address, 2753))

const rulesOf = (url?: string) => ({ url, urlInfo: { type: 13 } })

/** Reads and checks the form of each kind of prize. */
const readers: Record<number, (form: Form) => Form> = {
  // Each reader lists the fields it takes. Passing on the whole form would let an edit overwrite
  // an entry's key, serial number or votes.
  [Chosen.unit]: (form) => ({
    title: given(form.title, 2757),
    icon: pathOf(form.icon, 2712),
    license: pathOf(form.license, 2735),
    amount: figure(form.amount, 2773, 2774),
    number: figure(form.number, 2775, 2776),
    superior: form.superior,
    checkpoint: Object.entries<string>(form.dove_number ?? {}).map(([stage, dove]) => {
      const homing = figure(form.homing_number?.[stage], 2777, 2778)
      // Compared as numbers, because as text '900' would stand above '1000'. Equal figures pass.
      if (Number(homing) > Number(dove)) throw new Failure(2779)
      return { dove, homing }
    }),
    ...rulesOf(form.url),
  }),
  [Chosen.house]: ({ country, state, city, ...form }) => ({
    title: given(form.title, 2709),
    icon: pathOf(form.icon, 2712),
    tel: given(form.tel, 2764),
    number: figure(form.number, 2715, 2716),
    names: Object.values(given(form.names, 2760)),
    content: given(form.content, 2724),
    address: given(woxGetAddressText(country, state, city), 2714),
    country,
    state,
    city,
  }),
  // Type 3 needs inspection reports, the others a production licence and an approval number. What
  // doesn't apply is blanked, not left out, so that an edit which changes the type clears the old
  // values.
  [Chosen.product]: (form) => ({
    type: given(['1', '2', '3'].includes(form.type) && Number(form.type), 2736),
    title: given(form.title, 2737),
    icon: pathOf(form.icon, 2739),
    content: given(form.content, 2743),
    trademark_image: pathsOf(given(form.trademark_image, 2745)),
    production_license: form.type === '3' ? '' : pathOf(form.production_license, 2741),
    approval_number: form.type === '3' ? '' : given(form.approval_number, 2742),
    inspect_report: form.type === '3' ? pathsOf(given(form.inspect_report, 2746)) : [],
    material: pathsOf(form.material),
  }),
  [Chosen.race]: (form) => ({
    title: given(form.title, 2780),
    company: given(form.company, 2757),
    icon: pathOf(form.icon, 2712),
    license: pathOf(form.license, 2735),
    model: Number(given(form.model, 2783)),
    amount: figure(form.amount, 2773, 2774),
    number: figure(form.number, 2775, 2776),
    people: figure(form.people, 2781, 2782),
    ...rulesOf(form.url),
  }),
  [Chosen.science]: (form) => ({
    title: given(form.title, 2747),
    content: given(form.content, 2748),
    icon: pathOf(form.icon, 2749),
    company: given(form.company, 2750),
    introduce: given(form.introduce, 2751),
    material: pathsOf(given(form.material, 2752)),
  }),
  // The licence may be missing, but one that is given must be a valid picture address.
  [Chosen.auctioneer]: (form) => ({
    title: given(form.title, 2766),
    icon: pathOf(form.icon, 2768),
    team: form.team,
    tel: given(form.tel, 2764),
    number: given(form.number, 2769),
    content: given(form.content, 2770),
    license: form.license && pathOf(form.license, 2771),
  }),
}

/**
 * Gives the prize back so that calls can be nested. Prizes without a limit and ceremonies past
 * their announcement refuse new entries, edits and deletions alike.
 */
function takingEntries(prize: Prize) {
  if (!prize.limit || prize.ceremony.step !== Stage.announcement) throw new Failure(2704)
  return prize
}

/**
 * Looks only among the account's own entries, so another user's key fails just as an unknown one
 * does.
 */
const ownEntry = (prize: Prize, account: string, key: string) =>
  found(
    entriesBy(prize, account).find(({ unique_key }) => unique_key === key),
    2706,
  )

function save({ user, form }: SampleRequest, prize: Prize, key?: string, more?: Entry) {
  const { account } = user.data
  // Read before anything is changed, so a bad form leaves the prize as it was. The account comes
  // last and can't be replaced by the other fields.
  const fields = { ...readers[prize.kind]!(form), ...more, account }
  // An edit keeps the entry's key, serial number and votes, and doesn't count against the limit.
  if (key) Object.assign(ownEntry(prize, account, key), fields)
  else if (entriesBy(prize, account).length >= prize.limit!) throw new Failure(TOO_MANY)
  else enter(prize, fields)
}

function saveMaker({ user, form }: SampleRequest, prize: Prize) {
  const { account } = user.data
  const manufacturer_key = `cs${account}`
  // The first registration needs no key; a later one must send the company's key, which makes it a
  // change.
  if (prize.makers.has(account) && form.manufacturer_key !== manufacturer_key) throw new Failure(TOO_MANY)
  const title = given(form.title, 2733)
  prize.makers.set(account, {
    manufacturer_key,
    title,
    business_license: pathOf(form.business_license, 2735),
  })
  // Products hold their own copy of the company's name, so a new name has to be written to each.
  for (const product of entriesBy(prize, account)) product.manufacturer_title = title
  return { manufacturer_key }
}

export default {
  routes: {
    'POST awards-image-{kind:portrait|grade|product|house}.html': ({ form }) => ({
      url: keepDataUrl(form.myfile),
    }),
    'POST awards-image-reference.html': ({ form }) => ({ url: form.myfile }),

    'POST awards-recommend-{key}.html': (request) => {
      const { sample, keys, form } = request
      const prize = takingEntries(prizeOf(sample, keys.key))
      if (prize.kind === Chosen.product) return saveMaker(request, prize)
      save(request, prize, prize.kind === Chosen.house ? form.house_key : form.unique_key)
    },
    'POST awards-product-{key}.html': (request) => {
      const { sample, keys, form, user } = request
      const { account } = user.data
      // The key in the path is the company's, not the prize's. Only the user's own company is
      // compared, so the key of another finds nothing and gives 2700.
      const prize = prizesOf(sample).find(({ makers }) => makers.get(account)?.manufacturer_key === keys.key)
      const { makers } = takingEntries(found(prize, 2700))
      save(request, prize!, form.product_key, { manufacturer_title: makers.get(account)!.title })
      // Oldest first: new entries go in at the front, and entriesBy reverses them.
      return entriesBy(prize!, account)
    },
    'POST awards-recommend-del-{key}.html': ({ sample, keys, form, user }) => {
      const prize = takingEntries(prizeOf(sample, keys.key))
      // ownEntry gives the very object in the list or throws, so indexOf can't yield -1, with
      // which splice would remove the last entry.
      prize.entries.splice(prize.entries.indexOf(ownEntry(prize, user.data.account, form.chosen_key)), 1)
    },
  },
} satisfies Feature
