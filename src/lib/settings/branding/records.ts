/** The largest logo or favicon. */
export const MAX_BRAND_PICTURE_MB = 4

/** An organisation's own look and web address, as its admins manage them. */
export interface BrandingSettings {
  brand_name: string | null
  /** "#" and six hexadecimal digits in lower case. */
  primary_color: string | null
  welcome_message: string | null
  logo_url: string | null
  favicon_url: string | null
  /** The service's own, which show where the organisation has none. */
  defaults: { brand_name: string; primary_color: string }
  /** The label under the base domain. */
  subdomain: string | null
  subdomain_url: string | null
  subdomain_base: string
  custom_domain: string | null
  /** "live", "activating", or another word while the DNS record is not confirmed. */
  custom_domain_status: string | null
  /** The record to add at the domain's provider. */
  dns: DnsRecord | null
}

export interface DnsRecord {
  type: string
  host: string
  value: string
}

export type BrandingChanges = Pick<
  BrandingSettings,
  'brand_name' | 'primary_color' | 'welcome_message' | 'logo_url' | 'favicon_url'
>

export type BrandingAsset = 'logo' | 'favicon'

export interface SubdomainCheck {
  available: boolean
  /** As the server understood it. */
  subdomain: string
  reason?: string
}

export interface DomainVerification {
  status: string
  hint?: string
  reason?: string
}

/** What the form holds. Texts are as typed. */
export interface BrandForm {
  name: string
  color: string
  welcome: string
  logo: string | null
  favicon: string | null
}

export const FALLBACK_COLOR = '#0ea5e9'

export const isHexColor = (text: string) => /^#[0-9a-f]{6}$/i.test(text)

export const brandFormOf = (record: BrandingSettings): BrandForm => ({
  name: record.brand_name ?? '',
  color: record.primary_color ?? record.defaults.primary_color,
  welcome: record.welcome_message ?? '',
  logo: record.logo_url,
  favicon: record.favicon_url,
})

export function isBrandChanged(form: BrandForm, record: BrandingSettings): boolean {
  const saved = brandFormOf(record)
  return (
    form.name !== saved.name ||
    form.color.toLowerCase() !== saved.color.toLowerCase() ||
    form.welcome !== saved.welcome ||
    form.logo !== saved.logo ||
    form.favicon !== saved.favicon
  )
}

/** After an answer: the fields as it says, except those that were changed since the request was sent. */
export const withAnswer = (form: BrandForm, sent: BrandForm, answer: BrandingSettings) =>
  withChangesSince(sent, form, brandFormOf(answer))

/** `other`, with what was changed in the form since it was as `before`. */
export function withChangesSince(before: BrandForm, form: BrandForm, other: BrandForm): BrandForm {
  const changed = Object.entries(form).filter(([field, value]) => value !== before[field as keyof BrandForm])
  return { ...other, ...Object.fromEntries(changed) }
}

/** Why the form can't be saved; nothing when it can. */
export function brandFault({ name, color }: BrandForm) {
  if (!name.trim()) return 'Brand name is required.'
  if (!isHexColor(color)) return 'Primary colour must be a hex value like #7c3aed.'
}

export const brandChangesOf = ({ name, color, welcome, logo, favicon }: BrandForm): BrandingChanges => ({
  brand_name: name.trim(),
  primary_color: color.toLowerCase(),
  welcome_message: welcome.trim() || null,
  logo_url: logo,
  favicon_url: favicon,
})
