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

/**
 * Where a request comes from. Each proxy adds the address that it saw to the end of `X-Forwarded-For`; what stands
 * before the last stranger may be made up. Proxies on this machine are trusted, others when TRUSTED_PROXIES names them.
 */
export function remoteAddressOf(request: Request, peer = ''): string {
  const trusted = trustedProxies()
  const isTrusted = (address: string) =>
    isIP(address) !== 0 && trusted.check(address, isIP(address) === 6 ? 'ipv6' : 'ipv4')
  const forwarded = request.headers.get('x-forwarded-for')?.split(',') ?? []
  const way = [...forwarded, peer].map((address) => address.trim().replace(/^::ffff:(?=\d+\.)/i, '')).filter(Boolean)
  return way.findLast((address) => !isTrusted(address)) ?? way[0] ?? ''
}
