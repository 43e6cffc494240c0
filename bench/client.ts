/*
 * Measures the page of one client in two ways: how long the server takes for what the page asks,
 * and how long a key takes to show in two editors. It first records the GET requests that opening
 * the client causes, then repeats them one at a time from inside the page and reports the slowest.
 * Typing comes afterwards in the same page, first in a note and then in a form.
 */
import type { Browser, Page } from '@playwright/test'
import { startServer } from '../tests/support/server'
import { freshCoach, typeSlowedDown, untilQuiet } from './browser'
import { EAGER, longRecord } from './practice'
import { type Figure, median, ms, slowedFigure } from './table'

const RUNS = 5
const AT_MOST = 50
const TYPED = 'sleeps better'

/** The page of a client with two years of data, 300 notes, 500 files and a check-in of 60 questions. */
export async function measureClient(browser: Browser): Promise<Figure[]> {
  const server = await startServer(await longRecord())
  const context = await freshCoach(browser, server)
  const page = await context.newPage()
  await page.goto('/clients')
  await page.getByRole('searchbox').first().fill(EAGER.name)
  const link = page.getByRole('link', { name: EAGER.name }).first()
  await link.waitFor()

  // A set, so a path asked for twice is timed once. The query belongs to the key, so the same path
  // with other parameters counts separately. Listening starts before the click, or the first
  // requests would be lost.
  const asked = new Set<string>()
  page.on('request', (request) => {
    const { pathname, search } = new URL(request.url())
    if (request.method() === 'GET' && pathname.startsWith('/api/')) asked.add(pathname + search)
  })
  await link.click()
  await page.getByText('Coach Notes').waitFor()
  await untilQuiet(page)

  const requests: { path: string; took: number }[] = []
  // One path after the other, so that the requests don't wait for each other as they may when the
  // page loads.
  for (const path of asked) requests.push({ path, took: median(await timed(page, path)) })
  requests.sort((one, other) => other.took - one.took)
  const slowest = requests[0]!

  await page.getByRole('button', { name: 'Add note' }).first().click()
  await page.getByPlaceholder('Write your note here...').focus()
  const inNote = await typeSlowedDown(page, TYPED)
  // Leaves the note without keeping it, so its dialog is out of the way before the form is opened.
  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: 'Discard' }).click()

  await page.getByRole('button', { name: /Check-in Weekly/ }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Edit', exact: true }).click()
  await page.getByRole('button', { name: 'Question 30', exact: true }).click()
  await page.getByLabel('Question text').focus()
  const inForm = await typeSlowedDown(page, TYPED)

  await context.close()
  await server.stop()
  // For the table the path loses its query, and its first run of 20 or more letters, digits,
  // hyphens or underscores becomes an ellipsis: /api/clients/ with a UUID and /notes is shown as
  // /api/clients/…/notes.
  return [
    {
      what: `The slowest of the ${requests.length} requests of a client's Dashboard`,
      figure: `${ms(slowest.took)}, ${slowest.path.replace(/\?.*/, '').replace(/[\w-]{20,}/, '…')}`,
      target: ms(AT_MOST),
      missed: slowest.took > AT_MOST,
    },
    slowedFigure('Key in a note about a client', inNote, AT_MOST),
    slowedFigure("Key in a client's form of 60 questions", inForm, AT_MOST),
  ]
}

/**
 * Runs in the page because the token is in its localStorage and the paths are relative. Reading
 * the whole body keeps the clock running until the last byte, and no-store keeps the browser's
 * cache from answering.
 */
const timed = (page: Page, path: string) =>
  page.evaluate(
    async ([path, runs]) => {
      const headers = { authorization: `Bearer ${localStorage.getItem('laravel_jwt_token')}` }
      const tries: number[] = []
      for (let run = 0; run < runs; run++) {
        const asked = performance.now()
        await (await fetch(path, { headers, cache: 'no-store' })).arrayBuffer()
        tries.push(performance.now() - asked)
      }
      return tries
    },
    [path, RUNS] as const,
  )
