/** Pixels for units of a 750 wide design, as large as the theme draws them. In WeChat, the root's type size tells only that of texts. */
export const designUnits = (units: number) => (units * (innerWidth > 480 ? 375 : innerWidth)) / 750
