/*
 * Turns the points of a period into the few labelled figures above a chart. A table picks the
 * summary function by chart kind; several kinds share the weekly one, which CHART_KINDS steers.
 * Points are reduced to those with a usable value or answer and grouped into weeks where needed;
 * the last supplies the headline figure, so the oldest-first order of the input matters. Changes
 * are taken between values as they are written, so that they agree with the figures on the screen.
 * An empty period still gives a line.
 */
import { meanOf } from '@/lib/base/numbers'
import type { WeekStart } from '@/lib/base/weekStart'
import { type DayNumber, formatDayNumberShort, formatDayWithWeekday, weekStartOf } from './dayNumbers'
import { CHART_KINDS, type MetricChartKind } from './metricChartModel'
import {
  answerShares,
  bucketByWeek,
  linearTrend,
  type MetricChartPoint,
  type MetricWeekBucket,
  optionLabelOf,
  optionOrderOf,
  unwrapClockPoints,
  type ValuedPoint,
  valuedPoints,
  yesNoOf,
} from './points'
import { bandOfDay, isInBand, type MetricTargetBands, weekCaption, weekOfDay } from './targetBands'
import {
  formatDelta,
  formatMetricValue,
  formatTrendPerWeek,
  type MetricValueSpec,
  unitSuffix,
  writtenChange,
} from './valueTexts'

/** One figure above a chart. */
export interface MetricSummaryLine {
  label: string
  value: string
  unit?: string
  /** Colours the value by whether this change is a good one; 0 for one that rounds to nothing. */
  delta?: number
}

/** "−1.5 kg", in the colour that the change deserves. */
const changeLine = (label: string, value: string, delta: number, unit?: string): MetricSummaryLine => ({
  label,
  value,
  unit,
  delta: value.startsWith('±') ? 0 : delta,
})

export interface MetricSummaryInput {
  kind: MetricChartKind
  /** The period's points, the oldest first. */
  points: MetricChartPoint[]
  weekStartsOn: WeekStart
  today: DayNumber
  spec: MetricValueSpec
  /** The unit that is shown. */
  unit: string
  targets?: MetricTargetBands | null
  /** The answers of a choice in their order. */
  options?: string[]
  /** Food, steps and training: what a running week has of them is neither good nor bad yet. */
  growsByDay?: boolean
}

const NO_MEASUREMENTS: MetricSummaryLine = { label: 'In this period', value: 'no measurements' }
const NOTHING_LOGGED: MetricSummaryLine = { label: 'In this period', value: 'nothing logged' }

/**
 * The Record type demands an entry for each kind, so a new kind does not compile until it has a
 * summary. The functions stand further down; as declarations they are hoisted and can be named
 * here.
 */
const SUMMARIES: Record<MetricChartKind, (input: MetricSummaryInput) => MetricSummaryLine[]> = {
  daily_trend: weeksSummary,
  daily_bars: weeksSummary,
  weekly_total: weeksSummary,
  occasional: measurementSummary,
  bilateral: sidesSummary,
  scale_line: weeksSummary,
  scale_calendar: weeksSummary,
  yes_no: yesNoSummary,
  options: optionsSummary,
  time_of_day: weeksSummary,
  notes: notesSummary,
}

/** The few figures that say what a period was like. */
export const summarizeMetricPeriod = (input: MetricSummaryInput) => SUMMARIES[input.kind](input)

function notesSummary({ points }: MetricSummaryInput): MetricSummaryLine[] {
  // Empty text is dropped along with null.
  const notes = points.filter(({ text }) => text)
  const latest = notes.at(-1)
  return [
    { label: 'Notes in this period', value: String(notes.length) },
    ...(latest ? [{ label: 'Latest', value: formatDayWithWeekday(latest.t) }] : []),
  ]
}

function measurementSummary({ points, spec, unit }: MetricSummaryInput): MetricSummaryLine[] {
  const measured = valuedPoints(points)
  // With one measurement, before is undefined and the changes fall away; with two, before and
  // first are the same point.
  const [first, before, last] = [measured[0], measured.at(-2), measured.at(-1)]
  if (!first || !last) return [NO_MEASUREMENTS]
  const suffix = unitSuffix(unit, spec)
  const change = (label: string, since: ValuedPoint): MetricSummaryLine => {
    const delta = writtenChange(since.value, last.value, spec)
    return changeLine(`${label} ${formatDayNumberShort(since.t)}`, formatDelta(delta, spec), delta, suffix)
  }
  return [
    { label: `Latest, ${formatDayNumberShort(last.t)}`, value: formatMetricValue(last.value, spec), unit: suffix },
    ...(before ? [change('vs', before), change('Change since', first)] : []),
  ]
}

