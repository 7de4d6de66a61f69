/*
 * Lists the account screens, each with the state it needs, for the shared tour to go through. An
 * entry names a page and may add who is logged in, the extras the page is opened with, and taps
 * that bring it to a further state. There are no checks here: they are left to the tour, and this
 * list only supplies its input. A screen whose extras depend on the running phone computes them
 * from that phone's sample.
 */
import { addressesOf } from '../../../sample/account/personal'
import { daysFromNow, people } from '../../../sample/world'
import type { TestPhone } from '../phone'
import { tour } from '../tour'

const fancier = people[0]!
/**
 * The short name lets the entries below say who is logged in with a bare word; entries without it
 * are visited by nobody in particular.
 */
const as = fancier.account
/**
 * Looks the user up in the phone at hand, since ids and addresses must be those its own sample
 * holds.
 */
const userOf = ({ sample }: TestPhone) => sample.users.find(({ data }) => data.account === as)!

/**
 * One gift is enough to show the list on the success page. Its term runs from today for 30 days,
 * so it does not expire as the calendar moves on.
 */
const PrizeData = [
  {
    type: 1,
    unique_key: 'corn',
    amount: 20,
    use_limit: 100,
    platform: 1,
    product_sale_type: 0,
    product_type: 2,
    start_time: daysFromNow(0),
    end_time: daysFromNow(30),
  },
]

/**
 * A tap is normally given by its text; a function like this one stands in where something has to
 * be typed first.
 */
const nameAccount = (phone: TestPhone) => phone.screen('reset_password_account').getByRole('textbox').fill(as)

// A page may come more than once. Where two entries differ only in their extras, a name tells them
// apart; where taps lead on to another screen, shows says which one that is.
tour([
  { page: 'account_login' },
  { page: 'account_login_by_tel' },
  { page: 'account_login_tel_verify', extras: { Account: 'vexa010000', TelNumber: '13900000100' } },
  { page: 'account_register_main', extras: { Quick: true }, name: 'quick' },
  { page: 'account_register_main', extras: { Quick: false }, name: 'full' },
  { page: 'account_register_succeed', as },
  { page: 'account_register_succeed', as, extras: { PrizeData }, name: 'with gifts' },

  { page: 'reset_password_main' },
  { page: 'reset_password_main', taps: [nameAccount, '下一步'], shows: 'reset_password_mode' },
  { page: 'question_find', extras: { question: { question1: 1, question2: 4, question3: 7 } } },
  { page: 'tel_find', extras: { tel: '138****1001' } },
  { page: 'mail_find', extras: { mail: '10***@vexa.example' } },
  { page: 'set_new_password', extras: { account: '10026001' } },
  { page: 'reset_password_succeed' },

  { page: 'personal/personal_account_info', as },
  { page: 'personal/change_nick_name', as },
  { page: 'personal/change_house_number', as },
  { page: 'personal/change_house_address', as },
  { page: 'personal/change_house_lnglat', as },
  { page: 'personal/personal_email', as },
  { page: 'user_vip_level', as },

  { page: 'personal/account_real_name_auth', as },
  { page: 'personal/footring_real_name_auth', as },
  { page: 'personal/personal_authentication', as },
  { page: 'account_authentication_main', as },

  { page: 'user_vip_level', as, taps: ['成长明细'] },
  { page: 'my_honor', as },
  { page: 'my_honor', as, taps: ['荣誉详情'] },

  { page: 'address/view_address', as },
  { page: 'address/select_address', as },
  { page: 'address/create_new_address', as },
  { page: 'address/edit_address', as, extras: (phone) => ({ addressData: addressesOf(userOf(phone))[0]! }) },
  { page: 'mall_select_address', as },
  { page: 'mall_management_address', as },
  { page: 'shop_new_address_main', as },

  { page: 'account_security/account_security_list', as },
  { page: 'account_security/modify_password', as },
  { page: 'account_security/modify_success' },
  { page: 'account_security/change_bind_tel_1', as },
  { page: 'account_security/change_bind_tel_2', as },
  { page: 'account_security/change_bind_tel_3', as, extras: { NewTel: '13900009999' } },
  { page: 'modify_bind_phone', as },
  { page: 'modify_phone_success' },
  { page: 'account_security/account_cancellation', as },
  { page: 'account_security/change_pay_password_1', as },
  { page: 'account_security/change_pay_password_2', as, extras: { ChangePassword: true } },
  {
    page: 'account_security/change_pay_password_3',
    as,
    extras: { ChangePassword: true, FristPassword: '778899' },
  },
  { page: 'account_security/change_pay_password_success', as },
  { page: 'account_security/forget_pay_password', as },
])
