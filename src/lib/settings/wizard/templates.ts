import { SYSTEM_METRICS } from '@/data/daily-data/systemMetrics'
import type { UnitSystem } from '@/lib/base/units'
import type { CoachLibraryItem } from '@/lib/daily-data/coachLibrary'
import {
  DEFAULT_DAILY_LOG_SLOTS,
  itemToDailyLogField,
  libraryItemToDailyLogItem,
  metricFieldFromCatalog,
  type NewDailyLogTemplate,
} from '@/lib/daily-data/dailyLog'
import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import { convertUnit, displayUnitFor } from '@/lib/daily-data/units'
import { definitionsOf, fieldFromSmartDefinition } from '@/lib/forms/builder/smartQuestions'
import type { SmartFieldCategory } from '@/lib/forms/library/smartFields'
import type { NewFormField } from '@/lib/forms/questionKinds'
import type { Form } from '@/lib/forms/records'
import { type FormField, normalizeFormStructure } from '@/lib/forms/structure'
import { ownMetrics } from './answers'
import type { SetupWizardData } from './records'

/** What a practice starts from that asks for templates in the setup wizard: the usual questions, for the coach to change. */
const DAILY_QUESTIONS = ['sys-weight', 'sys-sleep', 'sys-steps', 'sys-water', 'sys-energy', 'sys-stress']
/** By their names in the question library. */
const CHECK_IN_QUESTIONS = 'weight energy sleep-quality stress plan-adherence week-highlights weekly-challenge'.split(
  ' ',
)

/** Of a category that was ticked whole, the usual ones: all 14 of wellness would be too many for every day. */
function dailyQuestions({ selectedCategories, selectedMetrics }: SetupWizardData['metrics']): string[] {
  return selectedCategories.flatMap((category) => {
    const all = SYSTEM_METRICS.filter((metric) => metric.category === category).map(({ key }) => key)
    const chosen = all.filter((key) => selectedMetrics[category]?.includes(key))
    const usual = all.filter((key) => DAILY_QUESTIONS.includes(key))
    const isWhole = chosen.length === 0 || chosen.length === all.length
    return isWhole && usual.length > 0 ? usual : chosen
  })
}

/** A metric that was made under Settings stands in no library. */
export const asLibraryItem = ({ min_value, max_value, options, ...metric }: OrgMetric): CoachLibraryItem => ({
  ...metric,
  kind: 'metric',
  min: min_value,
  max: max_value,
  options: options ?? null,
  goal_value: null,
  emoji: null,
})

/** Also asks the metrics that the coach has added, which exist by then. */
export function startingDailyLog(
  org_id: string,
  units: UnitSystem,
  metrics: SetupWizardData['metrics'],
  library: readonly CoachLibraryItem[] = [],
): NewDailyLogTemplate {
  const builtIn = dailyQuestions(metrics).flatMap((key, index) => {
    const field = metricFieldFromCatalog(key, index)
    return field ? { ...field, unit: field.unit && displayUnitFor(field.unit, units) } : []
  })
  const added = new Set(ownMetrics(metrics).map(({ name }) => name.toLowerCase()))
  const own = library
    .filter(({ kind, name }) => kind === 'metric' && added.delete(name.toLowerCase()))
    .map((item, index) => itemToDailyLogField(libraryItemToDailyLogItem(item), builtIn.length + index, false))
  return {
    org_id,
    name: 'Daily Log',
    sections_json: DEFAULT_DAILY_LOG_SLOTS,
    fields_json: [...builtIn, ...own],
    habits_json: [],
    columns_json: [],
    is_default: true,
  }
}

/** "Body weight" is asked in pounds where the practice works with them. */
function inUnitsOf(system: UnitSystem, field: NewFormField): NewFormField {
  const unit = field.unit && displayUnitFor(field.unit, system)
  if (!unit || unit === field.unit) return field
  const { min, max } = field.validation ?? {}
  const inUnit = (limit?: number) => limit && Math.round(convertUnit(limit, field.unit, unit))
  return { ...field, unit, validation: { ...field.validation, min: inUnit(min), max: inUnit(max) } }
}

export function startingCheckIn(org_id: string, library: SmartFieldCategory[], units: UnitSystem) {
  const fields = CHECK_IN_QUESTIONS.flatMap((slug) =>
    library.flatMap((category) =>
      definitionsOf([slug], category.definitions).map(
        (definition) =>
          ({
            ...inUnitsOf(units, fieldFromSmartDefinition(definition, category.slug)),
            id: `field_${slug}`,
          }) as FormField,
      ),
    ),
  )
  const fields_json = normalizeFormStructure(fields.map((field, order) => ({ ...field, order })))
  return { org_id, name: 'Check-in', category: 'check_in', status: 'active', fields_json } satisfies Partial<Form>
}
