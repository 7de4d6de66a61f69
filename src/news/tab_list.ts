import { REQ_TYPE_REFRESH, type ReqType } from '@/widgets/lists/paged_list'

export type TabListEvents = { homeLoadSucceed: [data: unknown] }

/** The `onAnswer` of a tab's list: what was asked for the page around the list goes to that page. */
export const handOn =
  (emit: (name: 'homeLoadSucceed', data: unknown) => void) => (answer: unknown, kind: ReqType) => {
    if (kind === REQ_TYPE_REFRESH && answer) emit('homeLoadSucceed', answer)
  }
