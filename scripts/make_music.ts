/** Plays the hall's tune into its file anew: `npx tsx scripts/make_music.ts`. It ends where it begins. */
import { Mp3Encoder } from '@breezystack/lamejs'
import { writeFileSync } from 'node:fs'
import { join } from 'node:path'

const RATE = 22050
/** Seconds of an eighth note. */
const STEP = 0.27
/** The five notes of the scale, in semitones above its first. */
const SCALE: Record<string, number> = { 1: 0, 2: 2, 3: 4, 5: 7, 6: 9, a: 12, b: 14, c: 16 }

/** Eight steps a bar; a to c are 1 to 3 an octave higher, and a dot lets a note ring on. */
const MELODY = [
  '1.135.a.',
  '6a653...',
  '2.236.53',
  '21235...',
  '6.6ab.c.',
  'bca65.3.',
  '5a6532.3',
  '1.5.a...',
]
const BASS = '16256151'

const sound = new Float32Array(Math.round(MELODY.length * 8 * STEP * RATE))

/** A plucked string; what rings beyond the end sounds at the start. */
function pluck(step: number, semitones: number, loudness: number, seconds: number) {
  const pitch = 2 * Math.PI * 392 * 2 ** (semitones / 12)
  const start = Math.round(step * STEP * RATE)
  for (let index = 0; index < seconds * RATE; index++) {
    const time = index / RATE
    const overtones = [1, 2, 3, 4].map(
      (n) => (Math.sin(n * pitch * time) / n) * Math.exp((-6 * n ** 0.6 * time) / seconds),
    )
    const level = overtones.reduce((sum, part) => sum + part) * Math.min(1, time / 0.004)
    sound[(start + index) % sound.length]! += loudness * level
  }
}

for (const [bar, notes] of MELODY.entries()) {
  const root = SCALE[BASS[bar]!]!
  for (const [step, note] of [...notes].entries()) {
    if (note !== '.') pluck(bar * 8 + step, SCALE[note]!, 0.24, 1.8)
    if (step % 2 === 0) pluck(bar * 8 + step, root - (step % 4 ? 17 : 24), 0.15, 1.4)
    else pluck(bar * 8 + step, root - 12, 0.06, 0.6)
  }
}

const encoder = new Mp3Encoder(1, RATE, 40)
const parts = [
  encoder.encodeBuffer(Int16Array.from(sound, (level) => Math.tanh(level) * 32767)),
  encoder.flush(),
]
writeFileSync(
  join(import.meta.dirname, '../public/audio/victory.mp3'),
  Buffer.concat(parts.map((part) => Buffer.from(part))),
)
