import { HTTP_STATIC_URL } from './settings'

export function getHttpImageFullUrl(path?: string | null): string {
  if (!path) return ''
  return path.includes('http') ? path : HTTP_STATIC_URL + path
}

export const portraitOf = (path?: string | null) => getHttpImageFullUrl(path) || '/images/default_head.svg'

/** The address of a page, or of a file in one of the top folders such as "images". */
export const VexaFileLocalURL = (name: string, type = 'html') => (type === 'html' ? name : `/${type}/${name}`)

export const onCommonGetGoodsIcon = (path?: string | null) =>
  getHttpImageFullUrl(path) || VexaFileLocalURL('pigeons/no_photo.svg', 'images')
