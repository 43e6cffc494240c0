import { sameName } from '@/lib/tags/names'
import {
  customIntensifierValue,
  DEFAULT_INTENSIFIER_INSTRUCTIONS,
  INTENSIFIER_OPTIONS,
  type IntensifierOption,
  NO_INTENSIFIER,
} from '@/lib/workout/intensifiers'
import type { CustomIntensifier } from './orgSettings'

/** The built-in intensifiers as the settings name them. */
export const intensifierOptions: IntensifierOption[] = INTENSIFIER_OPTIONS.filter(
  ({ value }) => value !== NO_INTENSIFIER,
).map((option) => (option.value === 'pauses' ? { ...option, label: 'Paused Reps' } : option))

export const builtInIntensifierInstructions: Record<string, string> = Object.fromEntries(
  intensifierOptions.map(({ value }) => [value, DEFAULT_INTENSIFIER_INSTRUCTIONS[value] ?? '']),
)

/** An intensifier of the coach's own by its name; nothing for an empty name or one that is there already. */
export function newCustomIntensifier(
  name: string,
  custom: readonly Pick<CustomIntensifier, 'value' | 'label'>[],
  id: string,
): CustomIntensifier | null {
  const label = name.trim()
  if (!label) return null
  const value = customIntensifierValue(label, id)
  const isTaken = [...intensifierOptions, ...custom].some((one) => one.value === value)
  // Names in other alphabets have values that say nothing about them.
  if (isTaken || custom.some((one) => sameName(one.label, label))) return null
  return { id, value, label }
}
