/*
 * Shares a link with its title and optional image, without a description.
 */
import { OpenNativeShareView } from './wox_native_share_view'

export const OpenShareSheet = (link: string, title: string, image?: string | null) =>
  OpenNativeShareView(link, title, image)
