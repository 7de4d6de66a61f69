/*
 * Gives the shared `tour` a list of pages with their extras; extras that need the running phone's
 * address are functions of it.
 */
import type { TestPhone } from '../phone'
import { tour } from '../tour'

const site = ({ address }: TestPhone) => `${address.replace('localhost', '127.0.0.1')}/wap/`

tour([
  { page: 'vexa_wap_view_main', extras: (phone) => ({ WapUrl: `${site(phone)}about-us.html` }) },
  { page: 'external_links_main', extras: (phone) => ({ linkUrl: `${site(phone)}about-us.html` }) },
  { page: 'network_connection' },
  { page: 'vexa_network_error' },
  { page: 'wox_common_empty_view', extras: { TipText: '暂无信息' } },
  { page: 'wox_common_error', extras: { url: 'some_page' } },
])
