import { pluralize } from '@/lib/base/text'
import type { DailyLogField, Habit } from '@/lib/daily-data/dailyLogRecords'
import { formQuestions } from '@/lib/forms/questions'
import { conflict } from '../../errors'
import type { Store } from '../../store'
import { forms } from '../forms/records'
import {
  type ConfigRow,
  dailyLogConfigs,
  dailyLogTemplates,
  type OrgHabitRow,
  type OrgMetricRow,
  type TemplateRow,
} from './records'

interface Item {
  org_id: string
  key: string
  name: string
}

type Questions = Pick<ConfigRow | TemplateRow, 'fields_json' | 'habits_json' | 'columns_json'> &
  Partial<Pick<ConfigRow, 'former_fields_json' | 'former_habits_json'>>

/** Whether a daily log asks for an item. */
const asksFor =
  (key: string) =>
  ({ fields_json, habits_json }: Questions) =>
    [...fields_json, ...habits_json].some((question) => question.key === key)

/** A library item that somebody is asked about can't go: its answers would lose their question. */
export function refuseWhileUsed(store: Store, { org_id, key, name }: Item) {
  const uses = [
    { count: store.list(dailyLogConfigs, { org_id }).filter(asksFor(key)).length, what: 'daily log' },
    { count: store.list(dailyLogTemplates, { org_id }).filter(asksFor(key)).length, what: 'template' },
    {
      count: store
        .list(forms, { org_id })
        // A copy that another one has replaced: its answers keep the questions with them.
        .filter((form) => !(form.client_id && form.status === 'archived'))
        .filter((form) => formQuestions(form.fields_json).some((question) => question.metricId === key)).length,
      what: 'form',
    },
  ].filter((use) => use.count > 0)
  if (!uses.length) return
  const places = uses.map(({ count, what }) => pluralize(count, what)).join(' and ')
  throw conflict(`"${name}" is still used in ${places}. Take it out there first.`)
}

/** Every daily log and template that asks for a library metric, or did, names it as it is now called. Its answers stay. */
export function spreadLibraryMetric(store: Store, { org_id, key, name, library_category }: OrgMetricRow) {
  const named = (field: DailyLogField) =>
    field.key === key ? { ...field, label: name, category: library_category ?? 'custom' } : field
  changeWhereNamed(store, { org_id, key, name }, ({ fields_json, former_fields_json }) => ({
    fields_json: fields_json.map(named),
    ...(former_fields_json && { former_fields_json: former_fields_json.map(named) }),
  }))
}

/** The same for a habit. Its target stays the client's own. */
export function spreadLibraryHabit(store: Store, { org_id, key, name, category }: OrgHabitRow) {
  const named = (habit: Habit) => (habit.key === key ? { ...habit, name, ...(category && { category }) } : habit)
  changeWhereNamed(store, { org_id, key, name }, ({ habits_json, former_habits_json }) => ({
    habits_json: habits_json.map(named),
    ...(former_habits_json && { former_habits_json: former_habits_json.map(named) }),
  }))
}

function changeWhereNamed(store: Store, item: Item, change: (log: Questions) => Partial<Questions>) {
  const { org_id, key, name } = item
  const asIsNow = (log: Questions) => ({
    ...change(log),
    columns_json: log.columns_json.map((column) => (column.key === key ? { ...column, label: name } : column)),
  })
  const didAsk = ({ former_fields_json = [], former_habits_json = [] }: ConfigRow) =>
    [...former_fields_json, ...former_habits_json].some((question) => question.key === key)
  for (const log of store.list(dailyLogConfigs, { org_id })) {
    if (asksFor(key)(log) || didAsk(log)) store.update(dailyLogConfigs, log.id, asIsNow(log))
  }
  for (const template of store.list(dailyLogTemplates, { org_id }).filter(asksFor(key))) {
    store.update(dailyLogTemplates, template.id, asIsNow(template))
  }
}
