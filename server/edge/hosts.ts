import { hostname, networkInterfaces } from 'node:os'
import { baseDomain, brandingOfOwnDomain } from '../rooms/core/branding'
import type { Store } from '../store'

const LOOPBACK = /^(localhost|.+\.localhost|127(\.\d+){3}|\[::1\])$/
const EVERY_INTERFACE = ['0.0.0.0', '::']

export interface HostSettings {
  /** What the server listens on. */
  host: string
  publicUrl?: string | undefined
}

/**
 * Whether a request for this host name is meant for us. Any site can point a name of its own at this machine; if we
 * answered under it, that site's pages could use the server from a coach's browser, and links would carry its name.
 */
export function isOurHost(store: Store, { host, publicUrl }: HostSettings, asked: string): boolean {
  const name = asked.toLowerCase().replace(/\.$/, '')
  return (
    LOOPBACK.test(name) ||
    `.${name}`.endsWith(`.${baseDomain()}`) ||
    (publicUrl !== undefined && name === new URL(publicUrl).hostname) ||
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

/** Where a request comes from. A proxy on this machine adds the address it saw as the last of `X-Forwarded-For`. */
export function remoteAddressOf(request: Request, peer = ''): string {
  const isThisMachine = peer === '::1' || /^(::ffff:)?127\./.test(peer)
  return (isThisMachine && request.headers.get('x-forwarded-for')?.split(',').at(-1)?.trim()) || peer
}
