/*
 * Tests the dashboard as a coach arranges and uses it: the order of the widgets, a client hidden
 * for today, figures that failed to load, and a client who drops out after being archived. The
 * tests find a widget by its title, and the arranging test reads the order from the data-slot
 * values as they stand in the document. The new order and the hidden client are checked again
 * after a reload, since both have to last.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../support/journey'

/**
 * Reads the page once and doesn't wait, so callers wrap it in expect.poll until the order has
 * settled.
 */
const order = (page: Page) =>
  page.locator('[data-slot]').evaluateAll((slots) => slots.map((slot) => slot.getAttribute('data-slot')))
const widget = (page: Page, title: string) => page.getByRole('region', { name: title })

test('a coach arranges the dashboard by mouse and by keyboard, and finds it so again', async ({ coach }) => {
  await expect(widget(coach, 'Who needs you today').getByText('Start here')).toBeVisible()
  await coach.getByRole('button', { name: 'Customize' }).click()
  await coach.getByRole('button', { name: 'Widgets' }).click()
  await coach.getByRole('menuitemcheckbox', { name: /Plans ending/ }).click()
  await coach.keyboard.press('Escape')
  await expect.poll(() => order(coach)).toEqual(['who', 'day', 'leads', 'plans'])

  const handle = await widget(coach, 'Leads').getByTitle('Drag to reorder').boundingBox()
  const target = await widget(coach, 'Who needs you today').boundingBox()
  await coach.mouse.move(handle!.x + 5, handle!.y + 5)
  await coach.mouse.down()
  // The 12 steps send a row of mouse moves, as a hand would. One single jump may give the drag too
  // little to start and to find its target.
  await coach.mouse.move(target!.x + 300, target!.y + 40, { steps: 12 })
  await coach.mouse.up()
  await expect.poll(() => order(coach)).toEqual(['leads', 'who', 'day', 'plans'])

  const later = widget(coach, 'Leads').getByRole('button', { name: 'Move later' })
  // Focus is set by hand just this once. The Enter presses below rely on it staying with the
  // button while the widget changes places.
  await later.focus()
  await coach.keyboard.press('Enter')
  await expect.poll(() => order(coach)).toEqual(['who', 'leads', 'day', 'plans'])
  await expect(later).toBeFocused()
  await coach.keyboard.press('Enter')
  await expect.poll(() => order(coach)).toEqual(['who', 'day', 'leads', 'plans'])
  // Armed before the last press so that a quick reply isn't missed; the reload has to wait for a
  // stored layout.
  const saved = coach.waitForResponse(
    (reply) => reply.request().method() === 'PUT' && reply.url().endsWith('/dashboard/layout'),
  )
  // The third press takes Leads from third place to fourth and last: who, day, leads, plans
  // becomes who, day, plans, leads.
  await coach.keyboard.press('Enter')
  await saved
  // At the end there is no later place, and the keyboard goes on at the other arrow.
  await expect(widget(coach, 'Leads').getByRole('button', { name: 'Move earlier' })).toBeFocused()

  await coach.reload()
  await expect.poll(() => order(coach)).toEqual(['who', 'day', 'plans', 'leads'])
})

test('a client who was seen leaves today’s list, and comes back on request', async ({ coach }) => {
  const list = widget(coach, 'Who needs you today')
  await list.getByRole('button', { name: /Gone quiet/ }).click()
  const rows = list.getByRole('button', { name: /Quiet for/ })
  // The baseline for the rest of the test. With 5 quiet clients, 4 "Seen" buttons have to be left
  // after one is hidden, the group has to read 4 after the reload, and 5 again once the client is
  // shown.
  const before = await rows.count()
  await rows.first().click()

  const large = coach.getByRole('dialog', { name: 'Who needs you today' })
  await expect(large.getByText('Suggested next step')).toBeVisible()
  await large.getByRole('button', { name: 'Seen: hide for today' }).first().click()
  await expect(large.getByRole('status')).toContainText('hidden for today.')
  await expect(large.getByRole('button', { name: 'Seen: hide for today' })).toHaveCount(before - 1)
  await coach.reload()
  await expect(list.getByRole('button', { name: new RegExp(`${before - 1}\\s*Gone quiet`) })).toBeVisible()

  await list.getByRole('button', { name: 'See all' }).click()
  await large.getByRole('button', { name: 'Show the 1 hidden' }).click()
  await large.getByRole('button', { name: 'Show again' }).click()
  await expect(large.getByRole('button', { name: /Show the/ })).toHaveCount(0)
  await coach.keyboard.press('Escape')
  await expect(list.getByRole('button', { name: new RegExp(`${before}\\s*Gone quiet`) })).toBeVisible()
})

test('figures that could not be loaded are asked for again, also from the large view', async ({ coach }) => {
  await coach.route('**/dashboard/needs-you', (route) => route.fulfill({ status: 500, json: { success: false } }))
  // The page has to ask for the list again under the failing route, which the reload brings about.
  await coach.reload()
  const list = widget(coach, 'Who needs you today')
  await expect(list.getByRole('alert')).toContainText('Could not load the list right now.')
  await list.getByRole('button', { name: 'Open Who needs you today large' }).click()
  const large = coach.getByRole('dialog', { name: 'Who needs you today' })
  // Lifted once the large view is open, so that "Try again" is what fetches the list, and not an
  // earlier request.
  await coach.unroute('**/dashboard/needs-you')
  await large.getByRole('button', { name: 'Try again' }).click()
  await expect(large.getByRole('button', { name: 'Message' }).first()).toBeVisible()
})

test('a client who was archived no longer needs the coach', async ({ coach }) => {
  // A locator is looked up anew at each use, so the same row serves for the check at the end,
  // after the dashboard was left and opened again.
  const row = widget(coach, 'Who needs you today').getByRole('button', { name: /Ingrid Sol/ })
  await expect(row).toBeVisible()
  await coach.getByRole('link', { name: 'Clients', exact: true }).click()
  await coach.getByRole('checkbox', { name: 'Select Ingrid Sol' }).click()
  await coach.getByRole('toolbar', { name: 'Selection' }).getByRole('button', { name: 'Archive' }).click()
  await expect(coach.getByText('Client archived')).toBeVisible()
  await coach.getByRole('link', { name: 'Dashboard' }).click()
  // The list has to be filled before the row is looked for: while it is still loading the row is
  // missing too, and the last check would pass for nothing.
  await expect(widget(coach, 'Who needs you today').getByText('Start here')).toBeVisible()
  await expect(row).toBeHidden()
})
