/*
 * Carries the Leads widget to the top of the dashboard with one long touch, then reloads to see
 * that the new order was kept.
 */
import { expect, test } from '../support/journey'

test('on a phone a widget is carried by its handle while the page stands still', async ({ coach }) => {
  const order = () =>
    coach.locator('[data-slot]').evaluateAll((slots) => slots.map((slot) => slot.getAttribute('data-slot')))
  await coach.getByRole('button', { name: 'Customize' }).tap()
  const handle = coach.getByRole('region', { name: 'Leads' }).getByTitle('Drag to reorder')
  // Clear of the tab bar.
  await handle.evaluate((element) => element.scrollIntoView({ block: 'center' }))
  const from = (await handle.boundingBox())!
  const x = from.x + from.width / 2
  // touch reads y anew at each call: the loop takes 12 off per touchMove until y is 30 or less,
  // and there the finger rests.
  let y = from.y + from.height / 2

  const finger = await coach.context().newCDPSession(coach)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd') =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: type === 'touchEnd' ? [] : [{ x, y }] })
  await touch('touchStart')
  // Up to the edge, where the page scrolls by itself until the first widget is reached.
  for (; y > 30; y -= 12) await touch('touchMove')
  // Polled with the finger still down, because the page goes on scrolling meanwhile; lifting it
  // earlier could drop Leads short of the first place.
  await expect.poll(order).toEqual(['leads', 'who', 'day'])
  const saved = coach.waitForResponse((reply) => reply.request().method() === 'PUT')
  await touch('touchEnd')
  await saved
  await coach.reload()
  await expect.poll(order).toEqual(['leads', 'who', 'day'])
})
