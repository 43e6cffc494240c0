// @vitest-environment jsdom
import { renderHook } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { takeFailure } from '@/lib/core/failures'
import { section, single } from '@/lib/workout/fixtures'
import { useSaveSectionTemplate } from './useSaveSectionTemplate'

// The hook gets its organisation id from this stub. Without a current organisation it would return
// before sending a request.
vi.mock('@/hooks/core/useOrg', () => ({ useOrg: () => ({ currentOrg: { id: 'org' } }) }))
afterEach(() => vi.unstubAllGlobals())

/** Where the first template's answer is lost, and then its tags are refused as often as said. */
function server(refusals: number) {
  // What the server holds lives in these maps for one test, so a test can compare it with what the
  // caller was told.
  const stored = new Map<string, object>()
  const tags = new Map<string, string[]>()
  const troubles = ['answer lost', ...Array.from({ length: refusals }, () => 'tags refused')]
  vi.stubGlobal('fetch', async (address: string, { method, body }: RequestInit) => {
    const sent = JSON.parse(String(body))
    const id = sent.id ?? address.split('/')[3]
    if (address.endsWith('/tags')) {
      // Each tags request uses up one trouble. When the list is empty, shift gives undefined and
      // the tags are stored.
      if (troubles.shift()) return Response.json({ success: false, message: '' }, { status: 500 })
      tags.set(id, sent.tag_ids)
    } else if (method === 'POST' && stored.has(id)) {
      // A second POST under a stored id is refused, while one under a fresh id would add a second
      // entry, which the tests would notice.
      return Response.json({ success: false, errors: { id: ['Taken'] } }, { status: 422 })
    } else {
      stored.set(id, { ...stored.get(id), ...sent })
      // The template is stored before the throw, so it exists although the caller sees a failed
      // connection. Checking the first entry keeps a template request from using up a refusal
      // meant for the tags.
      if (troubles[0] === 'answer lost' && troubles.shift()) throw new TypeError('Failed to fetch')
    }
    return Response.json({ success: true, data: stored.get(id) })
  })
  return { stored, tags }
}

test('a template whose answer was lost, and whose tags then failed, is there once and gets its tags', async () => {
  const { stored, tags } = server(1)
  const { result } = renderHook(() => useSaveSectionTemplate(true))
  const save = () => result.current(section('s', [single('a')]), 'Warm-up', 'Easy', ['t'])
  const said = (error: unknown) => takeFailure(error, { failed: '' }).description

  // If the save resolved, said would not run and toMatch would fail on undefined, so this checks
  // the rejection as well as its text.
  expect(await save().catch(said)).toMatch(/^Failed to save template. No answer came/)
  expect(await save().catch(said)).toMatch(/its tags are not/)
  await save()
  expect([...stored.values()]).toEqual([expect.objectContaining({ name: 'Warm-up', instructions_text: 'Easy' })])
  expect([...tags.values()]).toEqual([['t']])
})

test.each([
  ['corrected in the open dialog', 'Warm-up, short', false, ['Warm-up, short']],
  ['left as it is when the dialog is opened anew for another one', 'Mobility', true, ['Warm-up', 'Mobility']],
  ['there once when the dialog is opened anew for the same one', 'Warm-up', true, ['Warm-up']],
])('a template whose answer was lost is %s', async (_, name, isOpenedAnew, names) => {
  const { stored } = server(0)
  const { result, rerender } = renderHook(useSaveSectionTemplate, { initialProps: true })
  const save = (name: string) => result.current(section('s', [single('a')]), name, '', [])
  await save('Warm-up').catch(() => {})
  // The hook's effect depends on isOpen, so the dialog has to close first. Rendering with true
  // again would not run it.
  if (isOpenedAnew) for (const isOpen of [false, true]) rerender(isOpen)
  await save(name)
  expect([...stored.values()]).toEqual(names.map((name) => expect.objectContaining({ name })))
})
