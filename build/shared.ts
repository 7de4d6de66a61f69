import type { Plugin, Rolldown } from 'vite'

/**
 * What every page loads, and a spare frame holds in advance. What these import comes with them. Everything here
 * slows the start of the app: only what most screens use belongs into the lists.
 */
export const kitComponents = [
  'badge',
  'button',
  'cell',
  'cell-group',
  'checkbox',
  'field',
  'form',
  'icon',
  'list',
  'loading',
  'picker',
  'popup',
  'pull-refresh',
  'skeleton',
  'swipe',
  'tab',
  'tabs',
]

/** Folders and files of src/, but for what is loaded with `import()`. */
export const baseModules = [
  'runtime/index.ts',
  'theme.css',
  'core/',
  'navigation/jump.ts',
  'navigation/openers/',
  'widgets/answers/',
  'widgets/dialogs/BottomSheet.vue',
  'widgets/dialogs/DialogMask.vue',
  'widgets/dialogs/HalfScreen.vue',
  'widgets/dialogs/confirm.ts',
  'widgets/dialogs/half_screen.ts',
  'widgets/forms/FootButton.vue',
  'widgets/forms/FormPage.vue',
  'widgets/forms/pickers/PickerField.vue',
  'widgets/forms/SubmitButton.vue',
  'widgets/forms/form.ts',
  'widgets/layout/AfterPaint.vue',
  'widgets/layout/ContentPage.vue',
  'widgets/layout/TabPages.vue',
  'widgets/layout/TitleBar.vue',
  'widgets/layout/tab_pages.ts',
  'widgets/layout/VexaSlideControl.vue',
  'widgets/lists/PagedList.vue',
  'widgets/lists/paged_list.ts',
]

/** Within those folders, but needed by few pages. */
const leftOut = [
  'core/bad_word.ts',
  'core/design_units.ts',
  'core/device.ts',
  'core/follow_reply.ts',
  'navigation/openers/account.ts',
  'navigation/openers/associations.ts',
  'navigation/openers/ceremony.ts',
  'navigation/openers/coupons.ts',
  'navigation/openers/member_cards.ts',
  'navigation/openers/messages.ts',
  'navigation/openers/pigeons.ts',
  'navigation/openers/points.ts',
  'navigation/openers/races.ts',
  'navigation/openers/referees.ts',
  'widgets/answers/OutdatedNote.vue',
  'widgets/answers/pages/',
  'widgets/answers/polling.ts',
]

/**
 * Small modules that pages share, each in another combination, would each become a file, and every file costs an
 * opening more than its code does. So a page's own file holds a copy of them. In bytes of source.
 */
const inlineChunks = { maxSize: 60000, maxDuplicatedSize: Infinity }

const kitScripts = new RegExp(`/node_modules/(vue|@vue|@vueuse|vant/es/(${kitComponents.join('|')}))/`)
/** All of them, also of the rarer components: in one file before the theme, none can load later and beat it. */
const kitStyles = /\/node_modules\/vant\/es\/.*(\.css$|\/style\/)/

export function sharedFiles(): Plugin {
  let src = ''
  const isIn = (list: string[], id: string) => list.some((path) => id.startsWith(src + path))
  const base = (id: string, modules: Rolldown.ChunkingContext) =>
    isIn(baseModules, id) && !isIn(leftOut, id) && !modules.getModuleInfo(id)?.dynamicImporters.length
      ? 'base'
      : null
  // A module goes to the first group that wants it. The phone around the pages starts with the loader alone.
  const groups = [
    {
      name: 'loader',
      test: /preload-helper|export-helper|@oxc-project|\/src\/runtime\/(built_ins|modules)/,
    },
    { name: 'kit', test: (id: string) => kitScripts.test(id) || kitStyles.test(id) },
    { name: base, debugName: 'base' },
  ]
  return {
    name: 'shared-files',
    config: () => ({
      build: {
        rolldownOptions: {
          // A code or a text with a name costs the pages that don't use it nothing.
          optimization: { inlineConst: true },
          preserveEntrySignatures: false,
          output: { codeSplitting: { groups, inlineChunks } },
        },
      },
    }),
    configResolved: ({ root }) => void (src = `${root}/src/`),
  }
}
