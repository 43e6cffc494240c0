// @vitest-environment jsdom
import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { useDialog } from '@/hooks/useDialog'
import type { Client } from '@/lib/client/records'
import { readStoredJson, store, storedKeys } from '@/lib/core/browserStorage'
import { queryClient } from '@/lib/core/cache'
import { losePage } from '@/testing/losePage'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { AddClientsDialog } from './AddClientsDialog'

function AddClients({ orgId }: { orgId: string }) {
  const dialog = useDialog()
  return (
    <>
      <button type="button" onClick={() => dialog.show()}>
        New
      </button>
      <AddClientsDialog {...dialog.props} orgId={orgId} />
    </>
  )
}

const press = (name: string) => userEvent.click(screen.getByRole('button', { name }))
async function fill(label: string, text: string) {
  await userEvent.clear(screen.getByLabelText(label))
  await userEvent.type(screen.getByLabelText(label), text)
}

/** Rosa was made, and the coach heard nothing of it. The dialog is still open. */
async function withRosa(email?: string) {
  const { owner, orgId } = practice()
  const known = (await owner.get('/clients')).data.map(({ id }: Client) => id)
  const added = async (): Promise<Client[]> =>
    (await owner.get('/clients')).data.filter(({ id }: Client) => !known.includes(id))
  await renderWithServer(owner, <AddClients orgId={orgId} />)
  await press('New')
  await fill('Full Name *', 'Rosa Lind')
  await fill('Notes', 'Sore knee')
  if (email) await fill('Email', email)
  const hear = network.loseAnswer('POST /clients')
  await press('Add Client')
  await screen.findByRole('alert')
  hear()
  const [rosa] = await added()
  return { owner, orgId, added, rosa: rosa! }
}

test.each<[string, string[], string[]]>([
  ['another name is another client', ['Tom Berg'], ['Rosa Lind', 'Tom Berg']],
  ['the same name goes on, however it is written', ['rosa  lind '], ['rosa  lind']],
  ['so it does when it is typed back', ['Tom Berg', 'Rosa Lind'], ['Rosa Lind']],
])('opened anew after a lost answer: %s', async (_, typed, expected) => {
  const { added } = await withRosa()
  await press('Cancel')
  await press('New')
  for (const name of typed) await fill('Full Name *', name)
  await press('Add Client')
  await screen.findByText(/has been added successfully/)
  expect((await added()).map(({ full_name }) => full_name)).toEqual(expected)
})

test('what is typed over a name in the open dialog corrects it, and the dialog says whom the button changes', async () => {
  const { added } = await withRosa('rosa@mail.example')
  await fill('Full Name *', 'Rosa Lindt')
  await screen.findByText('This changes Rosa Lind, who is in the list already. For somebody else, cancel first.')
  await press('Add Client')
  await screen.findByText('Rosa Lindt has been added successfully.')
  expect(await added()).toMatchObject([{ full_name: 'Rosa Lindt' }])
})

test('it says so before it changes them, also where the list couldn’t be read after the failure', async () => {
  const repair = network.fail('GET /clients')
  const { added, rosa } = await withRosa()
  await fill('Full Name *', 'Tom Berg')
  await press('Add Client')
  await screen.findByRole('alert')
  repair()
  await press('Add Client')
  await screen.findByText(/^This changes Rosa Lind/)
  expect(await added()).toMatchObject([{ full_name: rosa.full_name }])
  await press('Add Client')
  await screen.findByText('Tom Berg has been added successfully.')
})

test.each([
  ['tried again in the open dialog, corrects her', false, ['Tom Berg']],
  ['in a dialog opened anew, is another client', true, ['Rosa Lind', 'Tom Berg']],
])('a name typed over Rosa that was refused, %s', async (_, isAnew, expected) => {
  const { added } = await withRosa()
  await fill('Full Name *', 'Tom Berg')
  const repair = network.fail('POST /clients')
  await press('Add Client')
  await screen.findByRole('alert')
  repair()
  if (isAnew) {
    await press('Cancel')
    await press('New')
  }
  await press('Add Client')
  await screen.findByText('Tom Berg has been added successfully.')
  expect((await added()).map(({ full_name }) => full_name)).toEqual(expected)
})

