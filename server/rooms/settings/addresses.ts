/** Names under the base domain that a visitor would take for the service itself. */
const RESERVED = new Set(
  'www api app admin administrator root mail email smtp imap pop ftp ns1 ns2 dns cdn static assets files media img images blog docs help support status account accounts auth login signin register billing pay payments secure dashboard kalvoro localhost test staging dev'.split(
    ' ',
  ),
)

const LABEL = '[a-z0-9](?:[a-z0-9-]*[a-z0-9])?'

/** Why a label can't be an organisation's subdomain; nothing when it can. */
export function subdomainFault(label: string): string | undefined {
  if (label.length < 3 || label.length > 63) return 'Use 3 to 63 characters.'
  if (!new RegExp(`^${LABEL}$`).test(label))
    return 'Use only letters, digits and hyphens, with no hyphen at either end.'
  if (RESERVED.has(label)) return 'This address is reserved.'
}

/** Why a name can't be an organisation's own domain. The service's own domains, and what lies under them, can't. */
export function domainFault(name: string, own: string[]): string | undefined {
  const isHostName = name.length <= 253 && new RegExp(`^(?:${LABEL}\\.)+[a-z][a-z0-9-]*[a-z0-9]$`).test(name)
  const isTooLong = name.split('.').some((label) => label.length > 63)
  if (!isHostName || isTooLong) return 'This is no full domain.'
  if (own.some((domain) => name === domain || name.endsWith(`.${domain}`))) return 'Please use a domain of your own.'
}
