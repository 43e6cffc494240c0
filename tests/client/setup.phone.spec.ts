/*
 * Starts with a client created through the API and walks the setup on a phone: height, check-in,
 * daily log, settings and finish. Each choice is confirmed by a message, a text or the stored
 * value before the next step.
 */
import { ask, expect, test } from '../support/journey'

test('on a phone a coach takes a new client through the setup', async ({ coach }) => {
  const { id } = await ask(coach, '/clients', 'POST', { full_name: 'Cleo Fox', email: 'cleo@example.com' })
  await coach.goto(`/clients/${id}`)
  await coach.getByRole('button', { name: 'Start setup' }).tap()
  // Other dialogs open during the setup, and the word "Step" tells this one from them.
  const setup = coach.getByRole('dialog').filter({ hasText: 'Step ' })
  const button = (name: string | RegExp) => setup.getByRole('button', { name })

  await button(/^Height/).tap()
  await coach.getByLabel('Height', { exact: true }).fill('171')
  await button('Next').tap()
  // The height is stored in the background after "Next", so the server is asked until it answers
  // 171.
  await expect.poll(async () => (await ask(coach, `/clients/${id}`)).height_cm).toBe(171)

  await button('Assign check-in').tap()
  await coach.getByRole('button', { name: /^Short Check-in/ }).tap()
  await button('Change').tap()
  await coach.getByRole('button', { name: /^In-Depth Check-in/ }).tap()
  // Undo must bring back the check-in chosen before the change, not leave the client without one.
  await button('Undo').tap()
  await expect(coach.getByText('Short Check-in is back')).toBeVisible()
  await setup.getByRole('combobox', { name: 'Check-in Day' }).tap()
  await coach.getByRole('option', { name: 'Thursday' }).tap()
  await expect(coach.getByText('Check-in day updated')).toBeVisible()
  await button('Next').tap()

  await button('Assign daily log').tap()
  await coach
    .getByRole('button', { name: /question.* · / })
    .first()
    .tap()
  await expect(setup.getByText(/assigned. Edit changes it/)).toBeVisible()
  await button('Client Settings').tap()
  await button('Finish setup').tap()
  await expect(coach.getByText('Client setup finished')).toBeVisible()
  await expect(coach.getByText('Weekly, Thu')).toBeVisible()
})
