/** Plays to its end and stays there. A hidden page draws no frames, so a timer ends it too. */
export async function playThrough(
  element: Element,
  keyframes: Keyframe[],
  timing: { duration: number; delay?: number; easing: string },
) {
  for (const earlier of element.getAnimations()) earlier.cancel()
  const animation = element.animate(keyframes, { ...timing, fill: 'both' })
  await Promise.race([animation.finished.catch(() => {}), pause(timing.duration + (timing.delay ?? 0) + 100)])
  animation.finish()
}

export const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))
