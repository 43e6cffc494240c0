import { type MealBlock, type MealOption, OPTION_LABELS, type OptionLabel } from './editorPlan'

/*
 * The options of a meal, of which the client picks one. Their letters go by position, so they change when an option
 * moves or goes; names and foods stay with the option.
 */

/** What a change of the options replaces in the meal. */
export type OptionSet = Required<Pick<MealBlock, 'options' | 'optionNames' | 'optionsEnabled'>>

/** In the order of their letters. */
export const getEnabledOptions = ({ options, optionsEnabled }: MealBlock): MealOption[] =>
  OPTION_LABELS.filter((key) => optionsEnabled[key]).flatMap(
    (key) => options.find((option) => option.optionKey === key) ?? [],
  )

/** The enabled option with this letter, else the first one that there is. */
export function getActiveOption(meal: MealBlock, key: OptionLabel): MealOption | undefined {
  const enabled = getEnabledOptions(meal)
  return enabled.find((option) => option.optionKey === key) ?? enabled[0] ?? meal.options[0]
}

/** The coach's own name of an option, else its letter. */
export const optionNameOf = ({ optionNames }: Pick<MealBlock, 'optionNames'>, key: OptionLabel): string =>
  optionNames?.[key] || `Option ${key}`

/** The letter that one more option gets. Nothing while C is taken. */
export function nextOptionKey({ optionsEnabled }: Pick<MealBlock, 'optionsEnabled'>): OptionLabel | null {
  if (optionsEnabled.C) return null
  return optionsEnabled.B ? 'C' : 'B'
}

/** Letters the options by their order. */
export function reletterOptions(
  ordered: MealOption[],
  oldNames: MealBlock['optionNames'],
  oldEnabled: Partial<MealBlock['optionsEnabled']>,
): OptionSet {
  const optionsEnabled = { A: true, B: false, C: false }
  const optionNames: OptionSet['optionNames'] = {}
  const options = ordered.slice(0, OPTION_LABELS.length).map((option, index) => {
    const key = OPTION_LABELS[index]!
    const name = oldNames?.[option.optionKey]
    if (name) optionNames[key] = name
    optionsEnabled[key] = key === 'A' || (oldEnabled[option.optionKey] ?? true)
    return { ...option, optionKey: key, orderIndex: index }
  })
  return { options, optionNames, optionsEnabled }
}

/** Moves an option to a slot between the others: 0 is before the first. Null when it is there already. */
export function moveOption(meal: MealBlock, key: OptionLabel, slot: number): OptionSet | null {
  const enabled = getEnabledOptions(meal)
  const from = enabled.findIndex((option) => option.optionKey === key)
  if (from < 0 || slot === from || slot === from + 1) return null
  const others = enabled.toSpliced(from, 1)
  return reletterOptions(
    others.toSpliced(from < slot ? slot - 1 : slot, 0, enabled[from]!),
    meal.optionNames,
    meal.optionsEnabled,
  )
}

/** The meal without an option, and without those that were disabled. Null for the last one: it can only be cleared. */
export function removeOption(meal: MealBlock, key: OptionLabel): OptionSet | null {
  const enabled = getEnabledOptions(meal)
  const others = enabled.filter((option) => option.optionKey !== key)
  if (others.length === 0 || others.length === enabled.length) return null
  return reletterOptions(others, meal.optionNames, meal.optionsEnabled)
}

/** Neither named nor filled: a recipe that goes there gives it its name. */
export const isOptionEmpty = (name: string | undefined, lines: readonly unknown[]): boolean =>
  !name?.trim() && lines.length === 0

/** Whether nothing was put into it yet. */
export const isEmptyMeal = ({ options, notesToClient, storedRecipe }: MealBlock): boolean =>
  !notesToClient && !storedRecipe && options.every((option) => !option.notesToClient && option.ingredients.length === 0)
