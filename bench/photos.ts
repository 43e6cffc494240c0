import type { Browser } from '@playwright/test'
import { startServer } from '../tests/support/server'
import { freshCoach, slowDown, untilFrame, untilQuiet } from './browser'
import { twoYearsOfTraining } from './practice'
import { type Figure, requestFigure, slowedFigure } from './table'
import { askAsCoach } from './training'

const TRIES = 8
const AT_MOST = 50
const SLOW = 4

/** Progress photos of a client with two years of weights, and moving one of two that are compared. */
export async function measurePhotos(browser: Browser): Promise<Figure[]> {
  const server = await startServer(await twoYearsOfTraining())
  const { ask, clientId } = await askAsCoach(server)
  const contexts: number[] = []
  // Another URL each time, or the cached response would be measured.
  for (let run = 0; run <= TRIES; run++) {
    contexts.push(await ask(`/clients/${clientId}/progress-photos/context?run=${run}`))
  }

  const context = await freshCoach(browser, server)
  const page = await context.newPage()
  await page.goto(`/clients/${clientId}?tab=cockpit`)
  await page.locator('[data-slot="photos"]').getByRole('button', { name: 'Compare' }).click()
  await untilQuiet(page)
  // The analysis of the two photos, which only the first run needs, would hold up every frame.
  await page.getByText('Detecting body…').waitFor({ state: 'hidden', timeout: 120_000 })
  await untilQuiet(page)
  const photo = (await page.getByRole('region', { name: 'Before' }).getByRole('img').boundingBox())!
  const [x, y] = [photo.x + photo.width / 2, photo.y + photo.height / 2]
  await page.mouse.move(x, y)
  await page.mouse.down()
  await slowDown(page, SLOW)
  const moves: number[] = []
  for (let step = 1; step <= 3 * TRIES; step++) {
    moves.push(await untilFrame(page, 'pointermove', () => page.mouse.move(x + 3 * step, y)))
  }
  await context.close()
  await server.stop()
  return [
    requestFigure('Progress photos: weight and phase of their days', contexts, AT_MOST),
    slowedFigure('Move of a compared photo', moves, AT_MOST),
  ]
}
