/*
 * Covers rules that several form modules share: the reply status of a check-in, the split into two
 * queues, the defaults of a stored form, counts by category and prefilled answers. Browser storage
 * and the network are replaced by stubs, so nothing leaves the process.
 */
import { expect, test, vi } from 'vitest'
import { checkInReplyStatus } from './checkInReply'
import { prefillAnswerFromEntry } from './preview'
import { countForms, type FormCategory, normalizeForm, type StoredForm } from './records'
import { fetchCheckInQueue } from './shell/api'

vi.stubGlobal('localStorage', { getItem: () => null })

const seen = { reviewed_at: '2026-01-01T10:00:00Z' }
const unseen = { reviewed_at: null }

// The rows follow the order of precedence: the reply's own status, then a recorded answer, then
// the review, and a draft last. So a draft flag on a reviewed check-in reads as reviewed.
test.each([
  [{ ...seen, reply: { status: 'draft' } }, 'draft'],
  [{ ...seen, reply: {}, reply_status: 'answered' }, 'answered'],
  [{ ...seen, reply_status: 'draft' }, 'reviewed'],
  [{ ...unseen, reply_status: 'draft' }, 'draft'],
  [unseen, 'waiting'],
] as const)('a check-in with %j reads %s', (submission, state) => {
  expect(checkInReplyStatus(submission)).toBe(state)
})

test('every check-in is in exactly one queue, other forms in none', async () => {
  const data = [
    { id: 'waiting', form: { category: 'check_in' } },
    { id: 'reviewed', form: { category: 'check_in' }, ...seen },
    { id: 'intake', form: { category: 'intake' } },
    { id: 'orphan', form: null },
  ]
  // The stub returns all four entries whatever is asked, so the split has to come from the
  // fetching code itself.
  vi.stubGlobal('fetch', async () => Response.json({ data }))
  const ids = async (done: boolean) => (await fetchCheckInQueue('org', done)).map((one) => one.id)
  expect(await ids(false)).toEqual(['waiting'])
  expect(await ids(true)).toEqual(['reviewed'])
})

test('a form always reaches the page with its questions and settings', () => {
  const bare = { id: '1', fields_json: null } as StoredForm
  expect(normalizeForm(bare)).toEqual({ id: '1', fields_json: [], settings_json: {} })
})

test('a form of an unknown category counts only among all', () => {
  // The cast lets in a category outside the known ones; it raises the total to 3 but gets no count
  // of its own.
  const forms = ['check_in', 'check_in', 'survey'].map((category) => ({ category: category as FormCategory }))
  expect(countForms(forms)).toEqual({ all: 3, check_in: 2, intake: 0, lead: 0, feedback: 0, other: 0 })
})

test('a recorded value fills in a question in the unit that it asks for', () => {
  const weighed = { value: 80, text_value: null, unit: 'kg' }
  // 80 kg is about 176.37 lb, rounded to one decimal. Without a conversion the value stays
  // unrounded, as 80.25 shows.
  expect(prefillAnswerFromEntry({ type: 'number', unit: 'lb' }, weighed)).toBe(176.4)
  expect(prefillAnswerFromEntry({ type: 'number', unit: 'kg' }, { ...weighed, value: 80.25 })).toBe(80.25)
})
