/** The groups of the Daily Data table, in their first order. */
export const COLUMN_GROUP_ORDER = [
  'body',
  'sleep',
  'wellness',
  'health_markers',
  'nutrition',
  'activity',
  'training',
  'mine',
] as const
export type ColumnGroupKey = (typeof COLUMN_GROUP_ORDER)[number]

/** "custom" is no group: it names the group of metrics that were stored with that category. */
export const metricGroupLabels: Record<ColumnGroupKey | 'custom', string> = {
  body: 'Body',
  sleep: 'Sleep',
  wellness: 'Wellness',
  health_markers: 'Health Markers',
  nutrition: 'Nutrition',
  activity: 'Activity',
  training: 'Training',
  mine: 'My metrics',
  custom: 'My metrics',
}

export const isColumnGroupKey = (key: unknown): key is ColumnGroupKey =>
  COLUMN_GROUP_ORDER.includes(key as ColumnGroupKey)

/** The group of a question's or a metric's category. */
export const columnGroupOf = (category: string | null | undefined, fallback: ColumnGroupKey): ColumnGroupKey =>
  isColumnGroupKey(category) ? category : fallback

export const SHORT_COLUMN_LABELS: Record<string, string> = {
  'sys-weight': 'Weight',
  'sys-period-start': 'Period',
  'sys-period-flow': 'Flow',
  'sys-period-symptoms': 'Symptoms',
  'sys-blood-sugar': 'Glucose',
  'sys-bp-systolic': 'BP sys',
  'sys-bp-diastolic': 'BP dia',
  'sys-sleep': 'Sleep',
  'sys-sleep-bedtime': 'Bedtime',
  'sys-sleep-waketime': 'Wake',
  'sys-sleep-quality': 'Sleep Q.',
  'sys-calories': 'Calories',
  'sys-protein': 'Protein',
  'sys-carbs': 'Carbs',
  'sys-fats': 'Fat',
  'sys-fiber': 'Fiber',
  'sys-nutrition-adherence': 'Adherence',
  'sys-water': 'Water',
  'sys-hunger': 'Hunger',
  'sys-digestion': 'Digestion',
  'sys-bowel-movement': 'Bowel',
  'sys-steps': 'Steps',
  'sys-active-calories': 'Active kcal',
  'sys-cardio-duration': 'Cardio min',
  'sys-training-rpe': 'RPE',
  'sys-energy': 'Energy',
  'sys-stress': 'Stress',
  'sys-mood': 'Mood',
  'sys-motivation': 'Motivation',
  'sys-soreness': 'Soreness',
  'sys-focus': 'Focus',
  'sys-libido': 'Libido',
  'sys-recovery': 'Recovery',
  'sys-cycle-day': 'Cycle day',
  'sys-cycle-phase': 'Phase',
}

/** A longer label is cut at a word, and doesn't end in one of these. */
const STOP_WORDS = ['on', 'of', 'at', 'in', 'to', 'for', 'with', 'a', 'an', 'the', 'and', 'or']
const LONGEST_LABEL = 16
const LONGEST_CUT = 14

/** The title in the head of the table: "How many hours did you sleep?" becomes "How many hours". */
export function shortColumnLabel(key: string, label: string): string {
  const known = SHORT_COLUMN_LABELS[key]
  if (known) return known
  // A Greek question ends with a semicolon.
  const text = label.replace(/(?<![?!.:;])[?!.:;]+$/, '').trim()
  if (text.length <= LONGEST_LABEL) return text || key
  const [first = '', ...others] = text.split(/\s+/)
  const words = [first]
  for (const word of others) {
    if ([...words, word].join(' ').length > LONGEST_CUT) break
    words.push(word)
  }
  const isUseful = (word: string) => /[\p{L}\p{N}]/u.test(word) && !STOP_WORDS.includes(word.toLowerCase())
  while (words.length > 1 && !isUseful(words.at(-1)!)) words.pop()
  return words.join(' ')
}

const UNIT_TEXTS: Record<string, string | null> = {
  hours: 'h',
  hrs: 'h',
  hour: 'h',
  minutes: 'min',
  mins: 'min',
  litres: 'L',
  liters: 'L',
  steps: null,
}

/** A stored unit as it is shown; steps need none. */
export function displayUnit(unit: string | null | undefined): string | null {
  const text = unit?.trim() ?? ''
  const shown = UNIT_TEXTS[text.toLowerCase()]
  return shown === undefined ? text || null : shown
}
