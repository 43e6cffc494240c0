/*
 * Measures how fast the program builder shows a typed key and how fast the list of programs is
 * answered. One server runs on a practice made by "programsOf", which holds many small programs
 * and two special ones with fixed ids. The list is requested first, before a browser opens a page.
 * Then several runs, each in a new browser context, type into both special programs on a slowed
 * page, and their times are pooled by label into one figure each.
 */
import type { Browser, Page } from '@playwright/test'
import { newExerciseGroup, newSection } from '@/lib/workout/factories'
import { saveProgressions } from '../server/rooms/program/progressions'
import { programPhases, programs } from '../server/rooms/program/records'
import { type WorkoutRow, workouts } from '../server/rooms/workout/records'
import { PEOPLE } from '../server/seed/people'
import { type RunningServer, startServer } from '../tests/support/server'
import { freshCoach, signIn, slowDown, untilFrame, untilQuiet } from './browser'
import { practiceOf } from './practice'
import { type Figure, median, ms } from './table'

/**
 * The total in the coach's organisation, including the two special programs.
 */
const PROGRAMS = 300
const RUNS = 5
const SLOW = 4
const AT_MOST = 50

/** The builder with a large program, the grid of a year, and a long list of programs. */
export async function measurePrograms(browser: Browser): Promise<Figure[]> {
  const server = await startServer(await programsOf(PROGRAMS))
  const list = await measureList(server)
  // Times by label, gathered over the runs. The figures are listed in the order in which the
  // labels were first added.
  const keys: Record<string, number[]> = {}
  const take = (what: string, tries: number[]) => {
    keys[what] = [...(keys[what] ?? []), ...tries]
  }
  for (let run = 0; run < RUNS; run++) {
    const context = await freshCoach(browser, server)
    const page = await context.newPage()
    await page.goto(`/program/edit/${BENCH_PROGRAM}`)
    await page.locator('[data-exercise-row-id]').first().waitFor()
    await untilQuiet(page)
    // Slowed only once the page has loaded and become quiet, so that loading takes no longer and
    // its work doesn't run into the first key.
    await slowDown(page, SLOW)
    await page.locator('[data-exercise-row-id]').nth(2).getByLabel('Reps', { exact: true }).focus()
    take('Key in a workout of a program of 13 phases with 6 workouts', await typed(page, '12-15'))
    await page.getByRole('textbox', { name: 'Phase name' }).focus()
    take('Key in the name of one of its phases', await typed(page, 'strong'))

    // Back to normal speed for opening the second program and its progressions; the slowdown
    // returns just before typing.
    await slowDown(page, 1)
    await page.goto(`/program/edit/${BENCH_YEAR}`)
    await page.getByRole('button', { name: 'Workout 1 actions' }).click()
    await page.getByRole('menuitem', { name: 'View Progressions' }).click()
    await page.locator('[data-cell]').nth(3).click()
    await untilQuiet(page)
    await slowDown(page, SLOW)
    await page.getByTestId('week-box').getByLabel('Rest', { exact: true }).focus()
    take('Key in the progressions of 30 exercises in 52 weeks', await typed(page, '12345'))
    await context.close()
  }
  await server.stop()
  // The target is held against the median, so a single slow key shows in the figure but doesn't
  // count as a miss. Typing "12-15" in five runs gives 25 times.
  return [
    list,
    ...Object.entries(keys).map(([what, tries]) => ({
      what,
      figure: `slowed ${ms(median(tries))}, slowest ${ms(Math.max(...tries))}`,
      target: `slowed ${AT_MOST} ms`,
      missed: median(tries) > AT_MOST,
    })),
  ]
}

async function measureList(server: RunningServer): Promise<Figure> {
  const headers = { authorization: `Bearer ${await signIn(server)}` }
  const organizations = await fetch(`${server.url}/api/organizations`, { headers }).then((response) => response.json())
  const tries: number[] = []
  // One request more than RUNS, because the first is reported separately and kept out of the
  // median.
  for (let run = 0; run <= RUNS; run++) {
    const asked = performance.now()
    const response = await fetch(`${server.url}/api/programs?org_id=${organizations.data[0].id}`, { headers })
    // The body is read before the clock stops, so the time covers the whole list and not just the
    // headers.
    await response.arrayBuffer()
    tries.push(performance.now() - asked)
  }
  const [first, ...usual] = tries as [number, ...number[]]
  return {
    what: 'List of 300 programs',
    figure: `${ms(median(usual))}, first ${ms(first)}`,
    target: `${AT_MOST} ms`,
    missed: median(usual) > AT_MOST,
  }
}

