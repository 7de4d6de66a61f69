import type { Look, Round } from './in_phone'

const nonsense = /\bundefined\b|\bNaN\b|\bnull\b|\[object \w+\]|Invalid Date/
const failureWord = /失败|异常|错误|无法|重试|再试/
const emptyWord = /暂无|没有|不存在|为空|未找到/
const offlineWord = /网络不给力/
export const retryWord = /重试|刷新|重新加载/

const textsOf = ({ views }: Look) => views.flatMap(({ texts }) => texts)

/** What no screen may do, however its requests end. */
export function faultsOfScreen({ views, asked, isWaiting }: Look, mayBeBlank = false): string[] {
  const ofViews = views.flatMap(({ page, missing, texts, isBlank, isLoading, brokenPictures, tooWide }) =>
    [
      missing && 'could not be opened',
      isBlank && !mayBeBlank && 'stays blank',
      isLoading && 'keeps loading',
      tooWide && `is wider than the phone: ${tooWide}`,
      ...texts.filter((text) => nonsense.test(text)).map((text) => `shows "${text.slice(0, 60)}"`),
      ...brokenPictures.map((address) => `has a broken picture: ${address}`),
    ].flatMap((fault) => (fault ? `${page} ${fault}` : [])),
  )
  const requests = asked.filter((request) => /undefined|NaN|(\[|%5B)object/.test(request))
  return [
    ...ofViews,
    ...requests.map((request) => `asks with a value missing: ${request.slice(0, 120)}`),
    ...(isWaiting ? ['the waiting dialog stays'] : []),
  ]
}

/** What a screen says and offers that it doesn't when it is answered. */
export function newsOf(look: Look, answered: Look) {
  const without = (texts: string[], known: string[]) => texts.filter((text) => !known.includes(text))
  const buttonsOf = ({ views }: Look) => views.flatMap(({ buttons }) => buttons)
  return {
    texts: without(textsOf(look), textsOf(answered)),
    lost: without([...textsOf(answered), ...answered.toasts], [...textsOf(look), ...look.toasts]),
    buttons: without(buttonsOf(look), buttonsOf(answered)),
    /** What passes, or is put away with a tap. */
    notices: without([...look.toasts, look.dialog ?? ''], [...answered.toasts, answered.dialog ?? '']),
  }
}

/** A screen that lacks something after a failure tells the user, who can then go on. */
export function faultsOfFailure(round: Round, look: Look, answered: Look, pagesBefore: string[]): string[] {
  const { texts, lost, buttons, notices } = newsOf(look, answered)
  const says = (word: RegExp, where: string[]) => where.some((text) => word.test(text))
  const all = [...texts, ...notices]
  if (says(offlineWord, all)) return ['blames the network']
  if (says(failureWord, texts)) return buttons.length ? [] : ['offers no way to go on']
  if (!lost.length || (round === 'without data' && says(emptyWord, all))) return []
  // A toast will do where the user is still in front of what was tapped, and can tap it again.
  const isAsBefore = look.views.every(({ page }) => pagesBefore.includes(page))
  if (says(failureWord, notices)) return isAsBefore ? [] : ['offers no way to go on']
  return [`says nothing of it, and lacks "${lost.slice(0, 3).join('", "').slice(0, 80)}"`]
}
