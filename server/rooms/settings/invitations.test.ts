/*
 * Tests how people join a team by invitation: by registering with the link, or by accepting it
 * with an account they already have. Each test sets up its own practice(), acts through requests
 * of different people and looks into the store for the memberships that result. The steps within a
 * test build on each other, since links are used up, withdrawn or outlived along the way.
 */
import { expect, it } from 'vitest'
import { memberships } from '../../accounts'
import { auditEvents } from '../../auditLog'
import { practice } from '../../testing'

it('lets the holder of the link join the team once, and nobody through an address alone', async () => {
  const { owner, assistant, stranger, nobody, store, orgId } = practice()
  const wanted = { org_id: orgId, email: 'nina@test.example', role: 'assistant' }
  expect((await assistant.post('/team/memberships', wanted)).status).toBe(403)
  expect((await stranger.post('/team/memberships', wanted)).status).toBe(403)
  // Ownership can't be given by invitation: the form knows only coach and assistant, so this fails
  // as invalid input even for the owner.
  expect((await owner.post('/team/memberships', { ...wanted, role: 'owner' })).status).toBe(422)

  const { data } = await owner.post('/team/memberships', wanted)
  // No mail goes out in this test, so the link is taken from the answer.
  expect(data.email_status).toBe('not_configured')
  const invite = new URL(data.url).searchParams.get('invite')
  const account = { name: 'Nina', password: 'long enough' }
  const rolesOf = (email: string) =>
    store.list(memberships, { user_id: email }).map(({ org_id, role }) => [org_id, role])

  // Registering with the invited address but without the link gives Nina only an organisation of
  // her own.
  const { data: plain } = await nobody.post('/register', { ...account, email: 'nina@test.example' })
  expect(rolesOf(plain.user.id)).toEqual([[expect.not.stringMatching(orgId), 'owner']])
  // The address differs from the invited one on purpose: the link alone decides who joins.
  const { data: joined } = await nobody.post('/register', { ...account, email: 'nina2@test.example', invite })
  expect(rolesOf(joined.user.id)).toEqual([[orgId, 'assistant']])
  expect(store.list(auditEvents).at(-1)).toMatchObject({ action: 'team.join', actor_name: 'Nina', org_id: orgId })
  const again = await nobody.post('/register', { ...account, email: 'nina3@test.example', invite })
  expect([again.status, again.body.message]).toEqual([422, expect.stringContaining('no longer valid')])
})

it('gives nobody more than the one who invites may do and see', async () => {
  const { server, store, orgId, anna, boris, nobody } = practice()
  // Ada sees only Anna and no check-ins. Whoever she invites has to end up with the same limits,
  // although a coach would get more.
  const admin = server.member('Ada', orgId, 'admin', {
    permissions: { restrict_to_assigned_clients: true, can_view_check_ins: false },
    assigned_client_ids: [anna.id],
  })
  const linkFor = async (email: string) => {
    const { data } = await admin.post('/team/memberships', { org_id: orgId, email, role: 'coach' })
    return { email, name: 'Ada', password: 'long enough', invite: new URL(data.url).searchParams.get('invite') }
  }
  // Both links are made while Ada is still on the team; the third person's is kept until she has
  // left.
  const [second, third] = [await linkFor('second@test.example'), await linkFor('third@test.example')]

  const { user } = (await nobody.post('/register', second)).data
  const joined = server.person(user)
  expect((await joined.get(`/clients?org_id=${orgId}`)).data.map(({ id }: { id: string }) => id)).toEqual([anna.id])
  expect((await joined.get(`/clients/${boris.id}`)).status).toBe(404)
  // Only what Ada lacks is stored as false. The null for can_edit_training means that nothing was
  // set for this member.
  expect((await joined.get(`/team/permissions?user_id=${user.id}`)).data).toMatchObject({
    can_view_check_ins: false,
    can_edit_training: null,
    restrict_to_assigned_clients: true,
  })

  // The link has neither expired nor been used. It ends because its inviter no longer has a
  // membership.
  store.removeWhere(memberships, { org_id: orgId, user_id: admin.user!.id })
  expect((await nobody.post('/register', third)).body.message).toContain('no longer valid')
})

