/*
 * Serves looping clips as if they were live cameras, by an HLS playlist with one-second segments
 * and by one endless MPEG-TS response. `streamOf` makes a stream, and requests then find it by
 * name and go by its current state. Both ways number their frames along the same endless loop,
 * driven by real time, so a segment and a pull show the same picture for the same second.
 * `startMuxer` packs the frames for either, from packets that are read once per clip and sample.
 */
import type { EncodedPacket } from 'mediabunny'
import { readFileSync } from 'node:fs'
import { setTimeout as sleep } from 'node:timers/promises'
import { Failure, kept, type Feature, type Origins, type RawVisit } from '../feature'
import { found, times } from '../kit'
import type { Sample } from '../sample'
import { CLIP_RATE, clipFile, type Clip } from './clips'

/** "stalled": no new pictures come; "ended": the sender has finished; "cut": the stream isn't there. */
export type StreamState = 'on' | 'stalled' | 'ended' | 'cut'

export interface Stream {
  name: string
  clip: Clip
  state: StreamState
  /** False refuses the low-latency pull alone. */
  canPull: boolean
  /** The connections that pull it now. */
  pulls: number
  /** The second that was the newest when it stopped running. */
  stoppedAt?: number
}

/** The seconds that a playlist offers. */
const WINDOW = 6

/** Pictures come at the pace of real time, wherever the association's clock is moved. */
const now = () => performance.now() / 1000 + WINDOW

const streamsOf = kept(() => new Map<string, Stream>())

/** A camera that loops a clip, made when it is first asked for. */
export function streamOf(sample: Sample, name: string, clip: Clip = 'homing'): Stream {
  // The clip counts only when the name is new; a later call with another clip gets the stream as
  // it is.
  const streams = streamsOf(sample)
  if (!streams.has(name)) streams.set(name, { name, clip, state: 'on', canPull: true, pulls: 0 })
  return streams.get(name)!
}

export function setStreamState(stream: Stream, state: StreamState) {
  stream.state = state
  // Keeps the first stop: a stalled stream that then ends stays at the same second. Going on again
  // clears it.
  stream.stoppedAt = state === 'on' ? undefined : (stream.stoppedAt ?? Math.floor(now()))
}

/** The ordinary and the low-latency address. */
export const addressesOf = ({ name }: Stream, { app }: Origins) => ({
  src: `${app}/streams/${name}/live.m3u8`,
  rtsSrc: `${app}/streams/${name}/live.ts`,
})

async function readClip(name: Clip) {
  const { BufferSource, EncodedPacketSink, Input, MP4 } = await import('mediabunny')
  const input = new Input({ formats: [MP4], source: new BufferSource(readFileSync(clipFile(name))) })
  const track = (await input.getPrimaryVideoTrack())!
  const packets: EncodedPacket[] = []
  for await (const packet of new EncodedPacketSink(track).packets()) packets.push(packet)
  return { packets, decoderConfig: (await track.getDecoderConfig())! }
}
/**
 * Keeps the promise, not the result, so that two requests at once share one reading.
 */
const clipsOf = kept(() => ({}) as Partial<Record<Clip, ReturnType<typeof readClip>>>)

/** Packs frames of the endless loop, counted from the start of time, as MPEG-TS. */
async function startMuxer(sample: Sample, clip: Clip) {
  const { EncodedVideoPacketSource, MpegTsOutputFormat, NullTarget, Output } = await import('mediabunny')
  const { packets, decoderConfig } = await (clipsOf(sample)[clip] ??= readClip(clip))
  const written: Uint8Array[] = []
  const format = new MpegTsOutputFormat({ onPacket: (data) => written.push(data.slice()) })
  // The target throws the output away; the bytes are gathered through `onPacket`.
  const output = new Output({ format, target: new NullTarget() })
  const source = new EncodedVideoPacketSource('avc')
  output.addVideoTrack(source)
  await output.start()
  return {
    // With 100 packets, frame 250 is packet 50 again, but its timestamp goes on rising, so the
    // loop has no jump back in time.
    add: (frame: number) =>
      source.add(packets[frame % packets.length]!.clone({ timestamp: frame / CLIP_RATE }), { decoderConfig }),
    finish: () => output.finalize(),
    take: () => Buffer.concat(written.splice(0)),
  }
}

function streamAsked({ sample, keys }: RawVisit) {
  const stream = found(streamsOf(sample).get(keys.name))
  // Ended and stalled streams pass, so their last seconds can still be fetched.
  if (stream.state === 'cut') throw new Failure(3501)
  return stream
}

function playlistOf({ state, stoppedAt = Math.floor(now()) }: Stream) {
  // With 16 as the newest second the segments are 10 to 15. `now` runs 6 seconds ahead, so the
  // first is never below 0.
  const first = stoppedAt - WINDOW
  const head = ['#EXTM3U', '#EXT-X-VERSION:3', '#EXT-X-TARGETDURATION:1', `#EXT-X-MEDIA-SEQUENCE:${first}`]
  const segments = times(WINDOW, (index) => `#EXTINF:1.0,\n${first + index}.ts`)
  return [...head, ...segments, state === 'ended' ? '#EXT-X-ENDLIST\n' : ''].join('\n')
}

async function pull(visit: RawVisit) {
  const { sample, response } = visit
  const stream = streamAsked(visit)
  const isOpen = () => !response.destroyed && stream.canPull && ['on', 'stalled'].includes(stream.state)
  if (!isOpen()) return
  const muxer = await startMuxer(sample, stream.clip)
  response.writeHead(200, { 'Content-Type': 'video/mp2t', 'Cache-Control': 'no-store, no-transform' })
  stream.pulls++
  // Starts one to two seconds back, so that the first write has pictures at once.
  for (let frame = (Math.floor(now()) - 1) * CLIP_RATE; isOpen(); await sleep(1000 / CLIP_RATE)) {
    // The connection stays open without data; once the stream is on again, the frames missed are
    // sent in one go.
    if (stream.state === 'stalled') continue
    while (frame <= now() * CLIP_RATE) await muxer.add(frame++)
    response.write(muxer.take())
  }
  stream.pulls--
  response.end()
}

export default {
  raw: {
    'streams/{name:[\\w-]+}/live.m3u8': (visit) => ({
      type: 'application/vnd.apple.mpegurl',
      body: playlistOf(streamAsked(visit)),
    }),
    async 'streams/{name:[\\w-]+}/{second:number}.ts'(visit) {
      const muxer = await startMuxer(visit.sample, streamAsked(visit).clip)
      for (let frame = 0; frame < CLIP_RATE; frame++)
        await muxer.add(Number(visit.keys.second) * CLIP_RATE + frame)
      // Has to come before `take`, or what the muxer still holds back would be missing from the
      // segment.
      await muxer.finish()
      return { type: 'video/mp2t', body: muxer.take() }
    },
    'streams/{name:[\\w-]+}/live.ts': pull,
  },
} satisfies Feature
