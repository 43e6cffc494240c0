/*
 * Tests the tax rooms mostly through their routes, as an operator would use them, and the plain
 * rules directly. Each test that needs a server gets its own from `desk`, with a fixed clock and
 * helpers to add payments and read the account's row in the report. Steps within a test build on
 * each other: payments and saved profiles stay, so the order of the calls matters.
 */
import { expect, test } from 'vitest'
import { practice } from '../../../testing'
import { clientPayments, connectedAccounts } from '../money/records'
import { taxProfiles } from './records'
import { deadlinesOf, expiryOf, faultOfTin, thresholdsOf } from './rules'

const TIN = '12-3456789'

function desk() {
  const people = practice()
  const operator = people.server.operator()
  // Expiry is judged against this day: a W-8 from 2022 ended on 2025-12-31 and has lapsed, while
  // one from 2024 lasts until 2027-12-31.
  people.server.now = () => new Date('2026-07-10T10:00:00Z')
  // Spreads the payments over January to September 2025; the remainder of 9 keeps the month to one
  // digit after the `0`. At the default of 101 dollars, 200 payments make 20,200, which is above
  // the limit for money but not the one for transactions.
  const pay = (count: number, currency = 'USD', dollars = 101) => {
    for (let day = 0; day < count; day++)
      people.store.insert(clientPayments, {
        org_id: people.orgId,
        paid_at: `2025-0${1 + (day % 9)}-11T10:00:00.000Z`,
        amount_minor: dollars * 100,
        currency,
        status: 'succeeded',
      })
  }
  // Asks for the report anew at each call, so it shows what was paid or saved since.
  const row = async () => {
    const { report } = (await operator.get('/admin/tax/overview?year=2025')).data
    return report.rows.find(({ org_id }: { org_id: string }) => org_id === people.orgId)
  }
  const profile = `/admin/tax/profiles/${people.orgId}`
  return { ...people, operator, pay, row, profile }
}

test('a number goes in and never comes out: no reply, export, event or stored text has it', async () => {
  const { operator, store, profile } = desk()
  const saved = await operator.put(profile, { form_type: 'w9', tin_type: 'ein', tin: TIN, legal_name: 'Olga Berg' })
  expect(saved.data).toMatchObject({ has_tin: true, tin_last4: '6789' })
  const form = new FormData()
  // The name says PNG but the content starts like a PDF, and the content decides the extension.
  form.set('file', new File([`%PDF-1.7 ${TIN}`], 'form.png'))
  expect((await operator.post(`${profile}/form`, form)).data.file_extension).toBe('pdf')
  // The download of the form does give the whole number, which is why its path isn't among those
  // searched below.
  expect(String((await operator.get(`${profile}/form`)).data)).toBe(`%PDF-1.7 ${TIN}`)

  const settings = (await operator.get('/admin/tax/overview')).data.settings
  const payer = { ...settings.payer, legal_name: 'Kalvoro', ein: '98-7654321' }
  const masked = (await operator.put('/admin/tax/settings', { ...settings, payer })).data
  expect(masked.payer.ein).toBe('••-•••4321')
  // Sends the mask back as a browser would, with only the city changed. The EIN must survive this.
  const again = await operator.put('/admin/tax/settings', { ...masked, payer: { ...masked.payer, city: 'Athens' } })
  expect(again.data.payer).toMatchObject({ ein: '••-•••4321', city: 'Athens' })

  const paths = ['/admin/tax/overview', '/admin/tax/profiles', profile, '/admin/tax/export', '/admin/audit']
  const replies = await Promise.all(paths.map(async (path) => JSON.stringify((await operator.get(path)).body)))
  // Stored texts are searched along with the replies, so a number saved without encryption would
  // fail the test too.
  const everything = [...replies, ...store.textsLike('*')].join()
  for (const secret of [TIN, TIN.replace('-', ''), '98-7654321']) expect(everything).not.toContain(secret)
})

