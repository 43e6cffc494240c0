/*
 * Keeps the payer's identity, the filing choices and the organisation's own signed form, and
 * derives the list of channels and the checklist from them. Settings live in a single row, the
 * signed form in a collection of its own. `payerSettingsOf` is the one way they are read for a
 * reply: it fills gaps with blanks and shows the EIN only as a mask. Both writing routes must
 * therefore keep the sealed EIN apart from that mask, and both answer with a fresh read.
 */
import { z } from 'zod'
import type { TaxChecklistItem, TaxFilingProvider, TaxPayerSettings } from '@/lib/admin/tax/records'
import { asyncRoute, route } from '../../../app'
import { isoDay, notStored } from '../../../fields'
import { encrypt } from '../../../secrets'
import type { Store } from '../../../store'
import { keepForm, readUpload, sendForm } from './documents'
import { OWN_FORM, payerSettings, signedForms } from './records'
import { CHANNELS } from './rules'

/**
 * The id of the only row in `payerSettings`.
 */
const PAYER = 'payer'

/**
 * Stands in until something is saved, and for fields that a stored row lacks.
 */
const BLANK: TaxPayerSettings = {
  payer: {
    legal_name: '',
    dba_name: '',
    ein: '',
    entity_type: '',
    address_line1: '',
    address_line2: '',
    city: '',
    state: '',
    postal_code: '',
    country: '',
    contact_name: '',
    contact_email: '',
    contact_phone: '',
  },
  filing: {
    platform_role: 'saas_vendor',
    provider_choice: 'iris_portal',
    connected_account_type: 'express',
    iris_portal_tcc: '',
    iris_a2a_tcc: '',
    eservices_enrolled: false,
    notes: '',
  },
  documents: { own_form_type: 'w8bene', own_form_signed_at: null },
}

/** The stored EIN as it is shown. Sent back like this, it stays. */
const maskOf = (last4: string | null | undefined) => (last4 ? `••-•••${last4}` : '')

/**
 * Later spreads win, so stored values replace the blanks, and the mask comes last. `own_form_path`
 * isn't stored: it depends on whether a signed form exists at this moment.
 */
export function payerSettingsOf(store: Store): TaxPayerSettings {
  const stored = store.get(payerSettings, PAYER)
  const own_form_path = store.fieldOf(signedForms, [OWN_FORM], 'extension').has(OWN_FORM)
    ? '/admin/tax/settings/document'
    : null
  return {
    payer: { ...BLANK.payer, ...stored?.payer, ein: maskOf(stored?.ein_last4) },
    filing: { ...BLANK.filing, ...stored?.filing },
    documents: { ...BLANK.documents, ...stored?.documents, own_form_path },
  }
}

const text = z.string().trim().max(300)
/**
 * A save sends the whole settings, not just the changes. Only the signing date may be left out,
 * and it then becomes null.
 */
const settingsForm = z.object({
  payer: z.object({
    legal_name: text,
    dba_name: text,
    ein: text,
    entity_type: z.enum(['', 'foreign_entity', 'us_llc', 'us_corp', 'us_partnership']),
    address_line1: text,
    address_line2: text,
    city: text,
    state: text,
    postal_code: text,
    country: z.string().regex(/^([A-Za-z]{2})?$/, 'Please give the country as two letters.'),
    contact_name: text,
    contact_email: z.union([z.literal(''), z.email('Please give a valid contact email.').max(254)]),
    contact_phone: text,
  }),
  filing: z.object({
    platform_role: z.enum(['saas_vendor', 'payment_settlement_entity', 'both']),
    provider_choice: z.enum(['iris_portal', 'iris_a2a', 'provider', 'stripe', 'paper']),
    connected_account_type: z.enum(['express', 'custom', 'standard']),
    iris_portal_tcc: text,
    iris_a2a_tcc: text,
    eservices_enrolled: z.boolean(),
    notes: z.string().max(5000),
  }),
  documents: z.object({
    own_form_type: z.enum(['w8bene', 'w9']),
    own_form_signed_at: isoDay.nullable().default(null),
    ...notStored('own_form_path'),
  }),
})

/**
 * The dash is optional: `98-7654321` and `987654321` both pass.
 */
const EIN = /^\d{2}-?\d{7}$/

const eventAbout = (action: string) => ({ action: `admin.tax-settings.${action}`, entity_type: 'tax settings' })

