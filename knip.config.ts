/*
 * Tells knip where the program starts, so that it can report files and packages that nothing
 * reaches from there. The pages come from findPages, because only the virtual modules of
 * build/pages.ts import them.
 */
import type { KnipConfig } from 'knip'
import { readdirSync, readFileSync } from 'node:fs'
import { findPages } from './build/pages.ts'

/**
 * Sources start with a slash, which the patterns here don't have. ONLY_PAGES has to be unset, or
 * the pages it leaves out are no entries.
 */
const pages = [...findPages().values()].map((source) => source.slice(1))
/**
 * The path is relative to the working directory, so knip has to run in the project's root.
 */
const sampleFeatures = readdirSync('sample', { recursive: true, encoding: 'utf8' })
  .map((file) => `sample/${file.replaceAll('\\', '/')}`)
  .filter((file) => file.endsWith('.ts') && /^export default/m.test(readFileSync(file, 'utf8')))

/** Offered to all pages, though none uses them at present. */
const offered = [
  'src/navigation/{VexaFixedAdvert.vue,sharing/wox_share.ts}',
  'src/widgets/layout/wox_scroll_wrapper_control.ts',
]

export default {
  entry: [
    ...pages,
    ...sampleFeatures,
    ...offered,
    '{src,tests}/**/pages.ts',
    'src/{core/{mouse,page}.ts,widgets/answers/PageFailure.vue}',
    'src/runtime/{built_ins,modules}.ts',
    'src/widgets/warm_up.ts',
    'sample/{,phone/}main.ts',
    'scripts/*',
    'bench/{**/*.bench,setup,vitest.config}.ts',
    'tests/{events.check.ts,browsers/*,pages/**/fixtures/*.vue}',
  ],
  project: ['{src,sample,tests,bench,build,scripts}/**/*.{ts,mjs,js,vue}'],
  include: ['files', 'dependencies', 'unlisted', 'unresolved'],
  // Pictures that a glob finds, and the programs that scripts/test.mjs starts.
  ignoreDependencies: ['flag-icons', 'oxlint', 'vue-tsc'],
} satisfies KnipConfig
