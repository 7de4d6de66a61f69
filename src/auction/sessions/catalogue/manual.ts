/** A ranking by which a session's lots can be listed. */
export interface ManualGroup {
  name: string
  unique_key: string
}

export interface ManualGoodsItem {
  unique_key: string
  name: string
  /** The ranking that `rank` is a place in; none for the order of the auction. */
  group_name?: string
  rank: number | string
  dove_owner?: string
  dove_desc?: string
  dove_footring?: string
  /** Its places in other rankings. */
  group_list?: { name: string; rank: number | string }[] | null
}

export interface ManualGoodsData {
  groups?: ManualGroup[] | null
  record?: ManualGoodsItem[] | null
  /** The lots have owners. */
  has_user?: boolean
}

export const rankText = ({ group_name, rank }: Pick<ManualGoodsItem, 'group_name' | 'rank'>) =>
  group_name ? `${rank}名` : `${rank}`.padStart(3, '0')
