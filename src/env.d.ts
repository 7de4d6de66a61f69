/// <reference types="vite/client" />

declare const __APP_VERSION__: string

/**
 * Gives the light build the types of the full package.
 */
declare module 'hls.js/light' {
  export { default } from 'hls.js'
}
