import { spawn } from 'node:child_process'
import { existsSync, readdirSync } from 'node:fs'
import { basename, dirname, join } from 'node:path'

const TABLE = 'tour.test.ts'

/** Where a feature's code, sample answers and page tests lie: `mall`, `mall/orders`. */
export const foldersOf = (feature) =>
  ['src', 'sample', 'tests/pages'].map((root) => `${root}/${feature}`).filter(existsSync)

/** The tables of a feature's tour: its own and its sub-folders', or else that of the nearest folder above. */
export function toursOf(feature) {
  const folder = `tests/pages/${feature}`
  const files = existsSync(folder) ? readdirSync(folder, { recursive: true }) : []
  const own = files.filter((file) => basename(file) === TABLE).map((file) => join(folder, file))
  if (own.length) return own
  let above = dirname(feature)
  while (above !== '.' && !existsSync(`tests/pages/${above}/${TABLE}`)) above = dirname(above)
  return above === '.' ? [] : [`tests/pages/${above}/${TABLE}`]
}

/** What lies beside those folders: a small part has a file in place of a folder. */
export const filesOf = (feature) =>
  ['sample', 'tests/pages'].flatMap((root) => {
    const folder = dirname(join(root, feature))
    const files = existsSync(folder) ? readdirSync(folder) : []
    return files.filter((file) => file.startsWith(`${basename(feature)}.`)).map((file) => join(folder, file))
  })

/** The page tests of a feature beside those in its folder: a small one has a file in place of a folder. */
export const testsOf = (feature) => [`tests/pages/${feature}.test.ts`, ...toursOf(feature)].filter(existsSync)

/** The features that a command line names before its options, and the options. */
export function readArguments(all = process.argv.slice(2)) {
  const count = all.findIndex((argument) => argument.startsWith('-'))
  const features = (count < 0 ? all : all.slice(0, count)).map((name) => name.replace(/\/$/, ''))
  for (const feature of features.filter((name) => !foldersOf(name).length)) {
    console.error(`There is no feature ${feature}: name a folder of src/, such as news or account/login.`)
    process.exit(1)
  }
  return { features, options: all.slice(features.length) }
}

/** Runs a tool of the project; gives whether it ended well. */
export const run = (command, args, env) =>
  new Promise((resolve) => {
    const child = spawn('npx', [command, ...args], {
      stdio: 'inherit',
      shell: process.platform === 'win32',
      env: { ...process.env, ...env },
    })
    child.on('exit', (code) => resolve(code === 0))
  })
