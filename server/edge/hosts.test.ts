/*
 * Checks which host names the server answers to and which address a request is counted under. The
 * host tests share one store with a live and a pending custom domain, while settings and
 * environment variables vary by case.
 */
import { networkInterfaces } from 'node:os'
import { afterEach, expect, test, vi } from 'vitest'
import { type BrandingRow, brandings } from '../rooms/core/branding'
import { Store } from '../store'
import { type HostSettings, isOurHost, remoteAddressOf } from './hosts'

// Keeps the base domain and the proxy list of one test from reaching the next.
afterEach(() => vi.unstubAllEnvs())

const store = new Store()
for (const status of ['live', 'pending']) {
  const domain = { org_id: status, custom_domain: `${status}.example`, custom_domain_status: status }
  store.insert(brandings, domain as BrandingRow)
}

test.each<[string, Partial<HostSettings>, boolean]>([
  ['localhost', {}, true],
  ['northside.localhost', {}, true],
  ['127.0.0.1', {}, true],
  ['[::1]', {}, true],
  ['127.0.0.1.evil.example', {}, false],
  ['coaching.example', {}, true],
  ['Northside.coaching.example.', {}, true],
  ['evilcoaching.example', {}, false],
  ['live.example', {}, true],
  ['pending.example', {}, false],
  ['app.example', { publicUrl: 'https://app.example:8443' }, true],
  ['api.example', { publicUrl: 'https://app.example', apiUrl: 'https://api.example' }, true],
  ['192.0.2.7', {}, false],
  ['192.0.2.7', { host: '192.0.2.7' }, true],
  ['evil.example', { host: '0.0.0.0' }, false],
])('%s with %j is answered: %s', (name, settings, isAnswered) => {
  // Set for each row, since the stub is undone after every one.
  vi.stubEnv('BASE_DOMAIN', 'coaching.example')
  expect(isOurHost(store, { host: '127.0.0.1', ...settings }, name)).toBe(isAnswered)
})

test('listening everywhere, every address of the machine is answered', () => {
  for (const { address, family } of Object.values(networkInterfaces()).flatMap((all) => all ?? [])) {
    // An IPv6 address stands in brackets in a host name.
    expect(isOurHost(store, { host: '0.0.0.0' }, family === 'IPv6' ? `[${address}]` : address)).toBe(true)
  }
})

test('only a proxy that is trusted is believed about where a request comes from', () => {
  const request = new Request('http://localhost', { headers: { 'x-forwarded-for': 'forged, 192.0.2.7' } })
  // With no proxies listed, a peer on the machine itself is believed, and the last entry counts;
  // what stands before it may be made up by the sender.
  expect(remoteAddressOf(request, '127.0.0.1')).toBe('192.0.2.7')
  expect(remoteAddressOf(request, '192.0.2.9')).toBe('192.0.2.9')

  vi.stubEnv('TRUSTED_PROXIES', '172.16.0.0/12 fd00::5')
  const through = (way: string, peer: string) =>
    remoteAddressOf(new Request('http://localhost', { headers: { 'x-forwarded-for': way } }), peer)
  expect(through('forged, 192.0.2.7', '::ffff:172.18.0.2')).toBe('192.0.2.7')
  // The last entry is itself a listed proxy, so it is passed over for the one before.
  expect(through('forged, 192.0.2.7, fd00::5', '172.18.0.2')).toBe('192.0.2.7')
  expect(through('192.0.2.7', '10.0.0.1')).toBe('10.0.0.1')
  expect(through(`${'192.0.2.1, '.repeat(20_000)}192.0.2.7`, '172.18.0.2')).toBe('192.0.2.7')
})

// IPv6 addresses count as one when their first four groups agree: `2001:db8::1` and
// `2001:db8:0:0:9::` both begin 2001:db8:0:0. IPv4 addresses must be equal.
test.each([
  ['2001:db8:7:1::a', '2001:DB8:7:1:ffff:2:3:4', true],
  ['2001:db8::1', '2001:db8:0:0:9::', true],
  ['fe80::1%eth0', 'fe80::2', true],
  ['2001:db8:7:1::a', '2001:db8:7:2::a', false],
  ['192.0.2.7', '192.0.2.8', false],
])('%s and %s count as one address: %s', (one, other, isOne) => {
  const counted = [one, other].map((peer) => remoteAddressOf(new Request('http://localhost'), peer))
  expect(counted[0] === counted[1]).toBe(isOne)
})