test('what an earlier version left in the browser comes back, and takes nobody’s place', async () => {
  const { owner, orgId, added } = await withRosa()
  losePage()
  for (const key of storedKeys().filter((one) => one.startsWith('unfinished:'))) {
    const { work, keptAt } = readStoredJson<{ work: { typed: { draft: object } }; keptAt: number }>(key)!
    const draft = { ...work.typed.draft, selectedGroupIds: {}, tries: undefined }
    store(key, JSON.stringify({ keptAt, work: { ...work, typed: { ...work.typed, draft } } }))
  }
  await renderWithServer(owner, <AddClients orgId={orgId} />)
  await press('New')
  await waitFor(() => expect(screen.getByLabelText<HTMLInputElement>('Full Name *').value).toBe('Rosa Lind'))
  await fill('Full Name *', 'Tom Berg')
  await press('Add Client')
  await screen.findByText('Tom Berg has been added successfully.')
  expect((await added()).map(({ full_name }) => full_name)).toEqual(['Rosa Lind', 'Tom Berg'])
})

test('going on with a client leaves alone what was changed on their own page since, and stores what is typed now', async () => {
  const { owner, added, rosa } = await withRosa()
  await press('Cancel')
  await owner.patch(`/clients/${rosa.id}`, { full_name: 'Rosa Lind-Berg', phone: '555', was: null })
  await press('New')
  await fill('Email', 'rosa@mail.example')
  await press('Add Client')
  await screen.findByText(/has been added successfully/)
  expect(await added()).toMatchObject([{ full_name: 'Rosa Lind-Berg', phone: '555', email: 'rosa@mail.example' }])
})

test('a client who was made half and then deleted can be added again', async () => {
  const { owner, added, rosa } = await withRosa()
  const repair = network.fail('POST /clients/:id/notes')
  await press('Add Client')
  await screen.findByRole('alert')
  repair()
  await press('Cancel')
  await owner.delete(`/clients/${rosa.id}`)
  await press('New')
  await press('Add Client')
  await screen.findByText('Rosa Lind has been added successfully.')
  expect(await added()).toHaveLength(1)
})

test.each([
  ['in a dialog opened anew', true],
  ['in a dialog that is still open', false],
])(
  'a client who was made half and then archived is told of as any other, and can be added anew: %s',
  async (_, isAnew) => {
    const { owner, added, rosa } = await withRosa()
    if (isAnew) await press('Cancel')
    await owner.patch(`/clients/${rosa.id}`, { status: 'archived' })
    if (isAnew) await queryClient.invalidateQueries()
    await press(isAnew ? 'New' : 'Add Client')
    await screen.findByText(/^A client named Rosa Lind is archived/)
    await press('Add Client')
    await screen.findByText('Rosa Lind has been added successfully.')
    expect((await added()).map(({ status }) => status).toSorted()).toEqual(['active', 'archived'])
  },
)

test('whoever may not give forms adds a client without the usual check-in, and is told so', async () => {
  const { server, owner, orgId } = practice()
  const form = (await owner.post('/forms', { org_id: orgId, name: 'Weekly', category: 'check_in' })).data
  await owner.put('/org-settings', { org_id: orgId, settings_json: { defaultCheckInFormId: form.id } })
  const permissions = { can_manage_clients: true, can_view_check_ins: false }
  await renderWithServer(server.member('Zoe', orgId, 'assistant', { permissions }), <AddClients orgId={orgId} />)
  await press('New')
  await fill('Full Name *', 'Dora')
  await press('Add Client')
  await screen.findByText('Dora has been added successfully.')
  screen.getByText('They don\'t have a check-in yet: giving one needs the right "Respond to Check-ins".')
})

test('a known address is told once, and where it belongs to somebody archived, how to bring them back', async () => {
  const { owner, orgId, anna, boris } = practice()
  await owner.patch(`/clients/${anna.id}`, { email: 'anna@mail.example' })
  await owner.patch(`/clients/${boris.id}`, { email: 'boris@mail.example', status: 'archived' })
  await renderWithServer(owner, <AddClients orgId={orgId} />)
  await press('New')
  const said = () =>
    [...document.querySelectorAll('form [role=status], form [role=alert]')].map((one) => one.textContent)
  const ways: [name: string, email: string, lines: string[]][] = [
    ['Anna Berg', '@', ['A client named Anna Berg already exists. You can still add this one.']],
    ['Anna Berg', 'anna@mail.example', ['This email belongs to Anna Berg.']],
    [
      'Boris Dahl',
      '@',
      ['A client named Boris Dahl is archived. You can restore them from the Archived filter, or still add this one.'],
    ],
    [
      'Boris Dahl',
      'boris@mail.example',
      ['This email belongs to Boris Dahl, who is archived. You can restore them from the Archived filter.'],
    ],
  ]
  for (const [name, email, lines] of ways) {
    await fill('Full Name *', name)
    await fill('Email', email)
    await waitFor(() => expect(said()).toEqual(lines))
  }
  await press('Add Client')
  await screen.findByText('Each client needs their own email.')
})
