import { clientLocalDate } from '@/lib/base/clientDates'
import { shiftIsoDate } from '@/lib/base/dates'
import { newId } from '@/lib/base/ids'
import { groupBy } from '@/lib/base/objects'
import { toLibraryExercise } from '@/lib/exercises/records'
import type { ImportResult } from '@/lib/import/jobs/records'
import { nutritionPlanDayAverages } from '@/lib/nutrition/planDays'
import type { ProgramScheduleEntry } from '@/lib/program/records'
import type { ClientRow } from '../../accounts'
import type { Call } from '../../app'
import { within } from '../../within'
import { saveDraft, withOwnNames } from '../assistant/programReading'
import { clientNutritionPlans, makeMainPlan } from '../client-nutrition'
import { electMainPlan, makeMain } from '../client-training/mainPlan'
import { clientPlans } from '../client-training/records'
import { exercises } from '../exercises/records'
import { assignProgram } from '../program/assign'
import { programPhases, programs } from '../program/records'
import { workoutsIn } from '../workout/records'
import { isWeek, weekdaysIn } from './analysis/program'
import { endFormer } from './formerProgram'
import type { ImportPlan } from './plan'
import { programsMade } from './readings'
import type { Writing } from './write'

export function* writePrograms(writing: Writing, subject: ClientRow | null) {
  const { call, plan, situation, make } = writing
  const { store } = call
  const newExercises: Record<string, string> = {}
  const idsByName = new Map<string, string>()
  const created: NonNullable<ImportResult['programs_created']> = []
  const given = new Set<string>()
  for (const { sheet, reading, exercises: matched } of programsMade(plan.programs, situation.job.original_filename)) {
    for (const { name, id } of matched) {
      if (id) idsByName.set(name, id)
      if (idsByName.has(name)) continue
      const exercise = make('exercise', { name })
      idsByName.set(name, exercise.id)
      newExercises[exercise.id] = name
      yield
    }
    const find = (name: string) => {
      const exercise = store.get(exercises, idsByName.get(name) ?? '')
      return exercise && toLibraryExercise(exercise, new Map())
    }
    const program = saveDraft(call, situation.org_id, withOwnNames(reading, find), find)
    const entry = { id: program.id, name: program.name, workouts: reading.workouts.length }
    const { disposition } = sheet
    if (!subject || (disposition !== 'assign' && disposition !== 'archive')) {
      writing.note({ kind: 'made', what: 'program', id: program.id, at: '' })
      created.push({ ...entry, disposition: 'template' })
      continue
    }
    // The client gets a copy; the draft it was made from isn't wanted in the library.
    const draft = disposition === 'assign' ? withSchedule(call, program.id) : program
    const id = giveTo(writing, draft, subject, { disposition, given })
    given.add(id)
    within(call, 'DELETE', `/programs/${program.id}`)
    created.push({ ...entry, id, disposition })
    yield
  }
  return { created, exercises: newExercises }
}

/** Days with rest between them, Monday 0 to Sunday 6, for so many workouts a week. */
const TRAINING_DAYS = [
  [],
  [0],
  [0, 3],
  [0, 2, 4],
  [0, 1, 3, 4],
  [0, 1, 2, 4, 5],
  [0, 1, 2, 3, 4, 5],
  [0, 1, 2, 3, 4, 5, 6],
]

/** "Week 1" of "Week 1 - Push". A weekday that comes again is one of the next week: "Monday (2)" */
function weekOf(name: string, hasWeekdays: boolean): string {
  const [first = ''] = name.split(' - ')
  if (isWeek(first)) return first
  return (hasWeekdays && / \(\d+\)$/.exec(name)?.[0]) || ''
}

/**
 * A sheet names workouts and no dates: those of a week stay in it, on the weekdays that all of them name, and others
 * follow each other through the program.
 */
