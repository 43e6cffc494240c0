/*
 * Builds lists of daily log questions and seeds a practice with what stands behind them. The lists
 * mix three sources, catalogue metrics, system habits and the coaches' own metrics, all brought to
 * the one DailyLogItem shape. `logOf` then splits a list into the stored columns, for the
 * templates here and for the clients' own configurations in the daily log seed. The seeding
 * function writes metrics and habits first, then the templates and a column layout that name them
 * by key. It hands back two of the template rows, so that a client's configuration can point at
 * the one it came from.
 */
import { SYSTEM_HABITS } from '@/data/daily-data/systemHabits'
import type { LibraryOption } from '@/lib/daily-data/coachLibrary'
import {
  buildColumnOrder,
  catalogMetricToItem,
  type DailyLogItem,
  DEFAULT_DAILY_LOG_SLOTS,
  dailyLogHabits,
  dailyLogMetricFields,
  habitToDailyLogItem,
} from '@/lib/daily-data/dailyLog'
import { systemMetricRows } from '@/lib/daily-data/orgMetrics'
import { users } from '../accounts'
import {
  dailyLogTemplates,
  layoutTemplates,
  type OrgHabitRow,
  type OrgMetricRow,
  orgHabits,
  orgMetrics,
} from '../rooms/daily-data/records'
import type { Practice } from './practice'

/**
 * Used twice, as the config of the cravings question and as the options of the stored metric, so
 * both offer the same choices with the same numbers. An answer of "both" counts as 3 in either
 * place.
 */
const CRAVINGS: LibraryOption[] = [
  { value: 'none', label: 'None', numeric_value: 0 },
  { value: 'sweet', label: 'Sweet', numeric_value: 1 },
  { value: 'salty', label: 'Salty', numeric_value: 2 },
  { value: 'both', label: 'Both', numeric_value: 3 },
]

/** Coaches' own metrics: two of the owner's and one of her colleague's. */
export const OWN_METRICS = {
  caffeine: { key: 'custom-caffeine', name: 'Caffeine', input_type: 'number', unit: 'mg', category: 'nutrition' },
  cravings: { key: 'custom-cravings', name: 'Cravings', input_type: 'select', unit: null, category: null },
  grip: { key: 'custom-grip-feel', name: 'Grip feel', input_type: 'scale', unit: null, category: 'wellness' },
} as const

/**
 * The key has to exist in the catalogue: spreading a missing item raises no error and would leave
 * an object with nothing but `enabled`. `enabled` comes last so that it wins over whatever the
 * catalogue item says.
 */
const builtIn = (key: string): DailyLogItem => ({ ...catalogMetricToItem(key)!, enabled: true })

/**
 * Looks a system habit up by key and gives it the fields a stored habit would have, so that the
 * shared converter can be used before any row exists.
 */
const habit = (key: string): DailyLogItem => {
  // An unknown key stops the seed here, since undefined cannot be destructured.
  const { goal_value, goal_unit, ...known } = SYSTEM_HABITS.find((one) => one.key === key)!
  // The order is 0 for all habits made this way; the stored habit rows get their real position
  // further down, from their place in SYSTEM_HABITS.
  return habitToDailyLogItem({ ...known, goal_value, goal_unit, frequency: 'daily', order_index: 0 })
}

/**
 * Takes caffeine and cravings but not grip, which is stored as a metric and asked in none of these
 * lists. Caffeine keeps "nutrition" and "mg" and gets an empty config; cravings has no category,
 * so it falls back to "custom", and being a select it carries its options.
 */
const own = ({
  key,
  name,
  unit,
  input_type,
  category,
}: (typeof OWN_METRICS)['caffeine' | 'cravings']): DailyLogItem => ({
  key,
  label: name,
  enabled: true,
  is_system: false,
  category: category ?? 'custom',
  input_type,
  unit,
  config: input_type === 'select' ? { options: CRAVINGS } : {},
})

/**
 * The order matters beyond display: the Light template is cut from the first three, weight, sleep
 * and steps. Putting another question among them changes Light too.
 */
export const ESSENTIALS: DailyLogItem[] = [
  ...['sys-weight', 'sys-sleep', 'sys-steps', 'sys-water', 'sys-hunger', 'sys-energy', 'sys-stress'].map(builtIn),
  habit('sys-hit-protein'),
]

