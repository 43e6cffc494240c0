/*
 * Covers the team routes from both ends: the owner changes memberships, rights and client
 * assignments, and the members' own requests show what that did. Effects are mostly read through
 * other rooms, such as clients, assistant threads, group chats, tasks and tags, because a change
 * has to hold on the very next request. Each test has its own practice, but the steps inside a
 * test build on each other, so their order matters.
 */
import { expect, test } from 'vitest'
import { memberships } from '../../accounts'
import { type Person, practice } from '../../testing'

test('only the owner changes the team, never the owner, and every change holds at once', async () => {
  const { owner, assistant, restricted, stranger, clientRole, store, orgId, anna, boris } = practice()
  const address = `/team/memberships?org_id=${orgId}`
  const team = (await assistant.get(address)).data
  expect(team.map(({ role, profile }: any) => [profile.name, role])).toEqual([
    ['Olga', 'owner'],
    ['Rita', 'coach'],
    ['Arno', 'assistant'],
  ])
  for (const person of [stranger, clientRole]) expect((await person.get(address)).status).toBe(403)

  // Rests on the order asserted above: the owner first, Rita second, Arno as team[2].
  const [boss, rita] = team
  const asked = { org_id: orgId, user_id: rita.user_id }
  const rights = { ...asked, can_manage_clients: false, restrict_to_assigned_clients: false }
  // Not even an admin.
  store.update(memberships, team[2].id, { role: 'admin' })
  for (const [person, status] of [
    [assistant, 403],
    [restricted, 403],
    [stranger, 403],
  ] as const) {
    // This route names a membership by its id, and to a stranger that id doesn't exist. The two
    // routes below name the organisation in the body and answer 403 to all three.
    expect((await person.patch(`/team/memberships/${rita.id}`, { role: 'assistant' })).status).toBe(
      person === stranger ? 404 : status,
    )
    expect((await person.put('/team/permissions', rights)).status).toBe(status)
    expect(
      (await person.put('/team/client-assignments', { org_id: orgId, team_user_id: rita.user_id, client_ids: [] }))
        .status,
    ).toBe(status)
  }
  // The owner's membership is closed to the owner too: it can be neither demoted nor removed.
  expect((await owner.patch(`/team/memberships/${boss.id}`, { role: 'coach' })).status).toBe(403)
  expect((await owner.delete(`/team/memberships/${boss.id}`)).status).toBe(403)

  // What was given elsewhere stays, and nothing said means the role's own.
  store.update(memberships, rita.id, { permissions: { can_view_billing: true, restrict_to_assigned_clients: true } })
  expect((await owner.put('/team/permissions', rights)).data).toMatchObject({
    can_manage_clients: false,
    can_edit_training: null,
  })
  // This route gives the rights in force, not the stored ones: the null of can_edit_training has
  // become true for a coach. can_view_billing was not in the request and has kept its value.
  expect((await restricted.get(`/organizations/${orgId}/permissions`)).data.permissions).toMatchObject({
    can_manage_clients: false,
    can_edit_training: true,
    can_view_billing: true,
  })
  // Nothing here has assigned Boris to Rita; she may open him because the request above lifted her
  // restriction.
  expect((await restricted.get(`/clients/${boris.id}`)).status).toBe(200)
  await owner.put('/team/permissions', { ...rights, restrict_to_assigned_clients: true })
  const assign = (client_ids: string[]) =>
    owner.put('/team/client-assignments', { org_id: orgId, team_user_id: rita.user_id, client_ids })
  // One unknown id in the list is enough to refuse the request.
  expect((await assign([anna.id, 'foreign'])).status).toBe(404)
  await assign([boris.id])
  const clientsSeen = (await restricted.get('/clients')).data.map(({ id }: { id: string }) => id)
  expect(clientsSeen).toEqual([boris.id])

  await owner.delete(`/team/memberships/${rita.id}`)
  expect((await restricted.get('/clients')).status).toBe(403)
  // An empty list is still accepted for somebody who has left, while giving them a client is a
  // 404.
  expect((await assign([])).status).toBe(200)
  expect((await assign([anna.id])).status).toBe(404)
})

test('a right that is taken away closes its room', async () => {
  const { owner, server, store, orgId, anna } = practice()
  const coach = server.member('Nina', orgId, 'coach')
  const member = store.first(memberships, { org_id: orgId, user_id: coach.user!.id })!
  // Pairs each right with one request that it guards. What else the request would answer doesn't
  // matter, since the loop only tells 403 from anything else.
  const attempts = {
    can_edit_training: () => coach.post('/exercises', { org_id: orgId, name: 'Row' }),
    can_edit_nutrition: () => coach.post('/food-library', { org_id: orgId, name: 'Oats' }),
    can_edit_supplements: () => coach.post('/supplement-plans', { org_id: orgId, name: 'Basics' }),
    can_view_check_ins: () => coach.get(`/forms?org_id=${orgId}`),
    can_respond_check_ins: () => coach.post('/forms', { org_id: orgId, name: 'Weekly' }),
    can_manage_clients: () => coach.patch(`/clients/${anna.id}`, { phone: '1' }),
  }
  for (const [right, attempt] of Object.entries(attempts)) {
    const set = (value: boolean | null) =>
      owner.put('/team/permissions', {
        org_id: orgId,
        user_id: member.user_id,
        [right]: value,
        restrict_to_assigned_clients: false,
      })
    await set(false)
    // The right is part of the compared pair so that a failure names it.
    expect([right, (await attempt()).status]).toEqual([right, 403])
    // Taking the override away is enough to open the room again, as null falls back to what the
    // role allows.
    await set(null)
    expect([right, (await attempt()).status]).not.toEqual([right, 403])
  }
})

