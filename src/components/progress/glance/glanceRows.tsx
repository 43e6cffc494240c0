/*
 * Turns one week's data into the rows the table draws. A builder gets the whole week and returns
 * an empty array when its part is hidden or has no data, so spreading the results into one list
 * simply leaves that part out. A row holds a cell per day, a summary of the week with its
 * comparison to the usual, and a usualDay function that picks the row's own part out of a usual
 * day when it is called. The comparison is optional throughout: without it the week's own days
 * still show. Statuses are looked up in tables of ready-made cells, to which the builder adds the
 * date.
 */
import { formatInt } from '@/lib/base/formats'
import { pluralize } from '@/lib/base/text'
import {
  formatCompactCount,
  formatGlanceValue,
  formatShare,
  formatStepsGoal,
  formatTenth,
  glanceUnit,
  usualShareTone,
} from '@/lib/progress/glance/texts'
import type { WeekGlance } from '@/lib/progress/glance/week'
import { GLANCE_PART_LOOKS } from './parts'
import { check, type DayCell, type GlanceRow, muted, NO_ENTRY, noData, sharesOf, withBar, word } from './rowParts'
import { sleepRows } from './sleepRows'
import { WellnessFace } from './WellnessFace'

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
  // Without a comparison the trend, the usual word and the tooltip all become undefined, while the
  // week's own word still shows. In the tooltip a question called "Stress Level" is cut to
  // "Stress"; only an ending is cut, so "Level" elsewhere in a label stays.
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
      // The loose check covers both a usual day without wellness and one whose pct is null. After
      // it, day is known to exist, so its level and word can be read.
      usualDay: ({ wellness: day }) =>
        day?.pct == null
          ? noData('· no answers')
          : { tone: null, content: <WellnessFace level={day.level} size={20} />, about: `· ${day.word}` },
    },
  ]
}

/**
 * Keyed by plain string, so a status that is not listed here finds nothing and the row falls back
 * to NO_ENTRY. The date is left out because the same cell serves any day with that status.
 */
const WORKOUT_DAYS: Record<string, Omit<DayCell, 'date'>> = {
  done: { tone: 'ok', content: check, about: 'done' },
  extra: { tone: 'ok', content: word('+ extra'), about: 'extra workout' },
  missed: { tone: 'miss', content: word('missed'), about: 'missed' },
  rest: { tone: null, content: muted('rest'), about: 'rest day' },
  planned: { tone: null, content: muted('planned'), about: 'planned' },
  skipped: { tone: null, content: muted('skipped'), about: 'skipped' },
}
/**
 * The summary reads as done over planned, such as 3/4 for three done of four planned.
 */
function workoutsRow({ parts, workouts, usual }: WeekGlance): GlanceRow[] {
  if (!parts.workouts.shown || !workouts) return []
  return [
    {
      key: 'workouts',
      part: 'workouts',
      label: 'Workout',
      days: workouts.days.map(({ date, status }) => ({ date, ...(WORKOUT_DAYS[status] ?? NO_ENTRY) })),
      week: { value: `${workouts.done}/${workouts.planned}`, ...sharesOf('Done so far', usual?.workouts) },
      // The order matters: a missing day is ruled out first, then a day marked as rest, which is
      // told apart by having the property at all and not by its value. Only what is left has pct,
      // done and scheduled to read.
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

/**
 * Shared by partial, miss and the fallback for unlisted statuses, so these read the same and can
 * differ only in tone.
 */
const OFF = { content: 'off', about: 'off target' }
/**
 * Both nodata and not_logging say "not logged" in the tooltip, but only nodata gets a tone and a
 * visible text, broken over two lines to fit a narrow column.
 */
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
  not_logging: { tone: null, content: muted('-'), about: 'not logged' },
  nogoal: { tone: null, content: muted('-'), about: 'no goal' },
  open: { tone: null, content: muted('so far'), about: 'not over yet' },
  paused: { tone: null, content: muted('-'), about: 'paused' },
}

/**
 * The summary counts days on target out of days with a goal, such as 5/6. With no goal days it
 * shows a dash instead of 0/0.
 */
function nutritionRow({ parts, nutrition, usual, today }: WeekGlance): GlanceRow[] {
  if (!parts.nutrition.shown || !nutrition) return []
  return [
    {
      key: 'nutrition',
      part: 'nutrition',
      label: 'Nutrition',
      days: nutrition.days.map(({ date, status }) => {
        // ISO days sort as text in date order, so a plain comparison is enough. Today itself is
        // not to come. When today is null no day is, and the status alone decides. This check goes
        // before the lookup, so a later day reads "not yet" whatever its status.
        const isToCome = today !== null && date > today
        if (isToCome) return { date, tone: null, content: muted('-'), about: 'not yet' }
        // An unlisted status still reads "off", but without the tone that partial and miss carry.
        return { date, ...(NUTRITION_DAYS[status] ?? { tone: null, ...OFF }) }
      }),
      week: {
        value: nutrition.goal_days > 0 ? `${nutrition.on_target}/${nutrition.goal_days}` : '-',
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

/**
 * Only null counts as no entry: a day with 0 steps keeps its number and its bar. A day below the
 * goal gets no tone, not the one for a miss.
 */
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
      // Works on the average over the days behind this usual day, and the tooltip tells how many
      // there were.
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

/**
 * The metric brings its own name, unit and decimals, and the text helper applies the latter two
 * alike to days, week and usual days. The week's average is read from the comparison, not worked
 * out from the days. A blank unit gives no line under the label; in the tooltip the unit is left
 * untrimmed, since it follows the number directly.
 */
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

/**
 * Undefined for a row without a part, as the questions about the night are.
 */
export const iconOf = ({ part }: GlanceRow) => part && GLANCE_PART_LOOKS[part].icon
