import { isIosSystem } from '@/core/page'
import { debugAlert } from '@/core/settings'
import { VexaPlugin } from '@/navigation/plugin_vexa'
import { runtime, type MediaKind } from '@/runtime'
import { uprightPicture } from './upright_picture'

const deniedTexts = {
  CAMERA: '请在iPhone的"设置-隐私-相机"选项中，允许Vexa协会访问您的相机',
  GALLERY: '请在iPhone的"设置-隐私-照片"选项中，允许Vexa协会访问您的手机相册',
}

/** Whether it is worth trying: on Android the system asks the user by itself. */
export function isAllowed(name: 'CAMERA' | 'GALLERY') {
  if (isIosSystem() && runtime.media.permission(name) === 'denied') {
    void runtime.dialogs.alert(deniedTexts[name], 'Vexa协会')
    return false
  }
  if (VexaPlugin.CheckAndroidPermission(name) === 'permanentdenied')
    VexaPlugin.OpenAndroidSystemPermission(name)
  return true
}

async function getCameraImage(kind: MediaKind): Promise<string[]> {
  if (!isAllowed('CAMERA')) return []
  const file = await runtime.media.capture(kind)
  return file ? [file] : []
}

async function getGalleryImg(kind: MediaKind, several: boolean) {
  if (!isAllowed('GALLERY')) return []
  const files = await runtime.media.pick(kind, several)
  if (!files.length) debugAlert('系统相册操作失败')
  return files
}

/** Lets the user take a file or choose some; gives their local addresses, pictures upright and small enough to upload, unless `untouched`. */
export async function chooseFiles(
  title: string,
  max: number,
  kind: MediaKind = 'image',
  { untouched = false } = {},
): Promise<string[]> {
  const index = await runtime.dialogs.actionSheet(
    [kind === 'image' ? '拍照' : '拍摄', '从手机相册选择'],
    title,
  )
  if (index === -1) return []
  // A film can take longer than the app stays in the background.
  const wasBusy = runtime.window.busy
  runtime.window.busy = true
  const chosen = index === 0 ? await getCameraImage(kind) : await getGalleryImg(kind, max > 1)
  const taken = chosen.slice(0, max)
  const ready = kind === 'image' && !untouched ? await readPictures(taken) : taken
  if (!ready.length) runtime.window.busy = wasBusy
  if (chosen.length > max)
    runtime.dialogs.toast(`本次最多添加${max}${kind === 'image' ? '张' : '个'}，多选的没有添加`)
  return ready
}

/** One after the other, since a decoded camera picture takes some 50 MB. */
async function readPictures(files: string[]): Promise<string[]> {
  if (!files.length) return []
  const waiting = runtime.dialogs.waiting('')
  const pictures: string[] = []
  for (const file of files) {
    const picture = await uprightPicture(file)
    if (picture) pictures.push(picture)
  }
  waiting.close()
  return pictures
}

/** For several pictures, or videos, at once. */
export async function chooseMultiplePictureActionSheet(
  title: string,
  max: number,
  onChosen: (files: string[]) => void,
  { filterType = 'image' }: { filterType?: MediaKind } = {},
) {
  if (max > 0) onChosen(await chooseFiles(title, max, filterType))
}
