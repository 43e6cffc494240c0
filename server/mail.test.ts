import type { AddressInfo } from 'node:net'
import { createServer } from 'node:net'
import { afterEach, expect, it, vi } from 'vitest'
import { sendMail } from './mail'

afterEach(() => vi.unstubAllEnvs())

const mail = { to: 'anna@client.example', subject: 'Καλώς ήρθες', text: 'https://site/onboard/abc' }

/** A mail server that takes everything, except for people it doesn't know. A slow one never says that it has. */
async function mailServer(isSlow = false) {
  const received: string[] = []
  const server = createServer((socket) => {
    let message: string | null = null
    socket.write('220 ready\r\n')
    socket.on('data', (chunk) => {
      for (const line of chunk.toString().split('\r\n').slice(0, -1)) {
        if (message !== null) {
          if (line !== '.') message += `${line}\n`
          else {
            received.push(message)
            message = null
            if (!isSlow) socket.write('250 taken\r\n')
          }
        } else if (line === 'DATA') {
          message = ''
          socket.write('354 go on\r\n')
        } else if (line === 'QUIT') socket.end('221 bye\r\n')
        else socket.write(line.includes('nobody@') ? '550 unknown\r\n' : '250 ok\r\n')
      }
    })
  })
  await new Promise<void>((listening) => server.listen(0, '127.0.0.1', listening))
  return { received, url: `smtp://127.0.0.1:${(server.address() as AddressInfo).port}`, close: () => server.close() }
}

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
