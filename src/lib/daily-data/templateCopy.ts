import { summarizeQuestions } from '@/lib/forms/questions'
import type { DailyLogConfigToSave, DailyLogTemplate } from './dailyLog'

type Questions = Pick<DailyLogTemplate, 'fields_json' | 'habits_json'>

/** Questions of older setups that nobody can edit any more: not built in, not a coach's own, not in the library. */
export const isLegacyFieldKey = (key: string, libraryKeys: ReadonlySet<string>) =>
  !key.startsWith('sys-') && !key.startsWith('custom-') && !libraryKeys.has(key)

const inOrder = <Item extends { order_index: number }>(items: Item[] | null | undefined) =>
  (items ?? []).toSorted((a, b) => a.order_index - b.order_index)

/** A client's daily log with the questions of a template, without those of older setups. */
export function dailyLogFromTemplate(
  template: DailyLogTemplate,
  clientId: string,
  libraryKeys: ReadonlySet<string>,
): DailyLogConfigToSave {
  const isCurrent = ({ key }: { key: string }) => !isLegacyFieldKey(key, libraryKeys)
  const dropped = new Set((template.fields_json ?? []).filter((field) => !isCurrent(field)).map((field) => field.key))
  return {
    org_id: template.org_id,
    client_id: clientId,
    template_id: template.id,
    is_customized: false,
    sections_json: template.sections_json,
    fields_json: (template.fields_json ?? []).filter(isCurrent),
    habits_json: template.habits_json ?? [],
    columns_json: (template.columns_json ?? []).filter((column) => !dropped.has(column.key)),
    is_active: true,
  }
}

/** "6 questions · Weight, Sleep, Energy, Stress +2 more" */
export function templateQuestionSummary(template: Questions, libraryKeys: ReadonlySet<string>, count = 4): string {
  const fields = (template.fields_json ?? []).filter((field) => !isLegacyFieldKey(field.key, libraryKeys))
  const habits = (template.habits_json ?? []).map((habit) => ({ ...habit, label: habit.name }))
  const labels = inOrder([...fields, ...habits]).map((item) => item.label)
  return summarizeQuestions(labels, count)
}
