/*
 * Covers the cockpit board of a client: arranging cards by mouse and keyboard, promoting the
 * result to the coach's default, the smallest card sizes on a tablet, and paging through
 * check-ins. The tests open the board by client name and read its state from the data-slot
 * attributes, whose order in the page is the order of the cards. The first test is one long chain
 * in which later expectations build on the earlier moves.
 */
import type { Page } from '@playwright/test'
import { criticalFindings } from '../support/accessibility'
import { ask, expect, test } from '../support/journey'

const openBoard = async (page: Page, name: string) => {
  const clients: { id: string; full_name: string }[] = await ask(page, '/clients')
  await page.goto(`/clients/${clients.find(({ full_name }) => full_name === name)!.id}?tab=cockpit`)
  // The button being enabled is the sign that the board can be worked with.
  await expect(page.getByRole('button', { name: 'Customize' })).toBeEnabled()
}
/**
 * Cuts the id at its first hyphen, so an id like metric-2 counts as metric. Two charts therefore
 * appear as the same word twice.
 */
const order = (page: Page) =>
  page.locator('[data-slot]').evaluateAll((slots) => slots.map((slot) => slot.getAttribute('data-slot')?.split('-')[0]))
/**
 * Unlike order, this needs the full id of the slot.
 */
const slot = (page: Page, id: string) => page.locator(`[data-slot="${id}"]`)

test('a coach arranges the board of a client, makes it their default and finds it on another client', async ({
  coach,
}) => {
  await openBoard(coach, 'Jonas Weber')
  const usual = ['glance', 'checkin', 'training', 'photos', 'nutrition', 'videos', 'daily', 'metric']
  await expect.poll(() => order(coach)).toEqual(usual)
  await coach.getByRole('button', { name: 'Customize' }).click()
  // The cycle card is absent from the usual order and turns up once customizing is on, with a note
  // in place of its content.
  await expect(slot(coach, 'cycle')).toContainText('not shown for this client.')

  const grip = (await coach.getByRole('button', { name: 'Move Latest Check-in' }).boundingBox())!
  const target = (await slot(coach, 'glance').boundingBox())!
  await coach.mouse.move(grip.x + 6, grip.y + 6)
  await coach.mouse.down()
  // The steps send twelve moves on the way instead of one jump, so the drag passes through the
  // positions in between.
  await coach.mouse.move(target.x + 40, target.y + 60, { steps: 12 })
  await coach.mouse.up()
  await expect.poll(async () => (await order(coach)).slice(0, 3)).toEqual(['checkin', 'glance', 'training'])
  await expect(coach.getByText('Customized for this client')).toBeVisible()

  const training = coach.getByRole('button', { name: 'Move Training' })
  await training.focus()
  // Space lifts the card. Training stands third, goes left to second and first, then right to
  // second again: 2 of 9, the eight usual cards plus cycle.
  for (const key of ['Space', 'ArrowLeft', 'ArrowLeft', 'ArrowRight']) await coach.keyboard.press(key)
  await expect(coach.getByText('Training is now 2 of 9.')).toBeAttached()
  // The second Space drops the card, and the focus has to stay on its handle for whoever works by
  // keyboard.
  await coach.keyboard.press('Space')
  await expect(training).toBeFocused()
  await expect.poll(async () => (await order(coach)).slice(0, 3)).toEqual(['checkin', 'training', 'glance'])

  await slot(coach, 'checkin').getByRole('button', { name: 'L', exact: true }).click()
  await expect(slot(coach, 'daily').getByRole('button', { name: 'S', exact: true })).toHaveAttribute(
    'title',
    'This card needs at least two thirds to show everything',
  )
  await coach.getByRole('button', { name: 'Widgets' }).click()
  await coach.getByRole('menuitem', { name: 'Add another chart' }).click()
  await expect(coach.getByRole('menuitemcheckbox', { name: /Metric chart/ })).toContainText('2 on the page')
  // The card was on the page, so this click takes it off; videos is missing from the order below.
  await coach.getByRole('menuitemcheckbox', { name: /Technique Videos/ }).click()
  await coach.keyboard.press('Escape')
  expect(await criticalFindings(coach)).toEqual([])

  // Eight usual cards, less videos, plus cycle and the second chart make nine.
  const arranged = ['checkin', 'training', 'glance', 'photos', 'nutrition', 'daily', 'metric', 'cycle', 'metric']
  await expect.poll(() => order(coach)).toEqual(arranged)
  await coach.reload()
  // For this client cycle is listed while customizing, so that mode is needed again before the
  // orders can match.
  await coach.getByRole('button', { name: 'Customize' }).click()
  await expect.poll(() => order(coach)).toEqual(arranged)

  await coach.getByRole('button', { name: 'Set as my default' }).click()
  // Set up between the two clicks: the first opens the question, the second sends the request.
  // Awaiting the answer makes sure the default is stored before the next client is opened.
  const promoted = coach.waitForResponse(/progress-layout\/promote/)
  await coach.getByRole('alertdialog').getByRole('button', { name: 'Set as my default' }).click()
  await promoted
  await expect(coach.getByText('Customized for this client')).toBeHidden()

  await openBoard(coach, 'Sofia Lang')
  await expect.poll(() => order(coach)).toEqual(arranged)
  const full = (await coach.locator('[data-slot=checkin]').boundingBox())!.width
  // The size L chosen for the check-in has to come along with the order. If Training is 600 wide,
  // the check-in must be wider than 780.
  expect(full).toBeGreaterThan((await slot(coach, 'training').boundingBox())!.width * 1.3)
})

