import { METRIC_NAMES, plainWords, UNIT_NAMES } from '@/data/import/headings'
import { formatInt } from '@/lib/base/formats'
import type { UnitSystem } from '@/lib/base/units'
import { formatWeight, weightUnitLabel } from '@/lib/training-log/loads'
import type { Answer } from '../told'
import type { WeekFigures } from '../weekFigures'
import { said } from './trends'

interface Comparison {
  metric: string
  name: string
  /** How far an answer may be from what was logged: people round, and weigh themselves at other times. */
  tolerance: (logged: number) => number
  show: (value: number, units: UnitSystem) => string
}

const rounded = (digits: number, unit: string) => (value: number) =>
  `${value.toLocaleString('en-US', { maximumFractionDigits: digits })}${unit}`

const COMPARISONS: Comparison[] = [
  {
    metric: 'sys-weight',
    name: 'Weight',
    tolerance: () => 1.5,
    show: (kg, units) => `${formatWeight(kg, units)} ${weightUnitLabel(units)}`,
  },
  {
    metric: 'sys-steps',
    name: 'Steps a day',
    tolerance: (logged) => Math.max(2000, logged * 0.3),
    show: rounded(0, ''),
  },
  { metric: 'sys-sleep', name: 'Sleep a night', tolerance: () => 1.5, show: rounded(1, ' h') },
]

/** Answers of a check-in that are far from what was logged in the same week. */
export const contradictionsIn = ({ answered, logged }: WeekFigures, units: UnitSystem): string[] =>
  COMPARISONS.flatMap(({ metric, name, tolerance, show }) => {
    const [said, was] = [answered.get(metric), logged.get(metric)]
    if (said === undefined || was === undefined || Math.abs(said - was) <= tolerance(was)) return []
    return `${name}: ${show(said, units)} in the check-in, ${show(was, units)} logged that week`
  })

/** So far from the goal on average nobody has eaten by a plan. */
const OFF_PLAN = 0.25

/** What somebody says of keeping to their nutrition plan, beside the food that they logged. */
export function foodOffPlan({ food }: WeekFigures, answers: Answer[]): string | undefined {
  const told = answers.find((answer) => answer.isByPlan)
  if (!told || !food || Math.abs(food.kcal - food.goal) <= food.goal * OFF_PLAN) return undefined
  const [kcal, goal] = [formatInt(food.kcal), formatInt(food.goal)]
  return `${said(told.question, told.text)} in the check-in, ${kcal} kcal a day logged that week, with a goal of ${goal}`
}

const EXPECTED = [
  ['weight', 'sys-weight'],
  ['calories', 'sys-calories'],
  ['steps', 'sys-steps'],
  ['sleep', 'sys-sleep'],
] as const

const AMOUNT = /^\d[\d.,]*(?: ?\p{L}+)?$/u

/** Whether "Body weight" or "Hours of sleep" was answered, also by a question that feeds no metric or one of its own. */
const isTold = (metric: string, answers: Answer[]) =>
  answers.some(({ question, text, score }) => {
    if (score !== undefined || !AMOUNT.test(text)) return false
    const asked = ` ${plainWords(question)} `
    return METRIC_NAMES.get(metric)!.some((name) => !UNIT_NAMES.has(name) && asked.includes(` ${name} `))
  })

/** What neither the week's log nor the check-in itself tells. */
export const missingIn = ({ answered, logged }: WeekFigures, answers: Answer[]): string[] =>
  EXPECTED.flatMap(([name, metric]) =>
    logged.has(metric) || answered.has(metric) || isTold(metric, answers) ? [] : name,
  )
