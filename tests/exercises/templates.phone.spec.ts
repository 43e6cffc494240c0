/*
 * Works through the list of section templates by taps: sort, filter, delete. After each of these
 * the names are read from the page again, so order and content are checked together.
 */
import { expect, test } from '../support/journey'

test('section templates are sorted, narrowed and deleted with a thumb', async ({ coach }) => {
  await coach.goto('/section-templates')
  // The pattern leaves out the box that selects all. The labels keep their "Select " in front,
  // which is why the expected values carry it too.
  const names = () =>
    coach.getByRole('checkbox', { name: /^Select (?!all)/ }).evaluateAll((boxes) => boxes.map((box) => box.ariaLabel))
  await coach.getByRole('button', { name: 'Sorted by Created, descending' }).tap()
  const sheet = coach.getByRole('dialog')
  await sheet.getByText('Name', { exact: true }).tap()
  // The button is named after the current order, so finding it under this name also proves that
  // the choice of Name has taken effect.
  await coach.getByRole('button', { name: 'Sorted by Name, descending' }).tap()
  await sheet.getByText('Ascending').tap()
  await expect.poll(async () => (await names())[0]).toBe('Select 8 Minute Push and Squat')

  await coach.getByRole('button', { name: 'Filters' }).tap()
  await coach.getByRole('checkbox', { name: 'Conditioning' }).tap()
  await coach.getByRole('button', { name: 'Done' }).tap()
  await expect.poll(names).toEqual(['Select 8 Minute Push and Squat', 'Select Rowing Tabata'])

  await coach.getByRole('button', { name: 'Actions for Rowing Tabata' }).tap()
  await coach.getByRole('dialog').getByText('Delete').tap()
  await coach.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).tap()
  await expect(coach.getByText('Template deleted', { exact: true })).toBeVisible()
  await expect.poll(names).toEqual(['Select 8 Minute Push and Squat'])
})
