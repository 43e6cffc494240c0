/*
 * Feeds the lookup of sendOutside from a fixed table, so that a public-looking name resolves to
 * inside addresses without any network.
 */
import { expect, test, vi } from 'vitest'
import { sendOutside } from './outside'

const addresses: Record<string, { address: string; family: number }[]> = {
  'harmless.example': [{ address: '10.1.2.3', family: 4 }],
  'both.example': [
    { address: '::1', family: 6 },
    { address: '169.254.169.254', family: 4 },
  ],
}
vi.mock('node:dns', () => ({
  lookup: (host: string, _: object, answer: (error: null, found: object[]) => void) => answer(null, addresses[host]!),
}))

test.each(Object.keys(addresses))('a harmless name that leads into the own network is not called: %s', async (host) => {
  const call = sendOutside(`https://${host}/hook`, { method: 'POST', headers: {} })
  // The URL itself passes isOutsideUrl, so this message can only come from the lookup.
  await expect(call).rejects.toThrow(`${host} is not an outside address`)
})