test('only what was ticked or unticked changes, and the audit log says whose it was', async () => {
  const { owner, restricted, server, orgId, anna, boris } = practice()
  const carla = (await owner.post('/clients', { org_id: orgId, full_name: 'Carla Hahn' })).data
  const who = { org_id: orgId, team_user_id: restricted.user!.id }
  const added = (await restricted.post('/clients', { org_id: orgId, full_name: 'Dora Lind' })).data
  // The owner's dialog opened before that client was there.
  await owner.put('/team/client-assignments', { ...who, client_ids: [boris.id, carla.id], seen_client_ids: [anna.id] })
  // Anna was seen and is not in the list, so she goes; Boris and Carla are new in it, so they
  // come. Dora is in neither list and stays with Rita, who added her.
  const seen = (await restricted.get('/clients')).data.map(({ full_name }: { full_name: string }) => full_name)
  expect(seen.sort()).toEqual(['Boris Dahl', 'Carla Hahn', 'Dora Lind'])
  await owner.put('/team/client-assignments', { ...who, client_ids: [], seen_client_ids: [boris.id, carla.id] })
  expect((await restricted.get('/clients')).data).toMatchObject([{ id: added.id }])

  const rights = { org_id: orgId, user_id: restricted.user!.id }
  for (const can_edit_training of [false, null]) await owner.put('/team/permissions', { ...rights, can_edit_training })
  // Leaving restrict_to_assigned_clients out of both requests keeps it in force: without it Rita
  // would also see Anna, Boris and Carla.
  expect((await restricted.get('/clients')).data).toHaveLength(1)
  const events = (await server.operator().get('/admin/audit?q=team')).data
  const about = { entity_id: restricted.user!.id, org_id: orgId, meta: { member: 'Rita' } }
  // Those of one millisecond are in no order.
  const changes = [
    {
      ...about,
      action: 'team.permissions.update',
      before: { can_edit_training: false },
      after: { can_edit_training: null },
    },
    { ...about, action: 'team.permissions.update', after: { can_edit_training: false } },
    { ...about, action: 'team.client-assignments.update', after: { added: [], removed: [boris.id, carla.id] } },
    { ...about, action: 'team.client-assignments.update', after: { added: [boris.id, carla.id], removed: [anna.id] } },
  ]
  // Two saves of assignments and two of rights make four entries. The length rules out further
  // ones, and toContainEqual finds each wherever it stands.
  expect(events).toHaveLength(changes.length)
  for (const change of changes) expect(events).toContainEqual(expect.objectContaining(change))
})

test('a client who is handed over takes along what the assistant told their coach of them', async () => {
  const { owner, restricted, orgId, anna, boris } = practice()
  const assign = (client_ids: string[]) =>
    owner.put('/team/client-assignments', { org_id: orgId, team_user_id: restricted.user!.id, client_ids })
  await assign([anna.id, boris.id])
  const threads = async () => (await restricted.get('/ai/assistant/threads')).data
  // Sends the questions in order and returns a function that reads the thread afresh, so the same
  // thread can be compared before and after a handover.
  const talk = async (...questions: string[]) => {
    const { id } = (await restricted.post('/ai/assistant/threads')).data
    for (const message of questions) await restricted.post(`/ai/assistant/threads/${id}/send`, { message })
    return async () => (await restricted.get(`/ai/assistant/threads/${id}`)).data
  }
  const ofAnna = await talk('How is Anna?', 'What about injuries?', 'Brief of Boris')
  const ofAll = await talk('Who sent no check-in for a month?', 'What can you do?')
  const before = [await threads(), await ofAnna(), await ofAll()]
  // Three questions and a reply to each.
  expect(before[1].messages).toHaveLength(6)

  await assign([boris.id])
  // The question about injuries doesn't name Anna but follows one about her, so it goes as well.
  // Of six messages the two on Boris are left, and the title is withheld too.
  expect(await ofAnna()).toMatchObject({ title: null, messages: [{ content: 'Brief of Boris' }, {}] })
  expect(await ofAll()).toEqual(before[2])
  expect((await threads()).map(({ title }: { title: string }) => title)).toEqual([before[2].title, null])

  await assign([anna.id, boris.id])
  // Giving Anna back restores titles and messages in full, so the handover must hold them back and
  // not delete them.
  expect([await threads(), await ofAnna(), await ofAll()]).toEqual(before)
})

