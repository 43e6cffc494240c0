/*
 * Checks that the dialog for adding clients neither loses nor mixes up people when something goes
 * wrong. The first test loses the server's answer after a client was made, the second loses the
 * page itself twice. Both close and reopen the dialog on the way, because what it remembers
 * between openings is the point. At the end the client list must hold each person once, with their
 * own details.
 */
import { ask, expect, loseAnswerOnce, test } from '../support/journey'

test('a client whose answer was lost stays, when the next one is typed over them', async ({ coach }) => {
  await coach.goto('/clients')
  const open = () => coach.getByRole('button', { name: 'Add Client' }).click()
  const dialog = coach.getByRole('dialog', { name: 'Add Client' })
  // Searched within the dialog, since the page has a button of the same name that opens it.
  const add = () => dialog.getByRole('button', { name: 'Add Client' }).click()
  const name = dialog.getByLabel('Full Name *')
  await open()
  await name.fill('Rosa Lind')
  await loseAnswerOnce(coach, /\/api\/clients$/)
  await add()
  await expect(dialog.getByText('Failed to create client')).toBeVisible()
  await name.fill('Tom Berg')
  // The dialog still belongs to the client that was made, so a new name would rename them.
  await expect(dialog.getByText('This changes Rosa Lind, who is in the list already.')).toBeVisible()
  await dialog.getByRole('button', { name: 'Cancel' }).click()

  await open()
  // Cancelling keeps the typed name but drops the tie to the first client, so the next click makes
  // a second one.
  await expect(name).toHaveValue('Tom Berg')
  await expect(dialog.getByText('This changes')).toBeHidden()
  await add()
  await expect(coach.getByText('Tom Berg has been added successfully.')).toBeVisible()
  await coach.keyboard.press('Escape')
  for (const client of ['Rosa Lind', 'Tom Berg']) {
    await coach.getByLabel('Search clients').fill(client)
    await expect(coach.getByRole('row', { name: client })).toBeVisible()
  }
})

test('clients who were typed before the page was lost can be added after it', async ({ coach }) => {
  // Stays registered for the whole test, because the page is reloaded twice and may ask each time.
  coach.on('dialog', (question) => question.accept())
  await coach.goto('/clients')
  const open = () => coach.getByRole('button', { name: 'Add Client' }).click()
  const dialog = coach.getByRole('dialog')
  const cell = (row: number) => dialog.getByLabel(`Name, row ${row}`)
  await open()
  await dialog.getByLabel('Full Name *').fill('Rosa Lind')
  await coach.reload()
  await open()
  await expect(dialog.getByLabel('Full Name *')).toHaveValue('Rosa Lind')
  await dialog.getByRole('button', { name: 'Add Client' }).click()
  await dialog.getByRole('button', { name: 'Add another client' }).click()

  await dialog.getByRole('button', { name: 'Bulk Add' }).click()
  await cell(1).fill('Tom Berg')
  await dialog.getByRole('button', { name: 'Settings of row 1' }).click()
  await dialog.getByRole('table').getByRole('button', { name: 'Groups' }).first().click()
  await coach.getByRole('checkbox').first().click()
  await coach.keyboard.press('Escape')
  await dialog.getByRole('button', { name: 'Cancel' }).click()
  await open()
  await cell(2).fill('Uma Holm')
  await coach.reload()
  await open()
  await expect(cell(2)).toHaveValue('Uma Holm')
  await dialog.getByLabel('Phone').fill('555')
  await dialog.getByRole('button', { name: 'Add 2 Clients' }).click()
  await expect(coach.getByText('2 clients added successfully.')).toBeVisible()
  const names = ['Rosa Lind', 'Tom Berg', 'Uma Holm']
  const clients: { id: string; full_name: string; phone: string | null }[] = await ask(coach, '/clients')
  const added = clients.filter(({ full_name }) => names.includes(full_name))
  // The order counts too, so this relies on the server listing the three in this order. The phone
  // number belongs to row 1 and must not spread to row 2.
  expect(added.map(({ full_name, phone }) => [full_name, phone])).toEqual([
    ['Rosa Lind', null],
    ['Tom Berg', '555'],
    ['Uma Holm', null],
  ])
  // The group was ticked before the dialog was cancelled and the page reloaded, and it still has
  // to reach this client.
  expect(await ask(coach, `/group-members?client_id=${added[1]!.id}`)).toHaveLength(1)
})
