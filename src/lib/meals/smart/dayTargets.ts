import { USUAL_MEAL_WEIGHTS } from '@/data/meals/smartBuilder'
import { meanOf } from '@/lib/base/numbers'
import { pluralize } from '@/lib/base/text'
import {
  clamp,
  customDays,
  type Grams,
  MACROS,
  type MacroTarget,
  mealNamesFor,
  type SmartBuilderSettings,
  slotKind,
} from './settings'

/*
 * What each day and each meal of a plan should hold, from the goal and what the coach set.
 */

/** One kind of day. Days that share a key share everything. */
export interface BuilderDayType {
  key: string
  name: string
  /** The day's target. */
  T: MacroTarget
  /** The same before the macros of single meals were added up, from which a meal's automatic numbers come. */
  automatic: MacroTarget
  /** Number of meals. */
  n: number
}

export interface MealRow {
  /** The meal's own name. */
  name: string
  /** What the coach calls it. */
  label: string
  pct: number
  p: number
  c: number
  f: number
  kcal: number
}

/** A meal's own numbers, and which of them are the coach's. */
export interface MealNumbers extends MacroTarget {
  mine: (keyof Grams)[]
}

/** One day of the plan to be built. */
export interface BuilderDaySpec {
  key: string
  name: string
  slots: readonly string[]
  labels: string[]
  T: MacroTarget
  /** By the meal's place. Without any, the day is shared out by `shares`. */
  fixed: Record<number, MealNumbers>
  /** Each meal's part of the day; together 1. */
  shares: number[]
}

const eachMacro = (gramsOf: (macro: keyof Grams) => number): Grams => ({
  p: gramsOf('p'),
  c: gramsOf('c'),
  f: gramsOf('f'),
})

export const energyOf = ({ p, c, f }: Grams) => 4 * p + 4 * c + 9 * f

/** Other macros than the goal's, with the same gap between the calories and what the macros give. */
export const dayMacroTarget = (goal: MacroTarget, { p, c, f }: Grams): MacroTarget => ({
  kcal: goal.kcal + energyOf({ p: p - goal.p, c: c - goal.c, f: f - goal.f }),
  p,
  c,
  f,
})

/** The week stays at the goal: what one kind of day gets more, the other gets less. */
export function trainingRestMacros(settings: SmartBuilderSettings, goal: MacroTarget) {
  const training = clamp(settings.perWeek, 1, 6)
  const rest = 7 - training
  const typedT = settings.dayset.T ?? {}
  const typedR = settings.dayset.R ?? {}
  const share = (macro: keyof Grams): [number, number] => {
    const [onT, onR, wanted] = [typedT[macro], typedR[macro], goal[macro]]
    if (onT !== undefined) return [onT, onR ?? Math.max(0, (7 * wanted - training * onT) / rest)]
    if (onR !== undefined) return [Math.max(0, (7 * wanted - rest * onR) / training), onR]
    if (macro !== 'c') return [wanted, wanted]
    const more = (settings.diff * rest) / 7 / 4
    const less = (settings.diff * training) / 7 / 4
    return [wanted + more, Math.max(0, wanted - less)]
  }
  return { T: eachMacro((macro) => share(macro)[0]), R: eachMacro((macro) => share(macro)[1]) }
}

/** One entry for each day of the plan. */
export function dayTypes(settings: SmartBuilderSettings, goal: MacroTarget): BuilderDayType[] {
  const dayType = (key: string, name: string, macros: Grams, n: number): BuilderDayType => {
    const T = dayMacroTarget(goal, macros)
    return { key, name, T, automatic: T, n }
  }
  const typedOr = (key: string) => eachMacro((macro) => settings.dayset[key]?.[macro] ?? goal[macro])

  if (settings.dmode === 'tr') {
    const macros = trainingRestMacros(settings, goal)
    return [
      dayType('T', 'Training day', macros.T, settings.mealsT),
      dayType('R', 'Rest day', macros.R, settings.mealsR),
    ]
  }
  if (settings.dmode === 'custom') {
    return customDays(settings).map(({ name, meals }, at) =>
      dayType(`c${at}`, name || `Day ${at + 1}`, typedOr(`c${at}`), meals),
    )
  }
  return Array.from({ length: clamp(settings.days, 1, 7) }, (_, at) =>
    dayType('same', `Day ${at + 1}`, typedOr('same'), settings.meals),
  )
}

