import { tour } from '../../tour'

tour([{ page: 'mall_details_coupons_list_main', as: '10026001', extras: { GoodsId: 'sp4001' } }])