route('PUT', '/admin/tax/settings', 'operator', (call) => {
  const { store } = call
  const stored = store.get(payerSettings, PAYER)
  // Without a stored EIN the mask is an empty string, so an empty field counts as kept and both
  // values stay null. With one stored, an empty field is a change and clears it.
  const isKept = (ein: string) => ein === maskOf(stored?.ein_last4)
  // The check is built for each call because the mask it accepts depends on the stored row.
  const form = settingsForm.refine(({ payer: { ein } }) => ein === '' || isKept(ein) || EIN.test(ein), {
    path: ['payer', 'ein'],
    message: 'The EIN has nine digits: xx-xxxxxxx.',
  })
  const { payer, filing, documents } = form.parse(call.body)
  const { ein, ...identity } = payer
  // `98-7654321` is sealed and leaves `4321` beside it. When `••-•••4321` comes back, the sealed
  // value is carried over without being decrypted.
  const number = isKept(ein)
    ? { ein_sealed: stored?.ein_sealed ?? null, ein_last4: stored?.ein_last4 ?? null }
    : { ein_sealed: ein ? encrypt(ein) : null, ein_last4: ein ? ein.slice(-4) : null }
  store.put(payerSettings, { id: PAYER, payer: identity, filing, documents, ...number })
  const { provider_choice, platform_role } = filing
  // The event gets the last four digits, never the EIN itself.
  call.event = { ...eventAbout('update'), after: { provider_choice, platform_role, ein_last4: number.ein_last4 } }
  return payerSettingsOf(store)
})

asyncRoute('POST', '/admin/tax/settings/document', 'operator', async (call) => {
  const { store } = call
  const { file, fields } = await readUpload(call)
  // A missing or empty field becomes null. A malformed date fails here, before the form is kept.
  const signed_at = isoDay.nullable().parse(fields.get('signed_at') || null)
  // The form and its date belong together, so they are written in one transaction.
  store.transaction(() => {
    keepForm(call, OWN_FORM, file, 'pdf')
    // Without a date only the form is replaced, and the settings row stays as it was.
    if (!signed_at) return
    // Reading through `payerSettingsOf` gives a complete set of fields even when nothing has been
    // saved yet. The mask and the path are then taken out, since neither may end up in the row.
    const { payer, filing, documents } = payerSettingsOf(store)
    const { ein: _, ...identity } = payer
    const { own_form_path: __, ...about } = documents
    // Spread first below, this carries the sealed EIN over unchanged.
    const stored = store.get(payerSettings, PAYER) ?? { id: PAYER, ein_sealed: null, ein_last4: null }
    store.put(payerSettings, {
      ...stored,
      payer: identity,
      filing,
      documents: { ...about, own_form_signed_at: signed_at },
    })
  })
  call.event = eventAbout('upload-form')
  return payerSettingsOf(store)
})

route('GET', '/admin/tax/settings/document', 'operator', (call) => {
  const form = sendForm(call, OWN_FORM)
  call.event = eventAbout('download-form')
  return form
})

export const channelsFor = ({ filing }: TaxPayerSettings): TaxFilingProvider[] =>
  CHANNELS.map((channel) => ({ ...channel, selected: channel.key === filing.provider_choice, adapter: false }))

/** What must be in place before anything can be filed. */
export function checklistFor(
  { payer, filing, documents }: TaxPayerSettings,
  payees: { withPayments: number; withoutForm: number },
): TaxChecklistItem[] {
  // Channels other than the two IRIS ones give undefined, which `??` below turns into done. An
  // empty code is not nullish, so it stays undone.
  const needsCode = { iris_portal: filing.iris_portal_tcc, iris_a2a: filing.iris_a2a_tcc }[filing.provider_choice]
  const item = (key: string, label: string, hint: string, done: unknown) => ({ key, label, hint, done: Boolean(done) })
  return [
    item('payer', 'Payer identity', 'Legal name, address and country.', hasIdentity(payer)),
    item('ein', 'Payer EIN', 'Foreign companies apply with Form SS-4.', payer.ein),
    item('contact', 'Contact person', 'Whom the IRS and payees can ask.', payer.contact_name && payer.contact_email),
    item('code', 'Transmitter control code', 'For the chosen channel, when it needs one.', needsCode ?? true),
    item('matching', 'TIN Matching', 'Enrolment in IRS e-Services.', filing.eservices_enrolled),
    item('own_form', 'Our own signed form', 'For US customers who ask for it.', documents.own_form_path),
    item(
      'payees',
      'Forms of payees',
      payees.withoutForm > 0
        ? `${payees.withoutForm} of ${payees.withPayments} accounts with payments lack a valid form.`
        : 'A valid W-9 or W-8 of every account with payments.',
      payees.withoutForm === 0,
    ),
  ]
}

/**
 * Gives the last value or the first empty one, not a boolean; `item` converts it. State and postal
 * code are not required.
 */
const hasIdentity = ({ legal_name, address_line1, city, country }: TaxPayerSettings['payer']) =>
  legal_name && address_line1 && city && country
