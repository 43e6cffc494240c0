import { Check } from 'lucide-react'
import type { ReactNode } from 'react'
import type { IsoDay } from '@/lib/base/dates'
import { formatInt, formatNumber } from '@/lib/base/formats'
import { pluralize } from '@/lib/base/text'
import { shortColumnLabel } from '@/lib/daily-data/columnLabels'
import type { GlancePart } from '@/lib/progress/glance/settings'
import {
  formatAnswerAverage,
  formatClockMinutes,
  formatCompactCount,
  formatGlanceValue,
  formatHoursGoal,
  formatShare,
  formatStepsGoal,
  formatTenth,
  glanceUnit,
  type TooltipLine,
  usualShareTone,
} from '@/lib/progress/glance/texts'
import type { GlanceSleepQuestion, GlanceTrend, GlanceUsualDay, WeekGlance } from '@/lib/progress/glance/week'
import type { DayTone, UsualTone } from './GlanceTableCells'
import { GlanceBar } from './GlanceTile'
import { GLANCE_PART_LOOKS } from './parts'
import { WellnessFace } from './WellnessFace'

interface DayCell {
  date: IsoDay
  tone: DayTone
  content: ReactNode
  /** What follows the day in its tooltip. */
  about?: string
}

interface UsualCell {
  tone: UsualTone
  content: ReactNode
  about: string
}

export interface GlanceRow {
  key: string
  /** Questions of the night stand under their part, without an icon. */
  part?: GlancePart
  label: string
  sub?: string | null
  days: DayCell[]
  week: { value: ReactNode; trend?: GlanceTrend; usual?: string | null; tooltip?: TooltipLine[] }
  usualDay: (day: GlanceUsualDay) => UsualCell
}

/** Small enough on a phone for a seventh of its width. */
const word = (text: string) => <span className="phone:text-micro">{text}</span>
const muted = (text: string) => <span className="text-muted-foreground">{word(text)}</span>
const check = <Check className="size-4" strokeWidth={2.5} aria-hidden="true" />
const noData = (about: string): UsualCell => ({ tone: 'nd', content: '-', about })

/** The rows of the table, one for each part that is shown and each question about the night. */
export const glanceRows = (data: WeekGlance): GlanceRow[] => [
  ...wellnessRow(data),
  ...workoutsRow(data),
  ...nutritionRow(data),
  ...stepsRow(data),
  ...sleepRows(data),
  ...chartRow(data),
]

function wellnessRow({ parts, wellness, usual }: WeekGlance): GlanceRow[] {
  if (!parts.wellness.shown || !wellness) return []
  const compared = usual?.wellness
  return [
    {
      key: 'wellness',
      part: 'wellness',
      label: 'Wellness',
      days: wellness.days.map(({ date, level, word }) => ({
        date,
        tone: null,
        content: <WellnessFace level={level} size={20} />,
        about: word,
      })),
      week: {
        value: wellness.word,
        trend: compared?.trend,
        usual: compared?.usual_word,
        tooltip: compared?.questions.map((question) => ({
          label: `${question.label.replace(/ Level$/, '')} ${formatTenth(question.avg)}`,
          value: `· usual ${formatTenth(question.usual)}`,
        })),
      },
      usualDay: ({ wellness: day }) =>
        day?.pct == null
          ? noData('· no answers')
          : { tone: null, content: <WellnessFace level={day.level} size={20} />, about: `· ${day.word}` },
    },
  ]
}

const WORKOUT_DAYS: Record<string, Omit<DayCell, 'date'>> = {
  done: { tone: 'ok', content: check, about: 'done' },
  extra: { tone: 'ok', content: word('+ extra'), about: 'extra workout' },
  missed: { tone: 'miss', content: word('missed'), about: 'missed' },
  rest: { tone: null, content: muted('rest'), about: 'rest day' },
  planned: { tone: null, content: muted('planned'), about: 'planned' },
}
const NO_ENTRY: Omit<DayCell, 'date'> = { tone: null, content: muted('-'), about: 'no entry' }

