/*
 * Serves an organisation's branding to its owner and admins: name, colour, welcome text, pictures,
 * subdomain and custom domain, all in one row per organisation. The routes pass through brandedOrg
 * first, read with brandingOf and write through changeBranding, which creates the row at the first
 * write. A picture goes to the asset route first, and the URL it answers with is what a later PUT
 * of the settings may name. A custom domain is only saved as pending here; the DNS check builds on
 * the exported helpers.
 */
import { randomBytes } from 'node:crypto'
import { domainToASCII, domainToUnicode } from 'node:url'
import { z } from 'zod'
import { type BrandingSettings, MAX_BRAND_PICTURE_MB } from '@/lib/settings/branding/records'
import { memberOf } from '../../access'
import { asyncRoute, type Call, route } from '../../app'
import { conflict, invalid } from '../../errors'
import { uploadAt } from '../../files'
import { imageKind } from '../../images'
import { deleteUndoably } from '../../undo'
import { type BrandingRow, baseDomain, brandings } from '../core/branding'
import { domainFault, subdomainFault } from './addresses'

/**
 * Sent beside the stored values and not merged into them, so a null brand_name still tells the
 * screen that nothing was chosen.
 */
const DEFAULTS: BrandingSettings['defaults'] = { brand_name: 'Kalvoro', primary_color: '#d12e15' }
/**
 * Stands in for a missing row, fills a new one and is what a reset writes. It leaves out the
 * subdomain and the custom domain, so a reset keeps both.
 */
const NO_BRAND = { brand_name: null, primary_color: null, welcome_message: null, logo_url: null, favicon_url: null }
/** Where the pictures lie whose bytes have been judged. */
const PICTURES = 'branding'

/** The organisation in the path, for its owner and admins. */
export function brandedOrg(call: Call): string {
  const orgId = call.params.orgId!
  memberOf(call, orgId, 'admin')
  return orgId
}

export const brandingOf = ({ store }: Pick<Call, 'store'>, org_id: string) => store.first(brandings, { org_id })

/**
 * Columns that the first write doesn't name start as null. The changes are spread last, so they
 * win over the blanks.
 */
export function changeBranding(call: Call, orgId: string, changes: Partial<BrandingRow>): BrandingRow {
  const before = brandingOf(call, orgId)
  if (before) return call.store.update(brandings, before.id, changes)
  const blank = { ...NO_BRAND, subdomain: null, custom_domain: null, custom_domain_status: null }
  return call.store.insert(brandings, { ...blank, org_id: orgId, ...changes })
}

/** With the port under which this server is reached, so that the link opens on this machine too. */
function subdomainUrl(call: Call, subdomain: string | null) {
  if (!subdomain) return null
  const { protocol, port } = new URL(call.origin)
  return `${protocol}//${subdomain}.${baseDomain()}${port && `:${port}`}`
}

/**
 * Null until both the domain and its label are saved. The host stays in its ASCII form here,
 * although settingsOf shows the domain itself in Unicode.
 */
export const dnsOf = (row: BrandingRow | undefined): BrandingSettings['dns'] =>
  row?.custom_domain && row.domain_label
    ? { type: 'CNAME', host: row.custom_domain, value: `${row.domain_label}.${baseDomain()}` }
    : null

function settingsOf(call: Call, orgId: string): BrandingSettings {
  const row = brandingOf(call, orgId)
  const { brand_name, primary_color, welcome_message, logo_url, favicon_url } = row ?? NO_BRAND
  return {
    brand_name,
    primary_color,
    welcome_message,
    logo_url,
    favicon_url,
    defaults: DEFAULTS,
    subdomain: row?.subdomain ?? null,
    subdomain_url: subdomainUrl(call, row?.subdomain ?? null),
    subdomain_base: baseDomain(),
    custom_domain: row?.custom_domain ? domainToUnicode(row.custom_domain) : null,
    custom_domain_status: row?.custom_domain_status ?? null,
    dns: dnsOf(row),
  }
}

