import { usePagedList, type ReqType } from '@/widgets/lists/paged_list'
import { COMPLAINTS_A_DAY, type Complaint, type ComplaintListAnswer } from './complaint'

/** Complaints, or the letters to an association: the list also tells whether the user may write another today. */
export function useProposalList(
  path: (page: number) => string,
  onAnswer?: (answer: ComplaintListAnswer, kind: ReqType) => void,
) {
  let sentToday = 0
  const list = usePagedList<Complaint, ComplaintListAnswer>({
    path: ({ page }) => path(page),
    items: 'list',
    ofUser: true,
    onAnswer(answer, kind) {
      sentToday = Number(answer.haved ?? sentToday)
      onAnswer?.(answer, kind)
    },
  })
  return { list, isAtLimit: () => sentToday >= COMPLAINTS_A_DAY }
}
