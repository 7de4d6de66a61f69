import { HttpAjaxRequest, type HttpMethod } from '@/core/request'
import { HTTP_BASE_URL } from '@/core/settings'
import { runtime } from '@/runtime'
import { reactive } from 'vue'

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
  const shown = reactive({ title: '', text: '', failed: false, request })

  function show(title?: string, text?: string) {
    shown.title = title || 'Vexa协会'
    shown.text = text || '--'
  }

  function request() {
    if (!Object.hasOwn(requests, Cate)) return
    shown.failed = false
    const [method, path] = requests[Cate]!(encodeURIComponent(unique_key))
    HttpAjaxRequest<TextAnswer>(
      method,
      HTTP_BASE_URL + path,
      null,
      ({ title, desc, content }) => show(title, desc || content),
      () => (shown.failed = true),
    )
  }

  if (Text != null) show(Title, Text)
  else request()
  return shown
}
