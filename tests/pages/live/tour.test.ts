import { clip } from '../../../sample/live/clips'
import { tour } from '../tour'

tour([{ page: 'vexa_full_screen_video', extras: { VideoUrl: `/static${clip('flight')}` } }])
