import { getHttpImageFullUrl } from '@/core/settings'
import noPhoto from '/images/pigeons/no_photo_dark.svg?inline'

/** For the dark feed; the default picture shows also without a network. */
export const photoOf = (path?: string) => getHttpImageFullUrl(path) || noPhoto