function workoutsRow({ parts, workouts, usual }: WeekGlance): GlanceRow[] {
  if (!parts.workouts.shown || !workouts) return []
  return [
    {
      key: 'workouts',
      part: 'workouts',
      label: 'Workout',
      days: workouts.days.map(({ date, status }) => ({ date, ...(WORKOUT_DAYS[status] ?? NO_ENTRY) })),
      week: { value: `${workouts.done}/${workouts.planned}`, ...sharesOf('Done so far', usual?.workouts) },
      usualDay: ({ workouts: day }) => {
        if (!day) return noData('· no entries')
        if ('rest' in day) return { tone: 'nd', content: 'rest', about: '· no workout planned' }
        return {
          tone: usualShareTone(day.pct),
          content: formatShare(day.pct),
          about: `· done ${day.done} of ${day.scheduled} planned`,
        }
      },
    },
  ]
}

/** A share of the week next to the usual one. */
function sharesOf(
  label: string,
  compared: { trend: GlanceTrend; week_pct: number | null; usual_pct: number | null } | null | undefined,
): Pick<GlanceRow['week'], 'trend' | 'usual' | 'tooltip'> {
  if (!compared) return {}
  const { trend, week_pct, usual_pct } = compared
  const usual = formatShare(usual_pct)
  return { trend, usual, tooltip: [{ label, value: `${formatShare(week_pct)} · usual ${usual}` }] }
}

const OFF = { content: 'off', about: 'off target' }
const NUTRITION_DAYS: Record<string, Omit<DayCell, 'date'>> = {
  hit: { tone: 'ok', content: check, about: 'on target' },
  partial: { tone: 'miss', ...OFF },
  miss: { tone: 'miss', ...OFF },
  nodata: {
    tone: 'nl',
    content: (
      <>
        no
        <br />
        log
      </>
    ),
    about: 'not logged',
  },
  nogoal: { tone: null, content: muted('-'), about: 'no goal' },
  open: { tone: null, content: muted('so far'), about: 'not over yet' },
}

function nutritionRow({ parts, nutrition, usual, today }: WeekGlance): GlanceRow[] {
  if (!parts.nutrition.shown || !nutrition) return []
  return [
    {
      key: 'nutrition',
      part: 'nutrition',
      label: 'Nutrition',
      days: nutrition.days.map(({ date, status }) => {
        const isToCome = status === 'nodata' && today !== null && date > today
        if (isToCome) return { date, tone: null, content: muted('-'), about: 'not yet' }
        return { date, ...(NUTRITION_DAYS[status] ?? { tone: null, ...OFF }) }
      }),
      week: {
        value: `${nutrition.on_target}/${nutrition.goal_days}`,
        ...sharesOf('Calories on target, finished days', usual?.nutrition),
      },
      usualDay: ({ nutrition: day }) =>
        day
          ? {
              tone: usualShareTone(day.pct),
              content: formatShare(day.pct),
              about: `· calories on target ${day.hit} of ${day.goal_days} days`,
            }
          : noData('· no entries'),
    },
  ]
}

const withBar = (part: GlancePart, text: string, value: number, bound: number | null) => (
  <>
    {text}
    <GlanceBar part={part} value={value} bound={bound} className="my-0 mt-1 h-1 w-4/5" />
  </>
)

function stepsRow({ parts, steps, usual }: WeekGlance): GlanceRow[] {
  if (!parts.steps.shown || !steps) return []
  const goal = formatStepsGoal(steps.target_min, steps.target_max)
  const compact = (value: number | null | undefined) => (value == null ? '-' : formatCompactCount(value))
  const compared = usual?.steps
  return [
    {
      key: 'steps',
      part: 'steps',
      label: 'Steps',
      sub: goal && `goal ${goal}`,
      days: steps.days.map(({ date, value, bound, reached }) =>
        value === null
          ? { date, ...NO_ENTRY }
          : {
              date,
              tone: reached ? 'ok' : null,
              content: withBar('steps', compact(value), value, bound),
              about: `${formatInt(value)} steps`,
            },
      ),
      week: {
        value: compact(steps.avg),
        trend: compared?.trend,
        usual: compared?.usual_avg == null ? null : compact(compared.usual_avg),
        tooltip: compared
          ? [{ label: 'Average', value: `${compact(steps.avg)} · usual ${compact(compared.usual_avg)}` }]
          : undefined,
      },
      usualDay: ({ steps: day }) =>
        day
          ? {
              tone: day.reached ? 'ok' : null,
              content: compact(day.avg),
              about: `· ${formatInt(day.avg)} steps on average (${pluralize(day.days, 'day')})`,
            }
          : noData('· no entries'),
    },
  ]
}

