/*
 * Measures the roadmap of a client: its requests, moving the pointer along the timeline, and
 * typing in two of its fields. The requests go first, before a page is open that could ask for the
 * same things. The browser part then stays in one page, where each step has to leave things ready
 * for the next. The slowdown is switched on around the measured actions and off again after them.
 */
import type { Browser, Page } from '@playwright/test'
import { shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import { startServer } from '../tests/support/server'
import { freshCoach, slowDown, typeSlowedDown, untilFrame, untilQuiet } from './browser'
import { eightPhases } from './practice'
import { type Figure, requestFigure, slowedFigure } from './table'
import { askAsCoach } from './training'

const TRIES = 5
const SLOW = 4
const AT_MOST = 50

/** What the roadmap asks for, by path below the client. */
const today = toIsoDate(new Date())
/**
 * Goes back 103 weeks, or 721 days, so that with the current week 104 calendar weeks are touched.
 */
const twoYears = `from=${shiftIsoDate(today, -103 * 7)}&to=${today}`
const CALLS = {
  '104 weeks': `week-stats?${twoYears}`,
  'targets of 104 weeks': `targets?${twoYears}`,
  phases: 'week-stats/phases',
}

/** The roadmap of a client with two years of data and eight phases. */
export async function measureGoals(browser: Browser): Promise<Figure[]> {
  const server = await startServer(await eightPhases())
  const { ask, clientId } = await askAsCoach(server)
  const requests: Figure[] = []
  for (const [what, path] of Object.entries(CALLS)) {
    const tries: number[] = []
    // Six calls for each path, as TRIES itself is included.
    for (let run = 0; run <= TRIES; run++) tries.push(await ask(`/clients/${clientId}/${path}`))
    requests.push(requestFigure(`Roadmap: ${what}`, tries, AT_MOST))
  }

  const context = await freshCoach(browser, server)
  const page = await context.newPage()
  await page.goto(`/clients/${clientId}?tab=roadmap`)
  // Shows the whole span; hoverWeeks needs at least 50 weeks, as it goes up to index 49.
  await page.getByRole('button', { name: 'All', exact: true }).click()
  await page
    .getByRole('button', { name: /^Week of/ })
    .first()
    .waitFor()
  await untilQuiet(page)
  const hovering = await hoverWeeks(page)

  await page
    .getByRole('article')
    .first()
    .getByRole('button', { name: /^Week of/ })
    .first()
    .click()
  const inNote = await typeIn(page, 'Coach note')
  // Closes the week with its note before the button for a new phase is used.
  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: 'New phase' }).click()
  await page.getByRole('button', { name: /More/ }).last().click()
  const inPhase = await typeIn(page, 'Phase goal')
  await context.close()
  await server.stop()
  return [
    ...requests,
    slowedFigure('Figures of a week under the pointer, in a timeline of two years', hovering, AT_MOST),
    slowedFigure('Key in the note on a week', inNote, AT_MOST),
    slowedFigure('Key in a new phase', inPhase, AT_MOST),
  ]
}

/**
 * Moves the pointer over ten neighbouring weeks, from index 40 to 49. Another week each time makes
 * the pointer really move, which the awaited event needs.
 */
async function hoverWeeks(page: Page) {
  const weeks = page.getByRole('button', { name: /^Week of/ })
  await slowDown(page, SLOW)
  const tries: number[] = []
  for (let week = 40; week < 40 + 2 * TRIES; week++) {
    // No selector is given, so the time ends at the first frame after the movement. With force,
    // Playwright skips its checks of whether the element can be acted on.
    tries.push(await untilFrame(page, 'pointermove', () => weeks.nth(week).hover({ force: true })))
    await page.waitForTimeout(120)
  }
  await slowDown(page, 1)
  return tries
}

/**
 * Focus is set first, because the keys go to whatever has it.
 */
async function typeIn(page: Page, label: string) {
  await page.getByLabel(label).focus()
  return typeSlowedDown(page, 'sleeps better')
}
