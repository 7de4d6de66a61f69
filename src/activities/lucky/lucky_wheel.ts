/** Clockwise from the right-hand horizontal; the chances are percentages. */
export const SECTORS = [
  { label: '一等奖', chance: 50 },
  { label: '10猫币', chance: 50 },
  { label: '谢谢参与', chance: 0 },
  { label: '5猫币', chance: 0 },
  { label: '10元免费流量包', chance: 0 },
  { label: '20元免费流量包', chance: 0 },
  { label: '20猫币 ', chance: 0 },
  { label: '30元免费流量包', chance: 0 },
]

/** The index of a sector. */
export function rnd(random = Math.random) {
  let number = Math.floor(random() * 100) + 1
  return SECTORS.findIndex(({ chance }) => (number -= chance) <= 0)
}

/** Of a sector's middle, clockwise from the pointer at the top. */
export const angleOf = (index: number) => 90 + 22.5 + 45 * index

/** Four turns, and on until the sector lies under the pointer. */
export const turnTo = (index: number) => 1440 + 360 - (angleOf(index) % 360)
