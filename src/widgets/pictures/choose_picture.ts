import { createApp } from 'vue'
import { chooseFiles } from './choose_multiple_picture'

/**
 * Takes the picture and its orientation: a cropped one as a JPEG data address, which can go into a form field;
 * else the picture's local address, which can be shown and handed to the image upload.
 */
type ResultCallback = (picture: string, orientation: '1' | 1) => void

/** Gets a single picture from the user, cropped to exactly the given size where that is wanted. */
export async function openPictureActionSheet(
  title: string,
  crop: boolean,
  cropWidth: number,
  cropHeight: number,
  onPicture: ResultCallback,
) {
  // What is cropped is cut from the whole picture, so that a small part of it stays sharp.
  const [picture] = await chooseFiles(title, 1, 'image', { untouched: crop })
  if (!picture) return
  if (!crop) return onPicture(picture, 1)
  const cropped = await onOpenImageCropper(picture, cropWidth, cropHeight)
  URL.revokeObjectURL(picture)
  if (cropped) onPicture(cropped, '1')
}

/** Lays the crop view over the page; gives nothing when the user cancels. */
async function onOpenImageCropper(
  picture: string,
  width: number,
  height: number,
): Promise<string | undefined> {
  const { default: PictureCropper } = await import('./PictureCropper.vue')
  const place = document.body.appendChild(document.createElement('div'))
  return new Promise((resolve) => {
    const view = createApp(PictureCropper, {
      picture,
      width,
      height,
      onEnd(cropped?: string) {
        view.unmount()
        place.remove()
        resolve(cropped)
      },
    })
    view.mount(place)
  })
}
