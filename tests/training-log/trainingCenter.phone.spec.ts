import { ask, expect, test } from '../support/journey'

test('on a phone a coach reads all of a client’s training and corrects a set per side', async ({ coach }) => {
  const clients = await ask(coach, '/clients')
  const idOf = (name: string) => clients.find((one: { full_name: string }) => one.full_name === name).id
  const tab = (name: string) => coach.getByRole('tab', { name, exact: true })
  const staysInPlace = async () => {
    const wider = await coach.evaluate(() => document.documentElement.scrollWidth - window.innerWidth)
    expect(wider, 'the page scrolls sideways').toBe(0)
  }

  await coach.goto(`/clients/${idOf('Ivo Petrov')}?tab=progress&view=training&t=1`)
  await expect(coach.getByText('estimated strength')).toBeVisible()
  await coach.getByRole('button', { name: 'Show timeline' }).tap()
  await expect(coach.getByRole('img', { name: 'Today' })).toBeVisible()
  await staysInPlace()

  await tab('Cardio').tap()
  await coach
    .getByRole('button', { name: /^Detail of/ })
    .first()
    .tap()
  await expect(coach.getByText('Splits')).toBeVisible()
  await expect(coach.getByText('Time in heart-rate zones')).toBeVisible()
  await staysInPlace()

  await tab('Workout Progressions').tap()
  await expect(coach.getByRole('columnheader', { name: 'Exercise' })).toBeVisible()
  await staysInPlace()

  await tab('Exercises').tap()
  await coach.getByPlaceholder('Search exercises...').fill('squat')
  await coach.getByRole('button', { name: /^Back Squat/ }).tap()
  await expect(coach.getByText('Best estimated 1RM')).toBeVisible()
  await coach.getByRole('button', { name: 'Exercises', exact: true }).tap()
  await expect(coach.getByPlaceholder('Search exercises...')).toBeVisible()
  await staysInPlace()

  await coach.goto(`/clients/${idOf('Emre Aydin')}?tab=progress&view=training&t=2`)
  await tab('Workouts').tap()
  await coach
    .getByRole('button', { name: /^Arms and abs/ })
    .first()
    .tap()
  await coach
    .getByRole('button', { name: /^Review workout log/ })
    .first()
    .tap()
  await coach.getByRole('button', { name: 'Edit log' }).tap()
  await coach.getByLabel('Reps right').first().fill('9')
  await coach.getByRole('button', { name: 'Save changes' }).tap()
  await expect(coach.getByRole('cell', { name: /^L .* × 10 · R .* × 9$/ })).toBeVisible()
})
