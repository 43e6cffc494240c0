import { afterEach, expect, it, vi } from 'vitest'
import { sendMail } from './mail'
import { mailServer } from './testing/mailServer'

afterEach(() => vi.unstubAllEnvs())

const mail = { to: 'anna@client.example', subject: 'Καλώς ήρθες', text: 'https://site/onboard/abc' }

it('sends through the configured server and says honestly when it could not', async () => {
  expect(await sendMail(mail)).toBe('not_configured')

  const { received, url, close } = await mailServer()
  vi.stubEnv('MAIL_URL', url)
  vi.stubEnv('MAIL_FROM', 'Northside <hello@northside.example>')
  expect(await sendMail(mail)).toBe('sent')
  expect(received[0]).toMatch(/^From: Northside <hello@northside.example>$/m)
  expect(received[0]).toContain('https://site/onboard/abc')

  vi.spyOn(console, 'error').mockImplementation(() => {})
  expect(await sendMail({ ...mail, to: 'nobody@client.example' })).toBe('send_failed')
  close()
  expect(await sendMail(mail)).toBe('send_failed')
})

it('gives up on a mail server that is silent before a proxy gives up on us', async () => {
  const { received, url, close } = await mailServer(true)
  vi.stubEnv('MAIL_URL', url)
  vi.stubEnv('MAIL_FROM', 'hello@northside.example')
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const status = sendMail(mail)
  while (received.length === 0) await new Promise(setImmediate)
  await vi.advanceTimersByTimeAsync(20_000)
  expect(await status).toBe('send_failed')
  vi.useRealTimers()
  close()
})
