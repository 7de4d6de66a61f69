import decodeQR from 'qr/decode.js'

onmessage = ({ data }: MessageEvent<ImageData>) => {
  try {
    postMessage(decodeQR(data, { timeLimit: 200 }))
  } catch {
    postMessage(undefined)
  }
}
