import { SYSTEM_METRICS } from '@/data/daily-data/systemMetrics'
import { clientLocalDate } from '@/lib/base/clientDates'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { formatDayLabel } from '@/lib/base/dayLabel'
import { formatDayMonthYear } from '@/lib/base/dayTexts'
import { meanOf } from '@/lib/base/numbers'
import { boundsOf, missesTarget, targetFromMinMax } from '@/lib/daily-data/targets'
import { convertUnit, displayUnitFor } from '@/lib/daily-data/units'
import { formatMetricValue, unitSuffix, valueSpecFor } from '@/lib/metrics/chart/valueTexts'
import { type MacroStatus, macroStatus, positiveOrNull, resolveTolerancePct } from '@/lib/nutrition/macroStatus'
import { effectiveForDisplay, targetsForDisplay } from '@/lib/nutrition/shownCarbs'
import type { TargetDay } from '@/lib/training-log/statistics'
import type { ClientRow } from '../../../accounts'
import type { Call } from '../../../app'
import { targetDays } from '../../../engines/days'
import { FOOD_METRICS } from '../../../engines/dayValues'
import { targetsOf } from '../../goals/targets'
import { clientValues } from '../../metrics/values'
import { unitsOf } from '../../settings/clientUnits'
import { settingsOf } from '../../settings/orgSettings'
import { type Found, listOf } from './found'

/** What is known in the morning. Food, water and steps grow until the evening. */
const isOnceADay = (daily: Daily) => daily === 'sleep' || daily === 'weight'

/** The days that an average is made of: today's breakfast is no day, unless there is nothing else. */
export function wholeDays(days: Logged[], daily: Daily, today: IsoDay): Logged[] {
  const over = days.filter(({ date }) => isOnceADay(daily) || date !== today)
  return over.length > 0 ? over : days
}

interface Logged {
  date: IsoDay
  value: number
}

/** The days on which it is known, as the client's page has them. */
export function loggedDays(call: Call, client: ClientRow, daily: Daily, from: IsoDay, to: IsoDay): Logged[] {
  const key = `sys-${daily}`
  const recorded = clientValues(call.store, client, { from, to }, [key])
  const days = [...recorded].map(([date, values]) => ({ date, values }))
  const { carbDisplayBasis } = settingsOf(call.store, client.org_id)
  return effectiveForDisplay({ days, weeks: [] }, carbDisplayBasis)
    .days.flatMap(({ date, values }) => {
      const value = values[key]?.value
      // Nobody eats nothing at all, or weighs nothing: such a day was not logged.
      return value == null || (value === 0 && (daily === 'calories' || daily === 'weight')) ? [] : [{ date, value }]
    })
    .sort((a, b) => a.date.localeCompare(b.date))
}

/** From where to where a value is to lie, and how near it came. */
interface Judged {
  goal: number[]
  status: MacroStatus
}

function judge(daily: Daily, value: number, day: TargetDay, usualTolerance: number): Judged | null {
  if (daily === 'weight') return null
  if (daily === 'water' || daily === 'steps' || daily === 'sleep') {
    const target = targetFromMinMax(day[daily])
    const { min, max } = boundsOf(target)
    const goal = [min, max].filter((bound) => bound !== null)
    return target && { goal, status: missesTarget(target, value) ? 'off' : 'on' }
  }
  const goal = positiveOrNull(day.nutrition?.[daily])
  const status = macroStatus(value, goal, resolveTolerancePct(day.nutrition, usualTolerance))
  return goal === null || status === null ? null : { goal: [goal], status }
}

const NAMES = {
  calories: 'calories',
  protein: 'protein',
  carbs: 'carbohydrates',
  fats: 'fat',
  fiber: 'fiber',
  water: 'water',
  steps: 'steps',
  sleep: 'hours of sleep',
  weight: 'body weight',
}
/** What is logged day by day: the metric's key without "sys-". */
type Daily = keyof typeof NAMES
export const DAILY = Object.keys(NAMES) as Daily[]
const STATUS = { on: 'on target', near: 'near the goal', off: 'off target' }
const DAYS = 14
/** So far back the last value is looked for where these days have none. */
const YEAR = 365

