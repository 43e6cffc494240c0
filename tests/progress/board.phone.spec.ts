/*
 * Drags a card to the top of the board with raw touch events and checks that the new order is
 * saved and survives a reload. The touches go through a DevTools session, which is Chromium's own
 * protocol.
 */
import { LOADING_SIGNS } from '../support/inspection'
import { ask, expect, test } from '../support/journey'

test('on a phone a card of the progress board is carried by its handle', async ({ coach }) => {
  const order = () =>
    coach.locator('[data-slot]').evaluateAll((slots) => slots.map((slot) => slot.getAttribute('data-slot')))
  const [client] = (await ask(coach, '/clients')).filter(
    (one: { full_name: string }) => one.full_name === 'Jonas Weber',
  )
  await coach.goto(`/clients/${client.id}?tab=cockpit`)
  await coach.getByRole('button', { name: 'Customize' }).tap()
  // What still arrives in the cards above would push the handle away from the finger.
  await expect(coach.locator(LOADING_SIGNS)).toHaveCount(0)
  const handle = coach.getByRole('button', { name: 'Move Latest Check-in' })
  await handle.evaluate((element) => element.scrollIntoView({ block: 'center' }))
  const from = (await handle.boundingBox())!
  const x = from.x + from.width / 2
  let y = from.y + from.height / 2

  const finger = await coach.context().newCDPSession(coach)
  // Reads x and y at the moment of the call, so changing y is enough to move the finger. A
  // touchEnd must carry no points.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd') =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: type === 'touchEnd' ? [] : [{ x, y }] })
  await touch('touchStart')
  // From y = 100 the finger reports 100, 88, 76, 64, 52 and 40, then stops.
  for (; y > 30; y -= 12) await touch('touchMove')
  // The order must change while the finger is still down; the release then saves it.
  await expect.poll(async () => (await order())[0]).toBe('checkin')
  const saved = coach.waitForResponse((reply) => reply.request().method() === 'PUT')
  await touch('touchEnd')
  await saved
  await coach.reload()
  await expect.poll(async () => (await order())[0]).toBe('checkin')
})
