/*
 * Settles what a text page shows: the text that came with the window, or else the answer to a
 * request chosen by category and key. Both end up in one `answer`, from which the title and the
 * text are computed.
 */
import type { HttpMethod } from '@/core/exchange'
import { runtime } from '@/runtime'
import { useAnswer } from '@/widgets/answers/answer'
import { computed } from 'vue'

export interface CommonTextExtras {
  Title?: string
  /** Without it, the text is requested by its category and key. */
  Text?: string
  Cate?: string
  unique_key?: string
}

const requests: Record<string, (key: string) => [HttpMethod, path: string]> = {
  'subject-rule': (key) => ['POST', `market-subject-rule-${key}.html`],
  'dove-score': (key) => ['GET', `goods-info-${key}-score.html`],
  about: (key) => ['GET', `about-${key}.html`],
}

interface TextAnswer {
  title?: string
  desc?: string
  content?: string
}

/** The title and the text that the page was opened for. */
export function vexaCommonTextShowReady() {
  const { Title, Text, Cate = '', unique_key = '' } = runtime.window.extras as CommonTextExtras
  // An empty `Text` counts as given. An unknown category asks for nothing, and `hasOwn` keeps
  // inherited names such as "constructor" from passing for one.
  const asks = Text == null && Object.hasOwn(requests, Cate)
  const [method, path] = asks ? requests[Cate]!(encodeURIComponent(unique_key)) : []
  const answer = useAnswer<TextAnswer>(path, {
    method,
    initial: asks ? undefined : { title: Title, desc: Text },
  })
  // The title stays empty until there is data; only then does a missing one get the default.
  return {
    answer,
    title: computed(() => (answer.data ? answer.data.title || 'Vexa协会' : '')),
    text: computed(() => answer.data?.desc || answer.data?.content || '--'),
  }
}
