import type { DecorationItem } from '@/navigation/jump'

export interface MallCategory {
  name: string
  top?: DecorationItem[] | null
  /** The grid between the adverts. */
  middle?: DecorationItem[] | null
  footer?: DecorationItem[] | null
}

declare module '@/core/windows' {
  interface PageExtras {
    vexa_online_mall_classify_main: { CateType?: string }
    vexa_online_mall_classify_list: { ListData: { index: number; name: string }[] }
    vexa_online_mall_classify_detail: { DetailData: MallCategory | null }
    vexa_mall_classify_goods_list_main: { unique_key: string }
    vexa_mall_classify_goods_list_sub: Record<never, never>
  }
  interface PageEvents {
    /** `Index` from the labels to their host, `DetailData` from there to the detail pane. */
    ChangeClassifyLabel: { Index?: number; DetailData?: MallCategory | null }
  }
}
