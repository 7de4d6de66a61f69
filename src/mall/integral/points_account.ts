/*
 * Describes the answers about a user's points: the balance, the ways to gain more and the records
 * of changes. It also opens the records page and adds the floating progress window, which is
 * driven by touches on the page beneath it.
 */
import type { Figure } from '@/core/format'
import type { DecorationItem, JumpTarget } from '@/navigation/jump'
import { openPage } from '@/navigation/openers/common'
import { runtime } from '@/runtime'
import type { PointsGoodsSummary } from './points_goods'

export interface MyPointsInfo {
  u_point?: Figure
  /** Of the rules. */
  about_key?: string
  recommend?: PointsGoodsSummary[] | null
  poster?: DecorationItem[] | null
}

/**
 * Being a `JumpTarget` itself, an entry carries its own destination beside its texts.
 */
export interface PointsGainMode extends JumpTarget {
  title: string
  info: string
  btn_text: string
}

export interface PointsGainInfo {
  u_point?: Figure
  gain?: PointsGainMode[] | null
}

export interface PointsRecord {
  /** Markup. */
  desc: string
  date: string
  change: string
  /** 1 is shown in red. */
  status?: Figure
  /** The balance after it. */
  count: Figure
}

export const openPointsRecords = () => openPage('mall/integral/my_integral_transaction_detail')

/** The floating progress of personal points grows while the user moves over the page. */
export function CreatePersonalIntegralProgressBar() {
  const page = 'personal_integral_progress_bar'
  // Each call creates another window and another listener, so a page should call this once.
  const progress = runtime.windows.create(page, page, {
    bottom: '50px',
    right: '20px',
    width: '60px',
    height: '60px',
    softinputMode: 'adjustResize',
    background: 'transparent',
    scalable: false,
  })
  runtime.window.append(progress)
  // Each touch move fires one event at the progress window; as a passive listener it can't hold up
  // scrolling.
  document.body.addEventListener('touchmove', () => progress.fire('AddPersonalIntegral'), { passive: true })
}
