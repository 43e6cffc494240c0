import type { StoredTaxProfile, TaxProfile } from './records'

/** What the form of a payee shows: every text as text, and nothing where nothing was chosen. */
export function profileValues(
  profile: StoredTaxProfile | null,
  account: { name: string; country: string | null },
): TaxProfile {
  return {
    entity_type: profile?.entity_type ?? null,
    legal_name: profile?.legal_name || account.name,
    dba_name: profile?.dba_name ?? '',
    is_us_person: profile?.is_us_person ?? null,
    country: profile?.country ?? account.country,
    address_line1: profile?.address_line1 ?? '',
    address_line2: profile?.address_line2 ?? '',
    city: profile?.city ?? '',
    state: profile?.state ?? '',
    postal_code: profile?.postal_code ?? '',
    tin_type: profile?.tin_type ?? null,
    form_type: profile?.form_type ?? null,
    form_received_at: profile?.form_received_at?.slice(0, 10) ?? null,
    backup_withholding: profile?.backup_withholding ?? false,
    exempt_payee_code: profile?.exempt_payee_code ?? '',
    fatca_code: profile?.fatca_code ?? '',
    treaty_claimed: profile?.treaty_claimed ?? false,
    treaty_country: profile?.treaty_country ?? null,
    notes: profile?.notes ?? '',
    tin_match_status: profile?.tin_match_status || 'unverified',
  }
}

/** A W-9 is signed by a US person, a W-8 by anybody else. */
export const formChosen = (form_type: TaxProfile['form_type']): Partial<TaxProfile> =>
  form_type ? { form_type, is_us_person: form_type === 'w9' } : { form_type }
