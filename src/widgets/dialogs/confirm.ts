import { getCommonSuyStyle, rootWindow, VexaCreateWebview } from '@/core/windows'
import { runtime, type AppWindow } from '@/runtime'
import { toValue, watch, type MaybeRefOrGetter } from 'vue'

/** What the confirm page shows; a field that is left out keeps what the page showed before. */
export interface CommonConfirmRequest {
  Title?: string | null
  /** Plain text or markup. */
  ConfirmTipText?: string | null
  ConfirmTipTextStyle?: string | null
  /** Cancel and confirm; an empty text hides its button. Both show when nothing is given. */
  buttons?: (string | null)[] | null
  buttonsStyle?: (string | null)[] | null
  /**
   * False takes away the close icon, and for a new window also the closing by a tap beside the dialog. The back key
   * closes it all the same.
   */
  ShowClose?: boolean
  CallbackEvent?: string
  CallbackViewId?: string
  /** Comes back with the answer. */
  CallbackOptions?: unknown
}

export interface CommonConfirmAnswer {
  /** 1 confirm, 0 cancel, -1 closed. */
  index: 1 | 0 | -1
  options: unknown
}

interface Question extends Omit<CommonConfirmRequest, 'ConfirmTipText' | `Callback${string}`> {
  /** A ref or a function keeps the text up to date while the question is open, as a count-down needs. */
  ConfirmTipText?: MaybeRefOrGetter<string | null>
}

const plainLook: CommonConfirmRequest = {
  Title: '温馨提示',
  ConfirmTipTextStyle: 'text-align: center',
  buttonsStyle: ['', ''],
}

/** The page's own. Its id can't find them: two windows of the same page may have the same id. */
const dialogs = new Map<string, AppWindow>()
let asked: { dialog: AppWindow; answer(index: CommonConfirmAnswer['index']): void } | undefined

/**
 * Asks the user over the whole screen: `if ((await confirm('是否删除？')) === 1) …`.
 * Gives 1 for the confirm button, 0 for the cancel button, -1 when the dialog was closed or another question came.
 */
export function confirm(question: string | Question): Promise<CommonConfirmAnswer['index']> {
  const given = typeof question === 'string' ? { ConfirmTipText: question } : question
  const text = () => toValue(given.ConfirmTipText) ?? ''
  // Whether a tap beside the dialog closes it is fixed for a window's life, so each kind has its own.
  const id = `${runtime.window.id}_${given.ShowClose === false ? 'must_answer' : 'confirm'}`
  const request: CommonConfirmRequest = {
    ...plainLook,
    ...given,
    ConfirmTipText: text(),
    CallbackEvent: id,
    CallbackViewId: runtime.window.id,
  }

  asked?.answer(-1)
  asked?.dialog.hide()
  const existing = dialogs.get(id)?.closed ? undefined : dialogs.get(id)
  existing?.fire('ShowCommonConfirmView', request)
  const dialog = existing ?? createDialog(id, request)
  const stop = watch(text, (ConfirmTipText) => dialog.fire('RefreshConfirmTipText', { ConfirmTipText }))
  return new Promise((resolve) => {
    asked = {
      dialog,
      answer(index) {
        stop()
        resolve(index)
      },
    }
  })
}

/** Takes an open question back, which then gives -1. */
export function withdrawConfirm() {
  asked?.answer(-1)
  // A window that is only hidden may be about to show itself.
  asked?.dialog.close()
  asked = undefined
}

function createDialog(id: string, request: CommonConfirmRequest): AppWindow {
  runtime.onUnchecked<CommonConfirmAnswer>(id, ({ index }) => {
    asked?.answer(index)
    asked = undefined
  })
  const dialog = VexaCreateWebview('vexa_common_confirm', id, getCommonSuyStyle(0, 0), request)
  dialogs.set(id, dialog)
  rootWindow().append(dialog)
  runtime.onClose(() => dialog.close())
  return dialog
}
