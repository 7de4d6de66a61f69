import { OpenNativeShareView } from './wox_native_share_view'

/** The detail of the event `SendShare`, with which any page can share through the main tab page. */
export interface ShareMessage {
  shareId: string
  shareScene: string
  shareUrl: string
  shareTitle: string
  shareImage?: string | null
  shareContent?: string
  shareWebviewId?: string
}

/** The phone's own sharing asks for the target itself. */
export const SendShareMsg = (
  _shareId: string,
  _shareScene: string,
  shareUrl: string,
  shareTitle: string,
  shareImage?: string | null,
  shareContent?: string,
  _shareWebviewId?: string,
) => OpenNativeShareView(shareUrl, shareTitle, shareImage, shareContent)
