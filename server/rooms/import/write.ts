import { clientLocalDate } from '@/lib/base/clientDates'
import { shiftIsoDate } from '@/lib/base/dates'
import { newId } from '@/lib/base/ids'
import { normalizeSearchText } from '@/lib/base/search'
import { DEFAULT_DAILY_LOG_SLOTS } from '@/lib/daily-data/dailyLog'
import { toLibraryExercise } from '@/lib/exercises/records'
import { buildTemplateFields, guessDailyLogColumns, templateFieldsToStore } from '@/lib/import/dailyLogColumns'
import type { ImportResult, StructuresCreated } from '@/lib/import/jobs/records'
import { newSupplementItem } from '@/lib/meals/supplements'
import { nutritionPlanDayAverages } from '@/lib/nutrition/planDays'
import type { ProgramScheduleEntry } from '@/lib/program/records'
import { type ClientRow, clients } from '../../accounts'
import type { Call } from '../../app'
import { within } from '../../within'
import { saveDraft } from '../assistant/programReading'
import { clientNutritionPlans, makeMainPlan } from '../client-nutrition'
import { makeMain } from '../client-training/plans'
import { clientPlans } from '../client-training/records'
import { exercises } from '../exercises/records'
import { entryId, metricEntries } from '../metrics/entries'
import { giveProgram } from '../program/assign'
import { programPhases, programs } from '../program/records'
import { workoutsIn } from '../workout/records'
import type { ImportPlan, Person } from './plan'
import { newMetricsOf } from './preview'
import { type JournalStep, MADE, type MadeKind } from './records'
import type { Situation } from './situation'
import { writeForm } from './writeForm'

interface Made {
  id: string
  updated_at?: string
}

/** One import on its way into the rooms that own what it writes. */
export interface Writing {
  call: Call
  plan: ImportPlan
  situation: Situation
  /** The client whom a name stands for, created at the first mention. Nothing for one who is left out. */
  clientNamed: (label: string) => ClientRow | null
  make: <Result extends Made>(what: MadeKind, body: Record<string, unknown>, url?: string) => Result
  note: (step: JournalStep) => void
}

/** Writes what was planned and notes each step. Runs in one transaction. */
export function writePlan(call: Call, plan: ImportPlan, situation: Situation) {
  const { store, now } = call
  const { org_id } = situation
  const steps: JournalStep[] = []
  const note = (step: JournalStep) => void steps.push(step)
  const make: Writing['make'] = <Result extends Made>(
    what: MadeKind,
    body: Record<string, unknown>,
    url = MADE[what].url,
  ) => {
    const record = within<Result>(call, 'POST', url, { org_id, ...body })
    note({ kind: 'made', what, id: record.id, at: '' })
    return record
  }
  const people = peopleOf(plan, (profile) => make<ClientRow & Made>('client', profile))
  const writing: Writing = { call, plan, situation, make, note, clientNamed: people.clientNamed }

  const updated = writeProfiles(writing)
  const metrics = writeMetrics(writing)
  const entries = writeEntries(writing, metrics.keys)
  if (entries.length > 0) note({ kind: 'entries', ids: entries, at: now.toISOString() })
  const subject = plan.subject && people.clientOf(plan.subject)
  const programs = writePrograms(writing, subject)
  const nutrition = plan.nutritionPlans.map((one) => writeNutritionPlan(writing, one, subject))
  const structures = writeStructures(writing)

  const result: ImportResult = {
    entries_written: entries.length,
    clients_created: people.created().map(({ full_name }) => ({ full_name })),
    clients_updated: updated,
    metrics_created: metrics.created,
    programs_created: programs.created,
    exercises_created: programs.exercises,
    nutrition_plans_created: nutrition,
    ...structures,
    labels_skipped: plan.found.map(({ label }) => label).filter((label) => plan.personOf(label).kind === 'skipped'),
  }
  // What followed may have changed a record again.
  const noted = steps.map((step): JournalStep => {
    if (step.kind !== 'made') return step
    const record = store.get<Made>(MADE[step.what].of as never, step.id)
    return { ...step, at: record?.updated_at ?? '' }
  })
  return { result, steps: noted }
}

