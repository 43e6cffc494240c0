/*
 * Times the import of a 10,000-row spreadsheet from the moment the file is chosen until its review
 * can begin, and what the import costs other requests meanwhile. A practice is first given 300
 * clients, and the generated file names those same clients, so its rows can be matched to people
 * who exist. A page then uploads the file and polls from inside the browser, and its raw timings
 * come back to be turned into figures. The review must be ready before the last step, which types
 * into one of its columns.
 */
import type { Browser, Page } from '@playwright/test'
import { clients } from '../server/accounts'
import { PEOPLE } from '../server/seed/people'
import type { Store } from '../server/store'
import { startServer } from '../tests/support/server'
import { freshCoach, typeSlowedDown } from './browser'
import { practiceId, practiceOf } from './practice'
import { type Figure, ms, requestFigure, slowedFigure } from './table'

const PEOPLE_IN_FILE = 300
const ROWS = 10_000
const READY_WITHIN = 5000
const PREVIEWED_WITHIN = 500
const OTHERS_WITHIN = 50
const KEY_WITHIN = 50

/**
 * Shared by the stored clients and the rows of the file, so both spell a name alike: index 7 gives
 * "Member 007 Vale" in each.
 */
const nameOf = (index: number) => `Member ${String(index).padStart(3, '0')} Vale`

function addMembers(store: Store) {
  const org_id = practiceId(store)
  for (let index = 0; index < PEOPLE_IN_FILE; index++) {
    store.insert(clients, { org_id, full_name: nameOf(index), status: 'active', timezone: 'Europe/Berlin' })
  }
}

/** Six metrics of three hundred people, a row for each day that somebody weighed themselves. */
function largeFile(): string {
  const lines = ['Date,Name,Weight,Body fat %,Waist (cm),Steps,Sleep,Water (ml)']
  const start = Date.now() - 60 * 86_400_000
  for (let row = 0; row < ROWS; row++) {
    // Three hundred successive rows share a day, one per client. Row 299 is still on the first day
    // and row 300 starts the second; row 9999 falls on day 33, which is 27 days ago, so no row
    // lies in the future.
    const day = new Date(start + Math.floor(row / PEOPLE_IN_FILE) * 86_400_000).toISOString().slice(0, 10)
    // Runs from 0 to 4 in quarters: row 20 leaves 3, so 0.75 is added and its weight is 170.75.
    const swing = (row % 17) / 4
    lines.push(
      `${day},${nameOf(row % PEOPLE_IN_FILE)},${170 + swing},${20 + swing},${80 + swing},${7000 + (row % 900)},7.5,2500`,
    )
  }
  return lines.join('\n')
}

/** From choosing the file until its review can begin, while another coach goes on asking for clients. */
async function upload(page: Page, text: string) {
  await page.goto('/data-import')
  // The wall clock, because the end is read inside the page, where performance.now() counts from
  // another origin.
  const started = Date.now()
  const file = { name: 'members.csv', mimeType: 'text/csv', buffer: Buffer.from(text) }
  await page.getByLabel('Spreadsheet to import').setInputFiles(file)
  // The last part of this address is the id that the polling below reads from location.
  await page.waitForURL(/data-import\/.+/)
  await page.waitForLoadState()
  // This function is sent to the page as text, so it sees nothing of this module; the start time
  // and the storage key have to be passed in as its argument.
  return page.evaluate(
    async ({ started, token }) => {
      const headers = { authorization: `Bearer ${localStorage.getItem(token)}` }
      const id = location.pathname.split('/').at(-1)
      const others: number[] = []
      // Asks without a pause until the import is ready or has failed. The timed request comes
      // before the status check, so "others" holds at least one number when its maximum is taken.
      for (;;) {
        const asked = performance.now()
        await (await fetch('/api/org-metrics', { headers })).text()
        others.push(performance.now() - asked)
        const { data } = await (await fetch(`/api/imports/${id}`, { headers })).json()
        if (data.status === 'failed') throw new Error(data.error)
        if (data.status !== 'ready_for_review') continue
        const ready = Date.now() - started
        const previews: number[] = []
        for (let run = 0; run < 5; run++) {
          const began = performance.now()
          const body = JSON.stringify({ mapping: data.mapping })
          await fetch(`/api/imports/${id}/preview`, {
            method: 'POST',
            headers: { ...headers, 'content-type': 'application/json' },
            body,
          })
          previews.push(performance.now() - began)
        }
        return { ready, others, previews }
      }
    },
    { started, token: 'laravel_jwt_token' },
  )
}

/** A large file, from its upload to its review. */
export async function measureImports(browser: Browser): Promise<Figure[]> {
  const server = await startServer(await practiceOf('many-members', PEOPLE, addMembers))
  const context = await freshCoach(browser, server)
  const page = await context.newPage()
  const { ready, others, previews } = await upload(page, largeFile())
  const slowest = Math.max(...others)
  await page.getByText('Clients in this file').waitFor()
  await page.getByRole('button', { name: /^Column by column/ }).click()
  // Column C is Weight, the third heading of the generated file.
  await page.getByLabel('Unit of column C').focus()
  const inUnit = await typeSlowedDown(page, 'pound')
  await context.close()
  await server.stop()
  const what = `${ROWS} rows of ${PEOPLE_IN_FILE} clients`
  return [
    { what: `${what} ready for review`, figure: ms(ready), target: ms(READY_WITHIN), missed: ready > READY_WITHIN },
    {
      what: 'Slowest of the other requests meanwhile',
      figure: ms(slowest),
      target: ms(OTHERS_WITHIN),
      missed: slowest > OTHERS_WITHIN,
    },
    requestFigure('Their preview', previews, PREVIEWED_WITHIN),
    slowedFigure('Key in the unit of a column', inUnit, KEY_WITHIN),
  ]
}
