/*
 * Measures how lists and editors respond, in practices of different sizes, and shows how the time
 * grows with the data. Each measure drives a fresh page and returns lists of milliseconds under
 * the names of what it timed. inPractice starts a server for one size, repeats the measures at
 * full and at reduced speed, and boils each list down to a median. The rows are then built by
 * comparing the sizes. A new measure needs its name in KEYS or STEPS and its function in the list
 * of measures.
 */
import type { Browser, Page } from '@playwright/test'
import { startServer } from '../tests/support/server'
import { freshCoach, slowDown, untilFrame, untilQuiet } from './browser'
import { BENCH_CHAT, BENCH_FORM, BENCH_WORKOUT, listsOf, type Sizes } from './practice'
import { type Figure, median, ms, times } from './table'

/**
 * A tenth of the usual practice in every number, so that the quotient of the two times shows the
 * cost of ten times the data.
 */
const SMALL: Sizes = { clients: 100, exercises: 300, rows: 20 }
const USUAL: Sizes = { clients: 1000, exercises: 3000, rows: 200 }
/**
 * Ten times the clients and nothing else, since only the opening of their list is measured at this
 * size.
 */
const LARGE: Sizes = { ...USUAL, clients: 10_000 }

const SLOW = 4
const AT_MOST = 50
/** Ten keys take two seconds, and whatever else the machine does in them decides a single run. */
const RUNS = 3

/** What is measured, with the texts of the table. The lists have the usual sizes there. */
const KEYS = {
  searchClients: 'Key in the search of 1,000 clients',
  searchExercises: 'Key in the search of 3,000 exercises',
  typeInWorkout: 'Key in a field of a workout of 200 rows',
  typeInChat: 'Key in a message below 2,000 others',
  searchChat: 'Key in the search of these messages',
  typeInForm: 'Key in the text of a question of 150',
  searchPalette: 'Key in the search of what can be added to this form',
}
/** These have no target. */
const STEPS = {
  findExercises: 'From the last key of a search to its exercises',
  drop: 'Dropping a row in the workout of 200 rows',
  undo: 'Undo in this workout',
  redo: 'Redo in this workout',
}
/**
 * openClients stands apart because its text changes with the size and it gets three rows instead
 * of one.
 */
type What = keyof typeof KEYS | keyof typeof STEPS | 'openClients'

/** Does something in a page several times, and tells how long each took. */
type Measure = (page: Page) => Promise<Partial<Record<What, number[]>>>

/** The median at full speed, and with the processor slowed down. */
interface Times {
  usual: number
  slowed: number
}

/** How long lists and editors take to answer the coach's hand. */
export async function measureHands(browser: Browser): Promise<Figure[]> {
  // One server serves all the measures of a size, while each run gets its own context. Changes
  // that a measure saves on the server would therefore be met by the runs after it.
  const inPractice = async (sizes: Sizes, measures: Measure[]) => {
    const server = await startServer(await listsOf(sizes))
    const medians = async (measure: Measure, rate: number) => {
      // Collects the times of all runs under their name before taking the median. Eleven keys of a
      // client's name in three runs give one median of 33 times, not a median of three medians.
      const tries = new Map<string, number[]>()
      for (let run = 0; run < RUNS; run++) {
        const context = await freshCoach(browser, server)
        const page = await context.newPage()
        // Slowed before the measure loads its page, so loading takes longer too; the measures
        // themselves don't touch the speed.
        await slowDown(page, rate)
        for (const [what, more] of Object.entries(await measure(page))) {
          tries.set(what, [...(tries.get(what) ?? []), ...more])
        }
        await context.close()
      }
      return [...tries].map(([what, all]) => [what, median(all)] as const)
    }
    const results: Partial<Record<What, Times>> = {}
    for (const measure of measures) {
      const usual = await medians(measure, 1)
      const slowed = new Map(await medians(measure, SLOW))
      // Both speeds run the same measure and so yield the same names, which is why the lookup
      // can't come back empty.
      for (const [what, time] of usual) results[what as What] = { usual: time, slowed: slowed.get(what)! }
    }
    await server.stop()
    // The type promises all names, but only those of the given measures are filled in. For the
    // large practice that is openClients alone.
    return results as Record<What, Times>
  }

  const measures = [openClients, typeInClients, typeInExercises, typeInWorkout, moveRows, typeInChat, typeInForm]
  const small = await inPractice(SMALL, measures)
  const usual = await inPractice(USUAL, measures)
  const large = await inPractice(LARGE, [openClients])
  const shown = ({ usual, slowed }: Times) => `${ms(usual)}, slowed ${ms(slowed)}`
  // Growth is taken from the times at full speed here. With 80 ms for 100 clients and 240 ms for
  // 1,000, 240 is set against 80. Without a smaller practice to compare with, the field stays
  // undefined.
  const opening = (clients: string, { openClients: now }: typeof small, before?: typeof small): Figure => ({
    what: `From a click to the list of ${clients} clients`,
    figure: shown(now),
    tenfold: before && times(now.usual, before.openClients.usual),
  })
  // Compares the slowed times, unlike the rows for opening the list, because the targets for keys
  // are set for the slowed processor as well.
  const figureOf = (key: What, what: string): Figure => ({
    what,
    figure: shown(usual[key]),
    tenfold: times(usual[key].slowed, small[key].slowed),
  })
  // Each opening is compared with the next smaller size. Keys are judged against the target, while
  // the rows made from STEPS carry neither target nor verdict.
  return [
    opening('100', small),
    opening('1,000', usual, small),
    opening('10,000', large, usual),
    ...(Object.entries(KEYS) as [What, string][]).map(([key, what]) => ({
      ...figureOf(key, what),
      target: `slowed ${AT_MOST} ms`,
      missed: usual[key].slowed > AT_MOST,
    })),
    ...(Object.entries(STEPS) as [What, string][]).map(([key, what]) => figureOf(key, what)),
  ]
}

