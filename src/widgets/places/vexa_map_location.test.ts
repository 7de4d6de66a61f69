/*
 * Checks when the location service asks the phone for its place, when it answers from storage, and
 * what the caller and the user hear of a failure. Each test sets what `locate` yields, sends
 * requests through `ask` and reads the calls of the handler it returns.
 */
import { runtime, type Located } from '@/runtime'
import { beforeEach, expect, test, vi } from 'vitest'
import { phone } from '../../../tests/phone'
import { VexaMapLocationInstance, type LocationError } from './vexa_map_location'

const located: Located = {
  isConverted: true,
  position: { lng: 120.13, lat: 30.26 },
  addressComponent: {
    citycode: '0571',
    adcode: '330106',
    province: '浙江省',
    city: '杭州市',
    district: '西湖区',
    street: '人民路',
    streetNumber: '88号',
  },
}
const info = { ...located.addressComponent, ...located.position }
const locate = vi.spyOn(runtime.location, 'locate')
const checkPermission = vi.fn(() => 'granted')
const openSystemPermissionSet = vi.fn(async () => '')
Object.assign(runtime.plugin, { checkPermission, openSystemPermissionSet })
const ask = () => {
  const answer = vi.fn()
  VexaMapLocationInstance().getLocationInfo(answer)
  return answer
}

beforeEach(() => {
  // A test must start without a stored place, or the service would answer from it and not call
  // `locate`.
  phone.reset()
  locate.mockReset()
})

test('the phone is located once; whoever asks meanwhile or later is answered', async () => {
  locate.mockResolvedValue(located)
  const answers = [ask(), ask()]
  await vi.waitFor(() => expect(answers[1]).toHaveBeenCalled())
  expect(answers.map((answer) => answer.mock.calls)).toEqual([[[null, info]], [[null, info]]])
  // The place is stored by now, so the handler runs before `ask` returns and nothing is awaited.
  expect(ask()).toHaveBeenCalledExactlyOnceWith(null, info)
  expect(locate).toHaveBeenCalledOnce()
})

test('a rough place serves once', async () => {
  const rough = { ...located, position: { ...located.position, isRough: true } }
  locate.mockResolvedValueOnce(rough).mockResolvedValue(located)
  // A rough place is handed on but not stored, so the second round locates again and gets the
  // exact one.
  for (const isRough of [true, undefined]) {
    const answer = ask()
    await vi.waitFor(() => expect(answer).toHaveBeenCalledWith(null, { ...info, isRough }))
  }
})

const NO_PLACE = '定位失败，请到空旷的地方重试！'
const { position } = located

// The error carries a position only when the address alone is missing, and that also selects the
// network message. Code 1 selects the permission message.
test.each<[string, () => Promise<Located>, LocationError, toast: string]>([
  [
    'no address',
    async () => ({ ...located, addressComponent: undefined }),
    { msg: '未获取到位置信息', position },
    '网络连接异常，请检查网络。',
  ],
  [
    'satellite coordinates',
    async () => ({ ...located, isConverted: false }),
    { msg: '未获取到位置信息' },
    NO_PLACE,
  ],
  ['no position', () => Promise.reject(new Error('timeout')), { msg: 'timeout' }, NO_PLACE],
  [
    'a refusal',
    () => Promise.reject(Object.assign(new Error('denied'), { code: 1 })),
    { msg: 'denied' },
    '没有定位权限，请在手机或浏览器的设置中允许定位',
  ],
])(
  '%s: the caller and the user hear of it, and the next request locates again',
  async (_case, fail, error, toast) => {
    locate.mockImplementationOnce(fail).mockResolvedValue(located)
    const answer = ask()
    await vi.waitFor(() => expect(answer).toHaveBeenCalledWith(error, null))
    expect(phone.toasts).toEqual([toast])

    // The pending search is cleared before its callers hear of the failure, so asking now starts a
    // new one.
    const next = ask()
    await vi.waitFor(() => expect(next).toHaveBeenCalledWith(null, info))
  },
)

test('a permission that was refused for good is asked for in the system settings', () => {
  checkPermission.mockReturnValueOnce('permanentdenied')
  locate.mockResolvedValue(located)
  ask()
  expect(openSystemPermissionSet).toHaveBeenCalledWith(['android.permission.ACCESS_COARSE_LOCATION'])
  // Opening the settings doesn't hold up the request: `locate` is called in the same run, without
  // waiting for the user.
  expect(locate).toHaveBeenCalled()
})
