// @vitest-environment jsdom
import { renderHook } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { takeFailure } from '@/lib/core/failures'
import { section, single } from '@/lib/workout/fixtures'
import { useSaveSectionTemplate } from './useSaveSectionTemplate'

vi.mock('@/hooks/core/useOrg', () => ({ useOrg: () => ({ currentOrg: { id: 'org' } }) }))
afterEach(() => vi.unstubAllGlobals())

test('a template whose answer was lost, and whose tags then failed, is there once and gets its tags', async () => {
  const stored = new Map<string, object>()
  const tags = new Map<string, string[]>()
  const troubles = ['answer lost', 'tags refused']
  vi.stubGlobal('fetch', async (address: string, { method, body }: RequestInit) => {
    const sent = JSON.parse(String(body))
    const id = sent.id ?? address.split('/')[3]
    if (address.endsWith('/tags')) {
      if (troubles.shift()) return Response.json({ success: false, message: '' }, { status: 500 })
      tags.set(id, sent.tag_ids)
    } else if (method === 'POST' && stored.has(id)) {
      return Response.json({ success: false, errors: { id: ['Taken'] } }, { status: 422 })
    } else {
      stored.set(id, { ...stored.get(id), ...sent })
      if (troubles.length === 2 && troubles.shift()) throw new TypeError('Failed to fetch')
    }
    return Response.json({ success: true, data: stored.get(id) })
  })
  const { result } = renderHook(useSaveSectionTemplate)
  const save = () => result.current(section('s', [single('a')]), 'Warm-up', 'Easy', ['t'])
  const said = (error: unknown) => takeFailure(error, { failed: '' }).description

  expect(await save().catch(said)).toMatch(/^Failed to save template. No answer came/)
  expect(await save().catch(said)).toMatch(/its tags are not/)
  await save()
  expect([...stored.values()]).toEqual([expect.objectContaining({ name: 'Warm-up', instructions_text: 'Easy' })])
  expect([...tags.values()]).toEqual([['t']])
})
