/*
 * Writes the training programs and nutrition plans of an import. Each becomes a template, unless
 * there is a subject and its sheet says 'assign' or 'archive': then that client gets it as the
 * current plan or as one that ended yesterday. Programs need their exercises first, are saved as a
 * draft and are then handed to giveTo, while nutrition plans are posted directly. Both ways look
 * up the former main plan before adding the new one, and note it in the journal first.
 */
import { clientLocalDate } from '@/lib/base/clientDates'
import { shiftIsoDate } from '@/lib/base/dates'
import { toLibraryExercise } from '@/lib/exercises/records'
import type { ImportResult } from '@/lib/import/jobs/records'
import { nutritionPlanDayAverages } from '@/lib/nutrition/planDays'
import type { ClientRow } from '../../accounts'
import { within } from '../../within'
import { saveDraft } from '../assistant/programReading'
import { clientNutritionPlans, makeMainPlan } from '../client-nutrition'
import { electMainPlan, makeMain } from '../client-training/mainPlan'
import { clientPlans } from '../client-training/records'
import { exercises } from '../exercises/records'
import { assignProgram } from '../program/assign'
import type { ProgramRow } from '../program/records'
import { endFormer, runningBeside } from './formerProgram'
import type { ImportPlan } from './plan'
import { onNamedDays, withSchedule } from './programWeeks'
import { programsMade } from './readings'
import type { Writing } from './write'

export function* writePrograms(writing: Writing, subject: ClientRow | null) {
  const { call, plan, situation, make } = writing
  const { store } = call
  const newExercises: Record<string, string> = {}
  // Shared by all programs of the import, so an exercise that two of them name is created once.
  const idsByName = new Map<string, string>()
  const created: NonNullable<ImportResult['programs_created']> = []
  const given = new Set<string>()
  for (const { sheet, reading, exercises: matched } of programsMade(plan.programs, situation.job.original_filename)) {
    for (const { name, id } of matched) {
      // A matched id is taken even if the name is already known; a new exercise is made just for
      // names that have no id by now.
      if (id) idsByName.set(name, id)
      if (idsByName.has(name)) continue
      const exercise = make('exercise', { name })
      idsByName.set(name, exercise.id)
      newExercises[exercise.id] = name
      yield
    }
    // Reads idsByName when called, so saveDraft may run only after the loop above has filled in
    // this program's names.
    const find = (name: string) => {
      const exercise = store.get(exercises, idsByName.get(name) ?? '')
      return exercise && toLibraryExercise(exercise, new Map())
    }
    const program = saveDraft(call, situation.org_id, reading, find)
    const entry = { id: program.id, name: program.name, workouts: reading.workouts.length }
    const { disposition } = sheet
    // Without a subject even a sheet marked 'assign' ends as a template, and is reported as one.
    if (!subject || (disposition !== 'assign' && disposition !== 'archive')) {
      onNamedDays(store, program)
      // saveDraft doesn't go through `make`, so the step is added by hand. Drafts that are given
      // to a client get none, as they are deleted below.
      writing.note({ kind: 'made', what: 'program', id: program.id, at: '' })
      created.push({ ...entry, disposition: 'template' })
      continue
    }
    // The client gets a copy; the draft it was made from isn't wanted in the library.
    const draft = disposition === 'assign' ? withSchedule(store, program.id) : program
    // `given` grows after each call. The first assigned program replaces the old main plan; the
    // second finds the first as `former`, sees it in `given` and leaves it running.
    const id = giveTo(writing, draft, subject, { disposition, given })
    given.add(id)
    within(call, 'DELETE', `/programs/${program.id}`)
    created.push({ ...entry, id, disposition })
    yield
  }
  return { created, exercises: newExercises }
}

/**
 * The current program of a client, or one that ended yesterday. The current one takes the place of those before it; those of
 * one file may run side by side.
 */
function giveTo(
  { call, note }: Writing,
  program: ProgramRow,
  client: ClientRow,
  { disposition, given }: { disposition: 'assign' | 'archive'; given: ReadonlySet<string> },
) {
  const { store, now } = call
  electMainPlan(store, client.id, now)
  const former = store.first(clientPlans, { client_id: client.id, is_main: true })
  // Days are counted where the client lives: at 23:30 UTC on 9 March it is already 10 March in
  // Athens, so yesterday is the 9th.
  const today = clientLocalDate(client.timezone, now)
  const yesterday = shiftIsoDate(today, -1)
  const { client_plan_id } = assignProgram(
    call,
    program,
    client,
    disposition === 'archive' ? { start_date: yesterday } : {},
  )
  // An archived program replaces nothing, and neither does one whose predecessor came from this
  // same import.
  const isReplaced = former && disposition === 'assign' && !given.has(former.id)
  const beside = isReplaced ? runningBeside(store, former, today) : []
  // The former main plan is noted even when it isn't ended, with `ended` undefined. Plans beside
  // it are touched only in a replacement.
  for (const one of former ? [former, ...beside] : []) {
    const ended = isReplaced ? endFormer(call, one, today) : undefined
    note({ kind: 'former_plan', plan: 'training', id: one.id, ended })
  }
  note({ kind: 'made', what: 'training_plan', id: client_plan_id, at: '' })
  // An archived plan started yesterday and now ends yesterday, so it covers that one day and isn't
  // made the main plan.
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
  // For a current plan the spread of `false` adds nothing, so status and end date are left to the
  // route.
  const { id } = make(
    'nutrition_plan',
    { ...body, ...(isPast && { status: 'archived', end_date: yesterday }) },
    `/clients/${subject.id}/nutrition-plans`,
  )
  if (!isPast) makeMainPlan(store, store.must(clientNutritionPlans, id))
  return { ...entry, id, disposition }
}