test('a form is judged by its content, and waits for the profile', async () => {
  const { operator, profile } = desk()
  const form = new FormData()
  // Both the name and the type claim a PDF, but the content is a script. The first upload fails
  // with 404 for want of a profile; once that is saved, the same file fails with 422 for its
  // content.
  form.set('file', new File(['<script>'], 'form.pdf', { type: 'application/pdf' }))
  expect((await operator.post(`${profile}/form`, form)).status).toBe(404)
  await operator.put(profile, { form_type: 'w9' })
  expect((await operator.post(`${profile}/form`, form)).status).toBe(422)
})

test('a match belongs to one name and number: another one has to be matched again, and a look at its form changes nothing', async () => {
  const { operator, profile } = desk()
  const save = async (changes: object) => (await operator.put(profile, changes)).data.tin_match_status
  expect(await save({ legal_name: 'Olga', tin: TIN, tin_match_status: 'matched' })).toBe('matched')
  // Changing the notes leaves the match alone, since the name is the same.
  expect(await save({ legal_name: 'Olga', tin_match_status: 'matched', notes: 'Called' })).toBe('matched')
  // The new name resets the status although `matched` is sent with it.
  expect(await save({ legal_name: 'Olga Berg', tin_match_status: 'matched' })).toBe('unverified')
  // A status sent together with a new number is accepted as the result for that number.
  expect(await save({ tin: '12-3456780', tin_match_status: 'matched' })).toBe('matched')

  const look = async () => (await operator.post(`${profile}/tin-match`)).data.result.status
  // A result already recorded is returned as it is, and the profile read afterwards still has it.
  for (const recorded of ['matched', 'mismatch']) {
    await save({ tin_match_status: recorded })
    expect(await look()).toBe(recorded)
    expect((await operator.get(profile)).data.profile.tin_match_status).toBe(recorded)
  }
  // No save so far has given the type of the number, so the look ends in an error. With the type
  // set, it is pending.
  await save({ tin_match_status: 'unverified' })
  expect(await look()).toBe('error')
  await save({ tin_type: 'ein' })
  expect(await look()).toBe('pending')
})

test('a 1099-K is required above both thresholds, in dollars, unless a W-8 or the payment service takes care', async () => {
  const { operator, store, orgId, pay, row, profile } = desk()
  // 200 payments only reach the limit for transactions, so nothing is required yet. The next one
  // makes 201 payments and 20,301 dollars, above both limits.
  pay(200)
  expect((await row()).required_forms).toEqual([])
  pay(1)
  // The euros raise the count of transactions to 204 but leave the gross at 20,301, as that is the
  // sum in dollars.
  pay(3, 'EUR', 9000)
  expect(await row()).toMatchObject({ required_forms: ['1099-K'], transactions: 204, gross: 20_301 })
  expect((await row()).issues).toEqual(['no W-9 or W-8 on file', 'paid in EUR: only US dollars count'])
  // The export has 201 transactions where the row has 204, because it counts only those in
  // dollars.
  expect(String((await operator.get('/admin/tax/export?year=2025')).data)).toContain('20301,201,0,not opened')

  const w8 = (form_received_at: string) => operator.put(profile, { form_type: 'w8ben', form_received_at })
  await w8('2024-02-01')
  expect((await row()).required_forms).toEqual([])
  await w8('2022-02-01')
  expect(await row()).toMatchObject({ required_forms: ['1099-K'], profile: { form_expired: true } })
  const account = { stripe_account_id: 'acct', onboarding_status: 'complete', charges_enabled: true }
  // The W-8 is still expired at this point, so the account type alone removes the requirement.
  store.put(connectedAccounts, { id: orgId, ...account, stripe_account_type: 'standard' })
  expect((await row()).required_forms).toEqual([])
})

