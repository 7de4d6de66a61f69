import type { Reporter, TestModule } from 'vitest/node'

/** Names every test that passed only when it was tried again, with what went wrong the first time. */
export const secondTries: Reporter = {
  onTestRunEnd(modules: readonly TestModule[]) {
    const tests = modules.flatMap((module) => [...module.children.allTests('passed')])
    for (const test of tests.filter((test) => test.diagnostic()?.retryCount)) {
      const reason = test.result().errors?.[0]?.message.split('\n').slice(0, 4).join('\n    ')
      console.warn(`NEEDED A SECOND TRY: ${test.module.relativeModuleId} > ${test.fullName}\n    ${reason}`)
    }
  },
}
