/*
 * Adds the opening parameters of the session pages, and the events they exchange, to the shared
 * window types. It holds types alone, so nothing here runs.
 */
import type { FromData } from '@/core/from_data'
import type { TopicInfo } from '@/auction/lots/topic_info'
import type { TopicButton, TopicDetailData } from './topic_detail'

/**
 * Interfaces of the same name merge across such blocks, so an event or page declared in two of
 * them must have the same type in both.
 */
declare module '@/core/windows' {
  interface PageExtras {
    'mall/sc_auction_topic_detail_main': { unique_key: string; FromData?: FromData | null }
    'mall/sc_auction_topic_detail_sub': {
      unique_key: string
      TopicImage?: string
      TopicIntro?: string
      TopicDesc?: string
      /** The first page, which is then not asked for again. */
      TopicDetailData?: TopicDetailData
    }
    'mall/sc_child_topic_list': {
      TopicInfo: TopicInfo
      SubTopicData?: TopicInfo[] | null
      auto_mode?: TopicButton[] | null
    }
    'mall/sc_topic_goods_list_main': {
      subject_key: string
      child_subject_key: string
      AuctionTitle?: string
      ClassifyTopic?: boolean
    }
    'mall/sc_topic_goods_list_sub': Record<never, never>
  }
  interface PageEvents {
    /** Between the session pages it carries a whole `SessionSummary`. */
    UpdateTitle: { Title: string }
    /**
     * Carries no data; a listener learns only that it happened.
     */
    SubscribeRemindSuccess: void
  }
}
