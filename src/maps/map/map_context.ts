import type { Map } from 'leaflet'
import { inject, type InjectionKey } from 'vue'

export interface MapContext {
  leaflet: typeof import('./leaflet')
  map: Map
}

export const mapContext: InjectionKey<() => MapContext> = Symbol()

/** For what lies in a `<MapView>`, which draws its content once the map is there. */
export const useMap = () => inject(mapContext)!()
