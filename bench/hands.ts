import type { Browser, Page } from '@playwright/test'
import { startServer } from '../tests/support/server'
import { freshCoach, slowDown, untilPicture } from './browser'
import { BENCH_WORKOUT, listsOf, type Sizes } from './practice'
import { type Figure, median, ms, times } from './table'

const SMALL: Sizes = { clients: 100, exercises: 300, rows: 20 }
const USUAL: Sizes = { clients: 1000, exercises: 3000, rows: 200 }
const LARGE: Sizes = { ...USUAL, clients: 10_000 }

const SLOW = 4
const AT_MOST = 50

/** Measures something in a page that shows lists of one size; one number for each try. */
type Measure = (page: Page) => Promise<number[]>

/** The median at full speed, and with the processor slowed down. */
interface Times {
  usual: number
  slowed: number
}

/** How long lists and editors take to answer the coach's hand. */
export async function measureHands(browser: Browser): Promise<Figure[]> {
  const inPractice = async (sizes: Sizes, measures: Measure[]): Promise<Times[]> => {
    const server = await startServer(await listsOf(sizes))
    const results: Times[] = []
    for (const measure of measures) {
      const speeds: number[] = []
      for (const rate of [1, SLOW]) {
        const context = await freshCoach(browser, server)
        const page = await context.newPage()
        await slowDown(page, rate)
        speeds.push(median(await measure(page)))
        await context.close()
      }
      results.push({ usual: speeds[0]!, slowed: speeds[1]! })
    }
    await server.stop()
    return results
  }

  const measures = [openClients, typeInClients, typeInExercises, typeInWorkout, dropRow, undo, redo]
  const [fewClients, ...small] = await inPractice(SMALL, measures)
  const [clients, ...usual] = await inPractice(USUAL, measures)
  const [manyClients] = await inPractice(LARGE, [openClients])
  const names = [
    'Key in the search of 1,000 clients',
    'Key in the search of 3,000 exercises',
    'Key in a field of a workout of 200 rows',
    'Dropping a row in this workout',
    'Undo in this workout',
    'Redo in this workout',
  ]
  const shown = ({ usual, slowed }: Times) => `${ms(usual)}, slowed ${ms(slowed)}`
  return [
    { what: 'From a click to the list of 100 clients', figure: shown(fewClients!) },
    {
      what: 'From a click to the list of 1,000 clients',
      figure: shown(clients!),
      tenfold: times(clients!.usual, fewClients!.usual),
    },
    {
      what: 'From a click to the list of 10,000 clients',
      figure: shown(manyClients!),
      tenfold: times(manyClients!.usual, clients!.usual),
    },
    ...names.map((what, index) => {
      const found = usual[index]!
      return {
        what,
        figure: shown(found),
        target: `slowed ${AT_MOST} ms`,
        missed: found.slowed > AT_MOST,
        tenfold: times(found.slowed, small[index]!.slowed),
      }
    }),
  ]
}

const CLIENT_NAME = 'tbody .font-medium.truncate'

const openClients: Measure = async (page) => {
  const tries: number[] = []
  for (let index = 0; index < 5; index++) {
    await page.goto('/')
    await page.waitForLoadState('networkidle')
    const link = page.getByRole('link', { name: 'Clients', exact: true }).first()
    tries.push(await untilPicture(page, 'click', () => link.click(), CLIENT_NAME))
  }
  return tries
}

const typeInClients: Measure = async (page) => {
  await page.goto('/clients')
  await page.locator(CLIENT_NAME).first().waitFor()
  await page.getByLabel('Search clients').focus()
  return typed(page, 'anna keller')
}

const typeInExercises: Measure = async (page) => {
  await page.goto('/exercise-library')
  await page.waitForLoadState('networkidle')
  await page.getByPlaceholder('Search exercises').first().focus()
  return typed(page, 'bench press')
}

const typeInWorkout: Measure = async (page) => {
  await openWorkout(page)
  await rows(page).nth(5).getByLabel('Reps', { exact: true }).focus()
  return typed(page, '12-15 easy')
}

const dropRow: Measure = async (page) => {
  await openWorkout(page)
  const tries: number[] = []
  for (let index = 0; index < 5; index++) {
    const grip = rows(page).nth(0).locator('[data-drag-handle]')
    const to = rows(page).nth(3)
    tries.push(await untilPicture(page, 'drop', () => grip.dragTo(to, { targetPosition: { x: 300, y: 40 } })))
  }
  return tries
}

const undo: Measure = async (page) => {
  await dropRow(page)
  return pressed(page, ['Control+z', 'Control+z', 'Control+z', 'Control+z', 'Control+z'])
}

const redo: Measure = async (page) => {
  await undo(page)
  return pressed(
    page,
    Array.from({ length: 5 }, () => 'Control+Shift+z'),
  )
}

const rows = (page: Page) => page.locator('[data-exercise-row-id]')

async function openWorkout(page: Page) {
  await page.goto(`/workout/edit/${BENCH_WORKOUT}`)
  await rows(page).first().waitFor()
  // The library beside the workout.
  await page.getByPlaceholder('Search exercises').first().waitFor()
  await page.waitForLoadState('networkidle')
}

const typed = (page: Page, text: string) => pressed(page, [...text])

/** From each key to the next picture, in the rhythm of somebody who types fast. */
async function pressed(page: Page, keys: string[]) {
  const tries: number[] = []
  for (const key of keys) {
    tries.push(await untilPicture(page, 'keydown', () => page.keyboard.press(key === ' ' ? 'Space' : key)))
    await page.waitForTimeout(120)
  }
  return tries
}