/** From one side or day to another; null when one of them is missing. */
const changeOf = (from: number | null, to: number | null, spec: MetricValueSpec) =>
  from === null || to === null ? null : writtenChange(from, to, spec)

function sidesSummary({ points, spec, unit }: MetricSummaryInput): MetricSummaryLine[] {
  const measured = points.filter(({ left, right }) => left !== null || right !== null)
  const [first, last] = [measured[0], measured.at(-1)]
  if (!first || !last) return [NO_MEASUREMENTS]
  const suffix = unitSuffix(unit, spec)
  const lines: MetricSummaryLine[] = []
  const date = formatDayNumberShort(last.t)
  if (last.left !== null) {
    lines.push({ label: `Left, ${date}`, value: formatMetricValue(last.left, spec), unit: suffix })
  }
  if (last.right !== null) {
    lines.push({ label: `Right, ${date}`, value: formatMetricValue(last.right, spec), unit: suffix })
  }
  // Needs both sides on the last measured day; 35.46 and 36.04 are written 35.5 and 36.0 and give
  // +0.5, not +0.6.
  const difference = changeOf(last.left, last.right, spec)
  if (difference !== null) {
    lines.push({ label: 'Right minus left', value: formatDelta(difference, spec), unit: suffix })
  }
  // A side missing on the first or the last measured day drops out, even if a day between has it.
  // Left 30 and right 31, then right 32 alone, gives just "R +1.0".
  const changes = [
    ['L', changeOf(first.left, last.left, spec)] as const,
    ['R', changeOf(first.right, last.right, spec)] as const,
  ].flatMap(([side, change]) => (change === null ? [] : `${side} ${formatDelta(change, spec)}`))
  if (first !== last && changes.length > 0) {
    const label = `Change since ${formatDayNumberShort(first.t)}`
    lines.push({ label, value: changes.join(' · '), unit: suffix })
  }
  return lines
}

const percentOf = (share: number) => `${Math.round(share * 100)}%`

function yesNoSummary({ points, weekStartsOn, today }: MetricSummaryInput): MetricSummaryLine[] {
  // Answers become 1 and 0, so that the mean below is the share of yes.
  const answers = points.flatMap((point) => {
    const answer = yesNoOf(point)
    return answer === null ? [] : { t: point.t, value: Number(answer) }
  })
  // Weeks come back in order and without empty ones, so the last is the latest with an answer.
  const week = bucketByWeek(answers, weekStartsOn).at(-1)
  const lines: MetricSummaryLine[] = []
  if (week) {
    const yesDays = week.values.filter((value) => value === 1).length
    lines.push({ label: weekCaption(week.start, today, weekStartsOn), value: `${yesDays} of ${week.n}`, unit: 'yes' })
  }
  const share = meanOf(answers.map(({ value }) => value))
  return [...lines, { label: 'This period', value: answers.length ? percentOf(share) : 'n/a', unit: 'yes' }]
}

function optionsSummary(input: MetricSummaryInput): MetricSummaryLine[] {
  const { points, weekStartsOn, today, options = optionOrderOf(points) } = input
  const labelled = points.flatMap((point) => {
    const label = optionLabelOf(point)
    return label === null ? [] : { week: weekStartOf(point.t, weekStartsOn), label }
  })
  // Relies on the oldest-first order: the last labelled point lies in the latest week.
  const lastWeek = labelled.at(-1)?.week
  if (lastWeek === undefined) return [NOTHING_LOGGED]
  const ofWeek = labelled.filter(({ week }) => week === lastWeek)
  const daysOf = (option: string, days: typeof labelled) => days.filter(({ label }) => label === option).length
  // toSorted works on a copy, which keeps the order of options for the shares below. Sorting is
  // stable, so a tie goes to the earlier option: Low and Mid once each gives Low.
  const [leading] = options.toSorted((a, b) => daysOf(b, ofWeek) - daysOf(a, ofWeek))
  const shares = answerShares(
    labelled.map(({ label }) => label),
    options,
  )
  return [
    {
      label: inWeek('Most days', lastWeek, today, weekStartsOn),
      value: leading ?? '',
      unit: `${daysOf(leading ?? '', ofWeek)} of ${ofWeek.length}`,
    },
    { label: 'This period', value: shares },
  ]
}

