/*
 * Plays one waiting stage from sign-in to completion through the request handler and checks the
 * code of each answer. The steps share one sample, so a step that succeeds sets up the next ones
 * and the rows can't be reordered.
 */
import { expect, onTestFinished, test } from 'vitest'
import type { Form } from '../feature'
import { Sample } from '../sample'
import onSite from './on_site'
import { CHIEF, SECOND } from './register'
import { JOBS, stageCode, WAITING_STAGE } from './stages'

test('a stage is refereed in its order, each step by whom it is for', () => {
  const sample = new Sample([onSite])
  onTestFinished(() => sample.close())
  const info = stageCode(WAITING_STAGE)
  // The list asks for the chief's job too, but the edit doesn't hand it over: the second referee's
  // own edit is still refused with 5516 afterwards, while release and watch now work.
  const jobs = { referee: '2', job: [JOBS.chief, JOBS.release, JOBS.watch] }
  const steps: [account: string, step: string, code: number, form?: Form][] = [
    ['10026001', 'verify', 5500, { info }],
    [SECOND, 'chiefverify', 5516],
    [SECOND, 'verify', 5517, { info }],
    [CHIEF, 'wait-collect-submit', 5517],
    [CHIEF, 'chiefverify', 0],
    [SECOND, 'verify', 0, { info }],
    [SECOND, 'verify', 5514, { info }],
    [SECOND, 'wait-release-start', 5513],
    [CHIEF, 'wait-job-edit', 0, jobs],
    [SECOND, 'wait-job-edit', 5516, jobs],
    [SECOND, 'wait-release-start', 0],
    [SECOND, 'wait-watch-submit', 5519],
    [SECOND, 'wait-collect-submit', 5513],
    [CHIEF, 'wait-collect-submit', 0],
    [CHIEF, 'wait-watch-submit', 5513],
    [SECOND, 'wait-watch-submit', 0],
    [CHIEF, 'wait-complete', 5519],
    [CHIEF, 'wait-signup-submit', 0],
    [CHIEF, 'wait-complete', 0],
    [CHIEF, 'wait-collect-submit', 5518],
  ]
  for (const [account, step, code, form = {}] of steps) {
    // A session is made for each step, so referees can alternate while the stage keeps its state
    // in the sample. Code 0 stands for success.
    const session = Object.assign(sample.session(), { account })
    const answer = sample.handle('POST', `referee-race-${step}-${WAITING_STAGE}.html`, form, session)
    expect(answer?.code, `${step} by ${account}`).toBe(code)
  }
})
