import { isIosSystem } from '@/core/page'
import { chooseFiles } from '@/widgets/pictures/choose_multiple_picture'
import { openPictureActionSheet } from '@/widgets/pictures/choose_picture'

export async function choosePhoto(onPhoto: (address: string) => void) {
  if (isIosSystem()) return openPictureActionSheet('足环验证', true, 1334, 1334, onPhoto)
  // Shrinking and packing the photo again would wipe out its faint mark.
  const [photo] = await chooseFiles('足环验证', 1, 'image', { untouched: true })
  if (photo) onPhoto(photo)
}