function peopleOf(plan: ImportPlan, create: (profile: Record<string, unknown>) => ClientRow) {
  const created = new Map<string, ClientRow>()
  const clientOf = (person: Person): ClientRow | null => {
    if (person.kind === 'skipped') return null
    if (person.kind === 'client') return person.client
    const key = normalizeSearchText(person.name)
    const known = created.get(key)
    if (known) return known
    const profile = plan.profiles.find(({ full_name }) => normalizeSearchText(full_name) === key)
    const client = create({ ...profile, full_name: person.name })
    created.set(key, client)
    return client
  }
  return {
    clientOf,
    clientNamed: (label: string) => clientOf(plan.personOf(label)),
    created: () => [...created.values()],
  }
}

/** Creates the clients of lists. Of those who are known, only empty fields are filled. Returns how many were. */
function writeProfiles({ call: { store }, plan, clientNamed, note }: Writing): number {
  let updated = 0
  for (const { full_name, ...fields } of plan.profiles) {
    const client = clientNamed(full_name)
    if (!client || plan.personOf(full_name).kind !== 'client') continue
    const now = store.must(clients, client.id)
    const empty = Object.entries(fields).filter(([field, value]) => value !== undefined && (now[field] ?? '') === '')
    if (empty.length === 0) continue
    const filled = Object.fromEntries(empty)
    store.update(clients, client.id, filled)
    note({ kind: 'filled', client_id: client.id, fields: filled })
    updated += 1
  }
  return updated
}

function writeMetrics({ plan, situation, make }: Writing) {
  const created: Record<string, string> = {}
  const keys = new Map<string, string>()
  for (const { key, name, input_type, unit } of newMetricsOf(plan)) {
    // A metric of that name may have been made since the file was read.
    const known = situation.metrics.find(
      (metric) => metric.key === key || metric.name.toLowerCase() === name.toLowerCase(),
    )
    if (known) keys.set(key, known.key)
    else {
      make('metric', { key, name, input_type, unit: unit || null })
      created[key] = name
    }
  }
  return { created, keys }
}

/** A value that is recorded already stays, whoever recorded it. */
function writeEntries({ call, plan, situation, clientNamed }: Writing, keys: Map<string, string>): string[] {
  const { store, now } = call
  const at = now.toISOString()
  const recorded = new Map<string, Set<string>>()
  const written: string[] = []
  for (const { label, day, ...entry } of plan.entries) {
    const client = clientNamed(label)
    if (!client) continue
    const metric_key = keys.get(entry.metric_key) ?? entry.metric_key
    const place = { client_id: client.id, metric_key, recorded_date: day, source_type: 'import' }
    const id = entryId(place)
    let known = recorded.get(client.id)
    if (!known) {
      known = new Set(store.idsOf(metricEntries, { client_id: client.id }))
      recorded.set(client.id, known)
    }
    if (known.has(id)) continue
    known.add(id)
    store.put(metricEntries, { ...entry, ...place, id, org_id: situation.org_id, created_at: at, updated_at: at })
    written.push(id)
  }
  return written
}