it('lets in who has an account already, with the invited rights, once and nobody else', async () => {
  const { server, store, orgId, owner, stranger, clientRole, nobody } = practice()
  const invite = async (email: string, role = 'assistant') => {
    const { data } = await owner.post('/team/memberships', { org_id: orgId, email, role })
    return new URL(data.url).searchParams.get('invite')!
  }
  const look = (who: typeof nobody, link: string) => who.get(`/team/invitations?invite=${link}`)
  // Gives the organisation's id on success, else status and message, so that one comparison covers
  // both outcomes.
  const accept = async (who: typeof nobody, link: string) => {
    const { status, body } = await who.post('/team/invitations/accept', { invite: link })
    return status === 200 ? body.data.id : [status, body.message]
  }
  const roles = (who: typeof nobody) =>
    store.list(memberships, { user_id: who.user!.id }).map(({ org_id, role }) => [org_id, role])
  const GONE = [422, 'This invitation is no longer valid. Please ask for a new one.']

  // Invited as a coach by mistake: the second invitation ends the first.
  const [mistaken, link] = [await invite('Stefan@test.example', 'coach'), await invite('stefan@test.example')]
  // The two addresses differ in case only, and still the second invitation withdraws the first.
  expect((await look(nobody, mistaken)).status).toBe(422)
  expect((await look(nobody, link)).data).toEqual({ org_id: orgId, name: "Olga's Coaching" })
  const account = { name: 'Stefan', email: 'stefan@test.example', password: 'long enough', invite: link }
  // An address that has an account can't register again, even with a valid link. The refusal
  // doesn't use the link up, as it is accepted further down.
  expect((await nobody.post('/register', account)).body.message).toContain('Sign in to join the team')
  expect((await accept(nobody, link))[0]).toBe(401)
  // Whoever made the link may try it: it stays for the person it is meant for.
  expect(await accept(owner, link)).toEqual([409, 'You already belong to this team.'])

  expect(await accept(stranger, link)).toBe(orgId)
  expect(roles(stranger)).toEqual([
    [stranger.orgId, 'owner'],
    [orgId, 'assistant'],
  ])
  expect((await stranger.post('/exercises', { org_id: orgId, name: 'Row' })).status).toBe(403)
  const namesIn = async (query: string) =>
    (await stranger.get(`/clients${query}`)).data.map(({ full_name }: { full_name: string }) => full_name)
  // Without working_in the list covers only the person's own practice, which has no clients yet.
  expect(await namesIn('')).toEqual([])
  expect(await namesIn(`?working_in=${orgId}`)).toEqual(['Anna Berg', 'Boris Dahl'])
  // A used link is refused in the same words as a guessed or a withdrawn one, so the answer
  // doesn't tell them apart.
  expect([await accept(clientRole, link), (await look(clientRole, link)).status]).toEqual([GONE, 422])
  expect([await accept(clientRole, 'guessed'), await accept(clientRole, mistaken)]).toEqual([GONE, GONE])
  // Left open on purpose: accepting the link for the other address withdraws only what was sent to
  // that address, so this one is still there until the member is removed.
  const spare = await invite('Clara@test.example')
  expect(await accept(clientRole, await invite('private@test.example'))).toBe(orgId)
  // Only one membership is left: the one as a client was replaced, not kept beside the new one.
  expect(roles(clientRole)).toEqual([[orgId, 'assistant']])

  const again = await owner.post('/team/memberships', { org_id: orgId, email: 'Clara@test.example', role: 'coach' })
  expect(again.body.errors.email).toEqual(['Clara already belongs to this team.'])

  // Whoever is removed needs a new invitation: what else they were sent doesn't let them back in.
  const { id } = store.first(memberships, { org_id: orgId, user_id: clientRole.user!.id })!
  await owner.delete(`/team/memberships/${id}`)
  expect(await accept(clientRole, spare)).toEqual(GONE)
  // An invitation made after the removal works again, and with its own role: coach now, assistant
  // before.
  expect(await accept(clientRole, await invite('clara@test.example', 'coach'))).toBe(orgId)
  expect(roles(clientRole)).toEqual([[orgId, 'coach']])

  const late = await invite('late@test.example')
  // One day past the 14 for which a link is valid; 86_400_000 is a day in milliseconds.
  server.now = () => new Date(Date.now() + 15 * 86_400_000)
  // The undefined invite overrides the used link in account, so this registers without joining any
  // team.
  const { user } = (await nobody.post('/register', { ...account, email: 'late@test.example', invite: undefined })).data
  expect(await accept(server.person(user), late)).toEqual(GONE)

  // Newest first: Clara's two joins, then Stefan's. The refused attempts left no event.
  const joined = (await server.operator().get('/admin/audit?action=team.join')).data
  expect(joined.map(({ actor_name, org_name }: Record<string, string>) => [actor_name, org_name])).toEqual(
    ['Clara', 'Clara', 'Stefan'].map((name) => [name, "Olga's Coaching"]),
  )
})