route('GET', '/organizations/:orgId/branding-settings', 'admin', (call) => settingsOf(call, brandedOrg(call)))

const picture = z.string().max(2000).nullish()
/**
 * The order within a field counts: trimming comes before the length check, so a name of blanks
 * fails, and "#D12E15" is lowered before the pattern sees it. Keys that aren't listed are dropped
 * by the parse.
 */
const brandForm = z.object({
  brand_name: z.string().trim().min(1, 'Brand name is required.').max(120),
  primary_color: z
    .string()
    .toLowerCase()
    .regex(/^#[0-9a-f]{6}$/, 'Primary colour must be a hex value like #7c3aed.'),
  welcome_message: z.string().trim().max(500).nullish(),
  logo_url: picture,
  favicon_url: picture,
})

/** Pictures that no brand shows any more are removed. */
function saveBrand(call: Call, orgId: string, brand: Partial<BrandingRow>) {
  // Has to be read before the change, since afterwards the row no longer tells which pictures it
  // showed.
  const before = brandingOf(call, orgId)
  changeBranding(call, orgId, brand)
  if (before) call.files.removeUnused(call.store, orgId, [JSON.stringify([before.logo_url, before.favicon_url])])
  return settingsOf(call, orgId)
}

route('PUT', '/organizations/:orgId/branding-settings', 'admin', (call) => {
  const orgId = brandedOrg(call)
  // The whole row goes into the parse below, which drops its id, subdomain and domain columns, so
  // the body can't set those here either. Without a row, or after a reset, the request has to
  // bring name and colour itself.
  const before = brandingOf(call, orgId)
  // What the request doesn't name stays as it is.
  const { welcome_message, logo_url, favicon_url, ...brand } = brandForm.parse({ ...before, ...call.body })
  for (const [field, url] of Object.entries({ logo_url, favicon_url })) {
    // An empty value or the one already saved passes without a lookup. The cast is for the type
    // checker only; the field may just as well be favicon_url.
    const isKnown = !url || url === before?.[field as 'logo_url']
    // A new URL must belong to an upload of this organisation whose id starts with "branding/".
    // When no upload is found, the optional chain gives undefined and the URL is refused too.
    if (!isKnown && !uploadAt(call.store, orgId, url)?.id.startsWith(`${PICTURES}/`)) {
      throw invalid(field, 'Please upload the picture here.')
    }
  }
  return saveBrand(call, orgId, {
    ...brand,
    welcome_message: welcome_message || null,
    logo_url: logo_url || null,
    favicon_url: favicon_url || null,
  })
})

route('POST', '/organizations/:orgId/branding-settings/reset', 'admin', (call) => {
  const orgId = brandedOrg(call)
  const brand = brandingOf(call, orgId)
  // A second click would replace what the first one has kept.
  if (!brand?.brand_name) return settingsOf(call, orgId)
  // Its pictures stay for as long as they can be brought back.
  deleteUndoably(call, brand, () => saveBrand(call, orgId, NO_BRAND))
  // The undo goes by the id of the branding row. When there was no brand name to reset, the answer
  // above carries no undo_id.
  return { ...settingsOf(call, orgId), undo_id: brand.id }
})

asyncRoute('POST', '/organizations/:orgId/branding-settings/asset', 'admin', async (call) => {
  const orgId = brandedOrg(call)
  return call.files.receive(call, MAX_BRAND_PICTURE_MB * 1024 * 1024, async ({ fields, file }) => {
    const { kind } = z.object({ kind: z.enum(['logo', 'favicon']) }).parse(fields)
    // The kind is found from the received file itself, not from the name or type that came with
    // it.
    const found = file && (await imageKind(call.files.pathOf(file)))
    if (!found || !['png', 'jpg', 'webp'].includes(found.extension)) {
      throw invalid('file', 'This is no PNG, JPG or WebP picture.')
    }
    // Overwrites name and type on the same file object before it is kept, so a PNG sent as
    // "photo.jpg" with the kind "logo" becomes "logo.png".
    const judged = Object.assign(file, { name: `${kind}.${found.extension}`, type: found.type })
    const owner = { org_id: orgId, uploaded_by: call.user?.id, folder: PICTURES }
    return { url: call.files.publicUrl(call.files.keep(call.store, judged, owner)) }
  })
})

/**
 * " Studio " becomes "studio"; blank text becomes null, which the PUT routes take as a removal.
 */
const normalised = (text: string | null | undefined) => text?.trim().toLowerCase() || null

/** DNS and browsers know "müller.example" as "xn--mller-kva.example", and so it is stored. */
const domainAsked = (text: string | null) => domainToASCII(normalised(text) ?? '') || normalised(text)

/**
 * The organisation's own row doesn't count, so saving the same subdomain again is no conflict.
 */
const isSubdomainTaken = ({ store }: Call, orgId: string, subdomain: string) =>
  store.list(brandings, { subdomain }).some((row) => row.org_id !== orgId)

route('GET', '/organizations/:orgId/subdomain/check', 'admin', (call) => {
  const orgId = brandedOrg(call)
  const subdomain = normalised(call.query.subdomain) ?? ''
  const taken = isSubdomainTaken(call, orgId, subdomain) && 'That subdomain is already in use.'
  // A fault in the subdomain itself is told before the fact that it is taken. The last step turns
  // false into undefined, so an available one has no reason.
  const reason = subdomainFault(subdomain) || taken || undefined
  return { available: !reason, subdomain, reason }
})

route('PUT', '/organizations/:orgId/subdomain', 'admin', (call) => {
  const orgId = brandedOrg(call)
  const subdomain = normalised(z.object({ subdomain: z.string().max(200).nullable() }).parse(call.body).subdomain)
  const fault = subdomain && subdomainFault(subdomain)
  if (fault) throw invalid('subdomain', fault)
  // Asked again here because the check route reserves nothing: another organisation may have saved
  // the subdomain since.
  if (subdomain && isSubdomainTaken(call, orgId, subdomain)) throw conflict('That subdomain is already in use.')
  changeBranding(call, orgId, { subdomain })
  return { subdomain, url: subdomainUrl(call, subdomain) }
})

/** An unconfirmed claim keeps nobody out: only DNS shows whose a domain is. */
export const isDomainTaken = ({ store }: Call, orgId: string, custom_domain: string) =>
  store
    .list(brandings, { custom_domain })
    .some((row) => row.org_id !== orgId && ['activating', 'live'].includes(row.custom_domain_status ?? ''))

route('PUT', '/organizations/:orgId/domain', 'admin', (call) => {
  const orgId = brandedOrg(call)
  const sent = z.object({ custom_domain: z.string().max(300).nullable() }).parse(call.body).custom_domain
  // For text that is no valid domain, domainToASCII gives an empty string. The lowered text is
  // then used instead, so that domainFault gets to judge it and it doesn't pass for a removal.
  const custom_domain = domainAsked(sent)
  const fault = custom_domain && domainFault(custom_domain, [baseDomain(), new URL(call.origin).hostname])
  if (fault) throw invalid('custom_domain', fault)
  if (custom_domain && isDomainTaken(call, orgId, custom_domain)) throw conflict('That domain is already in use.')
  // Saving the same domain again must keep status and label: a new label would make the CNAME
  // record that the customer has set point to the wrong name. Another domain starts as pending
  // with a new label, "site-" and 16 hex digits from 8 random bytes. Null clears all three
  // columns.
  const isSame = custom_domain && brandingOf(call, orgId)?.custom_domain === custom_domain
  const row = isSame
    ? brandingOf(call, orgId)!
    : changeBranding(call, orgId, {
        custom_domain,
        custom_domain_status: custom_domain && 'pending',
        domain_label: custom_domain && `site-${randomBytes(8).toString('hex')}`,
      })
  return {
    custom_domain: custom_domain && domainToUnicode(custom_domain),
    custom_domain_status: row.custom_domain_status,
    dns: dnsOf(row),
  }
})
