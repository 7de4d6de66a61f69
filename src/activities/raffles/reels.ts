/** Of one prize on the strip, in design pixels. The offsets below count such items. */
export const ITEM_HEIGHT = 216

const TRAVEL = 60

/** The prize's index three times; without one, any three that are not all the same. */
export function reelTargets(position: number | null | undefined, count: number, random = Math.random) {
  if (position != null) return Array<number>(3).fill(Number(position))
  const below = (limit: number) => Math.floor(random() * limit)
  const targets = [below(count), below(count), below(count)]
  while (count >= 2 && new Set(targets).size === 1) targets[below(3)] = below(count)
  return targets
}

/** Sixty items beyond the whole strips that every reel has passed: the server's pictures rely on it. */
export function reelStops(offsets: number[], targets: number[], count: number) {
  const base = Math.floor(Math.min(...offsets) / count) * count
  return targets.map((target) => base + TRAVEL + target)
}

export const reelTransform = (shift: number, strip: number) => `translateY(${(shift / strip) * 50}%)`

/** For an element two strips high, which jumps back by one whenever a whole strip has passed. */
export function reelKeyframes(from: number, to: number, strip: number): Keyframe[] {
  while (to <= from) to += strip
  const frame = (at: number, shift: number) => ({
    offset: (at - from) / (to - from),
    transform: reelTransform(shift, strip),
  })
  const frames = [frame(from, from % strip)]
  for (let turn = Math.floor(from / strip) + 1; turn * strip <= to; turn++)
    frames.push(frame(turn * strip, strip), frame(turn * strip, 0))
  return [...frames, frame(to, to % strip)]
}
