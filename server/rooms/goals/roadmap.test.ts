/*
 * Checks the roadmap of a client through requests: the figures of its weeks, its notes and its
 * choice of columns. Both tests write for one client and look at another too, so that a mix-up
 * between them would show.
 */
import { expect, test } from 'vitest'
import { practice } from '../../testing'
import { formSubmissions } from '../forms/records'

/** Sent on a Monday after midnight in Athens, which is Sunday in Greenwich. */
const submission = { form_category: 'check_in', submitted_at: '2026-03-08T22:30:00Z', responses_json: {} }

test("a week shows its own client's photos, check-ins and next milestone, and follows new ones", async () => {
  const { owner, store, anna, boris, orgId } = practice()
  // Asked for again after the writes, so an answer that was kept from the first time would fail
  // the second expectation.
  const weeks = async () => {
    const { data } = await owner.get(`/clients/${anna.id}/week-stats?from=2026-03-02&to=2026-03-15`)
    return data.map((week: Record<string, unknown>) => [
      week.has_photos,
      week.has_checkin,
      week.milestone_name,
      week.weeks_to_milestone,
    ])
  }
  const photo = { media_type: 'photo', storage_path: 'https://photos.example/front.jpg', recorded_date: '2026-03-03' }
  // The other client's photo and milestone lie in the same two weeks; they must leave these rows
  // empty.
  await owner.post('/client-media-entries', { client_id: boris.id, ...photo })
  await owner.post(`/clients/${boris.id}/milestones`, { name: 'Race', date: '2026-03-12' })
  expect(await weeks()).toEqual([
    [false, false, null, null],
    [false, false, null, null],
  ])

  await owner.post('/client-media-entries', { client_id: anna.id, ...photo })
  await owner.post(`/clients/${anna.id}/milestones`, { name: 'Holiday', date: '2026-03-22' })
  // Added after the holiday but dated before it: the date decides which milestone is next, not the
  // order of entry.
  await owner.post(`/clients/${anna.id}/milestones`, { name: 'Photo shoot', date: '2026-03-08' })
  store.insert(formSubmissions, { ...submission, org_id: orgId, client_id: anna.id } as never)
  // The photo of 3 March and the shoot of 8 March lie in the week of 2 to 8 March, hence 0 weeks
  // to go. The check-in counts on 9 March, her Monday. The holiday on 22 March is in the week
  // after that of 9 to 15 March, hence 1.
  expect(await weeks()).toEqual([
    [true, false, 'Photo shoot', 0],
    [false, true, 'Holiday', 1],
  ])
})

test('a week has one note of each kind and a client one choice of columns; later ones replace them', async () => {
  const { owner, stranger, assistant, restricted, anna, boris } = practice()
  const note = { client_id: anna.id, week_start_date: '2026-03-02', column_key: 'notes' }
  // Same client, week and column twice: the second request has to update the first note.
  for (const value of ['Travelling', 'Home again']) await owner.put('/roadmap-week-notes', { ...note, value })
  await owner.put('/roadmap-week-notes', { ...note, week_start_date: '2026-03-09', value: 'Ill' })
  const notes = async () => (await owner.get(`/clients/${anna.id}/roadmap-week-notes`)).data
  expect((await notes()).map((one: { value: string }) => one.value)).toEqual(['Home again', 'Ill'])

  for (const columns_json of [['steps'], ['steps', 'sets']]) {
    await owner.put('/roadmap-column-config', { client_id: anna.id, columns_json })
  }
  const columns = async (client: typeof anna) =>
    (await owner.get(`/clients/${client.id}/roadmap-column-config`)).data?.columns_json ?? null
  // A client without a stored choice gets null, not an empty list.
  expect([await columns(anna), await columns(boris)]).toEqual([['steps', 'sets'], null])

  expect((await stranger.put('/roadmap-week-notes', { ...note, value: 'Hello' })).status).toBe(404)
  // The restricted coach belongs to the practice but may not see this client, and gets the same
  // 404 as a stranger.
  expect((await restricted.put('/roadmap-week-notes', { ...note, client_id: boris.id, value: 'Hello' })).status).toBe(
    404,
  )
  expect((await assistant.put('/roadmap-column-config', { client_id: boris.id, columns_json: [] })).status).toBe(200)
  expect(await notes()).toHaveLength(2)
})