function withSchedule({ store }: Call, programId: string) {
  const program = store.must(programs, programId)
  const phases = store.list(programPhases, { program_id: programId })
  const [{ id: phase_id, duration_value }] = phases as [(typeof phases)[number]]
  const all = workoutsIn(
    store,
    program.org_id,
    phases.map(({ id }) => id),
  ).toSorted((a, b) => (a.order_index ?? 0) - (b.order_index ?? 0))
  const hasWeekdays = all.every(({ name }) => weekdaysIn(name).length > 0)
  const byWeek = [...groupBy(all, ({ name }) => weekOf(name, hasWeekdays)).values()]
  const weeks = byWeek.length > 1 ? byWeek.length : Math.max(duration_value, Math.ceil(all.length / 7))
  const schedule_json = Array.from({ length: weeks }, (_, week) => {
    const own = byWeek[week % byWeek.length]!
    const days = TRAINING_DAYS[Math.min(own.length, 7)]!
    const planned = hasWeekdays
      ? own.flatMap((workout) => weekdaysIn(workout.name).map((weekday) => ({ workout, day_index: (weekday + 6) % 7 })))
      : days.map((day_index, turn) => ({ workout: own[(week * days.length + turn) % own.length]!, day_index }))
    return planned.map(
      ({ workout: { id: workout_id, name: workout_name }, day_index }): ProgramScheduleEntry => ({
        id: newId(),
        workout_id,
        workout_name,
        phase_id,
        week_index: week + 1,
        day_index,
      }),
    )
  })
  store.update(programPhases, phase_id, { duration_value: weeks })
  return store.update(programs, programId, { schedule_json: schedule_json.flat() })
}

/**
 * The current program of a client, or one that ended yesterday. The current one takes the place of the program before it;
 * those of one file may run side by side.
 */
function giveTo(
  { call, note }: Writing,
  program: ReturnType<typeof withSchedule>,
  client: ClientRow,
  { disposition, given }: { disposition: 'assign' | 'archive'; given: ReadonlySet<string> },
) {
  const { store, now } = call
  electMainPlan(store, client.id, now)
  const former = store.first(clientPlans, { client_id: client.id, is_main: true })
  const today = clientLocalDate(client.timezone, now)
  const yesterday = shiftIsoDate(today, -1)
  const { client_plan_id } = assignProgram(
    call,
    program,
    client,
    disposition === 'archive' ? { start_date: yesterday } : {},
  )
  const isReplaced = former && disposition === 'assign' && !given.has(former.id)
  const ended = isReplaced ? endFormer(call, former, today) : undefined
  if (former) note({ kind: 'former_plan', plan: 'training', id: former.id, ended })
  note({ kind: 'made', what: 'training_plan', id: client_plan_id, at: '' })
  if (disposition === 'assign') makeMain(store, store.must(clientPlans, client_plan_id))
  else within(call, 'PATCH', `/client-plans/${client_plan_id}`, { end_date: yesterday })
  return client_plan_id
}

export function writeNutritionPlan(
  { call, make, note }: Writing,
  { sheet, reading, content }: ImportPlan['nutritionPlans'][number],
  subject: ClientRow | null,
) {
  const { store, now } = call
  const content_json = { days: content.days }
  const body = { name: reading.name, plan_type: 'structured', content_json, ...nutritionPlanDayAverages(content_json) }
  const entry = { name: reading.name, days: reading.days.length }
  const { disposition } = sheet
  if (!subject || (disposition !== 'assign' && disposition !== 'archive')) {
    return { ...entry, id: make('nutrition_template', { ...body, status: 'ready' }).id, disposition: 'template' }
  }
  const isPast = disposition === 'archive'
  const former = store.first(clientNutritionPlans, { client_id: subject.id, is_main: true })
  const yesterday = shiftIsoDate(clientLocalDate(subject.timezone, now), -1)
  // Taken back after the new plan is gone.
  if (former && !isPast) note({ kind: 'former_plan', plan: 'nutrition', id: former.id })
  const { id } = make(
    'nutrition_plan',
    { ...body, ...(isPast && { status: 'archived', end_date: yesterday }) },
    `/clients/${subject.id}/nutrition-plans`,
  )
  if (!isPast) makeMainPlan(store, store.must(clientNutritionPlans, id))
  return { ...entry, id, disposition }
}
