import { expect, test } from 'vitest'
import { type Person, practice } from '../../testing'

const names = (answer: { data: { name: string }[] }) => answer.data.map((tag) => tag.name)

test('client tags are private to their coach, other tags shared; names are unique where they are seen', async () => {
  const { owner, restricted, stranger, orgId } = practice()
  const tag = { org_id: orgId, name: 'VIP', category: 'client' }
  const own = (await owner.post('/tags', tag)).data
  expect((await restricted.post('/tags', tag)).status).toBe(200)
  const again = await owner.post('/tags', { ...tag, name: 'vip ' })
  expect([again.status, again.body.message]).toEqual([422, expect.stringContaining('duplicate')])
  expect((await owner.post('/tags', { ...tag, category: 'workout' })).status).toBe(200)

  expect(names(await restricted.get(`/tags?org_id=${orgId}&category=workout`))).toEqual(['VIP'])
  expect((await restricted.patch(`/tags/${own.id}`, { name: 'Mine now' })).status).toBe(404)
  expect((await restricted.delete(`/tags/${own.id}`)).status).toBe(404)
  expect((await stranger.patch(`/tags/${own.id}`, { name: 'x' })).status).toBe(404)
  expect((await owner.patch(`/tags/${own.id}`, { color: 'url(evil)' })).status).toBe(422)
  expect((await owner.patch(`/tags/${own.id}`, { name: 'Vip', color: '#10b981' })).data.color).toBe('#10b981')
})

test('a shared tag that becomes a client tag is its mover’s own', async () => {
  const { owner, restricted, orgId } = practice()
  const { id } = (await owner.post('/tags', { org_id: orgId, name: 'Knee', category: 'workout' })).data
  expect((await restricted.patch(`/tags/${id}`, { category: 'client' })).status).toBe(200)
  const seenBy = async (person: Person) => names(await person.get(`/tags?org_id=${orgId}`))
  expect([await seenBy(restricted), await seenBy(owner)]).toEqual([['Knee'], []])
})

test('tags are put on many clients at once, all or none', async () => {
  const { owner, restricted, anna, boris, orgId } = practice()
  const add = async (name: string) => (await owner.post('/tags', { org_id: orgId, name, category: 'client' })).data.id
  const [vip, slow] = [await add('VIP'), await add('Slow')]
  const change = (client_ids: string[], add_tag_ids: string[], remove_tag_ids: string[] = []) => ({
    org_id: orgId,
    client_ids,
    add_tag_ids,
    remove_tag_ids,
  })
  const both = [anna.id, boris.id]
  await owner.post('/clients/bulk-tags', change(both, [vip]))
  expect((await owner.post('/clients/bulk-tags', change(both, [vip, slow]))).status).toBe(200)
  await owner.post('/clients/bulk-tags', change([boris.id], [], [slow]))
  expect(names(await owner.get(`/clients/${anna.id}/tags`))).toEqual(['Slow', 'VIP'])
  expect(names(await owner.get(`/clients/${boris.id}/tags`))).toEqual(['VIP'])
  expect((await owner.get(`/clients?org_id=${orgId}`)).data[0].tags).toHaveLength(2)
  expect(names(await restricted.get(`/clients/${anna.id}/tags`))).toEqual([])

  const theirs = (await restricted.post('/tags', { org_id: orgId, name: 'Mine', category: 'client' })).data.id
  expect((await restricted.post('/clients/bulk-tags', change(both, [theirs]))).status).toBe(404)
  expect(names(await restricted.get(`/clients/${anna.id}/tags`))).toEqual([])

  await owner.delete(`/tags/${vip}`)
  expect(names(await owner.get(`/clients/${boris.id}/tags`))).toEqual([])
})

test('a client named many times in one request gets their tags once', async () => {
  const { owner, anna, orgId, store } = practice()
  const tag = (await owner.post('/tags', { org_id: orgId, name: 'VIP', category: 'client' })).data.id
  const changes = async (client_ids: string[]) => {
    const before = store.changeCount
    await owner.post('/clients/bulk-tags', { org_id: orgId, client_ids, add_tag_ids: [tag], remove_tag_ids: [tag] })
    return store.changeCount - before
  }
  expect(await changes([anna.id, anna.id, anna.id])).toBe(await changes([anna.id]))
})

test('tags that a colleague deletes or adds while a record is edited neither hold up its other tags nor go with them', async () => {
  const { owner, orgId } = practice()
  const tag = async (category: string) =>
    (await owner.post('/tags', { org_id: orgId, name: `${category} ${crypto.randomUUID()}`, category })).data.id
  const cases = [
    ['/exercises', 'exercise', {}],
    ['/programs', 'program', {}],
    ['/workout-sessions', 'workout', {}],
    ['/section-templates', 'section', {}],
    ['/food-library', 'food', { nutrients_per_gram_json: { calories: 1 } }],
  ] as const
  for (const [path, category, more] of cases) {
    const { id } = (await owner.post(path, { org_id: orgId, name: 'Mine', ...more })).data
    const [gone, added] = [await tag(category), await tag(category)]
    const put = (tag_ids: string[]) => owner.put(`${path}/${id}/tags`, { tag_ids })
    expect([path, (await put([gone])).status]).toEqual([path, 200])
    await owner.delete(`/tags/${gone}`)
    const kept = JSON.stringify((await put([gone, added])).data)
    expect([path, kept.includes(gone), kept.includes(added)]).toEqual([path, false, true])

    const theirs = await tag(category)
    await put([added, theirs])
    const mine = { tag_ids: [], seen_tag_ids: [added] }
    const left = JSON.stringify((await owner.put(`${path}/${id}/tags`, mine)).data)
    expect([path, left.includes(added), left.includes(theirs)]).toEqual([path, false, true])
  }
})
