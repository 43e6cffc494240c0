/*
 * Opens the photo comparison from a week of the roadmap, drags one photo with a finger and checks
 * that the other stays put, that the move can be reset, and that closing leads back to the week.
 * The week is worked out from the client's first listed photo, so the test needs no fixed date.
 */
import { ask, expect, test } from '../support/journey'

test('on a phone photos compared from the roadmap are moved by a finger', async ({ coach }) => {
  // Triples the time limit, since the alignment below alone may take a minute.
  test.slow()
  const [client] = (await ask(coach, '/clients')).filter(
    (one: { full_name: string }) => one.full_name === 'Jonas Weber',
  )
  const [newest] = await ask(coach, `/clients/${client.id}/media-entries?media_type=photo`)
  const monday = new Date(`${newest.recorded_date.slice(0, 10)}T12:00:00Z`)
  // Steps back to Monday. Sunday is 0 and gives (0 + 6) % 7 = 6 days back, Wednesday is 3 and
  // gives 2, Monday gives 0.
  monday.setUTCDate(monday.getUTCDate() - ((monday.getUTCDay() + 6) % 7))
  await coach.goto(`/clients/${client.id}?tab=roadmap`)
  // The timeline above has a button of the same name, which leads to the week's row.
  const phases = coach.getByRole('article')
  await phases.getByRole('button', { name: `Week of ${monday.toISOString().slice(0, 10)}` }).tap()
  await coach.getByRole('button', { name: 'Compare' }).tap()
  const comparison = coach.getByRole('dialog', { name: 'Compare progress photos' })
  await expect(comparison.getByText('Auto-aligned · see original')).toBeVisible({ timeout: 60_000 })

  const photo = comparison.getByRole('region', { name: 'Before' }).getByRole('img')
  const other = comparison.getByRole('region', { name: 'After' }).getByRole('img')
  // Measured after the alignment, which may itself move the photos.
  const from = (await photo.boundingBox())!
  const otherFrom = await other.boundingBox()
  const [x, y] = [from.x + from.width / 2, from.y + from.height / 2]
  const finger = await coach.context().newCDPSession(coach)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', right = 0) =>
    finger.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: type === 'touchEnd' ? [] : [{ x: x + right, y: y + right }],
    })
  await touch('touchStart')
  // Distances from the starting point, not from the previous move, so the photo ends 25 to the
  // right.
  for (const right of [6, 14, 25]) await touch('touchMove', right)
  await touch('touchEnd')
  await expect.poll(async () => Math.round((await photo.boundingBox())!.x - from.x)).toBe(25)
  expect(await other.boundingBox()).toEqual(otherFrom)

  await comparison.getByRole('button', { name: 'Reset moves' }).tap()
  await expect.poll(() => photo.boundingBox()).toEqual(from)
  await comparison.getByRole('button', { name: 'Close' }).tap()
  await expect(comparison).toBeHidden()
  // The week that it was opened from is still there.
  await expect(coach.getByRole('heading', { name: 'Progress photos' })).toBeVisible()
})
