import { checkAuthenticationState } from '@/core/authentication'
import { startGetCodeTimer } from '@/core/count_down'
import { endDoubt, isInDoubt } from '@/core/doubts'
import { GetFromData } from '@/core/from_data'
import { rerequestAccountData } from '@/core/login'
import { hasPasswordKey, passwordEncrypted } from '@/core/password'
import type { FailHandler } from '@/core/exchange'
import * as Code from '@/core/result_codes'
import { post, type RequestOptions } from '@/core/server'
import { isChangPayPassword } from '@/core/user_records'
import { openPage } from '@/navigation/openers/common'
import { runtime, type EventName } from '@/runtime'
import { oncePerTap } from '@/widgets/forms/form'
import { reactive } from 'vue'

export const PASSWORD_TRIES = 3

interface VerificationOptions {
  smsPath(): string
  /** The proof is `captcha=…` or `password=…`, for a form text. */
  request(proof: string): [path: string, body: string]
  /** For a lost answer: what it said, or true. False when nothing was carried out, nothing while the server can't tell. */
  readResult(options: RequestOptions): Promise<object | boolean | undefined>
  onSuccess(data: unknown): void
  /** By default `countRefusal`. */
  onFail?: FailHandler
}

/** The proof, by SMS code or pay password, that money may leave the account; drawn by `<VerifyPanel>`. */
export function useVerification(options: VerificationOptions) {
  const { smsPath, request, readResult, onSuccess, onFail = countRefusal } = options
  let result: object | boolean | undefined
  const isDone = async (how: RequestOptions) => (result = await readResult(how)) && true

  const askForCode = oncePerTap(async () => {
    if (state.codeButton.disabled) return
    state.clear()
    if (!(await post(smsPath(), null, { changes: false })).ok) return
    state.codeButton.start()
    endErrors()
  })

  const state = reactive({
    byPassword: false,
    bSmsCodeError: false,
    bShowPayCodeError: false,
    /** Never lowered. */
    nPayErrorCount: 0,
    hasDefaultPassword: !isChangPayPassword(),
    sending: false,
    /** Counts the entries: a new one is empty. */
    entry: 0,
    codeButton: startGetCodeTimer('获取验证码'),
    clear: () => void state.entry++,
    begin,
    checkPassword: () => void (state.hasDefaultPassword = !isChangPayPassword()),
    changeMode,
    askForCode,
    submit,
    readUp,
    countRefusal,
  })

  const endErrors = () => Object.assign(state, { bSmsCodeError: false, bShowPayCodeError: false })

  function begin() {
    endErrors()
    state.clear()
  }

  function changeMode(byPassword: boolean) {
    // The initial password is the end of his identity number.
    if (byPassword && state.hasDefaultPassword && !checkAuthenticationState()) return
    state.byPassword = byPassword
    begin()
  }

  async function submit(text: string) {
    if (state.sending) return
    if (state.byPassword && !hasPasswordKey()) {
      runtime.dialogs.toast('暂时无法使用支付密码，请使用短信验证码')
      return changeMode(false)
    }
    state.sending = true
    endErrors()
    const proof = state.byPassword ? `password=${passwordEncrypted(text)}` : `captcha=${text}`
    const reply = await post(...request(proof), { isDone, onFail })
    state.sending = false
    if (reply.ok) onSuccess(reply.data ?? result)
  }

  /** For a user who gives up after a lost answer: true when the request had gone through, and is reported. */
  async function readUp() {
    const [path] = request('')
    if (!isInDoubt(path)) return false
    state.sending = true
    const wasDone = Boolean(await isDone({ silent: true, waiting: true }))
    state.sending = false
    if (!wasDone) return false
    endDoubt(path)
    onSuccess(result)
    return true
  }

  /** Marks a wrong code or password. After too many passwords it asks for the code, and the user reads why. */
  function countRefusal(code: number): boolean {
    if (!state.byPassword && code === Code.wrongPaymentCode) state.bSmsCodeError = true
    if (!state.byPassword || (code !== Code.wrongPayPassword && code !== Code.payPasswordLocked)) return false
    state.bShowPayCodeError = true
    state.nPayErrorCount = code === Code.payPasswordLocked ? PASSWORD_TRIES : state.nPayErrorCount + 1
    if (state.nPayErrorCount < PASSWORD_TRIES) return true
    changeMode(false)
    return false
  }

  runtime.on('ChangePayPasswordSuccess', () => {
    endErrors()
    rerequestAccountData(state.checkPassword)
  })
  runtime.on('WindowOnTop', state.checkPassword)
  return state
}

export type Verification = ReturnType<typeof useVerification>

/** The real name proves who asks. */
export function openPasswordReset(from: string, refreshEvent?: EventName) {
  if (!checkAuthenticationState()) return
  openPage('account_security/forget_pay_password', { FromData: GetFromData(from, refreshEvent) })
}