/** The same, where a day whose meals have macros of their own is the sum of its meals. */
export function effectiveDayTypes(settings: SmartBuilderSettings, goal: MacroTarget): BuilderDayType[] {
  const days = dayTypes(settings, goal)
  if (settings.mmode === 'split') return days
  return days.map((day) => {
    const meals = mealMacros(settings, day)
    const sum = eachMacro((macro) => meals.reduce((total, meal) => total + meal[macro], 0))
    return { ...day, T: dayMacroTarget(goal, sum) }
  })
}

export const uniqueDayTypes = (days: BuilderDayType[]): BuilderDayType[] =>
  days.filter((day, at) => days.findIndex(({ key }) => key === day.key) === at)

/** Shares a total out in whole numbers that add up to it. What is left over goes to those who lost most by rounding. */
export function apportion(total: number, weights: readonly number[]): number[] {
  const sum = weights.reduce((all, weight) => all + weight, 0) || 1
  const exact = weights.map((weight) => (total * weight) / sum)
  const whole = exact.map(Math.floor)
  const left = Math.round(total) - whole.reduce((all, share) => all + share, 0)
  const byLoss = exact
    .map((share, at) => ({ at, loss: share - Math.floor(share) }))
    .sort((a, b) => b.loss - a.loss)
    .slice(0, left)
  for (const { at } of byLoss) whole[at]! += 1
  return whole
}

/** In percent. */
export const usualSplit = (slots: readonly string[]): number[] =>
  apportion(
    100,
    slots.map((name) => USUAL_MEAL_WEIGHTS[slotKind(name)]),
  )

/** A split that was made for another number of meals is forgotten. */
export function splitInForce(settings: SmartBuilderSettings, key: string, slots: readonly string[]): number[] {
  const typed = settings.split[key]
  return typed?.length === slots.length ? typed : usualSplit(slots)
}

export function isUsualSplit(settings: SmartBuilderSettings, key: string, slots: readonly string[]): boolean {
  const usual = usualSplit(slots)
  return splitInForce(settings, key, slots).every((pct, at) => pct === usual[at])
}

/** The macros of each meal where each has its own: the coach's numbers, else its share of the day in whole grams. */
export function mealMacros(settings: SmartBuilderSettings, { key, automatic, n }: BuilderDayType): Grams[] {
  const slots = mealNamesFor(n)
  const split = splitInForce(settings, key, slots)
  const shared = {
    p: apportion(automatic.p, split),
    c: apportion(automatic.c, split),
    f: apportion(automatic.f, split),
  }
  return slots.map((name, at) => settings.mB[key]?.[name] ?? eachMacro((macro) => shared[macro][at] ?? 0))
}

export const mealLabel = (settings: SmartBuilderSettings, key: string, mealName: string): string =>
  settings.mnames[key]?.[mealName] || mealName

/** The day's meals as a table. */
export function mealTable(
  settings: SmartBuilderSettings,
  day: BuilderDayType,
): { slots: readonly string[]; rows: MealRow[] } {
  const slots = mealNamesFor(day.n)
  const split = splitInForce(settings, day.key, slots)
  const own = settings.mmode === 'meals' ? mealMacros(settings, day) : []
  const gap = day.T.kcal - energyOf(day.T)
  const rows = slots.map((name, at) => {
    const pct = split[at] ?? 0
    const grams = own[at] ?? eachMacro((macro) => (day.T[macro] * pct) / 100)
    const kcal = energyOf(grams) + (gap * pct) / 100
    return { name, label: mealLabel(settings, day.key, name), pct, ...grams, kcal }
  })
  return { slots, rows }
}

