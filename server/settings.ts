import { Resolver } from 'node:dns'
import { readFileSync } from 'node:fs'
import { BlockList, isIP } from 'node:net'
import { resolve, sep } from 'node:path'
import { domainToASCII } from 'node:url'

/*
 * The settings of the README, read once when the server starts. What people type in another way that means the same is
 * put into the usual form; a value that could never work stops the start in plain words, and not a coach's work later.
 */

/** The usual form of a value, or null for one that can't work. */
type Reading = (value: string) => string | null

const urlWith =
  (...protocols: string[]) =>
  (value: string) =>
    URL.canParse(value) && protocols.includes(new URL(value).protocol) && new URL(value).hostname ? value : null
const webUrl = urlWith('http:', 'https:')
const origin: Reading = (value) => webUrl(value) && new URL(value).origin

const items = (value: string) => value.split(/[\s,;]+/).filter(Boolean)
const each =
  (read: Reading): Reading =>
  (value) => {
    const values = items(value).map(read)
    return values.includes(null) ? null : values.join(' ')
  }

const contact: Reading = (value) => {
  const address = value.replace(/^mailto:/i, '')
  return /^[^\s@:/]+@[^\s@:/]+$/.test(address) ? `mailto:${address}` : urlWith('https:')(value)
}

const oneOf =
  (...words: string[]): Reading =>
  (value) =>
    words.find((word) => word === value.toLowerCase()) ?? null

const number: Reading = (value) => (Number(value) >= 0 ? value : null)
const port: Reading = (value) => (/^\d+$/.test(value) && Number(value) < 65_536 ? value : null)

/** Also of letters such as ü, and with the dots and the star that lists of domains have. */
const hostName: Reading = (value) => {
  const name = value.replace(/^\*?\.|\.$/g, '')
  return /^[\p{L}\p{N}-]+(\.[\p{L}\p{N}-]+)*$/u.test(name) ? domainToASCII(name) || null : null
}

const network: Reading = (value) => {
  try {
    addTo(new BlockList(), value)
    return value
  } catch {
    return null
  }
}

const nameServer: Reading = (value) => {
  try {
    new Resolver().setServers([value])
    return value
  } catch {
    return null
  }
}

const sender: Reading = (value) => (/^([^<>]*<)?[^\s@<>]+@[^\s@<>]+>?$/.test(value) ? value : null)

const jsonFile: Reading = (value) => {
  try {
    JSON.parse(readFileSync(value, 'utf8'))
    return value
  } catch {
    return null
  }
}

const WEB_URL = 'a URL such as https://coach.example.com'
const FORMS: Record<string, [read: Reading, expected: string]> = {
  PORT: [port, 'a port number'],
  DEMO: [oneOf('on', 'off'), '"on" or "off"'],
  SITE_ORIGINS: [each(origin), `${WEB_URL}, or several`],
  PUBLIC_URL: [origin, WEB_URL],
  API_URL: [origin, WEB_URL],
  TRUSTED_PROXIES: [each(network), 'an address or network such as 172.16.0.0/12, or several'],
  BASE_DOMAIN: [hostName, 'a domain such as coaching.example'],
  DNS_SERVER: [nameServer, 'an address such as 127.0.0.1:5353'],
  MAIL_URL: [urlWith('smtp:', 'smtps:'), 'a URL such as smtp://user:password@mail.example.com:587'],
  MAIL_FROM: [sender, 'an e-mail address'],
  PUSH_CONTACT: [contact, 'an e-mail address, or an https URL'],
  AI_URL: [webUrl, 'a URL such as https://ai.example.com/v1'],
  AI_PRICE: [number, 'a number'],
  AI_PRICE_CEILING: [number, 'a number'],
  AI_SPEND_LIMIT: [number, 'a number'],
  AI_MODELS_FILE: [jsonFile, 'the path of a JSON file'],
  PRODUCT_SERVICE_URL: [webUrl, WEB_URL],
  EXERCISE_CATALOGUE_URL: [webUrl, WEB_URL],
  VIDEO_TITLES_URL: [webUrl, WEB_URL],
  ALLOW_LOCAL_SERVICES: [oneOf('yes', 'no'), '"yes" or "no"'],
}

const PAIRS = [
  ['MAIL_URL', 'MAIL_FROM', 'the address that mails come from'],
  ['EXERCISE_CATALOGUE_URL', 'EXERCISE_CATALOGUE_KEY', 'without a key the sample catalogue would be shown'],
] as const

/** Brings the settings into their usual form, and returns a sentence for each that can't work. */
export function readSettings(environment: NodeJS.ProcessEnv): string[] {
  // An empty line in a file of settings means the default, also for those that can be any text.
  for (const [name, value] of Object.entries(environment)) if (!value?.trim()) delete environment[name]
  const faults: string[] = []
  for (const [name, [read, expected]] of Object.entries(FORMS)) {
    const value = environment[name]?.trim()
    if (!value) continue
    const usual = read(value)
    // The value may hold a password.
    if (usual === null) faults.push(`${name} has to be ${expected}.`)
    else environment[name] = usual
  }
  for (const [name, partner, what] of PAIRS) {
    if (environment[name] && !environment[partner]) faults.push(`${name} needs ${partner} beside it: ${what}.`)
  }
  const misplaced = dataInSite(environment)
  return misplaced ? [...faults, misplaced] : faults
}

/** What is wrong where the data lies in the built workspace: anybody could load it, and the next build would delete it. */
export function dataInSite({ BUILD_DIR, DATA_DIR }: NodeJS.ProcessEnv): string | null {
  const folder = (path: string) => `${resolve(path)}${sep}`
  const isInside = folder(DATA_DIR || 'data').startsWith(folder(BUILD_DIR || 'dist'))
  return isInside ? 'DATA_DIR has to be a folder outside BUILD_DIR, which is emptied by each build.' : null
}

/** Where people open the workspace, for links that no request asked for. Without PUBLIC_URL it answers on this machine alone. */
export const siteUrl = () => process.env.PUBLIC_URL ?? `http://localhost:${process.env.PORT ?? 4000}`

/** Whom outside services may write to: a "mailto:" or https URL, as they ask for. */
export function contactUrl(): string | undefined {
  const { PUSH_CONTACT, PUBLIC_URL } = process.env
  return PUSH_CONTACT || (PUBLIC_URL?.startsWith('https:') ? PUBLIC_URL : undefined)
}

/** This machine, and the addresses in TRUSTED_PROXIES. */
export function trustedProxies(): BlockList {
  const trusted = new BlockList()
  trusted.addSubnet('127.0.0.0', 8)
  trusted.addAddress('::1', 'ipv6')
  for (const item of items(process.env.TRUSTED_PROXIES ?? '')) addTo(trusted, item)
  return trusted
}

function addTo(list: BlockList, item: string) {
  const [address = '', prefix, ...rest] = item.split('/')
  const family = isIP(address) === 6 ? 'ipv6' : 'ipv4'
  if (prefix === undefined) list.addAddress(address, family)
  // "10.0.0.5/" would be a network of all addresses.
  else if (prefix === '' || rest.length > 0) throw new Error(`${item} is no network.`)
  else list.addSubnet(address, Number(prefix), family)
}
