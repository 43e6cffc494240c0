/*
 * Covers two imports of whole workbooks. The first takes one that is already waiting, changes some
 * choices, imports it and undoes it, with the client's current plan read through the API before
 * and after. The second builds its workbook in memory, closes the dialog while the import runs,
 * and finds the result when the dialog is opened again.
 */
import { toWorkbook } from '../../server/seed/imports'
import { ask, expect, test } from '../support/journey'

interface Named {
  id: string
  full_name: string
}

test('the waiting import: choices change what is counted, everything arrives, and the undo takes it back', async ({
  coach,
}) => {
  const clients: Named[] = await ask(coach, '/clients')
  // Throws when no client has that name, so a missing one fails here and not in a later request.
  const idOf = (name: string) => clients.find(({ full_name }) => full_name === name)!.id
  const nora = idOf('Nora Whelan')
  const plansNow = () => ask(coach, `/client-plans?client_id=${nora}`)
  // Nora may have a current plan or none; former is then undefined, and the last check allows for
  // both.
  const former = (await plansNow()).find(({ is_main }: { is_main: boolean }) => is_main)

  await coach.goto('/data-import')
  await coach.getByText('Everything from my old folder.xlsx').click()
  // The server reads it when it starts, which takes a while on a busy machine.
  await expect(coach.getByText('Not found')).toBeVisible({ timeout: 60_000 })
  await coach.getByLabel('What happens to Paula Winter').selectOption("Skip this client's data")
  await expect(coach.getByText(/will be created, without an invitation/)).toBeHidden()
  // This sentence is the probe for the choices below: 0 for "Good" has to change it, and 7 has to
  // bring back the first wording, so the count follows the value given.
  const counted = coach.getByText(/measured values? will be added/)
  const before = (await counted.textContent())!
  await coach.getByLabel('Value of Good').fill('0')
  await expect(counted).not.toHaveText(before)
  await coach.getByLabel('Value of Good').fill('7')
  await expect(counted).toHaveText(before)
  await coach.getByLabel('What happens to Push Pull Legs').selectOption('Assign to Nora Whelan as current')
  await coach.getByLabel('What happens to Two-day meal plan').selectOption('Assign to Nora Whelan as current')
  // One for the training plan and one for the meal plan, as both were given to Nora.
  await expect(coach.getByText('becomes the current one of Nora Whelan')).toHaveCount(2)
  await coach.getByRole('button', { name: 'Import', exact: true }).click()
  await expect(coach.getByText('Import complete')).toBeVisible()

  // The way on may be a link or a button, and or() takes whichever is there.
  await coach
    .getByRole('link', { name: 'View clients' })
    .or(coach.getByRole('button', { name: 'View clients' }))
    .click()
  await coach.goto(`/clients/${nora}?tab=training`)
  // The plan has to be seen at the client before the undo. Otherwise the last check could pass
  // without anything having been assigned.
  await expect(coach.getByText('Push Pull Legs').first()).toBeVisible()

  await coach.goto('/data-import')
  await coach.getByText('Everything from my old folder.xlsx').click()
  await coach.getByRole('button', { name: 'Undo import' }).click()
  // The button that confirms has the same name as the one that asks, so it is looked for inside
  // the alertdialog.
  await coach.getByRole('alertdialog').getByRole('button', { name: 'Undo import' }).click()
  await expect(coach.getByText('Undone', { exact: true }).first()).toBeVisible()
  const after = await plansNow()
  // The former plan has to be the current one again with its old end date, or there is none if
  // there was none before. toMatchObject compares the length of arrays too, so a second current
  // plan fails the check.
  expect(after.filter(({ is_main }: { is_main: boolean }) => is_main)).toMatchObject(
    former ? [{ id: former.id, end_date: former.end_date }] : [],
  )
})

test('foods, exercises and a daily log from one workbook: the run outlives its dialog, and the list has the new foods', async ({
  coach,
}) => {
  // Pie number n has 209 + n calories: number 1 gets 210 and number 120 gets 329. Fat is the text
  // "9,5", so a decimal comma is read along the way.
  const foods = Array.from({ length: 120 }, (_, at) => [`Village pie number ${at + 1}`, 210 + at, 7.5, 28, '9,5'])
  const workbook = toWorkbook([
    { name: 'My foods', rows: [['Food', 'Calories', 'Protein', 'Carbs', 'Fat'], ...foods] },
    {
      name: 'Exercises',
      rows: [
        ['Exercise', 'Muscle group', 'Equipment'],
        ['Harbour rope pull', 'Back', 'Rope'],
      ],
    },
    {
      name: 'Daily log',
      rows: [
        ['Date', 'Weight (kg)', 'Steps per day'],
        ['2026-05-04', 70.5, 8000],
      ],
    },
  ])
  await coach.goto('/nutrition/food-database')
  const open = () => coach.getByRole('button', { name: 'Import Spreadsheet' }).click()
  await open()
  const dialog = coach.getByRole('dialog')
  await dialog
    .getByLabel('Spreadsheet')
    .setInputFiles({ name: 'library.xlsx', mimeType: 'application/octet-stream', buffer: Buffer.from(workbook) })
  // Nobody chooses this type: it has to be recognized from the sheet itself.
  await expect(dialog.getByLabel('Data type of Daily log')).toHaveValue('daily_log')
  await dialog.getByRole('button', { name: 'Next: Column Mapping' }).click()
  await dialog.getByRole('button', { name: 'Next: Preview' }).click()
  await dialog.getByRole('button', { name: 'Import Now' }).click()
  await expect(dialog.getByText('Importing data...')).toBeVisible()
  // Closes the dialog in the middle of the run. The counts found on opening it again show that the
  // import went on without it.
  await coach.keyboard.press('Escape')
  await expect(dialog).toBeHidden()

  // There is no reload before the search, so the list behind the dialog has to take up the new
  // foods by itself. Number 120 is the last row of its sheet.
  await coach
    .getByPlaceholder(/Search/)
    .first()
    .fill('village pie number 120')
  await expect(coach.getByText('Village pie number 120').first()).toBeVisible()
  await open()
  await expect(dialog.getByText('✓ 120 foods imported')).toBeVisible()
  await expect(dialog.getByText('✓ 1 exercise imported')).toBeVisible()
  await expect(dialog.getByText('✓ 1 daily log template(s) created')).toBeVisible()
})