/** No meal gets smaller than this, in percent of the day. */
const SMALLEST_MEAL = 5

/** The split after the line behind a meal was moved to a place, in percent of the whole bar. */
export function moveSplitLine(split: readonly number[], line: number, position: number): number[] {
  const [before, after] = [split[line], split[line + 1]]
  if (before === undefined || after === undefined) return [...split]
  const left = split.slice(0, line).reduce((sum, pct) => sum + pct, 0)
  const end = left + before + after
  const place = clamp(Math.round(position), left + SMALLEST_MEAL, end - SMALLEST_MEAL)
  return split.with(line, place - left).with(line + 1, end - place)
}

export const trainingDaysLead = (perWeek: number) => `A week with ${pluralize(perWeek, 'training day')} averages`

export const averageOfWeek = (perWeek: number, training: number, rest: number) =>
  (perWeek * training + (7 - perWeek) * rest) / 7

/** How the plan's days compare with the goal; nothing where every day is the goal. */
export function weekLine(settings: SmartBuilderSettings, goal: MacroTarget, days: BuilderDayType[]) {
  const line = (lead: string, avg: number) => ({
    lead,
    avg,
    dv: goal.kcal > 0 ? (avg - goal.kcal) / goal.kcal : 0,
  })
  const [first, second] = days
  if (!first) return null
  if (settings.dmode === 'tr' && second) {
    return line(trainingDaysLead(settings.perWeek), averageOfWeek(settings.perWeek, first.T.kcal, second.T.kcal))
  }
  if (settings.dmode === 'custom') return line('Average', meanOf(days.map((day) => day.T.kcal)))
  return Math.abs(first.T.kcal - goal.kcal) < 0.5 ? null : line('This plan:', first.T.kcal)
}

/** How far both days are from the goal, and the tolerance in whole percent under which both count as on target. */
export function toleranceNeed(goal: MacroTarget, training: BuilderDayType, rest: BuilderDayType) {
  const distance = ({ T }: BuilderDayType) => (goal.kcal > 0 ? (T.kcal - goal.kcal) / goal.kcal : 0)
  const [dT, dR] = [distance(training), distance(rest)]
  return { dT, dR, need: Math.ceil(100 * Math.max(Math.abs(dT), Math.abs(dR)) - 1e-9) }
}

/** Gives the other days of the coach's own everything of this one but its name. */
export function copyDayToAll(settings: SmartBuilderSettings, key: string): SmartBuilderSettings {
  const days = customDays(settings)
  const source = days[Number(key.slice(1))]
  if (!source) return settings
  const copied = <Entry>(entries: Record<string, Entry>): Record<string, Entry> => {
    const entry = entries[key]
    if (entry !== undefined) {
      return { ...entries, ...Object.fromEntries(days.map((_, at) => [`c${at}`, structuredClone(entry)])) }
    }
    return Object.fromEntries(Object.entries(entries).filter(([other]) => !/^c\d$/.test(other)))
  }
  return {
    ...settings,
    custom: days.map((day) => ({ ...day, meals: source.meals })),
    dayset: copied(settings.dayset),
    split: copied(settings.split),
    mB: copied(settings.mB),
    mnames: copied(settings.mnames),
  }
}

export const typedCarbsOnTrainingOrRest = ({ dayset }: SmartBuilderSettings): boolean =>
  dayset.T?.c !== undefined || dayset.R?.c !== undefined

/** What is to be built for one day of the plan. */
export function daySpec(settings: SmartBuilderSettings, day: BuilderDayType): BuilderDaySpec {
  const { slots, rows } = mealTable(settings, day)
  const fixed =
    settings.mmode === 'meals'
      ? rows.map(({ kcal, p, c, f }, at): [number, MealNumbers] => [at, { kcal, p, c, f, mine: [...MACROS] }])
      : []
  return {
    key: day.key,
    name: day.name,
    slots,
    labels: rows.map(({ label }) => label),
    T: day.T,
    fixed: Object.fromEntries(fixed),
    shares: rows.map(({ pct }) => pct / 100),
  }
}