function sleepRows({ parts, sleep, usual }: WeekGlance): GlanceRow[] {
  if (!parts.sleep.shown || !sleep) return []
  const goal = formatHoursGoal(sleep.target_min, sleep.target_max)
  const compared = usual?.sleep
  const night: GlanceRow = {
    key: 'sleep',
    part: 'sleep',
    label: 'Sleep',
    sub: goal && `goal ${goal}`,
    days: sleep.days.map(({ date, value, bound, reached }) =>
      value === null
        ? { date, ...NO_ENTRY }
        : {
            date,
            tone: reached ? 'ok' : null,
            content: withBar('sleep', formatTenth(value), value, bound),
            about: `${formatTenth(value)} h${goal && ` · goal ${goal}`}`,
          },
    ),
    week: {
      value: sleep.avg === null ? '-' : `${formatTenth(sleep.avg)} h`,
      trend: compared?.trend,
      usual: compared?.usual_avg == null ? null : `${formatTenth(compared.usual_avg)} h`,
      tooltip: compared
        ? [{ label: 'Average', value: `${formatTenth(sleep.avg)} · usual ${formatTenth(compared.usual_avg)}` }]
        : undefined,
    },
    usualDay: ({ sleep: day }) =>
      day
        ? {
            tone: day.reached ? 'ok' : null,
            content: formatTenth(day.avg),
            about: `· ${formatTenth(day.avg)} h on average`,
          }
        : noData('· no entries'),
  }
  return [night, ...sleep.questions.map((question) => questionRow(question, usual?.sleep_questions?.[question.key]))]
}

type ComparedQuestion = NonNullable<NonNullable<WeekGlance['usual']>['sleep_questions']>[string]

function questionRow(question: GlanceSleepQuestion, compared: ComparedQuestion | undefined): GlanceRow {
  const { key, label, kind } = question
  const isYesNo = kind === 'yesno'
  const answer = (value: number) => {
    if (isYesNo) return value > 0.5 ? 'Yes' : 'No'
    return kind === 'time' ? formatClockMinutes(value) : formatNumber(value, Number.isInteger(value) ? 0 : 1)
  }
  const toneOf = (value: number): DayTone => (isYesNo ? (value > 0.5 ? 'ok' : 'miss') : null)
  const shares = compared && 'usual_pct' in compared ? compared : null
  const usualAverage = compared && 'usual_avg' in compared ? compared.usual_avg : null

  return {
    key: `question ${key}`,
    label: shortColumnLabel(key, label),
    days: question.days.map(({ date, value }) =>
      value === null
        ? { date, tone: null, content: muted('-'), about: `${label} · no answer` }
        : {
            date,
            tone: toneOf(value),
            content: isYesNo ? answer(value).toLowerCase() : answer(value),
            about: `${label} · ${answer(value)}`,
          },
    ),
    week: isYesNo
      ? {
          value: question.answered ? `${question.yes}/${question.answered}` : '-',
          ...sharesOf(`${label} Yes`, shares),
          trend: compared?.trend,
        }
      : {
          value: formatAnswerAverage(question.avg, kind),
          trend: compared?.trend,
          usual: usualAverage === null ? null : formatAnswerAverage(usualAverage, kind),
        },
    usualDay: ({ sleep_questions }) => {
      const day = sleep_questions?.[key]
      if (!day) return noData('· no answers')
      if ('pct' in day) {
        return {
          tone: usualShareTone(day.pct),
          content: formatShare(day.pct),
          about: `· ${label} Yes on ${day.yes} of ${day.answered}`,
        }
      }
      const average = formatAnswerAverage(day.avg, kind)
      return { tone: null, content: average, about: `· ${average} on average` }
    },
  }
}

function chartRow({ parts, chart, usual }: WeekGlance): GlanceRow[] {
  if (!parts.chart.shown || !chart) return []
  const { name, unit, decimals } = chart.metric
  const text = (value: number | null | undefined) => formatGlanceValue(value, unit, decimals)
  return [
    {
      key: 'chart',
      part: 'chart',
      label: name,
      sub: glanceUnit(unit).trim() || null,
      days: chart.days.map(({ date, value }) =>
        value === null ? { date, ...NO_ENTRY } : { date, tone: null, content: text(value) },
      ),
      week: { value: text(usual?.metric?.week_avg) },
      usualDay: ({ metric: day }) =>
        day
          ? { tone: null, content: text(day.avg), about: `· ${text(day.avg)}${glanceUnit(unit)} on average` }
          : noData('· no entries'),
    },
  ]
}

export const iconOf = ({ part }: GlanceRow) => part && GLANCE_PART_LOOKS[part].icon
