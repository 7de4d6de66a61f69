/**
 * Types the extras of the topic list, which needs a key.
 */
declare module '@/core/windows' {
  interface PageExtras {
    news_topic_list: { unique_key: string }
  }
}
