import { lookup as resolveName } from 'node:dns'
import { request as httpRequest } from 'node:http'
import { request as httpsRequest } from 'node:https'
import { BlockList, isIP, type LookupFunction } from 'node:net'

const INSIDE = new BlockList()
for (const [network, prefix] of [
  ['0.0.0.0', 8],
  ['10.0.0.0', 8],
  ['100.64.0.0', 10],
  ['127.0.0.0', 8],
  ['169.254.0.0', 16],
  ['172.16.0.0', 12],
  ['192.0.0.0', 24],
  ['192.168.0.0', 16],
  ['198.18.0.0', 15],
  ['224.0.0.0', 3],
] as const) {
  INSIDE.addSubnet(network, prefix)
}
for (const [network, prefix] of [
  ['::', 127],
  ['64:ff9b::', 96],
  ['fc00::', 7],
  ['fe80::', 10],
  ['ff00::', 8],
] as const) {
  INSIDE.addSubnet(network, prefix, 'ipv6')
}

const isInside = (address: string) => INSIDE.check(address, isIP(address) === 6 ? 'ipv6' : 'ipv4')

/** For tests and trials against a service on this very machine. */
const allowsInside = () => process.env.ALLOW_LOCAL_SERVICES === 'yes'

/** Whether the server may call an address that somebody else gave it: https, and not into its own network. */
export function isOutsideUrl(text: string): boolean {
  if (!URL.canParse(text)) return false
  const { protocol, hostname, username } = new URL(text)
  if (allowsInside()) return protocol === 'https:' || protocol === 'http:'
  const host = hostname.replace(/^\[|\]$/g, '')
  const isLocalName =
    host === 'localhost' || /\.(localhost|local|internal|home\.arpa)$/.test(host) || !/[.:]/.test(host)
  return protocol === 'https:' && !username && !isLocalName && !(isIP(host) && isInside(host))
}

/** A harmless name can still lead inside, so the address that it resolves to is what counts. */
const lookupOutside: LookupFunction = (host, options, answer) =>
  resolveName(host, { ...options, all: true }, (error, addresses) => {
    if (error) return answer(error, '')
    const outside = allowsInside() ? addresses : addresses.filter(({ address }) => !isInside(address))
    if (outside.length === 0) return answer(new Error(`${host} is not an outside address`), '')
    if (options.all) return answer(null, outside)
    answer(null, outside[0]!.address, outside[0]!.family)
  })

interface OutsideRequest {
  method: string
  headers: Record<string, string | number>
  body?: Buffer | string | null
}

interface OutsideReply {
  status: number
  /** What the service said of itself, cut to a line. */
  said: string
  /** When it wants to be asked again. */
  retryAfterMs: number | undefined
}

const LONGEST_WORD = 200

/** Sends a request to a URL that somebody else gave. Follows no redirect. */
export function sendOutside(url: string, { method, headers, body }: OutsideRequest): Promise<OutsideReply> {
  return new Promise((resolve, reject) => {
    if (!isOutsideUrl(url)) return reject(new Error('This is not an outside address.'))
    const send = url.startsWith('https:') ? httpsRequest : httpRequest
    const request = send(url, { method, headers, lookup: lookupOutside, timeout: 10_000 }, (reply) => {
      let said = ''
      reply.setEncoding('utf8')
      reply.on('data', (text: string) => {
        if (said.length < LONGEST_WORD) said += text.slice(0, LONGEST_WORD)
      })
      reply.on('end', () => {
        const { statusCode: status = 0, headers: told } = reply
        const line = said.replace(/\s+/g, ' ').slice(0, LONGEST_WORD).trim()
        resolve({ status, said: line, retryAfterMs: retryAfterMs(told['retry-after']) })
      })
      reply.on('error', reject)
    })
    request.on('timeout', () => request.destroy(new Error('No answer in time')))
    request.on('error', reject)
    request.end(body ?? undefined)
  })
}

/** The header "Retry-After": seconds, or a date. */
export function retryAfterMs(header: string | null | undefined): number | undefined {
  if (!header) return undefined
  const ms = Number.isNaN(Number(header)) ? Date.parse(header) - Date.now() : Number(header) * 1000
  return Number.isFinite(ms) ? Math.max(0, ms) : undefined
}
