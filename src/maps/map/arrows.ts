interface Pixel {
  x: number
  y: number
}

const SPACING = 48

/** The arrows of a line that lie within a view of that size: each a wing, the tip and the other wing. */
export function arrowsAlong(line: Pixel[], view: Pixel, reach: number): Pixel[][] {
  const arrows: Pixel[][] = []
  let next = SPACING / 2
  for (let index = 1; index < line.length; index++) {
    const [from, to] = [line[index - 1]!, line[index]!]
    const length = Math.hypot(to.x - from.x, to.y - from.y)
    for (; next < length; next += SPACING) {
      const [across, down] = [(to.x - from.x) / length, (to.y - from.y) / length]
      const [x, y] = [from.x + across * next, from.y + down * next]
      if (x < 0 || y < 0 || x > view.x || y > view.y) continue
      const wing = (side: number) => ({
        x: x - (across + side * down) * reach,
        y: y - (down - side * across) * reach,
      })
      arrows.push([wing(1), { x, y }, wing(-1)])
    }
    next -= length
  }
  return arrows
}
