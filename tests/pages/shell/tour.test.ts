/*
 * Gives `tour` the list of shell pages to visit, one entry a visit, with the extras, account or
 * expectation that the page needs. `vexa_my_center_main` comes twice, as it is to be seen by two
 * accounts, and `name` tells these visits apart.
 */
import { people, picture } from '../../../sample/world'
import { tour } from '../tour'

/**
 * Named after the key of an entry, so that `as` alone sets the account there.
 */
const as = people[0]!.account
/**
 * Both ad views get this same list of one advert.
 */
const AdData = [{ image: picture('advert', 3, '秋季联赛', '报名火热进行中'), type: 33, unique_key: '' }]

tour([
  { page: 'index', shows: 'vexa_home' },
  { page: 'vexa_home', taps: ['通知'] },
  { page: 'vexa_index', taps: ['我的'], shows: 'vexa_my_center_main' },
  { page: 'vexa_my_center_main', as, name: 'a fancier' },
  { page: 'vexa_my_center_main', as: 'vexa010000', name: 'an association' },
  { page: 'my_tools', as },
  { page: 'system_set_main', as },
  { page: 'about_list' },
  { page: 'about_more_info' },
  { page: 'about/service_agreement_list' },
  { page: 'about_regulations_list_main' },
  { page: 'read_agreement' },
  { page: 'guide' },
  { page: 'advertising' },
  { page: 'android_version_mask', blank: true },
  { page: 'runtime_full_ad_view', extras: { AdData } },
  { page: 'runtime_popup_ad_view', extras: { AdData } },
  { page: 'privacy_policy_main', extras: { ServerVer: '1.0.0', FromData: null } },
  {
    page: 'android_version',
    extras: {
      LocalVersion: '1.0.0',
      ServerVersion: '2.1.0',
      UpdateContent: '1. 全新赛事直播',
      UpdateUrl: '',
    },
  },
  {
    page: 'vexa_update',
    name: 'a damaged package',
    extras: { HotFullDownloadUrl: '', HotBaseUrl: '/icon.svg?', HotVersion: '1.0.1', HotPackageDigest: '0' },
  },
])
