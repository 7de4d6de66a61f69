export interface OwnerBaseInfo {
  icon?: string
  nickname?: string
  name?: string
  association?: string
  address?: string
  /** Where the loft lies. */
  house?: string
}
