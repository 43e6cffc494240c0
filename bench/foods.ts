/*
 * Measures a food library of 11,000 entries from three sides: requests to its API, opening its
 * table, and typing in its search and in the form for a new food. The requests are sent from this
 * process with a token of their own, so no browser takes part in them. The browser part repeats a
 * whole visit in a new context each time. Opening is timed at full speed; the slowdown is set
 * after it and stays until the context closes.
 */
import type { Browser, Page } from '@playwright/test'
import { type RunningServer, startServer } from '../tests/support/server'
import { freshCoach, signIn, slowDown, untilFrame, untilQuiet } from './browser'
import { foodsOf } from './practice'
import { type Figure, median, ms } from './table'

const FOODS = 11_000
const RUNS = 5
const SLOW = 4
const AT_MOST = 50
const TABLE_AT_MOST = 2000

/**
 * The Greek word is written as it is, since fetch encodes it as UTF-8 in the address; the spaces
 * are already encoded.
 */
const CALLS = {
  'a search': 'search=chicken%20breast&limit=50',
  'a search in Greek': 'search=κοτόπουλο&limit=50',
  'a page': 'page=3&limit=50',
  'a page of one category': 'categories=fruit&page=1&limit=50',
}

/** The food database after the public food tables were imported. */
export async function measureFoods(browser: Browser): Promise<Figure[]> {
  const server = await startServer(await foodsOf(FOODS))
  const figures = await measureCalls(server)

  const table: number[] = []
  const search: number[] = []
  const editor: number[] = []
  for (let run = 0; run < RUNS; run++) {
    const context = await freshCoach(browser, server)
    const page = await context.newPage()
    table.push(await openTable(page))
    await untilQuiet(page)
    // Set only now, so that the time to the table is that of the full speed. It needs no reset,
    // because the page is thrown away at the end of the run.
    await slowDown(page, SLOW)
    search.push(...(await typed(page, 'Search foods by name or tag...', 'chicken br')))
    await page.getByRole('button', { name: 'Add Food' }).click()
    editor.push(...(await typed(page, 'e.g., Chicken Breast (raw)', 'rice cakes')))
    await context.close()
  }
  await server.stop()
  return [
    ...figures,
    {
      what: 'From a click to the table of 11,000 foods',
      figure: ms(median(table)),
      target: ms(TABLE_AT_MOST),
      missed: median(table) > TABLE_AT_MOST,
    },
    keyFigure('Key in the search of 11,000 foods', search),
    keyFigure('Key in the name of a new food', editor),
  ]
}

/**
 * The median decides whether the target is missed; the slowest key is only shown. Keys of 20, 30
 * and 90 ms meet a target of 50.
 */
const keyFigure = (what: string, tries: number[]): Figure => ({
  what,
  figure: `slowed ${ms(median(tries))}, slowest ${ms(Math.max(...tries))}`,
  target: `slowed ${AT_MOST} ms`,
  missed: median(tries) > AT_MOST,
})

async function measureCalls(server: RunningServer): Promise<Figure[]> {
  const headers = { authorization: `Bearer ${await signIn(server)}` }
  // The library is asked for by organization, so the id of the coach's first one goes into each
  // query.
  const organizations = await fetch(`${server.url}/api/organizations`, { headers }).then((response) => response.json())
  const figures: Figure[] = []
  for (const [what, query] of Object.entries(CALLS)) {
    const tries: number[] = []
    // Six calls: the first is reported on its own, the other five give the median.
    for (let run = 0; run <= RUNS; run++) {
      const asked = performance.now()
      const path = `/api/food-library?org_id=${organizations.data[0].id}&${query}`
      const response = await fetch(`${server.url}${path}`, { headers })
      // The body is read before the clock stops, so the transfer counts too.
      await response.arrayBuffer()
      // An error may come back very quickly; throwing keeps it from passing as a good time.
      if (!response.ok) throw new Error(`${path} answered ${response.status}`)
      tries.push(performance.now() - asked)
    }
    // Split off because a first call can carry work that later ones are spared, and it would blur
    // the median.
    const [first, ...usual] = tries as [number, ...number[]]
    figures.push({
      what: `Food library: ${what}`,
      figure: `${ms(median(usual))}, first ${ms(first)}`,
      target: `${AT_MOST} ms`,
      missed: median(usual) > AT_MOST,
    })
  }
  return figures
}

/**
 * The link to the table is waited for after the pointer rests on its parent entry. The clock runs
 * from the click until a row with a button is shown, not merely the empty page.
 */
async function openTable(page: Page) {
  await page.goto('/')
  await page.waitForLoadState('networkidle')
  await page.getByRole('link', { name: 'Nutrition Library' }).hover()
  const link = page.getByRole('link', { name: 'Food Database' })
  await link.waitFor()
  return untilFrame(page, 'click', () => link.click(), 'tbody tr button')
}

/**
 * Leaves the speed of the processor alone, as the caller has already slowed it. Returns the
 * milliseconds for each character, spaces included.
 */
async function typed(page: Page, placeholder: string, text: string) {
  await page.getByPlaceholder(placeholder).focus()
  await untilQuiet(page)
  const tries: number[] = []
  for (const key of text) {
    tries.push(await untilFrame(page, 'keydown', () => page.keyboard.press(key === ' ' ? 'Space' : key)))
    // A pause between keys, so that they come one by one instead of queueing behind each other.
    await page.waitForTimeout(120)
  }
  return tries
}
