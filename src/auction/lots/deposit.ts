import { getHttpImageFullUrl } from '@/core/settings'
import { VexaFileLocalURL } from '@/core/windows'

export * from './deposit_table'

export const onCommonGetGoodsIcon = (path?: string | null) =>
  getHttpImageFullUrl(path) || VexaFileLocalURL('pigeons/no_photo.svg', 'images')
