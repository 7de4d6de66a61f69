import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Feature } from '../feature'
import { DAY } from '../kit'

/** Birds leave the trucks, circle over a loft, one flies close by, one stands for its portrait, one for a buyer's phone. */
export const CLIPS = ['release', 'homing', 'flight', 'pigeon', 'upright'] as const
export type Clip = (typeof CLIPS)[number]

export const CLIP_SECONDS = 8
/** Frames a second; each second begins with a key frame. */
export const CLIP_RATE = 15

export const clipFile = (name: Clip) => join(import.meta.dirname, `clips/${name}.mp4`)

/** The path of a recording on the image, video and visit servers; whole, it is `${origins.app}/static${clip(…)}`. */
export const clip = (name: Clip) => `/videos/${name}.mp4`

export default {
  raw: {
    [`static{slashes:/+}videos/{name:${CLIPS.join('|')}}.mp4`]: ({ keys }) => ({
      type: 'video/mp4',
      body: readFileSync(clipFile(keys.name as Clip)),
      maxAge: DAY,
    }),
  },
} satisfies Feature