test.describe('on a tablet', () => {
  test.use({ viewport: { width: 1024, height: 768 }, hasTouch: true })

  test('nothing of the smallest cards is cut off', async ({ coach }) => {
    const [client] = (await ask(coach, '/clients')).filter(
      (one: { full_name: string }) => one.full_name === 'Anna Keller',
    )
    const types = ['glance', 'checkin', 'training', 'nutrition', 'metric', 'cycle']
    const widgets = types.map((type) => ({ id: type, type, size: 'S', settings: {} }))
    // The layout is written through the API before the board opens, so all six cards are small
    // from the first drawing on.
    await ask(coach, `/clients/${client.id}/progress-layout`, 'PUT', { widgets })
    await openBoard(coach, 'Anna Keller')
    // What is said of the food depends on how far the week has come.
    const nutritionIsThere = /days? on target|no day to judge yet|No logs in the week/
    await expect(slot(coach, 'glance')).toContainText(nutritionIsThere)
    await expect(slot(coach, 'training')).toContainText('workouts')
    await expect(slot(coach, 'nutrition')).toContainText(nutritionIsThere)
    // Looks for elements that do not let their content overflow visibly and whose content is wider
    // than they are. One pixel is allowed for rounding: in a box of 200, content of 201 passes and
    // 202 is reported. The result holds slot names, so a failure tells which card it was.
    const cut = await coach
      .locator('[data-slot] *')
      .evaluateAll((parts) =>
        parts
          .filter((part) => getComputedStyle(part).overflowX !== 'visible' && part.scrollWidth > part.clientWidth + 1)
          .map((part) => part.closest('[data-slot]')!.getAttribute('data-slot')),
      )
    expect(cut).toEqual([])
  })
})

test('a coach reads the check-ins of a client one by one, and two side by side', async ({ coach }) => {
  await openBoard(coach, 'Jonas Weber')
  const card = slot(coach, 'checkin')
  // The card opens on the newest check-in, so there is nothing after it.
  await expect(card.getByRole('button', { name: 'Next check-in' })).toBeDisabled()
  // Kept before the click, as the counter is expected to differ afterwards.
  const newest = await card.getByText(/^\d+ of \d+$/).textContent()
  await card.getByRole('button', { name: 'Previous check-in' }).click()
  await expect(card.getByText(/^\d+ of \d+$/)).not.toHaveText(newest!)
  await card.getByRole('button', { name: 'Compare' }).click()
  const comparison = coach.getByRole('dialog', { name: 'Compare Check-ins' })
  await expect(comparison.getByText('Newer')).toBeVisible()
  await expect(comparison.getByRole('heading', { name: 'Body Metrics' })).toBeVisible()
  expect(await criticalFindings(coach)).toEqual([])
})
