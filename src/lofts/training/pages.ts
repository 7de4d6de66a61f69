/**
 * Merges the training pages and events into the types of '@/core/windows'; the result pages go by
 * a flight's key, the plan by a loft's number.
 */
declare module '@/core/windows' {
  interface PageExtras {
    loft_training_result_main: { unique_key: string }
    loft_training_result_sub: Record<never, never>
    loft_training_result_search_main: { unique_key: string; Keyword?: string }
    loft_training_result_search_sub: Record<never, never>
    loft_training_plan: { LoftNumber: number | string }
  }
  interface PageEvents {
    UpdateTrainingName: { Name?: string }
    ClickTrainingResultSearchBut: { Keyword: string }
  }
}