/** "Most days this week", "Most days, week of Mar 5" */
function inWeek(text: string, week: DayNumber, today: DayNumber, weekStartsOn: WeekStart): string {
  const caption = weekCaption(week, today, weekStartsOn)
  return caption === 'This week' ? `${text} this week` : `${text}, ${inLine(caption)}`
}

/**
 * Lowers the capital of "Week of Mar 4" for use inside a label; "This week" has none and stays as
 * it is.
 */
const inLine = (caption: string) => caption.replace('Week', 'week')

function weeksSummary(input: MetricSummaryInput): MetricSummaryLine[] {
  const { kind, points, weekStartsOn, today, spec, unit } = input
  const { value, addsUpWeeks, targets, tellsTrend } = CHART_KINDS[kind]
  // Clock times are joined across midnight before they are averaged: 23:50 and 00:10 are 1430 and
  // 10, become 1430 and 1450, and average 1440.
  const valued = value === 'time' ? unwrapClockPoints(valuedPoints(points)) : valuedPoints(points)
  const weeks = bucketByWeek(valued, weekStartsOn, addsUpWeeks ? 'sum' : 'avg')
  // Weeks without a value are not in the list, so before is the previous week that has one,
  // however long ago.
  const [before, last] = [weeks.at(-2), weeks.at(-1)]
  if (!last) return [NOTHING_LOGGED]
  const suffix = unitSuffix(unit, spec)
  const caption = weekCaption(last.start, today, weekStartsOn)
  const average = `${caption} average${last.n > 1 ? ` (${last.n} entries)` : ''}`
  const lines: MetricSummaryLine[] = [
    { label: addsUpWeeks ? `${caption} total` : average, value: formatMetricValue(last.value, spec), unit: suffix },
  ]
  if (before) {
    const delta = writtenChange(before.value, last.value, spec)
    // What still grows during the running week would look like a loss against a full one; a delta
    // of 0 keeps the change neutral.
    const isOpen = input.growsByDay && caption === 'This week'
    // Weeks without a value may lie between them.
    const against = last.start - before.start === 7 ? 'week before' : inLine(weekOfDay(before.start))
    lines.push(changeLine(`vs ${against}`, formatDelta(delta, spec), isOpen ? 0 : delta, suffix))
  }
  if (targets === 'days') lines.push(...daysInTarget(input, valued, last))
  if (targets === 'weeks') lines.push(...weeksInTarget(input, weeks))
  if (tellsTrend) {
    // Fitted to the single points, not to the week values, and on unwrapped times; null below two
    // points, which reads n/a. The trend text already carries the unit, so none is passed.
    const trend = linearTrend(valued)
    const label = 'Trend over the period'
    lines.push(
      trend ? changeLine(label, formatTrendPerWeek(trend.perWeek, spec, unit), trend.perWeek) : { label, value: 'n/a' },
    )
  }
  return lines
}

function daysInTarget(
  { targets = null, weekStartsOn, today }: MetricSummaryInput,
  valued: ValuedPoint[],
  week: MetricWeekBucket,
): MetricSummaryLine[] {
  // Judges only the days of the last week; a day's own band goes before its week's.
  const judged = valued
    .filter(({ t }) => weekStartOf(t, weekStartsOn) === week.start)
    .map(({ t, value }) => isInBand(value, bandOfDay(targets, t, weekStartsOn)))
  // No line when no day of that week has a target.
  if (judged.every((isInTarget) => isInTarget === null)) return []
  const value = `${judged.filter(Boolean).length} of ${judged.length}`
  return [{ label: inWeek('Days in target', week.start, today, weekStartsOn), value }]
}

function weeksInTarget({ targets }: MetricSummaryInput, weeks: MetricWeekBucket[]): MetricSummaryLine[] {
  // A week without a band gives null, which ?? turns into an empty list; false stays and counts as
  // missed. Totals of 90 with no target, then 70 and 20 against at least 60, give 1 of 2.
  const judged = weeks.flatMap(({ start, value }) => isInBand(value, targets?.byWeek.get(start)) ?? [])
  if (judged.length === 0) return []
  return [{ label: 'Weeks in target this period', value: `${judged.filter(Boolean).length} of ${judged.length}` }]
}