test('one filing for each form and year: it counts the dollars, says what is missing, and outlasts its submission', async () => {
  const { operator, orgId, pay, profile } = desk()
  // The amounts of 1 are wrong on purpose: the server must count for itself and answer with 3
  // payments of 101, which is 303.
  const sent = { org_id: orgId, tax_year: 2025, form_type: '1099-K', gross_amount: 1, transactions_count: 1 }
  // With euros alone there is nothing to file, hence the 422.
  pay(2, 'EUR')
  expect((await operator.post('/admin/tax/filings', sent)).status).toBe(422)
  pay(3)
  const filing = (await operator.post('/admin/tax/filings', sent)).data
  expect(filing).toMatchObject({ gross_amount: 303, transactions_count: 3, status: 'draft' })
  // A second filing for the same account, form and year is a conflict.
  expect((await operator.post('/admin/tax/filings', sent)).status).toBe(409)

  const path = `/admin/tax/filings/${filing.id}`
  expect((await operator.post(`${path}/submit`)).body.errors.filing[0]).toContain("the payer's EIN")
  const address = { address_line1: 'Street 1', city: 'Athens' }
  await operator.put(profile, { ...address, form_type: 'w9', legal_name: 'Olga', tin: TIN })
  const { settings } = (await operator.get('/admin/tax/overview')).data
  // Here the EIN is given without its dash, which the settings accept as well.
  const payer = { ...settings.payer, ...address, legal_name: 'Kalvoro', ein: '987654321' }
  // Submitting over paper leaves the filing `ready` rather than `submitted`; the operator records
  // the submission by hand in the next step.
  const channel = { ...settings.filing, provider_choice: 'paper' }
  await operator.put('/admin/tax/settings', { ...settings, payer, filing: channel })
  expect((await operator.post(`${path}/submit`)).data).toMatchObject({
    filing: { status: 'ready' },
    result: { message: expect.stringContaining('“Paper”') },
  })

  await operator.patch(path, { status: 'submitted', recipient_copy_sent_at: '2026-01-20' })
  // Even after a rejection the filing can be neither deleted nor turned back into a draft, because
  // it was submitted once.
  await operator.patch(path, { status: 'rejected', recipient_copy_sent_at: null })
  expect([(await operator.delete(path)).status, (await operator.patch(path, { status: 'draft' })).status]).toEqual([
    409, 409,
  ])
  expect(String((await operator.get('/admin/tax/export?year=2025&form_type=1099-K')).data)).toContain(
    '303,3,0,rejected',
  )
})

test('the rules of a year', () => {
  expect([thresholdsOf(2025)['1099-NEC'], thresholdsOf(2026)['1099-NEC']]).toEqual([600, 2000])
  // 31 January 2026 is a Saturday.
  const due = deadlinesOf(2025, new Date('2026-02-01T12:00:00')).map(({ due, days_left }) => [due, days_left])
  // The time passed in above has no zone, so it is read as local, just as `deadlinesOf` reads it.
  // The result is one day in whatever zone the test runs.
  expect(due[0]).toEqual(['2026-02-02', 1])
  expect(expiryOf({ form_type: 'w8ben', form_received_at: '2023-05-01' })).toBe('2026-12-31')
  // The pairs match the expected list in order. The same digits pass as an SSN and fail as an
  // ITIN, and a valid number without a type fails too.
  const numbers = [
    ['ein', '00-1234567'],
    ['ein', TIN],
    ['ssn', '000-12-3456'],
    ['ssn', '123-45-6789'],
    ['itin', '123-45-6789'],
    [null, TIN],
  ] as const
  expect(numbers.map(([type, tin]) => faultOfTin(type, tin) === null)).toEqual([false, true, false, true, false, false])
})

test('a profile that nobody has saved is none', async () => {
  const { operator, store, profile } = desk()
  expect((await operator.get(profile)).data).toMatchObject({ org: { name: "Olga's Coaching" }, profile: null })
  // Reading the profile must not create a row as a side effect.
  expect(store.count(taxProfiles)).toBe(0)
})
