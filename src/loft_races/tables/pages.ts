/**
 * Types the extras of the race table pages and the payloads of their events by merging them into
 * the two interfaces of '@/core/windows'. In the collecting and homing pairs the main page takes
 * the race's key and the sub page takes nothing.
 */
type Key = { unique_key: string }
type NoExtras = Record<never, never>

declare module '@/core/windows' {
  interface PageExtras {
    'match_statis/collect_data_table_main': Key
    'match_statis/collect_data_table_sub': NoExtras
    /** With "race" it shows the stage `pass_key` in place of the clearing. */
    'match_statis/clearing_data_table_main': Key & { Cate?: 'clear' | 'race'; pass_key?: string }
    'match_statis/clearing_data_table_collect': Key
    'match_statis/clearing_data_table_homing': Key
    'match_statis/my_collect_data_statis_main': Key
    'match_statis/my_collect_data_statis_sub': NoExtras
    'match_statis/my_homing_data_statis_main': Key
    'match_statis/my_homing_data_statis_sub': NoExtras
  }
  interface PageEvents {
    SearchMatchData: { Keyword: string }
    UpdateTitle: { Title: string }
    /**
     * A void event carries no payload, so a listener learns only that it happened.
     */
    RefreshMyCollectData: void
    RefreshMyHomingData: void
  }
}
