/*
 * Keeps the list of tax filings per account, year and form, from draft to submitted and corrected.
 * A filing is opened, edited, checked for completeness and marked as ready here, while the
 * submission itself happens elsewhere and is recorded by changing the status. Two rules hold it
 * together: there is one filing for each account, year and form, and `was_submitted`, once true,
 * stays true and limits what may still be done.
 */
import { z } from 'zod'
import { FILING_CHANNELS, FILING_FORMS, FILING_STATUSES, type TaxFiling } from '@/lib/admin/tax/records'
import { type Call, route } from '../../../app'
import { conflict, invalid } from '../../../errors'
import { isoDay } from '../../../fields'
import type { Store } from '../../../store'
import { deleteUndoably, whenPutBack } from '../../../undo'
import { accountAsked } from '../records'
import { type FilingRow, payerSettings, publicFiling, taxFilings, taxProfiles } from './records'
import { paidInYear } from './report'
import { CHANNELS } from './rules'
import { payerSettingsOf } from './settings'

const amount = z.number().min(0).max(1_000_000_000)
const count = z.number().int().min(0).max(1_000_000_000)
const year = z.number().int().min(2000).max(2199)

const newFiling = z.object({
  org_id: z.string(),
  tax_year: year,
  form_type: z.enum(FILING_FORMS),
  gross_amount: amount.default(0),
  transactions_count: count.default(0),
})

const eventAbout = ({ id, org_id }: Pick<TaxFiling, 'id' | 'org_id'>, action: string) => ({
  action: `admin.tax-filing.${action}`,
  entity_type: 'tax filing',
  entity_id: id,
  org_id,
})

/**
 * Guards the rule of one filing per account, year and form. It is asked both when a filing is
 * created and when a deleted one is put back.
 */
function refuseSecond(
  store: Store,
  { org_id, tax_year, form_type }: Pick<TaxFiling, 'org_id' | 'tax_year' | 'form_type'>,
) {
  if (store.first(taxFilings, { org_id, tax_year, form_type })) {
    throw conflict(`There is a ${form_type} for this account and year already.`)
  }
}
// Between deleting and undoing, somebody may have opened a new filing for the same account, year
// and form. Putting the old one back would then make two, so it is refused.
whenPutBack(taxFilings, (filing, { store }) => {
  refuseSecond(store, filing)
  return filing
})

route('POST', '/admin/tax/filings', 'operator', (call) => {
  const { store } = call
  const sent = newFiling.parse(call.body)
  const { org_id, tax_year, form_type } = sent
  accountAsked(call, org_id)
  refuseSecond(store, sent)
  // A 1099-K is about dollars alone, also where the account took other currencies too.
  const dollars = form_type === '1099-K' ? paidInYear(store, tax_year).get(org_id)?.dollars : null
  // `dollars` is null for other forms and undefined for a 1099-K account without payments in that
  // year. Zero transactions are refused as well, so no empty 1099-K is opened.
  if (form_type === '1099-K' && !dollars?.transactions) {
    throw invalid('gross_amount', 'This account took no US dollars in that year.')
  }
  // For a 1099-K the sums from the payments replace whatever amounts were sent. For other forms
  // the spread of null adds nothing, and the amounts sent, or 0, stay.
  const filing = store.insert(taxFilings, {
    ...sent,
    ...(dollars && { gross_amount: dollars.gross, transactions_count: dollars.transactions }),
    status: 'draft',
    channel: null,
    provider_ref: null,
    withheld_amount: 0,
    recipient_copy_sent_at: null,
    note: null,
    was_submitted: false,
  })
  call.event = { ...eventAbout(filing, 'create'), after: { tax_year, form_type, gross_amount: filing.gross_amount } }
  return publicFiling(filing)
})

/**
 * A field left out stays as it is, while null empties the fields that allow it.
 */
const changesForm = z
  .object({
    status: z.enum(FILING_STATUSES),
    channel: z.enum(FILING_CHANNELS).nullable(),
    provider_ref: z.string().trim().max(200).nullable(),
    gross_amount: amount,
    transactions_count: count,
    withheld_amount: amount,
    recipient_copy_sent_at: isoDay.nullable(),
    note: z.string().max(5000).nullable(),
  })
  .partial()

