import { endsLogin, exchange, type FormFields } from '@/core/exchange'
import * as Code from '@/core/result_codes'
import { replyOf, reportFailure, unusable, type DataForm, type Reply } from '@/core/server'
import { HTTP_BASE_URL } from '@/core/settings'
import { runtime } from '@/runtime'
import { reactive } from 'vue'
import { agrees } from '../dialogs/agrees'

/** Files are named after their kind, where the two differ. */
const endings: Record<string, string> = { quicktime: 'mov', '3gpp': '3gp', 'x-m4v': 'm4v' }

interface UploadOptions<Data> {
  /** The form field that carries the file. */
  field?: string
  orientation?: number
  changes?: boolean
  expect?: DataForm<Data>
}

/** Sends what the picture chooser gave. A cropped picture is a data address, and travels as text. */
export async function woxUploadImage<Data>(
  path: string,
  filePath: string,
  { field = 'myfile', orientation, changes, expect }: UploadOptions<Data> = {},
) {
  let body: FormFields | FormData = { [field]: filePath, orientation }
  if (!filePath.startsWith('data:')) {
    const file = await readableFile(filePath)
    if (!file) return { ...unusable(), text: '文件已无法读取，请重新选择' }
    const kind = file.type.split('/')[1] ?? 'jpeg'
    body = new FormData()
    body.append(field, file, `${field}.${endings[kind] ?? kind}`)
    if (orientation) body.append('orientation', `${orientation}`)
  }
  const sending = exchange(HTTP_BASE_URL + path, { method: 'POST', body, changes })
  // A phone that locks itself breaks it off.
  runtime.keepScreenOn(++underWay > 0)
  const answer = await sending.finally(() => runtime.keepScreenOn(--underWay > 0))
  return replyOf<Data>(answer, expect)
}

/** Nothing for a film that has gone from the phone since it was chosen. */
async function readableFile(address: string): Promise<Blob | undefined> {
  try {
    const file = runtime.media.fileOf(address) ?? (await (await fetch(address)).blob())
    await file.slice(0, 1).arrayBuffer()
    return file
  } catch {}
}

let underWay = 0

/** The local files that aren't up, with the reason: none while they are on their way. */
export const notUp = reactive(new Map<string, string>())

/**
 * One after the other. What a weak line has lost is sent again if the user wants that. What is refused keeps none of the others
 * back, and he reads at the end why. What `loss` says follows the question whether to send again.
 */
export async function uploadEach(files: string[], upload: (file: string) => Promise<Reply>, loss = '') {
  const left = [...files]
  for (const file of files) notUp.set(file, '')
  while (left.length) {
    const reply = await upload(left[0]!)
    if (!reply.ok && reply.kind === 'lost') {
      if (await agrees(`网络连接异常，还有${left.length}个文件未上传，是否重新上传？${loss}`)) continue
      break
    }
    if (!reply.ok && (reply.code === Code.loginNeeded || endsLogin(reply.code))) {
      reportFailure(reply, { asksForLogin: true })
      break
    }
    const file = left.shift()!
    if (reply.ok) notUp.delete(file)
    else notUp.set(file, reply.text)
  }
  for (const file of left) notUp.delete(file)
  const reasons = files.flatMap((file) => notUp.get(file) ?? [])
  if (reasons.length)
    void runtime.dialogs.alert(`有${reasons.length}个文件未能上传：${[...new Set(reasons)].join('；')}`)
}
