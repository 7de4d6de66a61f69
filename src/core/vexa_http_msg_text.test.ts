/*
 * Checks the message lookup from both sides: a compact list of ranges is unfolded into single
 * codes and compared with what a scan of the numbers finds. The remaining cases pin down key
 * handling, shared texts and exact wording.
 */
import { describe, expect, it } from 'vitest'
import { HttpErrorMsg } from './vexa_http_msg_text'

/**
 * Ranges include both ends and must stay in ascending order, since the scan's result is compared
 * in order. Each piece but the last ends in a blank, which keeps its last range apart from the
 * next.
 */
const families =
  '100-108 200-214 216-240 300-410 500-524 600-632 700-702 800-809 900-930 1000-1051 1100-1138 1200-1205 ' +
  '1300-1301 1400-1404 1500 1600-1604 1700 1800-1803 1900-1933 1940-1941 2000 2100 2200-2207 2300-2341 ' +
  '2400-2434 2507-2508 2510-2516 2600-2605 2700-2706 2708-2784 2800-2802 2900-2902 3000-3012 3200-3201 ' +
  '3203-3205 3500-3507 3600-3602 3604-3605 3700-3706 3901-3923 4000-4004 4101-4103 4201-4215 4300-4328 ' +
  '4401-4404 4406 4501-4505 4800-4813 4901-4911 5000-5003 5100-5104 5203-5204 5401-5408 5500-5519 ' +
  '101001-101003'

const codes = families.split(' ').flatMap((range) => {
  // A lone code is its own end: "1500" gives one code, "100-108" gives nine.
  const [first, last = first] = range.split('-').map(Number) as [number, number?]
  return Array.from({ length: last - first + 1 }, (_, i) => first + i)
})

describe('HttpErrorMsg', () => {
  it('has a text for exactly the known codes', () => {
    // The limit must lie above the highest code, 101003, or that would never be found.
    const found = Array.from({ length: 110000 }, (_, code) => code).filter((code) => HttpErrorMsg(code))
    expect(found).toEqual(codes)
  })

  it('finds the same text for a code as number and as text', () => {
    expect(HttpErrorMsg(302)).toBe('账号在其他设备登录，请重新登录')
    expect(HttpErrorMsg('302')).toBe(HttpErrorMsg(302))
  })

  // '0302' shows that text isn't turned into a number first; the last two are names that plain
  // objects inherit.
  it.each([-1, -100, '', '0302', 'constructor', '__proto__'])('has no text for %j', (code) => {
    expect(HttpErrorMsg(code)).toBeUndefined()
  })

  it.each([
    [316, 345, '密码验证失败'],
    [2717, 101001, '足环不能为空'],
    [4316, 4505, '扫描数据无效'],
    [4302, 5504, '真实姓名为1-20个字符'],
  ])('shares one text between %i and %i', (one, other, text) => {
    expect([HttpErrorMsg(one), HttpErrorMsg(other)]).toEqual([text, text])
  })

  it('ends the network failures with their own code', () => {
    for (const code of [100, 101, 102, 103, 104, 105, 1123]) {
      expect(HttpErrorMsg(code)).toMatch(new RegExp(`。错误码${code}$|出价。错误码${code}$`))
    }
  })

  it('keeps both spaces after the colon of the phone rule', () => {
    expect(HttpErrorMsg(2508)).toContain('联系电话错误:  1.手机号')
  })
})
