// npm test -- [feature …] [options of vitest, such as -t <name>]
import { mkdirSync, writeFileSync } from 'node:fs'
import { ensureChromium } from './chromium.mjs'
import { filesOf, foldersOf, readArguments, run, testsOf } from './features.mjs'
import { installPackages } from './install.mjs'

const { features, options } = readArguments()
const folders = features.flatMap(foldersOf)
/**
 * Features may share files, so the set keeps each path once.
 */
const files = [...new Set(features.flatMap((feature) => [...filesOf(feature), ...testsOf(feature)]))]
const own = [...folders, ...features.flatMap(filesOf)]
installPackages()
ensureChromium()

/** The folders with what they import, and with what all features declare of their pages. */
function typesOfFolders() {
  const name = features.join('+').replaceAll('/', '-')
  const declarations = ['src/*.d.ts', 'src/**/pages*.ts', 'src/runtime/browser/main.ts']
  // Paths in a project file count from its own folder, here `.cache/types`, hence the two steps
  // up.
  const project = {
    extends: '../../tsconfig.json',
    compilerOptions: { incremental: true },
    include: [...folders, ...files, ...declarations].map((path) => `../../${path}`),
  }
  mkdirSync('.cache/types', { recursive: true })
  writeFileSync(`.cache/types/${name}.json`, JSON.stringify(project))
  return `.cache/types/${name}.json`
}

const isWhole = !features.length
/**
 * The slash at the end matters because vitest matches parts of paths: `src/a` would also take in
 * `src/ab`.
 */
const tests = isWhole ? [] : [...folders.map((folder) => `${folder}/`), ...files, 'tests/tables.test.ts']
/**
 * A feature run keeps to two workers unless the caller sets a number.
 */
const workers =
  isWhole || options.some((option) => option.startsWith('--maxWorkers')) ? [] : ['--maxWorkers=2']
/**
 * All four start at once while this object is built; `typesOfFolders` has written its project file
 * before vue-tsc starts.
 */
const checks = {
  types: run('vue-tsc', ['--noEmit', '-p', isWhole ? '.' : typesOfFolders()]),
  lint: run('oxlint', ['--quiet', ...own]),
  format: run('prettier', ['--check', '--cache', '--log-level', 'warn', ...(isWhole ? ['.'] : own)]),
  tests: run('vitest', ['run', ...tests, ...workers, ...options], { FEATURES: features.join(',') }),
}
const passed = await Promise.all(Object.values(checks))
/**
 * Values and keys of an object come in the same order, so the index pairs each result with its
 * name.
 */
const failed = Object.keys(checks).filter((_name, index) => !passed[index])
console.log(failed.length ? `Failed: ${failed.join(', ')}` : `Passed: ${Object.keys(checks).join(', ')}`)
process.exit(failed.length ? 1 : 0)
