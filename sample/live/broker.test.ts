/*
 * Drives the broker with a real MQTT client: a wrong password, then the right one, two foreign
 * topics, its own topic and a publish. The steps after login share one connection, so the publish,
 * which ends it, has to come last.
 */
import mqtt from 'mqtt'
import { expect, onTestFinished, test } from 'vitest'
import { originsOf } from '../sample'
import { startServer } from '../server'
import broker, { listenersOf, notifyConfig } from './broker'

test('the broker admits only its own credentials, to their own topics, and lets no client publish', async () => {
  const { sample, server, address } = await startServer(0, undefined, [broker])
  onTestFinished(() => void server.close())
  const origins = originsOf(new URL(address).host)
  const { clientid, username, password } = notifyConfig({ sample, origins }, ['user/1'])
  const connect = (password?: string) =>
    mqtt.connectAsync(`${origins.socket}/mqtt`, {
      clientId: clientid,
      username,
      password,
      reconnectPeriod: 0,
    })

  await expect(connect('guessed')).rejects.toThrow('Not authorized')
  const client = await connect(password)
  for (const topic of ['vexa/user/2', 'vexa/#']) await expect(client.subscribeAsync(topic)).rejects.toThrow()
  await client.subscribeAsync('vexa/user/1')
  expect([listenersOf(sample, 'user/1'), listenersOf(sample, 'user/2')]).toEqual([1, 0])

  client.publish('vexa/user/1', 'forged')
  // Only the first `resolve` counts: had the broker passed the message on before closing, this
  // would give `heard`.
  const next = new Promise((resolve) =>
    client.on('message', () => resolve('heard')).on('close', () => resolve('closed')),
  )
  expect(await next).toBe('closed')
  await expect.poll(() => listenersOf(sample, 'user/1')).toBe(0)
})