async function typed(page: Page, text: string) {
  const tries: number[] = []
  for (const key of text) {
    tries.push(await untilFrame(page, 'keydown', () => page.keyboard.press(key === ' ' ? 'Space' : key)))
    // The pause comes after the time was taken and is part of no figure. It keeps the keys apart,
    // so that each one is measured by itself.
    await page.waitForTimeout(120)
  }
  return tries
}

/** Programs with these ids: one of 13 phases with 6 workouts each, and one whose first workout has values for a year. */
const BENCH_PROGRAM = 'program-made-for-measuring'
const BENCH_YEAR = 'year-made-for-measuring'

/** The demonstration practice with so many programs. */
const programsOf = (count: number) =>
  practiceOf(`programs-${count}`, PEOPLE, (store) => {
    // The pattern must have a non-empty schedule. Its organisation is the one that everything
    // below is added to.
    const { id: _, ...program } = store.list(programs).find(({ schedule_json }) => schedule_json?.length)!
    const { org_id } = program
    const { id: __, ...model } = store
      .list(workouts, { org_id, shelf: 'library' })
      .find((one) => one.content_json?.sections)!
    const found = model.content_json!.sections!.flatMap((section) => section.groups.flatMap((group) => group.exercises))
    // Adds a copy of the library workout to a phase, with the given number of exercises in groups
    // of one. The shelf is cleared, so that the copies don't count as library workouts. Row ids
    // start at "row-0" in each workout, and the progressions of the year below rely on these ids.
    const addWorkout = (program_phase_id: string, order_index: number, rows: number) => {
      const groups = Array.from({ length: rows }, (_, index) => {
        const row = { ...found[index % found.length]!, id: `row-${index}`, orderIndex: 0 }
        return { ...newExerciseGroup(index), id: `group-${index}`, exercises: [row] }
      })
      const content_json = { notes: '', sections: [{ ...newSection(0), groups }] }
      const name = `Workout ${order_index + 1}`
      return store.insert(workouts, {
        ...model,
        shelf: null,
        kept_in: program_phase_id,
        program_phase_id,
        order_index,
        name,
        content_json,
      })
    }
    const addPhase = (program_id: string, order_index: number, duration_value: number) => {
      const name = `Phase ${order_index + 1}`
      return store.insert(programPhases, {
        org_id,
        program_id,
        name,
        duration_type: 'weeks',
        duration_value,
        order_index,
        notes: null,
      })
    }

    // Stops two short of the count to leave room for the two special programs. The others get
    // three phases of four weeks without workouts of their own.
    for (let index = store.list(programs, { org_id }).length; index < count - 2; index++) {
      const { id } = store.insert(programs, { ...program, name: `${program.name} ${index}` })
      for (const at of [0, 1, 2]) addPhase(id, at, 4)
    }
    // Schedules a workout once a week for so many weeks, counted from 1. Its order in the phase is
    // also its day, so the six workouts of a phase fall on different days. In the third phase
    // ("at" is 2) the last one lands on day 5 of weeks 9 to 12.
    const place = (workout: WorkoutRow, from: number, weeks: number) =>
      Array.from({ length: weeks }, (_, index) => {
        const what = { workout_id: workout.id, workout_name: workout.name, phase_id: workout.program_phase_id! }
        return { id: crypto.randomUUID(), ...what, week_index: from + index, day_index: workout.order_index ?? 0 }
      })
    store.insert(programs, { ...program, id: BENCH_PROGRAM, name: 'Thirteen phases' })
    const placed = Array.from({ length: 13 }, (_, at) => {
      const { id } = addPhase(BENCH_PROGRAM, at, 4)
      return [0, 1, 2, 3, 4, 5].flatMap((order) => place(addWorkout(id, order, 8), 1 + 4 * at, 4))
    })
    // The schedule is written last because its entries need the ids of the phases and workouts,
    // and the phases in turn need the program. Thirteen phases with six workouts over four weeks
    // make 312 entries.
    store.update(programs, BENCH_PROGRAM, { schedule_json: placed.flat() })

    const year = store.insert(programs, { ...program, id: BENCH_YEAR, name: 'A year' })
    const workout = addWorkout(addPhase(BENCH_YEAR, 0, 52).id, 0, 30)
    store.update(programs, BENCH_YEAR, { schedule_json: place(workout, 1, 52) })
    // The keys must match the row ids from "addWorkout", and 30 is the number of rows asked for
    // above. All 52 weeks share this one object, which makes 1,560 pairs of sets and rest.
    const week = Object.fromEntries(Array.from({ length: 30 }, (_, at) => [`row-${at}`, { sets: '4', rest: '90 sec' }]))
    // Weeks are numbered from 1, as in the schedule.
    const values = Object.fromEntries(Array.from({ length: 52 }, (_, at) => [at + 1, week]))
    saveProgressions(store, year, workout.id, 'week', values)
  })
