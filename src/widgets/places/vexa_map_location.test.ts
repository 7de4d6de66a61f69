import { runtime, type Located } from '@/runtime'
import { beforeEach, expect, test, vi } from 'vitest'
import { phone } from '../../../tests/phone'
import { VexaMapLocationInstance } from './vexa_map_location'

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
  phone.reset()
  locate.mockReset()
})

test('the phone is located once; whoever asks meanwhile or later is answered', async () => {
  locate.mockResolvedValue(located)
  const answers = [ask(), ask()]
  await vi.waitFor(() => expect(answers[1]).toHaveBeenCalled())
  expect(answers.map((answer) => answer.mock.calls)).toEqual([[[null, info]], [[null, info]]])
  expect(ask()).toHaveBeenCalledExactlyOnceWith(null, info)
  expect(locate).toHaveBeenCalledOnce()
})

test.each<[string, () => Promise<Located>, string]>([
  ['no address', async () => ({ ...located, addressComponent: undefined }), '未获取到位置信息'],
  ['satellite coordinates', async () => ({ ...located, isConverted: false }), '未获取到位置信息'],
  ['no position', () => Promise.reject(new Error('timeout')), 'timeout'],
  ['a refusal', () => Promise.reject(Object.assign(new Error('denied'), { code: 1 })), 'denied'],
])('%s: the caller and the user hear of it, and the next request locates again', async (_case, fail, msg) => {
  locate.mockImplementationOnce(fail).mockResolvedValue(located)
  const answer = ask()
  await vi.waitFor(() => expect(answer).toHaveBeenCalledWith({ msg }, null))
  expect(phone.toasts).toEqual([
    msg === 'denied' ? '没有定位权限，请在手机或浏览器的设置中允许定位' : '定位失败，请到空旷的地方重试！',
  ])

  const next = ask()
  await vi.waitFor(() => expect(next).toHaveBeenCalledWith(null, info))
})

test('a permission that was refused for good is asked for in the system settings', () => {
  checkPermission.mockReturnValueOnce('permanentdenied')
  locate.mockResolvedValue(located)
  ask()
  expect(openSystemPermissionSet).toHaveBeenCalledWith(['android.permission.ACCESS_COARSE_LOCATION'])
  expect(locate).toHaveBeenCalled()
})
