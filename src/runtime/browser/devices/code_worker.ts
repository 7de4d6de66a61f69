/*
 * Answers each posted picture with its code's text, or undefined when decoding throws.
 */
import decodeQR from 'qr/decode.js'

onmessage = ({ data }: MessageEvent<{ pixels: ImageData; effort: number }>) => {
  try {
    postMessage(decodeQR(data.pixels, { effort: data.effort, timeLimit: 1000 }))
  } catch {
    postMessage(undefined)
  }
}
