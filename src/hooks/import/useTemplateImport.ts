/*
 * Turns the sheets of a spreadsheet into foods, exercises and daily log templates. `start` takes
 * the plans one after another: library rows become records, repeated and already known ones are
 * dropped, and the rest is sent in chunks, while a daily log sheet becomes a single template.
 * Counts, errors and skipped entries gather in one summary that is handed over at the end, with
 * progress reported on the way. After that, caches are told only of the kinds of which something
 * was created.
 */
import { useOrgId } from '@/hooks/core/useOrgId'
import { useKeptInput } from '@/hooks/editing/useKeptInput'
import { pluralize } from '@/lib/base/text'
import { failureReason } from '@/lib/core/failures'
import { surely } from '@/lib/core/request'
import { createDailyLogTemplate, fetchDailyLogTemplates } from '@/lib/daily-data/api'
import { dailyLogTemplatesChanged } from '@/lib/daily-data/cache'
import { DEFAULT_DAILY_LOG_SLOTS } from '@/lib/daily-data/dailyLog'
import type { DailyLogField, NewDailyLogTemplate } from '@/lib/daily-data/dailyLogRecords'
import { createExercise, fetchExercises } from '@/lib/exercises/api'
import { exercisesChanged } from '@/lib/exercises/cache'
import type { Exercise } from '@/lib/exercises/records'
import { createFood, fetchFoodLibrary } from '@/lib/foods/api'
import { foodsChanged } from '@/lib/foods/cache'
import type { Food } from '@/lib/foods/records'
import { buildTemplateFields, type DailyLogColumnMapping, templateFieldsToStore } from '@/lib/import/dailyLogColumns'
import {
  buildExerciseRecord,
  buildFoodRecord,
  type ExerciseColumnMap,
  type FoodColumnMap,
} from '@/lib/import/libraryRecords'
import type { ParsedSheet, SheetType } from '@/lib/import/wizard'

/** A sheet with what the coach decided about it. The maps of all types are kept, whichever holds. */
export interface SheetPlan {
  sheet: ParsedSheet
  type: SheetType
  foods: FoodColumnMap
  exercises: ExerciseColumnMap
  dailyLog: DailyLogColumnMapping[]
}

export interface ImportSummary {
  foods: number
  exercises: number
  templates: number
  errors: string[]
  /** What the library had already. */
  known: string[]
}

interface ImportRun {
  state: 'none' | 'running' | 'done'
  /** Percent. */
  progress: number
  summary: ImportSummary
}

/** Requests that are sent side by side. */
const CHUNK = 50
/** Failed rows that are named one by one. */
const NAMED = 5

/**
 * A function, as a run fills these arrays in place: a shared object would carry old errors into
 * the next run.
 */
const nothingYet = (): ImportSummary => ({ foods: 0, exercises: 0, templates: 0, errors: [], known: [] })

const noRun = (): ImportRun => ({ state: 'none', progress: 0, summary: nothingYet() })

/**
 * An empty reason or message falls through to the next choice, so there is always some text to
 * show.
 */
const messageOf = (error: unknown) =>
  failureReason(error) || (error instanceof Error && error.message) || 'Unknown error'

/** Writes sheets into the libraries. The run goes on when its dialog or page is closed, and its result waits. */
export function useTemplateImport() {
  const orgId = useOrgId()
  const { values: run, change, reset } = useKeptInput('spreadsheet-import', noRun)

  async function start(plans: SheetPlan[]) {
    // Two runs at once could both read the library before either had written to it, and create the
    // same records twice.
    if (!orgId || run.state === 'running') return
    const summary = nothingYet()
    change({ state: 'running', progress: 0 })
    for (const [at, plan] of plans.entries()) {
      // Each plan gets an equal part of the bar, however many rows it has: with 4 plans, the
      // second (`at` is 1) half done gives (1 + 0.5) / 4, or 37.5 percent.
      const onProgress = (share: number) => change({ progress: ((at + share) / plans.length) * 100 })
      if (plan.type === 'food_library') {
        // A row for which no record can be built becomes an empty list, which `flatMap` drops.
        const records = distinct(plan.sheet.rows.flatMap((row) => buildFoodRecord(row, plan.foods, orgId) ?? []))
        if (records.length === 0) summary.errors.push(withoutNames(plan))
        // Not awaited here: `withoutKnown` waits for it and takes a failed load as an empty
        // library.
        const stored = fetchFoodLibrary(orgId).then(({ foods }) => foods)
        const added = await withoutKnown(records, stored, foodValues)
        tellKnown(summary, plan, 'food', records.length - added.length)
        summary.foods += await createAll(added, createFood, 'Food', summary.errors, onProgress)
      } else if (plan.type === 'exercise_library') {
        const records = distinct(
          plan.sheet.rows.flatMap((row) => buildExerciseRecord(row, plan.exercises, orgId) ?? []),
        )
        if (records.length === 0) summary.errors.push(withoutNames(plan))
        // Archived exercises don't count as known, so a row equal to one of them is created as a
        // new exercise.
        const stored = fetchExercises(orgId).then(({ exercises }) => exercises.filter((one) => !one.is_archived))
        const added = await withoutKnown(records, stored, exerciseValues)
        tellKnown(summary, plan, 'exercise', records.length - added.length)
        summary.exercises += await createAll(added, createExercise, 'Exercise', summary.errors, onProgress)
      } else if (plan.type === 'daily_log') {
        summary.templates += await createTemplate(orgId, plan, summary)
      } else summary.errors.push(`"${plan.sheet.name}": Check-in templates can’t be imported yet.`)
      // Completes this plan's part of the bar, also when there was nothing to send and so no chunk
      // reported any progress.
      onProgress(1)
    }
    change({ state: 'done', progress: 100, summary })
    if (summary.foods > 0) foodsChanged()
    if (summary.exercises > 0) exercisesChanged(orgId)
    if (summary.templates > 0) dailyLogTemplatesChanged(orgId)
  }

  return { run, start, forget: reset }
}

