import { expect, test } from 'vitest'
import { practice } from '../../testing'
import { groupMembers, groupPosts } from './records'

async function community() {
  const people = practice()
  const { owner, orgId, anna, boris } = people
  const group = (await owner.post('/groups', { org_id: orgId, name: 'Crew' })).data
  const members = (
    await owner.post('/group-members', {
      members: [anna, boris].map((client) => ({ group_id: group.id, org_id: orgId, client_id: client.id })),
    })
  ).data
  const post = async (body: string, more = {}) =>
    (
      await owner.post('/group-posts', {
        group_id: group.id,
        org_id: orgId,
        author_member_id: members[0].id,
        body,
        ...more,
      })
    ).data
  return { ...people, group, members, post }
}

test('a group starts with its coach and counts its members; adding someone twice changes nothing', async () => {
  const { owner, stranger, restricted, group, anna, orgId } = await community()
  const again = await owner.post('/group-members', { group_id: group.id, org_id: orgId, client_id: anna.id })
  expect(again.data).toMatchObject([{ client_id: anna.id }])
  expect((await owner.get(`/groups?org_id=${orgId}`)).data).toMatchObject([
    { name: 'Crew', group_members: [{ count: 3 }] },
  ])
  expect((await owner.get(`/group-members?client_id=${anna.id}`)).data).toMatchObject([{ group: { name: 'Crew' } }])

  const seen = (await restricted.get(`/groups/${group.id}/members`)).data
  expect(seen.map((member: { client: object }) => member.client)).toEqual([null, { full_name: 'Anna Berg' }])

  expect((await owner.patch(`/groups/${group.id}`, { cover_image_url: 'javascript:alert(1)' })).status).toBe(422)
  const cover_image_url = 'linear-gradient(135deg, hsl(221 83% 53%) 0%, hsl(262 83% 58%) 100%)'
  expect((await owner.patch(`/groups/${group.id}`, { cover_image_url })).data).toMatchObject({
    name: 'Crew',
    cover_image_url,
  })
  for (const path of [`/groups/${group.id}`, `/group-members/${seen[0].id}`]) {
    expect((await stranger.patch(path, { name: 'x' })).status).toBe(404)
    expect((await stranger.delete(path)).status).toBe(404)
  }
})

test('who posts is the signed-in coach; pinned posts come first; a reaction is taken back by giving it again', async () => {
  const { owner, group, post, store, members } = await community()
  const [first, second] = [await post('One'), await post('Two')]
  expect(first).toMatchObject({ author: { role: 'coach', client: null } })
  expect(first.author_member_id).not.toBe(members[0].id)
  await owner.patch(`/group-posts/${first.id}`, { is_pinned: true })
  await owner.post('/group-comments', { post_id: second.id, body: 'Nice' })
  const feed = (await owner.get(`/groups/${group.id}/posts`)).data
  expect(feed.map((one: { body: string }) => one.body)).toEqual(['One', 'Two'])

  const reaction = { target_type: 'post', target_id: second.id, emoji: '🔥' }
  const reactions = async () => (await owner.get(`/groups/${group.id}/reactions`)).data.length
  await owner.post('/group-reactions/toggle', reaction)
  await owner.post('/group-reactions/toggle', { ...reaction, emoji: '👏' })
  expect(await reactions()).toBe(2)
  await owner.post('/group-reactions/toggle', reaction)
  expect(await reactions()).toBe(1)

  expect((await owner.post('/group-posts', { group_id: group.id, body: ' ' })).status).toBe(422)
  await owner.delete(`/group-posts/${second.id}`)
  expect([await reactions(), (await owner.get(`/groups/${group.id}/comments`)).data]).toEqual([0, []])
  expect(store.count(groupPosts)).toBe(1)
})

test("a restricted coach reads no posts of others' clients; a deleted client leaves none behind", async () => {
  const { owner, restricted, group, boris, members, store, orgId } = await community()
  const byBoris = { group_id: group.id, org_id: orgId, author_member_id: members[1].id, author_client_id: boris.id }
  store.insert(groupPosts, { ...byBoris, body: 'Hi', is_pinned: false })
  expect((await owner.get(`/groups/${group.id}/posts`)).data).toMatchObject([
    { author: { role: 'member', client: { full_name: 'Boris Dahl' } } },
  ])
  expect((await restricted.get(`/groups/${group.id}/posts`)).data).toEqual([])

  expect((await owner.get(`/groups/unread?org_id=${orgId}`)).data.group_ids).toEqual([group.id])
  const coach = store.first(groupMembers, { group_id: group.id, role: 'coach' })!
  await owner.patch(`/group-members/${coach.id}`, { last_seen_at: new Date(Date.now() + 1000).toISOString() })
  expect((await owner.get(`/groups/unread?org_id=${orgId}`)).data.group_ids).toEqual([])

  await owner.delete(`/clients/${boris.id}`)
  expect(store.count(groupPosts)).toBe(0)
  await owner.delete(`/groups/${group.id}`)
  expect(store.count(groupMembers)).toBe(0)
})

test('points are given to members of the group, in one step', async () => {
  const { owner, stranger, restricted, group, members } = await community()
  const entry = (member_id: string) => ({ group_id: group.id, member_id, points: 5, reason: 'Effort' })
  const both = members.map((member: { id: string }) => entry(member.id))
  expect((await owner.post('/group-points', { points: both })).data).toHaveLength(2)
  expect((await owner.post('/group-points', { points: [both[0], entry('nobody')] })).status).toBe(404)
  expect((await owner.get(`/groups/${group.id}/points`)).data).toMatchObject([{ is_auto: false }, { points: 5 }])
  expect((await restricted.get(`/groups/${group.id}/points`)).data).toHaveLength(1)
  expect((await stranger.post('/group-points', both[0])).status).toBe(404)
})
