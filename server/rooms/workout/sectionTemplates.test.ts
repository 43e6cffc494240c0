/*
 * Checks section templates through their routes, and the revision rule that they share with
 * workouts. The first test follows one template through tagging, copying and deletion, and tries
 * the same routes as people with fewer rights. The second runs one chain of edits on both paths,
 * where each step relies on the revision that the step before it left behind.
 */
import { expect, test } from 'vitest'
import { practice } from '../../testing'

test('a section template is kept, tagged, copied and deleted by those who edit training', async () => {
  const { owner, assistant, stranger, orgId } = practice()
  const tag = async (name: string, category: string) =>
    (await owner.post('/tags', { org_id: orgId, name, category })).data.id
  const [warmUp, client] = [await tag('Warm-up', 'section'), await tag('VIP', 'client')]
  const groups_json = [{ id: 'g', type: 'single', orderIndex: 0, exercises: [] }]
  const timed_json = { isTimed: true, timedProtocol: 'amrap' }
  const sent = { org_id: orgId, name: ' Hips ', instructions_text: 'Slow', groups_json, timed_json }
  const made = (await owner.post('/section-templates', sent)).data
  expect(made).toMatchObject({ name: 'Hips', groups_json, timed_json, tag_ids: [] })

  await owner.put(`/section-templates/${made.id}/tags`, { tag_ids: [warmUp] })
  // The tag exists in the same organisation but was made for clients, and templates take section
  // tags.
  expect((await owner.put(`/section-templates/${made.id}/tags`, { tag_ids: [client] })).status).toBe(422)
  const copy = (await owner.post(`/section-templates/${made.id}/duplicate`)).data
  expect(copy).toMatchObject({ name: 'Hips (Copy)', groups_json, tag_ids: [warmUp] })
  expect((await owner.get(`/section-templates?org_id=${orgId}`)).data).toHaveLength(2)
  await owner.post('/section-templates/bulk-tags', { ids: [copy.id], remove_tag_ids: [warmUp] })
  expect((await owner.get(`/section-templates/${copy.id}/tags`)).data).toEqual([])

  expect((await assistant.patch(`/section-templates/${made.id}`, { name: 'X' })).status).toBe(403)
  expect((await stranger.get(`/section-templates/${made.id}`)).status).toBe(404)
  expect((await stranger.get(`/section-templates?org_id=${orgId}`)).status).toBe(403)
  // An unknown id does not fail the whole request; the reply names those that were really deleted.
  const bulk = { ids: [made.id, 'gone'] }
  expect((await stranger.post('/section-templates/bulk-delete', bulk)).body).toMatchObject({ deleted: 0 })
  expect((await owner.post('/section-templates/bulk-delete', bulk)).body).toMatchObject({ deleted: 1, ids: [made.id] })
})

// `besides` is a change that must not count as content: for a workout its schedule, for a template
// nothing beyond the name.
test.each([
  ['/workout-sessions', (notes: string) => ({ content_json: { notes } }), { content_json: { scheduling: {} } }],
  ['/section-templates', (notes: string) => ({ instructions_text: notes }), {}],
])('%s: an editor never writes over what it has not seen', async (path, content, besides) => {
  const { owner, orgId } = practice()
  const { id } = (await owner.post(path, { org_id: orgId, name: 'A', revision: 'one' })).data
  // The name repeats the revision, so the stored name shows which of these edits got through last.
  const edit = (revision: string, follows: string[]) =>
    owner.patch(`${path}/${id}`, { ...content(revision), name: revision, revision, follows })

  expect((await edit('two', ['one'])).data).toMatchObject({ name: 'two', revision: 'two' })
  // The stored revision is "two" by now, and `follows` names just "one".
  const late = await edit('other', ['one'])
  expect(late).toMatchObject({ status: 409, body: { code: 'changed_elsewhere' } })
  // The response to "three" got lost: its editor builds on it all the same.
  await edit('three', ['two'])
  expect((await edit('four', ['two', 'three'])).status).toBe(200)
  // Another name or schedule is no other content.
  await owner.patch(`${path}/${id}`, { name: 'Renamed', ...besides })
  expect((await edit('five', ['four'])).status).toBe(200)
  // Whoever says nothing of revisions writes, and those who do notice it.
  expect((await owner.patch(`${path}/${id}`, content('theirs'))).status).toBe(200)
  // The write before it named no revision and was given a random one, so "five" is no longer what
  // is stored.
  expect((await edit('six', ['five'])).status).toBe(409)
  const stored = (await owner.get(`${path}/${id}`)).data
  // The name is still "five" because "six" was refused and the write before it sent content alone.
  expect(stored).toMatchObject({ name: 'five', ...content('theirs') })
  expect(stored).not.toHaveProperty('follows')
})
