import { ask, expect, test } from '../support/journey'

interface Named {
  id: string
  full_name: string
}

test('the waiting import: choices change what is counted, everything arrives, and the undo takes it back', async ({
  coach,
}) => {
  const clients: Named[] = await ask(coach, '/clients')
  const idOf = (name: string) => clients.find(({ full_name }) => full_name === name)!.id
  const nora = idOf('Nora Whelan')
  const plansNow = () => ask(coach, `/client-plans?client_id=${nora}`)
  const former = (await plansNow()).find(({ is_main }: { is_main: boolean }) => is_main)

  await coach.goto('/data-import')
  await coach.getByText('Everything from my old folder.xlsx').click()
  await expect(coach.getByText('Not found')).toBeVisible()
  const unit = (name: string) => coach.getByLabel('Which unit is "Weight" in?').getByText(name, { exact: true })
  await coach.getByLabel('What happens to Paula Winter').selectOption("Skip this client's data")
  await expect(coach.getByText(/will be created, without an invitation/)).toBeHidden()
  await unit('kg').click()
  await expect(coach.getByText(/outside 0 to 500/)).toBeVisible()
  await unit('lb').click()
  await coach.getByLabel('What happens to Push Pull Legs').selectOption('Assign to Nora Whelan as current')
  await coach.getByLabel('What happens to Two-day meal plan').selectOption('Assign to Nora Whelan as current')
  await expect(coach.getByText('becomes the current one of Nora Whelan')).toHaveCount(2)
  await coach.getByRole('button', { name: 'Import', exact: true }).click()
  await expect(coach.getByText('Import complete')).toBeVisible()

  await coach
    .getByRole('link', { name: 'View clients' })
    .or(coach.getByRole('button', { name: 'View clients' }))
    .click()
  await coach.goto(`/clients/${nora}?tab=training`)
  await expect(coach.getByText('Push Pull Legs').first()).toBeVisible()

  await coach.goto('/data-import')
  await coach.getByText('Everything from my old folder.xlsx').click()
  await coach.getByRole('button', { name: 'Undo import' }).click()
  await coach.getByRole('alertdialog').getByRole('button', { name: 'Undo import' }).click()
  await expect(coach.getByText('Undone', { exact: true }).first()).toBeVisible()
  const after = await plansNow()
  expect(after.filter(({ is_main }: { is_main: boolean }) => is_main)).toMatchObject(former ? [{ id: former.id }] : [])
})
