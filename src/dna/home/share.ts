/*
 * Builds what a page shares: without an answer, the full link stands with an empty title and no
 * image.
 */
import { HTTP_STATIC_URL, HTTP_WAP_URL } from '@/core/settings'
import type { ShareContent } from '@/runtime'
import type { Shared } from '../products'

export const shareOf = (path: string, answer?: Shared): ShareContent => ({
  link: HTTP_WAP_URL + path,
  title: answer?.app_share_title ?? '',
  image: answer?.app_share_image ? HTTP_STATIC_URL + answer.app_share_image : undefined,
})
