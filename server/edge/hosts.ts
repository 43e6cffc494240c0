import { isIP } from 'node:net'
import { hostname, networkInterfaces } from 'node:os'
import { baseDomain, brandingOfOwnDomain } from '../rooms/core/branding'
import { trustedProxies } from '../settings'
import type { Store } from '../store'

const LOOPBACK = /^(localhost|.+\.localhost|127(\.\d+){3}|\[::1\])$/
const EVERY_INTERFACE = ['0.0.0.0', '::']

export interface HostSettings {
  /** What the server listens on. */
  host: string
  publicUrl?: string | undefined
  /** Where the API is reached, when the workspace's files have another name. */
  apiUrl?: string | undefined
}

/**
 * Whether a request for this host name is meant for us. Any site can point a name of its own at this machine; if we
 * answered under it, that site's pages could use the server from a coach's browser, and links would carry its name.
 */
export function isOurHost(store: Store, { host, publicUrl, apiUrl }: HostSettings, asked: string): boolean {
  const name = asked.toLowerCase().replace(/\.$/, '')
  return (
    LOOPBACK.test(name) ||
    `.${name}`.endsWith(`.${baseDomain()}`) ||
    [publicUrl, apiUrl].some((url) => url && name === new URL(url).hostname) ||
    namesListenedOn(host).includes(name) ||
    brandingOfOwnDomain(store, name) !== undefined
  )
}

function namesListenedOn(host: string): string[] {
  const ofMachine = () => [
    hostname(),
    ...Object.values(networkInterfaces()).flatMap((all = []) => all.map((one) => one.address)),
  ]
  const names = EVERY_INTERFACE.includes(host) ? [host, ...ofMachine()] : [host]
  return names.map((name) => (name.includes(':') ? `[${name}]` : name).toLowerCase())
}

/** Longer than the way through twenty proxies. */
const LONGEST_WAY = 1000

/**
 * Where a request comes from, as limits count it. Each proxy adds the address that it saw to the end of `X-Forwarded-For`;
 * what stands before the last stranger may be made up. Proxies on this machine are trusted, others when TRUSTED_PROXIES
 * names them.
 */
export function remoteAddressOf(request: Request, peer = ''): string {
  const trusted = trustedProxies()
  const isTrusted = (address: string) =>
    isIP(address) !== 0 && trusted.check(address, isIP(address) === 6 ? 'ipv6' : 'ipv4')
  const forwarded = request.headers.get('x-forwarded-for')?.slice(-LONGEST_WAY).split(',') ?? []
  const way = [...forwarded, peer].map((address) => address.trim().replace(/^::ffff:(?=\d+\.)/i, '')).filter(Boolean)
  return networkOf(way.findLast((address) => !isTrusted(address)) ?? way[0] ?? '')
}

/** Every home and every rented server has 2^64 addresses of IPv6, which begin with the same four groups. */
function networkOf(address: string) {
  if (isIP(address) !== 6) return address
  // Of the ways to write an address the URL has only one.
  const { hostname } = new URL(`http://[${address.split('%')[0]}]`)
  const [front = [], back = []] = hostname
    .slice(1, -1)
    .split('::')
    .map((part) => part.split(':').filter(Boolean))
  return [...front, ...Array(8 - front.length - back.length).fill('0'), ...back].slice(0, 4).join(':')
}
