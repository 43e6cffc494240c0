import type { StoredTaxProfile, TaxFiling, TaxPayerSettings, TaxProfile } from '@/lib/admin/tax/records'
import { collection, type Row, type Store, type Stored } from '../../../store'
import { expiryOf } from './rules'

/** One an account, under the organisation's id. */
export interface TaxProfileRow extends Row, TaxProfile {
  /** The encrypted number, of which only the last four characters are ever told. */
  tin_sealed: string | null
  tin_last4: string | null
}
export const taxProfiles = collection<TaxProfileRow>('tax_profiles', { label: 'Tax profile' })

export const BLANK_PROFILE: Omit<TaxProfileRow, 'id'> = {
  entity_type: null,
  legal_name: '',
  dba_name: '',
  is_us_person: null,
  country: null,
  address_line1: '',
  address_line2: '',
  city: '',
  state: '',
  postal_code: '',
  tin_type: null,
  form_type: null,
  form_received_at: null,
  backup_withholding: false,
  exempt_payee_code: '',
  fatca_code: '',
  treaty_claimed: false,
  treaty_country: null,
  notes: '',
  tin_match_status: 'unverified',
  tin_sealed: null,
  tin_last4: null,
}

/**
 * A signed form, encrypted, under the organisation's id or `OWN_FORM`. It shows the whole number, so it is none of the
 * uploads, whose URLs need no session.
 */
interface SignedForm extends Row {
  sealed: string
  type: string
  extension: string
}
export const signedForms = collection<SignedForm>('tax_forms', { label: 'Form' })
export const OWN_FORM = 'own'

export interface FilingRow extends Stored<TaxFiling> {
  /** It reached the tax office once, so it is corrected and never deleted. */
  was_submitted: boolean
}
export const taxFilings = collection<FilingRow>('tax_filings', { org: 'org_id', key: 'tax_year', label: 'Filing' })

interface PayerRow extends Row, Omit<TaxPayerSettings, 'payer'> {
  payer: Omit<TaxPayerSettings['payer'], 'ein'>
  ein_sealed: string | null
  ein_last4: string | null
}
export const payerSettings = collection<PayerRow>('tax_settings', {})

export function profileOf(store: Store, orgId: string): StoredTaxProfile | null {
  const row = store.get(taxProfiles, orgId)
  if (!row) return null
  const { tin_sealed, created_at: _, updated_at: __, ...profile } = row
  const file = store.fieldOf(signedForms, [orgId], 'extension').get(orgId) ?? null
  return {
    ...profile,
    has_tin: Boolean(tin_sealed),
    has_file: file !== null,
    file_extension: file,
    form_expires_at: expiryOf(profile),
  }
}

export const publicFiling = ({ was_submitted: _, created_at: __, updated_at: ___, ...filing }: FilingRow): TaxFiling =>
  filing
