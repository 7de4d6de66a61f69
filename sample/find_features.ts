import { readdirSync } from 'node:fs'
import { join, sep } from 'node:path'
import { pathToFileURL } from 'node:url'
import type { Feature } from './feature'

const files = readdirSync(import.meta.dirname, { recursive: true, encoding: 'utf8' })
  .map((file) => file.split(sep).join('/'))
  .filter((file) => /\/.*\.ts$/.test(file) && !/^(phone|pictures)\/|\.(test|phone|d)\.ts$/.test(file))
  .sort()

const modules: { default?: Feature }[] = await Promise.all(
  files.map((file) => import(/* @vite-ignore */ pathToFileURL(join(import.meta.dirname, file)).href)),
)

/** The default exports of the files in the features' folders. */
export const features = modules.flatMap((module) => module.default ?? [])
