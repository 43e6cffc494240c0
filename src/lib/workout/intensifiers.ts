import { isToldInLatin } from '@/lib/base/text'
import type { CustomIntensifier } from '@/lib/settings/orgSettings'
import type { ExerciseRow } from './records'

export type Intensifier = NonNullable<ExerciseRow['intensifier']>

/** What the select of an intensifier holds while the row has none. */
export const NO_INTENSIFIER = 'none'

export interface IntensifierOption {
  value: string
  label: string
}

export const INTENSIFIER_OPTIONS: readonly IntensifierOption[] = [
  { value: NO_INTENSIFIER, label: 'None' },
  { value: 'drop-set', label: 'Dropset' },
  { value: 'rest-pause', label: 'Rest-pause' },
  { value: 'myo-reps', label: 'Myo-reps' },
  { value: 'pauses', label: 'Paused reps' },
  { value: 'cluster', label: 'Cluster Set' },
  { value: 'partials', label: 'Partials' },
  { value: 'mechanical-drop', label: 'Mechanical Drop' },
]

export interface IntensifierParameter {
  key: string
  label: string
  /** A number with its usual bounds, a text, or one of some choices, of which the first listed as `shown` stands there until one is chosen. */
  field:
    | { kind: 'number'; placeholder: string; min: number; max: number }
    | { kind: 'text'; placeholder: string }
    | { kind: 'choice'; shown: string; options: readonly IntensifierOption[] }
}

const number = (key: string, label: string, placeholder: number, min: number, max: number): IntensifierParameter => ({
  key,
  label,
  field: { kind: 'number', placeholder: String(placeholder), min, max },
})
const text = (key: string, label: string, placeholder: string): IntensifierParameter => ({
  key,
  label,
  field: { kind: 'text', placeholder },
})

/** The parameters of each built-in kind. */
export const INTENSIFIER_PARAMETERS: Readonly<Record<string, readonly IntensifierParameter[]>> = {
  'drop-set': [number('drops', 'Drops', 2, 1, 5)],
  'rest-pause': [number('restSeconds', 'Rest (sec)', 15, 5, 30), number('clusters', 'Clusters', 3, 2, 5)],
  'myo-reps': [
    text('activationReps', 'Activation', '12-20'),
    text('miniSetReps', 'Mini-set', '3-5'),
    number('maxMiniSets', 'Max sets', 5, 2, 10),
  ],
  pauses: [
    {
      key: 'pausePosition',
      label: 'Position',
      field: {
        kind: 'choice',
        shown: 'bottom',
        options: [
          { value: 'bottom', label: 'Bottom' },
          { value: 'mid', label: 'Mid' },
          { value: 'top', label: 'Top' },
        ],
      },
    },
    number('pauseDuration', 'Duration (s)', 2, 1, 10),
  ],
  cluster: [
    number('repsPerCluster', 'Reps', 3, 1, 10),
    number('intraSetRest', 'Rest (s)', 15, 5, 30),
    number('numClusters', 'Clusters', 4, 2, 8),
  ],
  partials: [
    {
      key: 'rangeOfMotion',
      label: 'Range',
      field: {
        kind: 'choice',
        shown: 'bottom-half',
        options: [
          { value: 'top-half', label: 'Top half' },
          { value: 'bottom-half', label: 'Bottom half' },
          { value: 'pulses', label: 'Pulses' },
        ],
      },
    },
  ],
  'mechanical-drop': [text('variationSequence', 'Sequence', 'Wide → Close → Neutral')],
}

/** How each technique is performed. Two of the texts wait for custom kinds of that value. */
export const DEFAULT_INTENSIFIER_INSTRUCTIONS: Readonly<Record<string, string>> = {
  'drop-set':
    'Perform the set to failure, immediately reduce the weight by 20-30%, and continue for additional reps. Repeat for the specified number of drops.',
  'rest-pause':
    'Perform reps to failure, rest 10-15 seconds while staying in position, then perform more reps. Repeat for the specified clusters.',
  'myo-reps':
    "Perform an activation set of 12-20 reps near failure. Rest 3-5 deep breaths, then perform 3-5 reps. Repeat until you can't hit the minimum reps.",
  tempo:
    'Control the movement speed using the tempo notation: Eccentric-Pause at bottom-Concentric-Pause at top (e.g., 3-1-2-0).',
  pauses: 'Pause at the specified position for the given duration during each rep to increase time under tension.',
  cluster:
    'Perform the specified reps, rack the weight and rest 10-20 seconds, then perform more reps. Repeat for the total cluster sets.',
  partials: 'After reaching failure on full range reps, continue with partial range of motion reps to extend the set.',
  'mechanical-drop':
    'Perform reps to failure, then immediately switch to an easier variation of the same movement pattern without rest.',
  'giant-set': 'Perform all exercises in sequence with minimal rest between them, then rest before repeating.',
}

/** The part of the organisation's settings that shapes intensifiers. Missing keys mean the built-in ones. */
export interface IntensifierSettings {
  workoutEnabledIntensifiers?: readonly string[] | null
  workoutCustomIntensifiers?: readonly CustomIntensifier[] | null
  workoutDefaultIntensifierInstructions?: Readonly<Record<string, string>> | null
}

/**
 * The kinds on offer, "None" first. What a row has already is always among them, so that its select is never empty.
 */
export function offeredIntensifiers(
  settings: IntensifierSettings | null | undefined,
  currentType?: string | null,
): IntensifierOption[] {
  const kinds = [...INTENSIFIER_OPTIONS]
  for (const { value, label } of settings?.workoutCustomIntensifiers ?? []) {
    if (value && !kinds.some((kind) => kind.value === value)) kinds.push({ value, label })
  }
  const enabled = settings?.workoutEnabledIntensifiers
  const offered = kinds.filter(
    ({ value }) => value === NO_INTENSIFIER || value === currentType || !enabled || enabled.includes(value),
  )
  const isListed = !currentType || offered.some(({ value }) => value === currentType)
  return isListed ? offered : [...offered, { value: currentType, label: intensifierTitle(currentType) }]
}

/** The row's record after choosing a kind; nothing for "None". Parameters and instructions start over. */
export function chosenIntensifier(
  type: string,
  settings: IntensifierSettings | null | undefined,
): Intensifier | undefined {
  if (type === NO_INTENSIFIER || !type) return undefined
  const instructions = settings?.workoutDefaultIntensifierInstructions?.[type] || DEFAULT_INTENSIFIER_INSTRUCTIONS[type]
  return { type, protocolFields: {}, ...(instructions ? { instructions } : {}) }
}

export const withIntensifierParameter = (intensifier: Intensifier, key: string, value: string): Intensifier => ({
  ...intensifier,
  protocolFields: { ...intensifier.protocolFields, [key]: value },
})

/** Two letters for the row: "drop-set" is DS. */
export const intensifierInitials = (type: string) =>
  type
    .split(/[-_\s]+/)
    .map((word) => word.charAt(0))
    .join('')
    .toUpperCase()

export const intensifierTitle = (type: string) => type.replaceAll('_', ' ')

/**
 * The stored value of an organisation's own kind. Names in other alphabets would come to the same, and one called "None"
 * would mean no kind at all, so these get a value by their record.
 */
export function customIntensifierValue(label: string, id: string): string {
  const value = label
    .toLowerCase()
    .replace(/\s+/g, '-')
    .replace(/[^a-z0-9-]/g, '')
  return isToldInLatin(label) && value !== NO_INTENSIFIER ? value : `custom-${id}`
}