test('who hands over one member of a group chat is told to whom it is closed by that', async () => {
  const { owner, restricted, assistant, server, orgId, anna, boris } = practice()
  const colleague = server.member('Nina', orgId, 'coach', { permissions: { restrict_to_assigned_clients: true } })
  const assign = ({ user }: Person, ...clients: { id: string }[]) =>
    owner.put('/team/client-assignments', {
      org_id: orgId,
      team_user_id: user!.id,
      client_ids: clients.map(({ id }) => id),
    })
  const closedTo = async ({ user }: Person) =>
    (await owner.get(`/team/closed-chats?org_id=${orgId}&team_user_id=${user!.id}`)).data
  const { id } = (await owner.post('/conversations', { type: 'group', org_id: orgId, name: 'Runners' })).data
  const members = [anna, boris].map((client) => ({ conversation_id: id, client_id: client.id }))
  await owner.post('/conversation-members', { members })

  await assign(restricted, anna, boris)
  // Rita has both members and Nina has neither; in both cases there is nothing to tell. The chat
  // is reported to those who have some of its members but not all.
  expect([await closedTo(restricted), await closedTo(colleague), await closedTo(assistant)]).toEqual([[], [], []])
  // No seen_client_ids is sent, so the list stands for the whole assignment and Boris drops out.
  // After the next line each coach has one of the two members.
  await assign(restricted, anna)
  await assign(colleague, boris)
  expect([await closedTo(restricted), await closedTo(colleague)]).toEqual([
    [{ name: 'Runners' }],
    [{ name: 'Runners' }],
  ])
  // The report matches what happens: Rita can no longer read the chat, although Anna is still
  // hers.
  expect((await restricted.get(`/conversations/${id}/messages`)).status).toBe(404)
  expect((await restricted.get(`/team/closed-chats?team_user_id=${colleague.user!.id}`)).status).toBe(403)
})

test('what a coach kept to themselves is the owner’s once they have left, and theirs again when they come back', async () => {
  const { owner, restricted, assistant, store, orgId, anna } = practice()
  const tagOf = async (person: Person, name: string) => {
    const { id } = (await person.post('/tags', { org_id: orgId, name, category: 'client' })).data
    await person.post('/clients/bulk-tags', { org_id: orgId, client_ids: [anna.id], add_tag_ids: [id] })
    return id
  }
  const titlesOf = async (person: Person) =>
    (await person.get(`/coach-tasks?org_id=${orgId}`)).data.map(({ title }: { title: string }) => title)
  const tagsOf = async (person: Person) =>
    (await person.get(`/clients/${anna.id}/tags`)).data.map(({ id }: { id: string }) => id).sort()
  // Both tags have the same name, which is why tagsOf compares ids.
  const [own, left] = [await tagOf(owner, 'VIP'), await tagOf(restricted, 'VIP')]
  const today = new Date().toISOString()
  const call = (await restricted.post('/coach-tasks', { org_id: orgId, title: 'Call Anna', due_at: today })).data
  await owner.post('/coach-tasks', { org_id: orgId, title: 'Taxes' })
  // Gives one pair of task titles and tag ids for each person, in the order asked.
  const seenBy = (...people: Person[]) =>
    Promise.all(people.map(async (one) => [await titlesOf(one), await tagsOf(one)]))
  const before = await seenBy(owner, restricted, assistant)
  expect(before).toEqual([
    [['Taxes'], [own]],
    [['Call Anna'], [left]],
    [[], []],
  ])

  // The row is kept before the deletion so that the same membership, id included, can be put back
  // at the end.
  const member = store.first(memberships, { org_id: orgId, user_id: restricted.user!.id })!
  await owner.delete(`/team/memberships/${member.id}`)
  expect((await titlesOf(owner)).sort()).toEqual(['Call Anna', 'Taxes'])
  // What Rita left goes to the owner alone; Arno still sees neither task nor tag.
  expect([await tagsOf(owner), await seenBy(assistant)]).toEqual([[own, left].sort(), [[[], []]]])
  const { tasks } = (await owner.get('/dashboard/your-day?tz=UTC')).data
  // Taxes has no due date, so only Call Anna counts. Its moment has passed by the time of this
  // request, and the sum holds whether it counts as due today or as overdue.
  expect(tasks.due_today + tasks.overdue).toBe(1)
  await owner.post('/coach-tasks/reorder', { task_ids: [call.id] })
  // The owner can work with what was left, not just see it, while its former holder gets a 404
  // below.
  expect((await owner.patch(`/coach-tasks/${call.id}`, { completed: true })).status).toBe(200)
  expect((await owner.patch(`/tags/${left}`, { name: 'VIP', color: '#10b981' })).status).toBe(200)
  expect((await restricted.patch(`/coach-tasks/${call.id}`, { title: 'Mine' })).status).toBe(404)

  store.insert(memberships, member)
  // Putting the membership back is enough to undo the handover: the owner is down to their own
  // task and tag, and Rita has hers again, although the owner completed the one and recoloured the
  // other.
  expect(await seenBy(owner, restricted, assistant)).toEqual(before)
})