/** Every kind of answer once. */
export const FULL: DailyLogItem[] = [
  ...['sys-weight', 'sys-blood-pressure', 'sys-sleep-bedtime', 'sys-sleep-waketime', 'sys-sleep'].map(builtIn),
  ...['sys-sleep-quality', 'sys-nutrition-adherence', 'sys-water', 'sys-hunger', 'sys-bowel-movement'].map(builtIn),
  ...['sys-steps', 'sys-energy', 'sys-stress', 'sys-soreness'].map(builtIn),
  own(OWN_METRICS.caffeine),
  own(OWN_METRICS.cravings),
  ...['sys-hit-protein', 'sys-water-intake', 'sys-stretching'].map(habit),
]

/** The stored questions of a list. */
export const logOf = (items: DailyLogItem[]) => ({
  sections_json: DEFAULT_DAILY_LOG_SLOTS,
  fields_json: dailyLogMetricFields(items),
  habits_json: dailyLogHabits(items),
  columns_json: buildColumnOrder(items),
})

/** What daily logs are made of: metrics, habits, templates, and a saved arrangement of the columns. */
export function seedDailyLogTemplates({ store, orgId, ownerId }: Practice) {
  for (const row of systemMetricRows(orgId)) store.insert(orgMetrics, row as OrgMetricRow)
  // The lookup may find nobody; the grip metric is then stored without a creator instead of
  // failing.
  const colleague = store.first(users, { email: 'tom@northside.example' })
  // The category is taken out of the spread because it is stored twice: once with the "custom"
  // fallback and once as it is. Cravings thus ends up with category "custom" and library_category
  // null, while caffeine has "nutrition" in both.
  for (const { category, ...metric } of Object.values(OWN_METRICS)) {
    // Bounds of 1 to 5 go to the scale metric alone, here grip; caffeine and cravings get null for
    // both.
    const isScale = metric.input_type === 'scale'
    store.insert(orgMetrics, {
      ...metric,
      org_id: orgId,
      category: category ?? 'custom',
      library_category: category,
      in_library: true,
      is_bilateral: false,
      is_system: false,
      description: null,
      decimal_places: null,
      min_value: isScale ? 1 : null,
      max_value: isScale ? 5 : null,
      options: metric.input_type === 'select' ? CRAVINGS : null,
      created_by: metric.key === OWN_METRICS.grip.key ? colleague?.id : ownerId,
    } as OrgMetricRow)
  }
  // The position in the list becomes order_index, counted from 0. It is written after the spread,
  // so it replaces an order the habit itself might carry.
  for (const [order_index, row] of SYSTEM_HABITS.entries()) {
    store.insert(orgHabits, { ...row, org_id: orgId, is_system: true, order_index } as OrgHabitRow)
  }

  // Stores the derived columns, not the item list, and returns the inserted row, whose id the
  // client configurations need. A template is not the default unless told so, which keeps
  // Essentials the single default.
  const template = (name: string, items: DailyLogItem[], is_default = false) =>
    store.insert(dailyLogTemplates, { ...logOf(items), org_id: orgId, name, is_default })
  const essentials = template('Essentials', ESSENTIALS, true)
  // Its row is not kept, so no client can be given it through the returned object. The slice ends
  // before the protein habit, which leaves this template with metrics alone.
  template('Light', ESSENTIALS.slice(0, 3))
  const full = template('Full', FULL)

  // Columns are named by key, with `sys-` metrics and `auto_` columns side by side in one group.
  // No key stands both in a group and under hidden; keep it that way when moving a column.
  store.insert(layoutTemplates, {
    org_id: orgId,
    name: 'Fat loss check',
    layout_json: {
      v: 1,
      groups: [
        { key: 'body', columns: ['sys-weight'] },
        { key: 'nutrition', columns: ['auto_calories', 'auto_protein', 'sys-hunger'] },
        { key: 'activity', columns: ['sys-steps'] },
        { key: 'training', columns: ['auto_workout_name', 'auto_cardio'] },
      ],
      hidden: ['auto_carbs', 'auto_fat', 'sys-stress', 'auto_compliance_pct', 'auto_post_workout_pump'],
    },
  })
  // These property names are looked up with `log.template` when client logs are seeded, so
  // renaming one breaks that lookup.
  return { essentials, full }
}
