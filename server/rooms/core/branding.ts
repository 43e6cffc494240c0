import { route } from '../../app'
import { collection, type Row, type Store } from '../../store'

/** How an organisation shows the application, and under which URLs. */
export interface BrandingRow extends Row {
  org_id: string
  brand_name: string | null
  primary_color: string | null
  welcome_message: string | null
  logo_url: string | null
  favicon_url: string | null
  /** The label under the base domain. */
  subdomain: string | null
  custom_domain: string | null
  /** Only a "live" domain shows the organisation's branding. */
  custom_domain_status: string | null
  /** The label under the base domain that the organisation's DNS record must point to. */
  domain_label?: string | null
}

export const brandings = collection<BrandingRow>('brandings', { org: 'org_id', key: 'subdomain', label: 'Branding' })

/** Subdomains are given out under this one. Browsers resolve everything under "localhost" to this machine. */
export const baseDomain = () => process.env.BASE_DOMAIN ?? 'localhost'

/** Asked before anyone signs in, so it gives only what the sign-in page shows. */
route('GET', '/branding', 'anyone', ({ store, query }) => publicBranding(store, query.domain ?? ''))

function publicBranding(store: Store, domain: string) {
  const found = brandingAt(store, domain.trim().toLowerCase().replace(/:\d+$/, ''))
  if (!found) return null
  const { brand_name, primary_color, logo_url, welcome_message } = found
  return { brand_name, primary_color, logo_url, favicon_url: found.favicon_url || logo_url, welcome_message }
}

export const brandingOfOwnDomain = (store: Store, host: string) =>
  store.first(brandings, { custom_domain: host, custom_domain_status: 'live' })

function brandingAt(store: Store, host: string) {
  if (!host) return undefined
  const own = brandingOfOwnDomain(store, host)
  if (own) return own
  const suffix = `.${baseDomain()}`
  return host.endsWith(suffix) ? store.first(brandings, { subdomain: host.slice(0, -suffix.length) }) : undefined
}
