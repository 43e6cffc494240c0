/*
 * Turns the questions and habits of a daily log into its value columns. A log with stored columns
 * goes through a merge that compares the questions before and after the change; one without them
 * gets a fresh list. Both paths expand questions through the same helper, so blood pressure yields
 * two columns, and both add the daily note, which is not in the question list.
 */
import { type DailyLogItem, orderedEnabledItems } from './dailyLogItems'
import {
  BLOOD_PRESSURE_KEY,
  bloodPressureKeys,
  DAILY_NOTE_KEY,
  DIASTOLIC_KEY,
  SYSTOLIC_KEY,
  templateItems,
} from './dailyLogQuestions'
import type { DailyLogColumn, DailyLogConfig } from './dailyLogRecords'

const PRESSURE_LABELS: Record<string, string> = { [SYSTOLIC_KEY]: 'BP Systolic', [DIASTOLIC_KEY]: 'BP Diastolic' }

const DAILY_NOTE_COLUMN = { key: DAILY_NOTE_KEY, label: 'Daily Note', source: 'metric' as const }

/** A question as the list of value columns needs it. */
export interface ColumnQuestion {
  key: string
  label: string
  kind: 'field' | 'habit'
}

const columnQuestions = (items: DailyLogItem[]): ColumnQuestion[] =>
  orderedEnabledItems(items).map(({ key, label, category }) => ({
    key,
    label,
    kind: category === 'habits' ? 'habit' : 'field',
  }))

const columnsOf = ({ key, label, kind }: ColumnQuestion) =>
  bloodPressureKeys(key).map((column) => ({
    key: column,
    label: key === BLOOD_PRESSURE_KEY ? PRESSURE_LABELS[column]! : label,
    source: kind === 'habit' ? ('habit' as const) : ('metric' as const),
  }))

/** The value columns of a new log: one for each value, the daily note last. */
export const buildColumnOrder = (items: DailyLogItem[]): DailyLogColumn[] =>
  [...columnQuestions(items).flatMap(columnsOf), DAILY_NOTE_COLUMN].map((column, order_index) => ({
    ...column,
    order_index,
    visible: true,
  }))

/** A stored column order after the questions changed: what stays keeps its place, what is new follows. */
export function mergeColumnOrder(
  columns: DailyLogColumn[],
  previousItems: Pick<ColumnQuestion, 'key' | 'kind'>[],
  nextItems: ColumnQuestion[],
): DailyLogColumn[] {
  const next = nextItems.flatMap(columnsOf)
  const nextKeys = new Set(next.map((column) => column.key))
  // Only keys that the earlier questions had and the new ones lack are dropped. A stored column
  // that belongs to neither list stays.
  const removed = new Set(
    previousItems.flatMap((item) => bloodPressureKeys(item.key)).filter((key) => !nextKeys.has(key)),
  )
  // Kept columns are the stored objects, so their label, visibility and order_index carry over.
  const merged = columns.filter((column) => !removed.has(column.key))
  const present = new Set(merged.map((column) => column.key))
  // Counts on from the highest kept index, not from the length, since removals leave gaps: kept 0
  // and 3 give 4. With nothing kept, the -1 makes it start at 0.
  let order_index = Math.max(-1, ...merged.map((column) => column.order_index)) + 1
  for (const column of [...next, DAILY_NOTE_COLUMN]) {
    // Also keeps a daily note that is already stored where it is; new columns then follow it.
    if (present.has(column.key)) continue
    present.add(column.key)
    merged.push({ ...column, order_index, visible: true })
    order_index += 1
  }
  return merged
}

export type StoredLog = Pick<DailyLogConfig, 'fields_json' | 'habits_json' | 'columns_json'>

/** The columns to store with a client's changed questions. */
export const columnsAfterChange = (before: StoredLog | null | undefined, items: DailyLogItem[]): DailyLogColumn[] =>
  before?.columns_json?.length
    ? mergeColumnOrder(
        before.columns_json,
        templateItems(before.fields_json, before.habits_json),
        columnQuestions(items),
      )
    : buildColumnOrder(items)
