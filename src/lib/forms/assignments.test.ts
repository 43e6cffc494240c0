/*
 * Checks which assignments, ready-made questions and poses come out of the form requests, and in
 * what order. The real request code and query cache run against a fake fetch, which each test
 * fills with its own answers before it calls anything. That fake stays in place until the next
 * call to serve replaces it, while the cache is emptied after each test.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { queryClient } from '@/lib/core/cache'
import { fetchAssignmentsOfForm, fetchCurrentCheckInAssignment } from './api'
import { smartFieldsQuery } from './library/cache'
import { type Pose, posesWithFavoritesFirst } from './library/poses'

vi.stubGlobal('localStorage', { getItem: () => null })
// The query client is shared by the tests, so data left in it could answer a later test without a
// request.
afterEach(() => queryClient.clear())

/** Responds by what the URL holds; "fail" is a failure. */
function serve(answers: Record<string, unknown>) {
  const asked: string[] = []
  // The first key found in the URL wins, so keys must not overlap by accident; a URL that matches
  // none succeeds without data.
  vi.stubGlobal('fetch', async (url: string) => {
    asked.push(url)
    const [, data] = Object.entries(answers).find(([part]) => url.includes(part)) ?? []
    return data === 'fail' ? Response.json({}, { status: 500 }) : Response.json({ success: true, data })
  })
  // The same array keeps filling as requests are made, so a test can empty it and count anew.
  return asked
}

const ids = (found: { id: string }[]) => found.map(({ id }) => id)

test('a template lists its own assignments first, then those of clients’ copies, each once', async () => {
  const copy = { id: 'copy', form: { source_form_id: 'form' } }
  const direct = [{ id: 'direct' }, copy]
  // The question mark matters: "form_id=form" alone is also part of "source_form_id=form" and
  // would catch both requests.
  serve({
    '?form_id=form': direct,
    source_form_id: [copy, { id: 'other', form: { source_form_id: 'x' } }, { ...copy, id: 'second' }],
  })
  expect(ids(await fetchAssignmentsOfForm('form', 'org'))).toEqual(['direct', 'copy', 'second'])
  serve({ '?form_id=form': direct, source_form_id: 'fail' })
  expect(ids(await fetchAssignmentsOfForm('form', 'org'))).toEqual(['direct', 'copy'])
  // Failed copies only shorten the list, but without the direct assignments the whole call fails.
  serve({ '?form_id=form': 'fail', source_form_id: [copy] })
  await expect(fetchAssignmentsOfForm('form', 'org')).rejects.toThrow()
})

test('the current check-in is the newest that recurs', async () => {
  // A missing date counts as the earliest, so "old" loses to "new" despite coming first.
  const recurring = [{ id: 'old' }, { id: 'new', created_at: '2026-03-02' }, { id: 'older', created_at: '2026-02-02' }]
  serve({ 'category=check_in': [...recurring, { id: 'once', created_at: '2026-04-01', one_off: true }] })
  expect(await fetchCurrentCheckInAssignment('client')).toMatchObject({ id: 'new' })
  serve({ 'category=check_in': [] })
  expect(await fetchCurrentCheckInAssignment('client')).toBeNull()
})

test('ready-made questions stand on the shelves of their kind of form', async () => {
  const shelves = [
    { id: 'sleep', default_name: 'Sleep', form_types: ['check_in'] },
    { id: 'goals', form_types: null },
  ]
  const questions = [
    { id: 'q1', category_id: 'sleep', field_type: 'scale', config_json: null },
    { id: 'q2', category_id: 'goals' },
  ]
  // The goals shelf names no kind of form, so it stays out together with q2.
  const asked = serve({ categories: shelves, definitions: questions })
  expect(await queryClient.fetchQuery(smartFieldsQuery('check_in'))).toMatchObject([
    { id: 'sleep', defaultName: 'Sleep', definitions: [{ id: 'q1', fieldType: 'scale', configJson: {} }] },
  ])
  // Leaves only the requests of the second query to be counted.
  asked.length = 0
  expect(await queryClient.fetchQuery(smartFieldsQuery('lead'))).toEqual([])
  expect(asked).toHaveLength(1)
})

test('favourite poses come first, whatever their place', () => {
  // Front and back share a place and keep their given order; "own" would come last by its 120.
  const poses = [
    { id: 'front', order_index: 1 },
    { id: 'own', order_index: 120 },
    { id: 'back', order_index: 1 },
  ] as Pose[]
  expect(ids(posesWithFavoritesFirst(poses, new Set(['own'])))).toEqual(['own', 'front', 'back'])
})