/**
 * A link to a client inside the table: it shows that rows have arrived, not just the frame of the
 * page.
 */
const CLIENT_NAME = 'tbody a[href^="/clients/"]'

/**
 * Starts on the home page and lets its requests finish, so that they don't count towards the
 * click.
 */
const openClients: Measure = async (page) => {
  await page.goto('/')
  await page.waitForLoadState('networkidle')
  const link = page.getByRole('link', { name: 'Clients', exact: true }).first()
  return { openClients: [await untilFrame(page, 'click', () => link.click(), CLIENT_NAME)] }
}

const typeInClients: Measure = async (page) => {
  await page.goto('/clients')
  await page.locator(CLIENT_NAME).first().waitFor()
  await page.getByLabel('Search clients').focus()
  return { searchClients: await typed(page, 'anna keller') }
}

const typeInExercises: Measure = async (page) => {
  await page.goto('/exercise-library')
  await page.waitForLoadState('networkidle')
  const search = page.getByPlaceholder('Search exercises').first()
  await search.focus()
  const searchExercises = await typed(page, 'bench press')
  // The list follows the letters, so quick keys alone would not tell how long the coach waits.
  const findExercises: number[] = []
  // Each search starts from an empty list. Waiting for the message makes sure that no exercise
  // from the search before is still shown, which would match the selector at once and end the time
  // too early.
  for (const name of ['Deadlift', 'Plank', 'Push-Up', 'Hip Thrust', 'Leg Press']) {
    await search.fill('no such exercise')
    await page.getByText('No exercises match').waitFor()
    findExercises.push(await untilFrame(page, 'input', () => search.fill(name), `h3[title*="${name}"]`))
  }
  return { searchExercises, findExercises }
}

const typeInWorkout: Measure = async (page) => {
  await openWorkout(page)
  // The sixth row, which exists in the small workout of 20 rows as well as in the one of 200.
  await rows(page).nth(5).getByLabel('Reps', { exact: true }).focus()
  return { typeInWorkout: await typed(page, '12-15 easy') }
}

/**
 * Types in the message field before opening the search, as both are timed in the same page and the
 * search takes the focus away.
 */
const typeInChat: Measure = async (page) => {
  await page.goto(`/messages?c=${BENCH_CHAT}`)
  await page.locator('[data-message]').first().waitFor()
  await untilQuiet(page)
  await page.getByRole('textbox', { name: 'Message' }).focus()
  const keys = await typed(page, 'well done')
  await page.getByRole('button', { name: 'Search this chat' }).click()
  await page.getByLabel('Search messages and voice notes').focus()
  return { typeInChat: keys, searchChat: await typed(page, 'protein') }
}

const typeInForm: Measure = async (page) => {
  await page.goto(`/forms/${BENCH_FORM}/builder`)
  // The exact name is needed, since Question 10 and Question 100 also contain this text.
  await page.getByRole('button', { name: 'Question 1', exact: true }).click()
  await untilQuiet(page)
  await page.getByLabel('Question text').focus()
  const inText = await typed(page, 'how was your week')
  await page.getByPlaceholder('Search questions').focus()
  return { typeInForm: inText, searchPalette: await typed(page, 'sleep quality') }
}

/**
 * The order is essential: the five drops make the five changes that undo takes back, and only then
 * is there something to redo.
 */
const moveRows: Measure = async (page) => {
  await openWorkout(page)
  const drop: number[] = []
  for (let index = 0; index < 5; index++) {
    const grip = rows(page).nth(0).locator('[data-drag-handle]')
    const to = rows(page).nth(3)
    // Takes the first row to the fourth, so another row is first the next time. The clock starts
    // with the drop event, which leaves out the time spent dragging.
    drop.push(await untilFrame(page, 'drop', () => grip.dragTo(to, { targetPosition: { x: 300, y: 40 } })))
  }
  const undo = await pressed(page, Array(5).fill('Control+z'))
  const redo = await pressed(page, Array(5).fill('Control+Shift+z'))
  return { drop, undo, redo }
}

const rows = (page: Page) => page.locator('[data-exercise-row-id]')

/**
 * Returns once the rows and the pictures beside them have come and the page is still, so that late
 * loading doesn't fall into the first measured step.
 */
async function openWorkout(page: Page) {
  await page.goto(`/workout/edit/${BENCH_WORKOUT}`)
  await rows(page).first().waitFor()
  // The library beside the workout.
  await page.locator('[data-lib-index] img').first().waitFor()
  await untilQuiet(page)
}

/**
 * Splits a text into single characters. Shortcuts go to pressed directly, where Control+z is one
 * entry and must not be split.
 */
const typed = (page: Page, text: string) => pressed(page, [...text])

/** From each key to the next frame, in the rhythm of somebody who types fast. */
async function pressed(page: Page, keys: string[]) {
  const tries: number[] = []
  for (const key of keys) {
    tries.push(await untilFrame(page, 'keydown', () => page.keyboard.press(key === ' ' ? 'Space' : key)))
    await page.waitForTimeout(120)
  }
  return tries
}
