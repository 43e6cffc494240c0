import { isRecord } from '@/lib/base/objects'

/** The parts of the week at a glance, in the order in which they stand everywhere. */
export const GLANCE_PARTS = ['wellness', 'workouts', 'nutrition', 'steps', 'sleep', 'chart'] as const
export type GlancePart = (typeof GLANCE_PARTS)[number]

export const GLANCE_PART_LABELS: Record<GlancePart, string> = {
  wellness: 'Wellness',
  workouts: 'Workouts',
  nutrition: 'Nutrition',
  steps: 'Steps',
  sleep: 'Sleep',
  chart: 'Chart',
}

/** How many weeks the chart may cover. */
export const GLANCE_CHART_RANGES = [4, 8, 12] as const
export type GlanceChartRange = (typeof GLANCE_CHART_RANGES)[number]

export interface GlanceQuestionChoice {
  key: string
  higher_is_worse: boolean
}

/** What the week at a glance shows of one client, to the coach and to the client alike. */
export interface GlanceSettings {
  show: Record<GlancePart, boolean>
  /** Null while nobody has chosen; an empty list is a choice. */
  questions: GlanceQuestionChoice[] | null
  chart_metric: string
  chart_range: GlanceChartRange
}

export const DEFAULT_GLANCE_SETTINGS: GlanceSettings = {
  show: { wellness: true, workouts: true, nutrition: true, steps: true, sleep: true, chart: true },
  questions: null,
  chart_metric: 'sys-weight',
  chart_range: 8,
}

/** Stored settings of any shape as complete ones. */
export function normalizeGlanceSettings(stored: unknown): GlanceSettings {
  const given = isRecord(stored) ? stored : {}
  const shown = isRecord(given.show) ? given.show : {}
  const isShown = (part: GlancePart) => (Object.hasOwn(shown, part) ? Boolean(shown[part]) : true)
  const metric = given.chart_metric
  const range = GLANCE_CHART_RANGES.find((weeks) => weeks === Number(given.chart_range))
  return {
    show: Object.fromEntries(GLANCE_PARTS.map((part) => [part, isShown(part)])) as GlanceSettings['show'],
    questions: Array.isArray(given.questions) ? questionChoices(given.questions) : null,
    chart_metric: typeof metric === 'string' && metric ? metric : DEFAULT_GLANCE_SETTINGS.chart_metric,
    chart_range: range ?? DEFAULT_GLANCE_SETTINGS.chart_range,
  }
}

function questionChoices(stored: unknown[]): GlanceQuestionChoice[] {
  const choices = new Map<string, GlanceQuestionChoice>()
  for (const entry of stored) {
    if (!isRecord(entry) || typeof entry.key !== 'string' || !entry.key || choices.has(entry.key)) continue
    choices.set(entry.key, { key: entry.key, higher_is_worse: Boolean(entry.higher_is_worse) })
  }
  return [...choices.values()]
}

/** The settings as a request sends them. */
export const glanceQueryParams = ({ show, questions, chart_metric, chart_range }: GlanceSettings) => ({
  show: GLANCE_PARTS.filter((part) => show[part]).join(','),
  questions: questions
    ? JSON.stringify(questions.map(({ key, higher_is_worse }) => ({ key, higher_is_worse })))
    : 'default',
  chart: chart_metric,
  range: `${chart_range}w`,
})

export type GlanceQuery = ReturnType<typeof glanceQueryParams>

interface ChosenQuestion extends GlanceQuestionChoice {
  selected: boolean
}

/** The questions that a week came with, as the settings have them by now: these may be newer than the week. */
export function questionsAsChosen<Question extends ChosenQuestion>(
  { questions: choices }: Pick<GlanceSettings, 'questions'>,
  questions: Question[],
): Question[] {
  if (!choices) return questions
  return questions.map((question) => {
    const choice = choices.find(({ key }) => key === question.key)
    return {
      ...question,
      selected: Boolean(choice),
      higher_is_worse: choice?.higher_is_worse ?? question.higher_is_worse,
    }
  })
}

/**
 * The list to store once a question was ticked, unticked or turned: those that count, in their order. A choice that the
 * week doesn't name is kept: a member without the right to view check-ins isn't told of their questions.
 */
export function chooseQuestion(
  settings: Pick<GlanceSettings, 'questions'>,
  offered: ChosenQuestion[],
  key: string,
  choice: Partial<Omit<ChosenQuestion, 'key'>>,
): GlanceQuestionChoice[] {
  const unnamed = settings.questions?.filter((chosen) => !offered.some((question) => question.key === chosen.key)) ?? []
  const counting = questionsAsChosen(settings, offered)
    .map((question) => (question.key === key ? { ...question, ...choice } : question))
    .flatMap(({ key: kept, selected, higher_is_worse }) => (selected ? { key: kept, higher_is_worse } : []))
  return [...counting, ...unnamed]
}
