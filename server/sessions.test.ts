import { expect, test, vi } from 'vitest'
import { clients, memberships, users } from './accounts'
import { uploads } from './files'
import { hashPassword, isPassword } from './passwords'
import { recipes } from './rooms/nutrition/recipes/records'
import { invitations } from './rooms/settings/invitations'
import { type Person, practice } from './testing'

vi.mock('./passwords', { spy: true })

function platform() {
  const people = practice()
  const operator = people.server.operator()
  const reset = ({ user }: Person, password = 'a new password') =>
    operator.post(`/admin/users/${user!.id}/reset-password`, { password })
  return { ...people, operator, reset }
}

test('a password that is replaced while it is checked signs nobody in', async () => {
  const { owner, nobody, reset } = platform()
  await reset(owner, 'known to others')
  const signIn = () => nobody.post('/login', { email: owner.user!.email, password: 'known to others' })
  expect((await signIn()).status).toBe(200)
  vi.mocked(isPassword).mockImplementationOnce(async () => {
    await reset(owner)
    return true
  })
  expect((await signIn()).status).toBe(401)
})

test('who knew an operator’s old password can’t replace the new one', async () => {
  const { server, operator, reset } = platform()
  const elsewhere = server.person(operator.user)
  vi.mocked(hashPassword).mockImplementationOnce(async () => {
    await reset(operator)
    return 'made elsewhere'
  })
  expect((await elsewhere.post(`/admin/users/${operator.user!.id}/reset-password`)).status).toBe(401)
  expect((await operator.get('/me')).status).toBe(200)
})

/** Sends the head of a request, until the server waits for the body. What it returns sends that and gives the status. */
async function begin(by: Person, path: string, content: object) {
  const body = content instanceof FormData ? content : JSON.stringify(content)
  const whole = new Request(`http://test.local/api${path}`, { method: 'POST', body })
  const headers = new Headers(whole.headers)
  headers.set('authorization', `Bearer ${by.token}`)
  let wait = () => {}
  let send = () => {}
  const isWaiting = new Promise<void>((resolve) => (wait = resolve))
  const isSent = new Promise<void>((resolve) => (send = resolve))
  async function* arriving() {
    wait()
    await isSent
    yield* whole.body!
  }
  const sent = { method: 'POST', headers, body: arriving(), duplex: 'half' } as unknown as RequestInit
  const answer = by.fetch(new Request(whole.url, sent))
  await isWaiting
  return async () => {
    send()
    return (await answer).status
  }
}

const formWithFile = () => {
  const form = new FormData()
  form.set('file', new File(['%PDF-1.7'], 'form.pdf', { type: 'application/pdf' }))
  return form
}

test('what was begun before a password was replaced doesn’t count after it, but for where the new one was chosen', async () => {
  const { owner, operator, server, store, orgId, reset } = platform()
  const made = () => [store.count(clients), store.count(invitations), store.count(uploads)]
  const before = made()
  const begun = await Promise.all([
    begin(owner, '/clients', { org_id: orgId, full_name: 'Carla Hahn' }),
    begin(owner, '/team/memberships', { org_id: orgId, email: 'stranger@test.example', role: 'coach' }),
    begin(owner, '/media/upload', formWithFile()),
  ])
  await reset(owner)
  expect(await Promise.all(begun.map((finish) => finish()))).toEqual([401, 401, 401])
  expect(made()).toEqual(before)

  const ofOperator = await Promise.all(
    [operator, server.person(operator.user)].map((by) => begin(by, '/admin/tax/settings/document', formWithFile())),
  )
  await reset(operator)
  expect(await Promise.all(ofOperator.map((finish) => finish()))).toEqual([200, 401])
})

test('a save that is under way while its owner signs out is stored; what somebody began who has lost their rights is not', async () => {
  const { owner, operator, restricted, store, orgId, assistant } = platform()
  const save = await begin(owner, '/clients', { org_id: orgId, full_name: 'Carla Hahn' })
  await owner.post('/logout')
  expect(await save()).toBe(200)

  const recipe = store.insert(recipes, { org_id: orgId, name: 'Porridge', ingredients_json: [] } as never)
  const begun = await Promise.all([
    begin(operator, `/admin/users/${assistant.user!.id}/reset-password`, {}),
    begin(restricted, `/recipes/${recipe.id}/image`, formWithFile()),
  ])
  store.update(users, operator.user!.id, { is_super_admin: false })
  store.removeWhere(memberships, { user_id: restricted.user!.id })
  expect(await Promise.all(begun.map((finish) => finish()))).toEqual([403, 403])
})
