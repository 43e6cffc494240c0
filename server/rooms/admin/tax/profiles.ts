/*
 * Keeps what is known of each account as a payee: name, address, tax number, signed form and the
 * result of the number's check. The list joins accounts with their profiles, while the other
 * routes work on a single account and first make sure that it exists. A profile has the same id as
 * its organisation, and so has its signed form. The tax number is stored encrypted beside its last
 * four characters, and changing it or the legal name puts an earlier match in doubt.
 */
import { z } from 'zod'
import { ENTITY_TYPES, PAYEE_FORMS, type PayeeTaxRow, TIN_MATCH_STATUSES, TIN_TYPES } from '@/lib/admin/tax/records'
import { toIsoDate } from '@/lib/base/dates'
import { matchesSearch } from '@/lib/base/search'
import { organizations, PLATFORM_ORG_ID, users } from '../../../accounts'
import { asyncRoute, route } from '../../../app'
import { invalid } from '../../../errors'
import { isoDay, notStored } from '../../../fields'
import { decrypt, encrypt } from '../../../secrets'
import { accountFiles } from '../../../workspaces'
import { connectedAccounts } from '../money/records'
import { accountAsked, countryCode } from '../records'
import { keepForm, readUpload, sendForm } from './documents'
import { BLANK_PROFILE, profileOf, signedForms, type TaxProfileRow, taxProfiles } from './records'
import { expiryOf, faultOfTin, isExpired } from './rules'

/**
 * The keys are the values of the `status` parameter. Accounts without a profile have null in these
 * fields, so they are both "missing" and "unverified". "us" wants a clear yes: where the question
 * is unanswered, the account is left out.
 */
const FILTERS: Record<string, (row: PayeeTaxRow, today: string) => boolean> = {
  missing: ({ form_type }) => !form_type,
  unverified: ({ tin_match_status }) => tin_match_status !== 'matched',
  expired: (row, today) => isExpired(row, today),
  withholding: ({ backup_withholding }) => backup_withholding,
  us: ({ is_us_person }) => is_us_person === true,
}

route('GET', '/admin/tax/profiles', 'operator', ({ store, query, now }): PayeeTaxRow[] => {
  const { q = '', status = '' } = query
  // Files, profiles and connected accounts are each read once and looked up by id, instead of once
  // per account in the list.
  const files = new Map(store.list(accountFiles).map((file) => [file.id, file]))
  const profiles = new Map(store.list(taxProfiles).map((profile) => [profile.id, profile]))
  const connected = new Map(store.list(connectedAccounts).map((account) => [account.id, account]))
  const accounts = store.list(organizations, {}, { order: 'name' })
  const owners = store.fieldOf(
    users,
    accounts.map((one) => one.owner_user_id),
    'email',
  )
  // Asks for the ids alone, to learn which accounts have a form without loading the encrypted
  // documents.
  const withForm = store.fieldOf(
    signedForms,
    accounts.map(({ id }) => id),
    'id',
  )
  const rows = accounts.flatMap(({ id, name, owner_user_id }): PayeeTaxRow[] => {
    const file = files.get(id)
    // An organisation without a file is no account here. One without a profile stays in the list
    // with empty fields, which is how the operator finds whom to ask for a form.
    if (id === PLATFORM_ORG_ID || !file) return []
    const [profile, connect] = [profiles.get(id), connected.get(id)]
    return [
      {
        org_id: id,
        name,
        is_internal: file.is_internal,
        owner_email: owners.get(owner_user_id) ?? null,
        profile_id: profile?.id ?? null,
        legal_name: profile?.legal_name ?? null,
        entity_type: profile?.entity_type ?? null,
        is_us_person: profile?.is_us_person ?? null,
        country: profile?.country ?? null,
        form_type: profile?.form_type ?? null,
        form_received_at: profile?.form_received_at ?? null,
        form_expires_at: profile ? expiryOf(profile) : null,
        has_file: withForm.has(id),
        tin_type: profile?.tin_type ?? null,
        tin_last4: profile?.tin_last4 ?? null,
        tin_match_status: profile?.tin_match_status ?? null,
        backup_withholding: profile?.backup_withholding ?? false,
        stripe_account_id: connect?.stripe_account_id ?? null,
        charges_enabled: connect?.charges_enabled ?? false,
      },
    ]
  })
  // Looks at the table's own keys, because a word such as "constructor" would otherwise find
  // something inherited by every object. An unknown or empty status filters nothing.
  const fits = Object.hasOwn(FILTERS, status) ? FILTERS[status]! : () => true
  const today = toIsoDate(now)
  return rows.filter((row) => fits(row, today) && matchesSearch(q, row.name, row.owner_email, row.legal_name))
})

route('GET', '/admin/tax/profiles/:orgId', 'operator', (call) => {
  const { organization, file } = accountAsked(call, call.params.orgId)
  const org = { name: organization.name, country: file.country ?? null, slug: file.slug }
  return { org, profile: profileOf(call.store, organization.id) }
})

const text = z.string().max(300)
const country = countryCode.nullable()

