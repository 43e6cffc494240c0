/*
 * Runs the section template requests against a stubbed `fetch` and checks the bodies they send and
 * how they read a reply without details.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { bulkDeleteSectionTemplates, bulkTagSectionTemplates, duplicateSectionTemplate } from './api'

afterEach(() => vi.unstubAllGlobals())

it('says both sides of a tag change, copies without a body, and survives a bare reply', async () => {
  const bodies: unknown[] = []
  vi.stubGlobal('localStorage', { getItem: () => null })
  vi.stubGlobal('fetch', async (_url: string, { body }: RequestInit) => {
    // A request without a body is recorded as undefined, so the copy can be told from one that
    // sends an empty object.
    bodies.push(body && JSON.parse(String(body)))
    return Response.json({ success: true, data: null })
  })
  await bulkTagSectionTemplates(['a'], { addTagIds: ['t'] })
  await bulkTagSectionTemplates(['a'], { removeTagIds: ['t'] })
  await duplicateSectionTemplate('a')
  expect(await bulkDeleteSectionTemplates(['a'])).toEqual({ deleted: 0, ids: [] })
  expect(bodies.slice(0, 3)).toEqual([
    { ids: ['a'], add_tag_ids: ['t'], remove_tag_ids: [] },
    { ids: ['a'], add_tag_ids: [], remove_tag_ids: ['t'] },
    undefined,
  ])
})
