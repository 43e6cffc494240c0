import { type BuilderDayType, mealMacros } from './dayTargets'
import type { Macro, SmartBuilderSettings } from './settings'

/*
 * What a coach changes in the table of a day's numbers. Every edit gives new settings.
 */

type Entries = 'dayset' | 'split' | 'mB' | 'mnames'

/** The settings with another entry for a day; without one, the day is automatic again. */
function withEntry<Key extends Entries>(
  settings: SmartBuilderSettings,
  part: Key,
  dayKey: string,
  entry: SmartBuilderSettings[Key][string] | undefined,
): SmartBuilderSettings {
  const { [dayKey]: _, ...others } = settings[part]
  return { ...settings, [part]: entry === undefined ? others : { ...others, [dayKey]: entry } }
}

const orNothing = <Entry extends object>(entry: Entry) => (Object.keys(entry).length > 0 ? entry : undefined)

/** Without grams the macro is automatic again. */
export function setDayMacro(settings: SmartBuilderSettings, dayKey: string, macro: Macro, grams: number | null) {
  const { [macro]: _, ...others } = settings.dayset[dayKey] ?? {}
  return withEntry(settings, 'dayset', dayKey, grams === null ? orNothing(others) : { ...others, [macro]: grams })
}

export const resetDayMacros = (settings: SmartBuilderSettings, dayKey: string) =>
  withEntry(settings, 'dayset', dayKey, undefined)

/** A split of null gives the meals their usual sizes. */
export const setSplit = (settings: SmartBuilderSettings, dayKey: string, split: number[] | null) =>
  withEntry(settings, 'split', dayKey, split ?? undefined)

/** The meal's other macros stay as they were shown. Without grams the macro gets its automatic value. */
export function setMealMacro(
  settings: SmartBuilderSettings,
  day: BuilderDayType,
  meal: { name: string; at: number },
  macro: Macro,
  grams: number | null,
): SmartBuilderSettings {
  const meals = settings.mB[day.key] ?? {}
  const own = meals[meal.name]
  const automatic = mealMacros({ ...settings, mB: {} }, day)[meal.at]
  if (!automatic || (grams === null && !own)) return settings
  const entry = { ...(own ?? automatic), [macro]: grams ?? automatic[macro] }
  return withEntry(settings, 'mB', day.key, { ...meals, [meal.name]: entry })
}

const LONGEST_LABEL = 30

/** An empty label, or the meal's own name, is none. */
export function setMealLabel(settings: SmartBuilderSettings, dayKey: string, mealName: string, label: string) {
  const { [mealName]: _, ...others } = settings.mnames[dayKey] ?? {}
  const text = label.trim().slice(0, LONGEST_LABEL)
  const isOwn = text !== '' && text !== mealName
  return withEntry(settings, 'mnames', dayKey, isOwn ? { ...others, [mealName]: text } : orNothing(others))
}

const customAt = (dayKey: string) => Number(dayKey.slice(1))

export function setMealCount(settings: SmartBuilderSettings, dayKey: string, meals: number): SmartBuilderSettings {
  if (dayKey === 'T') return { ...settings, mealsT: meals }
  if (dayKey === 'R') return { ...settings, mealsR: meals }
  return { ...settings, custom: settings.custom.map((day, at) => (at === customAt(dayKey) ? { ...day, meals } : day)) }
}

export const setDayName = (settings: SmartBuilderSettings, dayKey: string, name: string): SmartBuilderSettings => ({
  ...settings,
  custom: settings.custom.map((day, at) => (at === customAt(dayKey) ? { ...day, name } : day)),
})
