/*
 * Checks the rules of the referee modules that depend on order, on empty values or on numbers that
 * arrive as texts: review states, form checks, grading and what is sent to the server.
 */
import { HTTP_STATIC_URL, HTTP_VIDEO_URL } from '@/core/settings'
import { expect, test } from 'vitest'
import { fieldsOf } from './directory/directory'
import * as duty from './duties/duties'
import { isRight, standardAnswer } from './questions/practise'
import {
  bodyOf,
  checksOf,
  formOf,
  mayRegisterAgain,
  overallState,
  reviewsOf,
} from './registration/registration'

/**
 * The message a user would meet first, or undefined when no check fails. It makes the order of the
 * checks testable.
 */
const firstFault = (checks: [boolean, string][]) => checks.find(([failed]) => failed)?.[1]

// A national review is listed once it has a status, even 0. One refusal with 2 allows another
// registration, while 3 rules it out.
test.each([
  [0, undefined, '审核中......', [''], false],
  [1, null, '审核中......', [''], false],
  [1, 0, '审核中......', ['', ''], false],
  [2, undefined, '未通过', ['无'], true],
  [1, 2, '未通过', ['', '无'], true],
  [1, 3, '永久拒绝', ['', '无'], false],
  ['1', '1', '已通过', ['', ''], false],
])('the reviews %s and %s read %s', (provincial, national, text, reasons, again) => {
  const data = { record: null, association: { status: provincial }, vexa: { status: national } }
  expect(overallState(data).text).toBe(text)
  expect(reviewsOf(data).map(({ reason }) => reason)).toEqual(reasons)
  expect(mayRegisterAgain(data)).toBe(again)
})

test('a registration checks its experience first, and sends it last', () => {
  const form = formOf()
  expect(firstFault(checksOf(form))).toBe('工作经历填写不完整')
  form.resume = times(2)
  expect(firstFault(checksOf(form))).toBe('请选择注册登记协会')
  const body = bodyOf(form)
  expect(body).toMatchObject({ region: 0, orientation: 1, 'resume_intro[1]': '经历1' })
  // The slice spans the seam between the plain fields and the numbered ones of the experience.
  expect(Object.keys(body).slice(18, 22)).toEqual(['image', 'orientation', 'start_time[0]', 'end_time[0]'])

  function times(length: number) {
    return Array.from({ length }, (_, index) => ({
      start_time: '2020-01-01',
      end_time: '2021-01-01',
      level: 3,
      intro: `经历${index}`,
    }))
  }
})

// The columns are the question, a right selection, a wrong one and the standard answer. In the
// last row "0,2" lacks the 3, and a partly right selection counts as wrong.
test.each([
  [{ type: 1, answer: '1' }, '1', '2', '正确'],
  [{ type: 1, answer: 2 }, '2', '1', '错误'],
  [{ type: 2, style: 1, answer: 0 }, '0', '1', 'A'],
  [{ type: '2', style: 2, answer: ['3', 0, 2] }, '0,2,3', '0,2', 'A、C、D'],
])('the question %j is graded', (fields, right, wrong, standard) => {
  // Grading doesn't read the options, so an empty list will do.
  const question = { name: '', option: [], ...fields }
  expect([isRight(question, right), isRight(question, wrong), standardAnswer(question)]).toEqual([
    true,
    false,
    standard,
  ])
})

test('the directory sends the province 0, but nothing that is empty', () => {
  // 0 is falsy like the empty text, so a plain truthiness filter would lose the province.
  expect(fieldsOf({ Level: '', State: 0, City: '', AssocId: '030000' })).toEqual({
    state: 0,
    association: '030000',
  })
})

test('a duty is checked from its time over its lines to its areas, and blanks pass', () => {
  // Without a record, the texts and the video start empty and the pictures as an empty list.
  const form = duty.formOf(duty.duties.watch)
  const fault = () => firstFault(duty.checksOf(duty.duties.watch, form))
  expect(fault()).toBe('请选择司放时间')
  for (const key in form) form[key] ||= ' '
  expect(fault()).toBeUndefined()
  for (const [key, text] of [
    ['desc', '请输入途中运输情况'],
    ['unit', '请输入监放单位'],
    ['latitude_second', '请输入经纬度'],
  ]) {
    // Nothing is filled in again between the rounds. Each field cleared is checked before those
    // already empty, area, then line, then degrees, so its hint takes over.
    form[key!] = ''
    expect(fault()).toBe(text)
  }
})

test('a corrected duty sends its earlier files as full addresses', () => {
  // Holds a short path and a full address side by side: the first gets its prefix, the second must
  // stay as it is.
  const record = { video: '/a.mp4', icon: ['/b.jpg', 'https://other.example/c.jpg'] }
  expect(duty.formOf(duty.duties.watch, record)).toMatchObject({
    video: `${HTTP_VIDEO_URL}/a.mp4`,
    icon: [`${HTTP_STATIC_URL}/b.jpg`, 'https://other.example/c.jpg'],
  })
})