/** The last two weeks of what is logged daily, each day against its goal. */
export function loggedOf(call: Call, client: ClientRow, daily: Daily): Found {
  const today = clientLocalDate(client.timezone, call.now)
  const from = shiftIsoDate(today, 1 - DAYS)
  const { carbDisplayBasis, nutritionDeviationThreshold } = settingsOf(call.store, client.org_id)
  const targets = { days: targetDays(targetsOf(call.store, client), from, today), weeks: [] }
  const targetOn = new Map(targetsForDisplay(targets, carbDisplayBasis).days.map((day) => [day.date, day]))
  const judged = (value: number, date: IsoDay) => judge(daily, value, targetOn.get(date)!, nutritionDeviationThreshold)

  const metric = SYSTEM_METRICS.find(({ key }) => key === `sys-${daily}`)!
  const unit = displayUnitFor(metric.unit, unitsOf(call.store, client))
  const spec = valueSpecFor(metric)
  const suffix = daily === 'sleep' ? 'h' : unitSuffix(unit, spec)
  const number = (value: number) => formatMetricValue(convertUnit(value, metric.unit, unit), spec)
  const goalText = ({ goal }: Judged) => `${goal.map(number).join('–')} ${suffix}`

  const lookups = metric.key in FOOD_METRICS ? ['food log', 'nutrition goal'] : [daily]
  const days = loggedDays(call, client, daily, from, today)
  const goal = judged(0, today)
  if (days.length === 0) {
    const last = loggedDays(call, client, daily, shiftIsoDate(today, -YEAR), from).at(-1)
    const text = [
      `**${client.full_name}** logged no ${NAMES[daily]} in the last ${DAYS} days.`,
      last && `The last time was ${formatDayMonthYear(last.date)}: ${number(last.value)} ${suffix}.`,
      goal && `The goal is ${goalText(goal)} a day.`,
    ]
    return { text: text.filter(Boolean).join(' '), lookups }
  }
  const rows = days.map(({ date, value }) => ({ date, value, found: judged(value, date) }))
  // Dinner may still bring today to its goal; the night is over, and so is the day for who is past the goal.
  const isOpen = ({ date, value, found }: (typeof rows)[number]) =>
    date === today && found?.status !== 'on' && !isOnceADay(daily) && value < (found?.goal.at(-1) ?? 0)
  const withGoal = rows.filter((row) => row.found && !isOpen(row))
  const onTarget = withGoal.filter(({ found }) => found?.status === 'on')
  const whole = wholeDays(days, daily, today)
  // Who loses weight weighs less than on average.
  const figure =
    daily === 'weight'
      ? `${number(days.at(-1)!.value)} ${suffix} the last time`
      : `${number(meanOf(whole.map(({ value }) => value)))} ${suffix} on average`
  return {
    text: [
      `**${client.full_name}** logged ${NAMES[daily]} on ${days.length} of the last ${DAYS} days, ${figure}.`,
      withGoal.length > 0 && `**${onTarget.length} of ${withGoal.length}** days were on target.`,
      daily !== 'weight' && rows.every(({ found }) => !found) && 'There is no goal for these days.',
      goal && days.at(-1)!.date !== today && `Today's goal is ${goalText(goal)}.`,
      listOf(
        rows.map((row) => {
          const { date, value, found } = row
          const against = found
            ? ` of ${goalText(found)}, ${isOpen(row) ? 'so far' : STATUS[found.status]}`
            : ` ${suffix}`
          return `${formatDayLabel(date)}: ${number(value)}${against}`
        }),
        DAYS,
      ),
    ]
      .filter(Boolean)
      .join('\n'),
    lookups,
  }
}