const profileForm = z.object({
  entity_type: z.enum(ENTITY_TYPES).nullable(),
  legal_name: text,
  dba_name: text,
  is_us_person: z.boolean().nullable(),
  country,
  address_line1: text,
  address_line2: text,
  city: text,
  state: text,
  postal_code: text,
  tin_type: z.enum(TIN_TYPES).nullable(),
  form_type: z.enum(PAYEE_FORMS).nullable(),
  form_received_at: isoDay.nullable(),
  backup_withholding: z.boolean(),
  exempt_payee_code: text,
  fatca_code: text,
  treaty_claimed: z.boolean(),
  treaty_country: country,
  notes: z.string().max(5000),
  tin_match_status: z.enum(TIN_MATCH_STATUSES),
})

/** Fewer characters would stand nearly whole in "the last four". */
const tin = z.string().trim().min(7, 'This number is too short.').max(50)

const eventAbout = (id: string, action: string) => ({
  action: `admin.tax-profile.${action}`,
  entity_type: 'tax profile',
  entity_id: id,
  org_id: id,
})

route('PUT', '/admin/tax/profiles/:orgId', 'operator', (call) => {
  const { organization } = accountAsked(call, call.params.orgId)
  const { id } = organization
  // The first save starts from a blank profile, so the comparison and the audit event below always
  // have a state before.
  const before = call.store.get(taxProfiles, id) ?? { id, ...BLANK_PROFILE }
  // Every field is optional, so the page can send just what changed.
  const form = profileForm.partial().extend({ tin: tin.optional(), ...notStored('has_tin', 'tin_last4', 'has_file') })
  // The typed number is taken out of the changes, which are stored as they are; it must not end up
  // there unencrypted.
  const { tin: typed, ...changes } = form.parse(call.body)
  // Number and last four are set together, so they cannot drift apart: a number ending in 6789 is
  // stored encrypted with "6789" beside it. Without a typed number the stored one stays.
  const number = typed ? { tin_sealed: encrypt(typed), tin_last4: typed.slice(-4) } : {}
  const after = { ...before, ...changes, ...number }
  // A match is about one name and one number.
  const isAnother = Boolean(typed) || after.legal_name !== before.legal_name
  // Falls back to "unverified" unless this request also sets a different status. A new name on a
  // "matched" profile gives "unverified", even if "matched" is sent along; a new name together
  // with "mismatch" keeps "mismatch".
  if (isAnother && after.tin_match_status === before.tin_match_status) after.tin_match_status = 'unverified'
  call.store.put(taxProfiles, after as TaxProfileRow)
  call.event = { ...eventAbout(id, 'update'), before: told(before), after: told(after as TaxProfileRow) }
  return profileOf(call.store, id)
})

/**
 * What the audit log gets of a profile. The encrypted number and the address are left out; the
 * last four are enough to see that a number changed.
 */
const told = ({ form_type, tin_last4, tin_match_status, backup_withholding }: TaxProfileRow) => ({
  form_type,
  tin_last4,
  tin_match_status,
  backup_withholding,
})

asyncRoute('POST', '/admin/tax/profiles/:orgId/form', 'operator', async (call) => {
  const { organization } = accountAsked(call, call.params.orgId)
  // A form needs a saved profile to belong to. This is checked before the upload is read, so a
  // refusal does not wait for the file.
  call.store.must(taxProfiles, organization.id)
  const { file } = await readUpload(call)
  keepForm(call, organization.id, file, 'pdf or picture')
  call.event = eventAbout(organization.id, 'upload-form')
  return profileOf(call.store, organization.id)
})

route('GET', '/admin/tax/profiles/:orgId/form', 'operator', (call) => {
  const { organization } = accountAsked(call, call.params.orgId)
  // Fetched before the event is set: a form that is missing or cannot be decrypted is not recorded
  // as a download.
  const form = sendForm(call, organization.id)
  call.event = eventAbout(organization.id, 'download-form')
  return form
})

/** Only the IRS can match a number. This tells whether it can be right at all, and what to do next. */
route('POST', '/admin/tax/profiles/:orgId/tin-match', 'operator', (call) => {
  const { organization } = accountAsked(call, call.params.orgId)
  const profile = call.store.must(taxProfiles, organization.id)
  if (!profile.tin_sealed) throw invalid('tin', 'There is no TIN on file.')
  const number = decrypt(profile.tin_sealed)
  if (!number) throw invalid('tin', 'The TIN was encrypted with another SECRETS_KEY. Please enter it again.')
  const fault = faultOfTin(profile.tin_type, number)
  // What the IRS said about this number and name was recorded by hand, and outweighs a look at the number's form.
  const isRecorded = profile.tin_match_status === 'matched' || profile.tin_match_status === 'mismatch'
  // A recorded "matched" or "mismatch" stays, even if the number looks faulty; the message then
  // still tells the fault. Otherwise a fault gives "error", and a number that can be right gives
  // "pending" until the operator enters the result.
  const status = isRecorded ? profile.tin_match_status : fault ? 'error' : 'pending'
  call.store.update(taxProfiles, profile.id, { tin_match_status: status })
  const before = { tin_match_status: profile.tin_match_status }
  call.event = { ...eventAbout(organization.id, 'tin-match'), before, after: { tin_match_status: status } }
  const message =
    fault ?? 'The number can be right. Check it with the name in e-Services TIN Matching, then record the result here.'
  return { result: { status, message } }
})
