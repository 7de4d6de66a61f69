/*
 * Keeps the chosen province of a feed. While its code is 0, choosing locates the phone and looks
 * the province up; with another code it opens the region page, whose pick comes back as an event.
 * Both ways end in the same step, which sets code and label before it calls the owner back, so the
 * callback reads the new choice.
 */
import { CloseCommonWaitingTimer, ShowCommonWaitingTimer } from '@/core/network'
import { openPage } from '@/navigation/openers/common'
import { runtime } from '@/runtime'
import { VexaMapLocationInstance, type LocationInfo } from '@/widgets/places/vexa_map_location'
import { shallowReactive } from 'vue'

const NO_REGION = '同城'

/** The province of the feed: located at the first choice, picked on the region page from then on. */
export function useRegion(defaultState: () => string, onChosen: () => void) {
  let locationState = ''
  const region = shallowReactive({ selectState: '0', selectStateText: NO_REGION, choose })

  function choose() {
    const State = region.selectState
    if (Number(State))
      return void openPage('vexa_common_region_select', {
        FromViewId: runtime.window.id,
        State,
        LocationState: locationState,
      })
    ShowCommonWaitingTimer('定位中...')
    VexaMapLocationInstance().getLocationInfo((_error, info) => void onLocated(info))
  }

  async function onLocated(info: LocationInfo | null) {
    const { woxGetAddressText, woxGetStateID } = await import('@/widgets/places/region_tables')
    CloseCommonWaitingTimer()
    const place = info?.province || info?.city || info?.district || ''
    locationState = place && woxGetStateID(place)
    // An empty place leaves an empty code, which counts as 0, so the default province is taken.
    const isKnown = Number(locationState) > 0
    const name = isKnown ? place : woxGetAddressText(null, defaultState())
    take(isKnown ? locationState : defaultState(), name.replace('省', '').replace('市', ''))
  }

  function take(state: string, text: string) {
    region.selectState = state
    // Code 0 shows the neutral label whatever the text, and the next choice locates again.
    region.selectStateText = (Number(state) > 0 && text) || NO_REGION
    onChosen()
  }

  runtime.on('SelectRegion', ({ State, StateText }) => take(State, StateText))
  return region
}
