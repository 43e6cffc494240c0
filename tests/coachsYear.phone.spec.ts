/*
 * Plays the first steps of a coach whose account is empty, on a phone and in one go: add a client,
 * set a goal, build a meal plan for it, enter a weight and send a message. Each part uses what the
 * one before left behind, above all the goal, whose grams the built plan is measured against.
 */
import { test } from './support/emptyAccount'
import { expect } from './support/journey'

test('on a phone, from an empty account to a client with a goal, a meal plan, a weight and a message', async ({
  coach,
}) => {
  // Four minutes for the whole journey, in place of the configured limit.
  test.setTimeout(240_000)
  const dialog = coach.getByRole('dialog')
  const button = (name: string | RegExp) => coach.getByRole('button', { name }).first()
  // Opens the list of sections and picks one by the text that describes it.
  const toSection = async (about: string) => {
    await button(/^Section:/).tap()
    await coach.getByText(about).first().tap()
  }

  await coach.getByRole('link', { name: 'Clients' }).tap()
  await button('Add Client').tap()
  await dialog.getByLabel('Full Name *').fill('Cleo Fox')
  await dialog.getByRole('button', { name: 'Add Client' }).tap()
  await dialog.getByRole('button', { name: 'Go to client dashboard' }).tap()

  await button('Start setup').tap()
  await dialog.getByRole('button', { name: 'Goals & Setup' }).tap()
  await button('No phase for now').tap()
  await button('Type the numbers').tap()
  await coach.getByText('Calories + full macros').tap()
  // These make the calories expected below: 130 × 4 + 220 × 4 + 65 × 9 = 1,985.
  const grams = { Protein: '130', Carbs: '220', Fat: '65' }
  for (const [name, amount] of Object.entries(grams)) await coach.getByRole('spinbutton', { name }).fill(amount)
  await button('Save goal').tap()
  await dialog.getByRole('button', { name: 'Client Settings' }).tap()
  await button('Finish setup').tap()

  // The plan is built for the goal, and both are shown in the same grams.
  await toSection('Meal plans')
  await expect(coach.getByText(/1,985\skcal · P\s130\sg · C\s220\sg · F\s65\sg/)).toBeVisible()
  await button('Create New').tap()
  await button(/^Smart Builder/).tap()
  await button('Create plan').tap()
  await button('Save plan').waitFor()
  // At once it would be a double tap, whose second half must not skip the review.
  await coach.waitForTimeout(600)
  await button('Save plan').tap()
  await expect(coach.getByText(/^on target/)).toBeVisible()
  const carbs = await coach.getByText(/^\d+ \/ 220g$/).innerText()
  // Parsing stops at the first space, so "215 / 220g" gives 215. The margin is 13.2 g, so whole
  // numbers from 207 to 233 pass.
  expect(Math.abs(Number.parseInt(carbs, 10) - 220)).toBeLessThan(220 * 0.06)

  await toSection('Weight and measurements')
  await button('Add entry').tap()
  // Typed with a comma as the decimal sign, and expected with a point once it is saved.
  await dialog.getByLabel('Weight (kg)').fill('68,2')
  await dialog.getByRole('button', { name: 'Save' }).tap()
  await expect(coach.getByText('68.2').first()).toBeVisible()

  await button('Send Message').tap()
  await coach.getByRole('textbox', { name: 'Message' }).fill('Welcome, Cleo!')
  await button('Send').tap()
  await expect(coach.getByText('Welcome, Cleo!')).toBeVisible()
})