const BEFORE_FILING = ['draft', 'ready', 'not_required']
/**
 * Every status outside the three above counts as filed, so a new status that comes before filing
 * must be added to that list.
 */
const isFiled = (status: string) => !BEFORE_FILING.includes(status)

route('PATCH', '/admin/tax/filings/:id', 'operator', (call) => {
  const before = call.store.must(taxFilings, call.params.id!)
  const changes = changesForm.parse(call.body)
  // Without a status in the request the present one is judged, so a note can still be added to a
  // submitted filing.
  const { status = before.status } = changes
  // After submission a filing may move between filed statuses, but not back to "draft", "ready" or
  // "not_required".
  if (before.was_submitted && !isFiled(status)) {
    throw conflict('This was submitted already. Mark it as corrected or rejected.')
  }
  // Set on the first move to a filed status and kept from then on. It is not in the form above, so
  // a request cannot clear it.
  const was_submitted = before.was_submitted || isFiled(status)
  const after = call.store.update(taxFilings, before.id, { ...changes, was_submitted })
  const told = ({ status, channel, gross_amount }: FilingRow) => ({ status, channel, gross_amount })
  call.event = { ...eventAbout(before, 'update'), before: told(before), after: told(after) }
  return publicFiling(after)
})

route('DELETE', '/admin/tax/filings/:id', 'operator', (call) => {
  const filing = call.store.must(taxFilings, call.params.id!)
  // Goes by the lasting mark and not by the present status.
  if (filing.was_submitted) throw conflict('A submitted filing is corrected, never deleted.')
  deleteUndoably(call, filing, () => call.store.remove(taxFilings, filing.id))
  call.event = eventAbout(filing, 'delete')
  return null
})

/** Nothing is filed from here: a complete filing becomes ready, and the operator hears where to take it. */
route('POST', '/admin/tax/filings/:id/submit', 'operator', (call) => {
  const filing = call.store.must(taxFilings, call.params.id!)
  if (filing.was_submitted) throw conflict('This was submitted already.')
  const missing = missingFor(call, filing)
  if (missing.length > 0) throw invalid('filing', `Still missing: ${missing.join(', ')}.`)
  // The filing's own channel comes first, then the payer's usual choice. A key that is not in the
  // list falls back to the first channel, so the message can name one.
  const channel = filing.channel ?? payerSettingsOf(call.store).filing.provider_choice
  const { label } = CHANNELS.find(({ key }) => key === channel) ?? CHANNELS[0]!
  // Only the status changes. `was_submitted` stays false, so the filing can still be edited or
  // deleted until the operator records that it was filed.
  const after = call.store.update(taxFilings, filing.id, { status: 'ready' })
  call.event = { ...eventAbout(filing, 'ready'), after: { status: 'ready' } }
  const message = `Complete and marked as ready. No channel is connected: file it through “${label}”, then record the receipt id here.`
  return { filing: publicFiling(after), result: { message } }
})

/**
 * Lists what is missing by name, in this order, for the message to the operator. An address needs
 * both its first line and a city, and an amount of 0 counts as missing. Without a profile the
 * payee's form, name, address and TIN are all named.
 */
function missingFor({ store }: Call, filing: FilingRow): string[] {
  const profile = store.get(taxProfiles, filing.org_id)
  const payer = store.get(payerSettings, 'payer')
  const needs: [string, unknown][] = [
    ["the payer's legal name", payer?.payer.legal_name],
    ["the payer's EIN", payer?.ein_last4],
    ["the payer's address", payer?.payer.address_line1 && payer.payer.city],
    ["the payee's form", profile?.form_type],
    ["the payee's legal name", profile?.legal_name],
    ["the payee's address", profile?.address_line1 && profile.city],
    ["the payee's TIN", profile?.tin_last4],
    ['the gross amount', filing.gross_amount > 0],
  ]
  return needs.filter(([, given]) => !given).map(([name]) => name)
}
