import { getHttpImageFullUrl } from '@/core/pictures'
import { runtime } from '@/runtime'
import { halfScreen } from '@/widgets/dialogs/half_screen'

/** What an owner brings to a session: `ownerPanel.open({ unique_key: sessionKey, OwnerName })`. */
export const ownerPanel = halfScreen('mall/sc_half_dove_owner_info', 'ShowDoveDownerView', {
  id: 'half_dove_owner_info',
})

/** The same for the first-generation pages. */
export const olderOwnerPanel = halfScreen('auction_topic/half_dove_owner_info', 'ShowDoveDownerView')

/** An owner's race, stage by stage, by the key of the owner's record. */
export const entryPanel = halfScreen('mall/sc_half_dove_owner_game_info', 'ShowDoveGameInfoView', {
  id: 'half_dove_owner_game_info',
})

const dnaSheet = halfScreen('auction_topic/half_dna_prove_exhibition', 'ShowDnaProveExhibitionView', {
  host: () => runtime.window,
})

export function openDnaCertificate({ name, dove_dna }: { name: string; dove_dna?: string }, sessionKey = '') {
  dnaSheet.open({
    GoodsName: name,
    Image: getHttpImageFullUrl(dove_dna),
    second_key: sessionKey,
    FromType: 2,
  })
}
