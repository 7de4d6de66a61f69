import { readdirSync } from 'node:fs'
import { sep } from 'node:path'
import type { Feature } from './feature'

const files = readdirSync(import.meta.dirname, { recursive: true, encoding: 'utf8' })
  .map((file) => file.split(sep).join('/'))
  .filter((file) => /\/.*\.ts$/.test(file) && !/^(phone|pictures)\/|\.(test|phone|d)\.ts$/.test(file))
  .sort()

// By path, as the files name one another: asked for by URL too, a file can run twice in the tests' loader.
const modules: { default?: Feature }[] = await Promise.all(
  files.map((file) => import(/* @vite-ignore */ `./${file}`)),
)

/** The default exports of the files in the features' folders. */
export const features = modules.flatMap((module) => module.default ?? [])
