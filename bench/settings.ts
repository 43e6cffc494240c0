/*
 * Measures typing in two settings of the coach, and then the recurring jobs for notices when there
 * is nothing to tell. The typing needs a server and a browser on the demonstration practice. The
 * jobs run without either, directly on the store of a larger practice.
 */
import { join } from 'node:path'
import type { Browser } from '@playwright/test'
import { Files } from '../server/files'
import { deliverNotices } from '../server/push'
import { sendDigests } from '../server/rooms/assistant/digest'
import { notifyArrivals } from '../server/rooms/settings/notices/arrivals'
import { notifyClosings } from '../server/rooms/settings/notices/closings'
import { Store } from '../server/store'
import { startServer } from '../tests/support/server'
import { freshCoach, typeSlowedDown } from './browser'
import { demonstration, yearOf } from './practice'
import { type Figure, requestFigure, slowedFigure } from './table'

const AT_MOST = 50
const CLIENTS = 300
const ROUNDS = 6

/** Typing in the settings that are saved by themselves, and what watching for notices costs while nothing happens. */
export async function measureSettings(browser: Browser): Promise<Figure[]> {
  const server = await startServer(await demonstration())
  const context = await freshCoach(browser, server)
  const page = await context.newPage()
  await page.goto('/settings?tab=coach-workflow')
  await page.getByRole('button', { name: 'Fatigue Management Defaults' }).click()
  await page.getByLabel('Default Taper Instructions').click()
  const inText = await typeSlowedDown(page, 'fewer sets')
  await page.getByRole('button', { name: 'Workout Builder Defaults' }).click()
  await page.getByRole('button', { name: 'More categories' }).click()
  await page.getByRole('region', { name: 'Strength' }).getByLabel('Reps', { exact: true }).click()
  const inRow = await typeSlowedDown(page, '8-10')
  await context.close()
  // Browser context and server are closed before "quietRounds" runs below, so that they don't
  // compete with it for time.
  await server.stop()
  return [
    slowedFigure('Key in the instructions of a fatigue period', inText, AT_MOST),
    slowedFigure('Key in a sample row, with those of all modalities open', inRow, AT_MOST),
    requestFigure(`Round of the notices of ${CLIENTS} clients, with nothing to tell`, await quietRounds(), AT_MOST),
  ]
}

/**
 * Opens the kept practice directly, without making a copy. The jobs share one store and one "now",
 * so no time passes for them between the rounds.
 */
async function quietRounds(): Promise<number[]> {
  const folder = await yearOf(CLIENTS)
  const store = new Store(join(folder, 'practice.db'))
  const job = { store, files: new Files(join(folder, 'files'), Buffer.from('made for measuring')), now: new Date() }
  const tries: number[] = []
  // The first rounds note where each client's history ends.
  for (let round = -CLIENTS / 20; round < ROUNDS; round++) {
    const start = performance.now()
    for (const run of [notifyArrivals, notifyClosings, sendDigests, deliverNotices]) await run(job)
    // With 300 clients the count starts at -15: fifteen rounds run unmeasured, then rounds 0 to 5
    // give the six times. Each time covers the four jobs together, one after the other.
    if (round >= 0) tries.push(performance.now() - start)
  }
  store.close()
  return tries
}
