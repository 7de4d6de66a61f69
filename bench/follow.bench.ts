/*
 * Times the message list of a receiver who holds 5,000 messages. They are sent as 50 batches of
 * 100, each with another sender id and each received before the next goes out. The list is then
 * opened seven times, and once more after a reload.
 */
import { test } from 'vitest'
import { senders, sendMessages } from '../sample/follow/messages'
import { times } from '../sample/kit'
import { OTHER, received, startReceiver } from '../tests/pages/follow/steps'
import { startPhone } from '../tests/pages/phone'
import { median, report } from './measure'

/** Runs in the phone: from the opening of the message list to its painted rows. */
async function timeOfList() {
  const start = performance.now()
  const screen = phone.windows.create('follow/vexa_follow_message_list', 'list', {})
  screen.show()
  while (!screen.children[0]?.frame.contentDocument?.querySelector('.conversation'))
    await new Promise(requestAnimationFrame)
  // The rows are in the document but may not be painted yet, so one more frame is awaited.
  await new Promise(requestAnimationFrame)
  const time = performance.now() - start
  screen.close()
  return time
}

test('the conversations of 5,000 messages show', async () => {
  const phone = await startPhone({ as: OTHER })
  const { sample, host } = phone
  await startReceiver(phone, OTHER)
  const bodies = times(100, (index) => ({
    title: `第${index}站开笼播报`,
    content: '天气晴，偏北风2级。'.repeat(12),
  }))
  for (let id = 0; id < 50; id++) {
    sendMessages(sample, sample.findUser(OTHER)!, { ...senders.races, id }, ...bodies)
    await received(phone, OTHER)
  }

  const rounds: number[] = []
  for (let round = 0; round < 7; round++) {
    // Gives the list closed in the round before time to go away.
    await host.waitForTimeout(700)
    rounds.push(await host.evaluate(timeOfList))
  }
  report('conversations of 5,000 messages: ms', median(rounds), 500)

  await host.reload()
  await host.waitForTimeout(1500)
  // Measured only once, because a second opening would find the database loaded.
  report('the same with the database still to load: ms', await host.evaluate(timeOfList), 500)
})