const withoutNames = ({ sheet }: SheetPlan) =>
  `"${sheet.name}": No row has a name. Choose the column of the names under "Mapping" and import it again.`

/** Without rows that stand in the file more than once. Two that differ in a value are both kept. */
const distinct = <Record>(records: Record[]): Record[] => [
  ...new Map(records.map((record) => [JSON.stringify(record), record])).values(),
]

type FoodRecord = NonNullable<ReturnType<typeof buildFoodRecord>>
type ExerciseRecord = NonNullable<ReturnType<typeof buildExerciseRecord>>

/**
 * Name and these four values alone decide whether a food is known. Records and stored foods go
 * through the same function, so the order of the values agrees on both sides.
 */
const foodValues = ({
  name,
  nutrients_per_gram_json: per,
}: Pick<Food | FoodRecord, 'name' | 'nutrients_per_gram_json'>) => [
  name,
  per.caloriesPerG,
  per.proteinPerG,
  per.carbsPerG,
  per.fatsPerG,
]

const exerciseValues = (one: Exercise | ExerciseRecord) => [
  one.name,
  one.primary_muscle,
  one.equipment_json,
  one.movement_pattern,
  one.youtube_url,
  one.instructions,
]

/** Without the keys of the coach's own questions, which each import makes anew. */
const templateValues = ({ name, fields_json, habits_json }: NewDailyLogTemplate) => [
  name,
  fields_json?.map(({ label, input_type, unit }) => [label, input_type, unit ?? null]),
  habits_json?.map((habit) => habit.name),
]

/**
 * Without what the library has with the same values: a table that is imported again, as after a part of it has failed,
 * makes nothing twice.
 */
async function withoutKnown<Sent, Stored>(
  records: Sent[],
  library: Promise<Stored[]>,
  valuesOf: (record: Sent | Stored) => unknown[],
): Promise<Sent[]> {
  // Undefined and null give the same text, so a field that a new record leaves out matches one
  // stored as null.
  const textOf = (record: Sent | Stored) => JSON.stringify(valuesOf(record).map((value) => value ?? null))
  // Without an answer they are sent as they are.
  const known = new Set((await library.catch(() => [])).map(textOf))
  return records.filter((record) => !known.has(textOf(record)))
}

function tellKnown({ known }: ImportSummary, { sheet }: SheetPlan, what: string, count: number) {
  if (count > 0) known.push(`${pluralize(count, what)} of "${sheet.name}" not imported again.`)
}

/** Waits for every request of a chunk, so that what was created is counted and nobody imports it again. */
async function createAll<Record extends { name: string }>(
  records: Record[],
  create: (record: Record) => Promise<unknown>,
  what: string,
  errors: string[],
  onProgress: (share: number) => void,
): Promise<number> {
  let created = 0
  for (let start = 0; start < records.length; start += CHUNK) {
    const chunk = records.slice(start, start + CHUNK)
    // `allSettled` lets the rest of a chunk finish when one request fails, and the next chunk
    // starts only after that. At most 50 records are therefore under way at a time.
    const outcomes = await Promise.allSettled(chunk.map((record) => surely(() => create(record))))
    // Outcomes stand in the order of the chunk, so the position leads from a failed request back
    // to the name of its record.
    const failed = outcomes.flatMap((outcome, at) =>
      outcome.status === 'rejected' ? [{ name: chunk[at]!.name, reason: outcome.reason as unknown }] : [],
    )
    created += chunk.length - failed.length
    if (failed.length > 0) {
      const names = failed.slice(0, NAMED).map(({ name }) => name)
      // With 8 failures, five names are followed by ' and 3 more'.
      const more = failed.length > NAMED ? ` and ${failed.length - NAMED} more` : ''
      // The reason of the first failure speaks for the whole chunk. Chunks are counted from 1:
      // `start` 50 is chunk 2.
      errors.push(
        `${what} chunk ${start / CHUNK + 1}: ${messageOf(failed[0]!.reason)} Not imported: ${names.join(', ')}${more}`,
      )
    }
    // The last chunk is often not full, hence the limit: 70 records report 50 / 70 and then 1, not
    // 100 / 70.
    onProgress(Math.min(1, (start + CHUNK) / records.length))
  }
  return created
}

async function createTemplate(org_id: string, plan: SheetPlan, summary: ImportSummary): Promise<number> {
  const { name } = plan.sheet
  const { fields, habits } = buildTemplateFields(plan.dailyLog)
  const template = {
    org_id,
    name,
    description: 'Imported from spreadsheet',
    sections_json: DEFAULT_DAILY_LOG_SLOTS,
    fields_json: templateFieldsToStore(fields, Date.now()) as DailyLogField[],
    habits_json: habits,
    is_default: false,
  }
  // Checked as a list of one, so `added` holds either the template or nothing, and its length, 1
  // or 0, is also the number created.
  const added = await withoutKnown([template], fetchDailyLogTemplates(org_id), templateValues)
  tellKnown(summary, plan, 'daily log template', 1 - added.length)
  try {
    for (const one of added) await surely(() => createDailyLogTemplate(one))
    return added.length
  } catch (error) {
    // A failure is noted and not thrown on, so the sheets after this one are still imported.
    summary.errors.push(`Daily Log template "${name}": ${messageOf(error)}`)
    return 0
  }
}
