import { pluralize } from '@/lib/base/text'
import { formQuestions } from '@/lib/forms/questions'
import { conflict } from '../../errors'
import type { Store } from '../../store'
import { forms } from '../forms/records'
import { type ConfigRow, dailyLogConfigs, dailyLogTemplates, type OrgMetricRow, type TemplateRow } from './records'

interface Item {
  org_id: string
  key: string
  name: string
}

/** A library item that somebody is asked about can't go: its answers would lose their question. */
export function refuseWhileUsed(store: Store, { org_id, key, name }: Item) {
  const asks = (log: { fields_json: { key: string }[]; habits_json: { key: string }[] }) =>
    [...log.fields_json, ...log.habits_json].some((question) => question.key === key)
  const uses = [
    { count: store.list(dailyLogConfigs, { org_id }).filter(asks).length, what: 'daily log' },
    { count: store.list(dailyLogTemplates, { org_id }).filter(asks).length, what: 'template' },
    {
      count: store
        .list(forms, { org_id })
        .filter((form) => formQuestions(form.fields_json).some((question) => question.metricId === key)).length,
      what: 'form',
    },
  ].filter((use) => use.count > 0)
  if (!uses.length) return
  const places = uses.map(({ count, what }) => pluralize(count, what)).join(' and ')
  throw conflict(`"${name}" is still used in ${places}. Take it out there first.`)
}

/** Every daily log and template that asks for a library metric asks it as it is now called. */
export function spreadLibraryMetric(store: Store, metric: OrgMetricRow) {
  const { org_id, key, name, options } = metric
  const asIsNow = (log: Pick<ConfigRow | TemplateRow, 'fields_json' | 'columns_json'>) => ({
    fields_json: log.fields_json.map((field) => {
      if (field.key !== key) return field
      const config = options ? { ...field.config, options } : field.config
      return { ...field, label: name, category: metric.library_category ?? 'custom', config }
    }),
    columns_json: log.columns_json.map((column) => (column.key === key ? { ...column, label: name } : column)),
  })
  const asks = (log: Pick<ConfigRow, 'fields_json'>) => log.fields_json.some((field) => field.key === key)
  for (const log of store.list(dailyLogConfigs, { org_id }).filter(asks)) {
    store.update(dailyLogConfigs, log.id, asIsNow(log))
  }
  for (const template of store.list(dailyLogTemplates, { org_id }).filter(asks)) {
    store.update(dailyLogTemplates, template.id, asIsNow(template))
  }
}