function writePrograms(writing: Writing, subject: ClientRow | null) {
  const { call, plan, situation, make } = writing
  const { store } = call
  const newExercises: Record<string, string> = {}
  const idsByName = new Map<string, string>()
  const created = plan.programs.map(({ sheet, reading, exercises: matched }) => {
    for (const { name, id } of matched) {
      if (id) idsByName.set(name, id)
      if (idsByName.has(name)) continue
      const exercise = make('exercise', { name })
      idsByName.set(name, exercise.id)
      newExercises[exercise.id] = name
    }
    const find = (name: string) => {
      const exercise = store.get(exercises, idsByName.get(name) ?? '')
      return exercise && toLibraryExercise(exercise, new Map())
    }
    const program = saveDraft(call, situation.org_id, reading, find)
    const entry = { id: program.id, name: program.name, workouts: reading.workouts.length }
    const { disposition } = sheet
    if (!subject || (disposition !== 'assign' && disposition !== 'archive')) {
      writing.note({ kind: 'made', what: 'program', id: program.id, at: '' })
      return { ...entry, disposition: 'template' }
    }
    // The client gets a copy; the draft it was made from isn't wanted in the library.
    const given = disposition === 'assign' ? withSchedule(call, program.id) : program
    const id = giveTo(writing, given, subject, disposition)
    within(call, 'DELETE', `/programs/${program.id}`)
    return { ...entry, id, disposition }
  })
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

/** A sheet names workouts and no dates: they follow each other through the weeks of the program. */
function withSchedule({ store }: Call, programId: string) {
  const program = store.must(programs, programId)
  const phases = store.list(programPhases, { program_id: programId })
  const all = workoutsIn(
    store,
    program.org_id,
    phases.map(({ id }) => id),
  ).toSorted((a, b) => (a.order_index ?? 0) - (b.order_index ?? 0))
  const days = TRAINING_DAYS[Math.min(all.length, 7)]!
  const weeks = Math.max(phases[0]?.duration_value ?? 1, Math.ceil(all.length / 7))
  const schedule_json: ProgramScheduleEntry[] = []
  for (let week = 0; week < weeks; week++) {
    for (const [turn, day_index] of days.entries()) {
      const { id: workout_id, name: workout_name } = all[(week * days.length + turn) % all.length]!
      schedule_json.push({
        id: newId(),
        workout_id,
        workout_name,
        phase_id: phases[0]!.id,
        week_index: week + 1,
        day_index,
      })
    }
  }
  return store.update(programs, programId, { schedule_json })
}

/** The current program of a client, or one that ended yesterday. */
function giveTo(
  { call, note }: Writing,
  program: ReturnType<typeof withSchedule>,
  client: ClientRow,
  disposition: 'assign' | 'archive',
) {
  const { store, now } = call
  const former = store.first(clientPlans, { client_id: client.id, is_main: true })
  const yesterday = shiftIsoDate(clientLocalDate(client.timezone, now), -1)
  const { client_plan_id } = giveProgram(
    call,
    program,
    client,
    disposition === 'archive' ? { start_date: yesterday } : {},
  )
  if (former) note({ kind: 'former_plan', plan: 'training', id: former.id })
  note({ kind: 'made', what: 'training_plan', id: client_plan_id, at: '' })
  if (disposition === 'assign') makeMain(store, store.must(clientPlans, client_plan_id))
  else within(call, 'PATCH', `/client-plans/${client_plan_id}`, { end_date: yesterday })
  return client_plan_id
}

function writeNutritionPlan(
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
  const { id } = make(
    'nutrition_plan',
    { ...body, ...(isPast && { status: 'archived', end_date: yesterday }) },
    `/clients/${subject.id}/nutrition-plans`,
  )
  if (!isPast) {
    if (former) note({ kind: 'former_plan', plan: 'nutrition', id: former.id })
    makeMainPlan(store, store.must(clientNutritionPlans, id))
  }
  return { ...entry, id, disposition }
}

function writeStructures(writing: Writing): Pick<ImportResult, 'foods_created' | 'structures_created'> {
  const { plan, situation, make } = writing
  const created: StructuresCreated = {}
  for (const { name, items } of plan.supplements) {
    make('supplement_plan', { name, supplements_json: items.map((item) => newSupplementItem(item)) })
    created.supplements = { name, items: items.length + (created.supplements?.items ?? 0) }
  }
  for (const form of plan.forms) {
    const { name, fields, submissions } = writeForm(writing, form)
    created.checkin = {
      name,
      fields: fields + (created.checkin?.fields ?? 0),
      submissions: submissions + (created.checkin?.submissions ?? 0),
    }
  }
  for (const { sheet, table } of plan.dailyLogs) {
    const rows = table.rows.map(({ cells }) =>
      Object.fromEntries(table.headers.map((header, at) => [header, cells[at] ?? null])),
    )
    const headers = table.headers.filter(
      (header, at) => header !== '' && ![table.roles.client, table.roles.surname, table.roles.date].includes(at),
    )
    const { fields, habits } = buildTemplateFields(guessDailyLogColumns(headers, rows))
    make('daily_log_template', {
      name: sheet.sheet_name,
      sections_json: DEFAULT_DAILY_LOG_SLOTS,
      fields_json: templateFieldsToStore(fields, writing.call.now.getTime()),
      habits_json: habits,
    })
    created.daily_log = { name: sheet.sheet_name, fields: fields.length + habits.length }
  }
  const foods: Record<string, string> = {}
  if (plan.foods.length > 0) {
    const own = new Set(situation.foods().map(({ food: { name } }) => normalizeSearchText(name)))
    let matched = 0
    for (const food of plan.foods) {
      const key = normalizeSearchText(food.name)
      if (own.has(key)) {
        matched += 1
        continue
      }
      own.add(key)
      foods[make('food', { ...food }).id] = food.name
    }
    created.food_database = { created: Object.keys(foods).length, matched }
  }
  return { foods_created: foods, structures_created: created }
}
