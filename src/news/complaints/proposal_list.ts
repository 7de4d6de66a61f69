import { refuses } from '@/widgets/answers/up_to_date'
import { usePagedList } from '@/widgets/lists/paged_list'
import { COMPLAINTS_A_DAY, type Complaint, type ComplaintListAnswer } from './complaint'

/** Complaints, or the letters to an association: the list also tells whether the user may write another today. */
export function useProposalList(path: (page: number) => string) {
  let sentToday = 0
  const list = usePagedList<Complaint, ComplaintListAnswer>({
    path: ({ page }) => path(page),
    items: 'list',
    ofUser: true,
    onAnswer: ({ haved }) => void (sentToday = Number(haved ?? sentToday)),
  })
  /** A new day may have begun. `limit` says that there can be no more. */
  const refusesMore = (limit: string) =>
    refuses(() => sentToday >= COMPLAINTS_A_DAY && limit, list.refreshComponentData)
  return { list, refusesMore }
}
