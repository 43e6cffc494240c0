/**
 * Holds the permitted values and the record shapes for tax work: payee profiles, filings, the
 * yearly report and the payer's own settings. The lists are `as const`, and fields typed with
 * `[number]` follow them, so adding a value to a list widens those fields too. `StoredTaxProfile`
 * extends what the form edits with what the server adds, and `PayeeTaxRow` picks some of its
 * fields for a list. `TaxOverview` gathers the report, its filings, the settings, the providers
 * and the deadlines into one reply.
 */
export const ENTITY_TYPES = [
  'individual',
  'sole_proprietor',
  'llc',
  'c_corp',
  's_corp',
  'partnership',
  'nonprofit',
  'foreign_entity',
] as const

/**
 * 'none' is an answer in its own right, unlike a null `tin_type`, which means that nothing was
 * chosen.
 */
export const TIN_TYPES = ['ein', 'ssn', 'itin', 'foreign_tin', 'none'] as const
/**
 * `formChosen` takes 'w9' alone for a US person, so a form added here counts as a foreign one
 * until that function is changed.
 */
export const PAYEE_FORMS = ['w9', 'w8ben', 'w8bene'] as const
/**
 * `profileValues` starts a profile without a status at 'unverified', so that value has to stay in
 * the list.
 */
export const TIN_MATCH_STATUSES = ['unverified', 'pending', 'matched', 'mismatch', 'error'] as const

/** What a coach certified on a W-9 or W-8. The number itself is only ever sent to the server. */
export interface TaxProfile {
  entity_type: (typeof ENTITY_TYPES)[number] | null
  legal_name: string
  dba_name: string
  /** Nothing while undecided. */
  is_us_person: boolean | null
  country: string | null
  address_line1: string
  address_line2: string
  city: string
  state: string
  postal_code: string
  tin_type: (typeof TIN_TYPES)[number] | null
  form_type: (typeof PAYEE_FORMS)[number] | null
  /**
   * `profileValues` keeps the first ten characters, which in an ISO timestamp are the day without
   * the time.
   */
  form_received_at: string | null
  backup_withholding: boolean
  exempt_payee_code: string
  fatca_code: string
  treaty_claimed: boolean
  treaty_country: string | null
  notes: string
  tin_match_status: (typeof TIN_MATCH_STATUSES)[number]
}

/** The fields that the server adds. */
export interface StoredTaxProfile extends TaxProfile {
  /**
   * With `tin_last4` this is all that comes back about the number, enough to show that one is on
   * file.
   */
  has_tin: boolean
  tin_last4: string | null
  has_file: boolean
  /** What the stored form is: "pdf", "png"… */
  file_extension: string | null
  form_expires_at: string | null
}

/**
 * Picks fields instead of extending the whole profile, because an interface can't loosen an
 * inherited field: `legal_name` and `tin_match_status` may be null here but not there.
 */
export interface PayeeTaxRow
  extends Pick<
    StoredTaxProfile,
    'entity_type' | 'is_us_person' | 'form_type' | 'form_received_at' | 'form_expires_at' | 'tin_type' | 'tin_last4'
  > {
  org_id: string
  name: string
  is_internal: boolean
  owner_email: string | null
  /**
   * Can be null, so use `org_id` to identify a row.
   */
  profile_id: string | null
  legal_name: string | null
  country: string | null
  has_file: boolean
  tin_match_status: string | null
  backup_withholding: boolean
  stripe_account_id: string | null
  charges_enabled: boolean
}

export const FILING_STATUSES = [
  'draft',
  'ready',
  'submitted',
  'accepted',
  'rejected',
  'corrected',
  'not_required',
] as const
export const FILING_CHANNELS = ['iris_portal', 'iris_a2a', 'provider', 'stripe', 'paper'] as const
export const FILING_FORMS = ['1099-K', '1099-NEC', '1099-MISC', '1042-S'] as const

export interface TaxFiling {
  id: string
  org_id: string
  tax_year: number
  /**
   * One of the forms that are filed, not the W-9 or W-8 that `form_type` means in a profile.
   */
  form_type: (typeof FILING_FORMS)[number]
  status: (typeof FILING_STATUSES)[number]
  channel: (typeof FILING_CHANNELS)[number] | null
  provider_ref: string | null
  gross_amount: number
  transactions_count: number
  withheld_amount: number
  recipient_copy_sent_at: string | null
  note: string | null
}

export interface TaxReportRow {
  org_id: string
  name: string
  is_internal: boolean
  owner_email: string | null
  country: string | null
  stripe_account_id: string | null
  stripe_account_type: string | null
  charges_enabled: boolean
  /** In the currency of the first entry of `by_currency`. */
  gross: number
  /**
   * Each currency keeps its own sum. The array can be empty, and then `gross` has no first entry
   * to take its currency from, so check before reading it.
   */
  by_currency: { currency: string; gross: number }[]
  transactions: number
  profile: { form_type: string | null; form_expired: boolean; tin_match_status: string | null }
  required_forms: string[]
  issues: string[]
  filings: TaxFiling[]
}

export interface TaxChecklistItem {
  key: string
  label: string
  hint: string
  done: boolean
}

export interface TaxDeadline {
  form: string
  what: string
  due: string
  days_left: number
}

export interface TaxFilingProvider {
  key: string
  label: string
  selected: boolean
  api: boolean
  /** Whether this server has a working connection to it. */
  adapter: boolean
  cost: string
  requires: string[]
  does: string[]
  notes: string
}

/**
 * `own_form_type` in the settings is a plain string, so the compiler does not hold it to this
 * list.
 */
export const OWN_FORMS = ['w8bene', 'w9'] as const

export interface TaxPayerSettings {
  payer: {
    legal_name: string
    dba_name: string
    ein: string
    entity_type: string
    address_line1: string
    address_line2: string
    city: string
    state: string
    postal_code: string
    country: string
    contact_name: string
    contact_email: string
    contact_phone: string
  }
  filing: {
    platform_role: string
    provider_choice: string
    connected_account_type: string
    iris_portal_tcc: string
    iris_a2a_tcc: string
    eservices_enrolled: boolean
    notes: string
  }
  documents: {
    own_form_type: string
    own_form_signed_at: string | null
    own_form_path?: string | null
  }
}

export interface TaxOverview {
  year: number
  accounts_total: number
  checklist: TaxChecklistItem[]
  /**
   * There is one number for W-8, although `PAYEE_FORMS` tells two such forms apart.
   */
  profiles: { w9: number; w8: number; matched: number; pending: number; mismatch: number; expired: number }
  report: {
    year: number
    /**
     * The entries differ in shape: '1099-K' has two limits in an object and '1099-NEC' is a bare
     * number, so a loop over them must handle both.
     */
    thresholds: { '1099-K': { gross: number; transactions: number }; '1099-NEC': number }
    totals: { forms_required: number; accounts_with_payments: number }
    rows: TaxReportRow[]
  }
  /**
   * A key without an entry reads as undefined, so fall back to 0 before adding.
   */
  filings_summary: Record<string, number>
  settings: TaxPayerSettings
  providers: TaxFilingProvider[]
  deadlines: TaxDeadline[]
}
