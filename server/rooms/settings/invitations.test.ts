import { expect, it } from 'vitest'
import { memberships } from '../../accounts'
import { practice } from '../../testing'

it('lets the holder of the link join the team once, and nobody through an address alone', async () => {
  const { owner, assistant, stranger, nobody, store, orgId } = practice()
  const wanted = { org_id: orgId, email: 'nina@test.example', role: 'assistant' }
  expect((await assistant.post('/team/memberships', wanted)).status).toBe(403)
  expect((await stranger.post('/team/memberships', wanted)).status).toBe(403)
  expect((await owner.post('/team/memberships', { ...wanted, role: 'owner' })).status).toBe(422)

  const { data } = await owner.post('/team/memberships', wanted)
  expect(data.email_status).toBe('not_configured')
  const invite = new URL(data.url).searchParams.get('invite')
  const account = { name: 'Nina', password: 'long enough' }
  const rolesOf = (email: string) =>
    store.list(memberships, { user_id: email }).map(({ org_id, role }) => [org_id, role])

  const { data: plain } = await nobody.post('/register', { ...account, email: 'nina@test.example' })
  expect(rolesOf(plain.user.id)).toEqual([[expect.not.stringMatching(orgId), 'owner']])
  const { data: joined } = await nobody.post('/register', { ...account, email: 'nina2@test.example', invite })
  expect(rolesOf(joined.user.id)).toEqual([[orgId, 'assistant']])
  const again = await nobody.post('/register', { ...account, email: 'nina3@test.example', invite })
  expect([again.status, again.body.message]).toEqual([422, expect.stringContaining('no longer valid')])
})

it('gives nobody more than the one who invites may do and see', async () => {
  const { server, store, orgId, anna, boris, nobody } = practice()
  const admin = server.member('Ada', orgId, 'admin', {
    permissions: { restrict_to_assigned_clients: true, can_view_check_ins: false },
    assigned_client_ids: [anna.id],
  })
  const linkFor = async (email: string) => {
    const { data } = await admin.post('/team/memberships', { org_id: orgId, email, role: 'coach' })
    return { email, name: 'Ada', password: 'long enough', invite: new URL(data.url).searchParams.get('invite') }
  }
  const [second, third] = [await linkFor('second@test.example'), await linkFor('third@test.example')]

  const { user } = (await nobody.post('/register', second)).data
  const joined = server.person(user)
  expect((await joined.get(`/clients?org_id=${orgId}`)).data.map(({ id }: { id: string }) => id)).toEqual([anna.id])
  expect((await joined.get(`/clients/${boris.id}`)).status).toBe(404)
  expect((await joined.get(`/team/permissions?user_id=${user.id}`)).data).toMatchObject({
    can_view_check_ins: false,
    can_edit_training: null,
    restrict_to_assigned_clients: true,
  })

  store.removeWhere(memberships, { org_id: orgId, user_id: admin.user!.id })
  expect((await nobody.post('/register', third)).body.message).toContain('no longer valid')
})
