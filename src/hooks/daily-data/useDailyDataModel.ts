import { useMemo } from 'react'
import { clientLocalDate } from '@/lib/base/clientDates'
import type { IsoDay } from '@/lib/base/dates'
import type { WeekStart } from '@/lib/base/weekStart'
import { NUTRITION_AUTO_COLUMNS } from '@/lib/daily-data/builtInColumns'
import type { ColumnWeekFigure } from '@/lib/daily-data/cells'
import { createDayValues } from '@/lib/daily-data/cellValues'
import type { DailyDataColumn } from '@/lib/daily-data/columnRecords'
import { buildDailyDataColumns } from '@/lib/daily-data/columns'
import { indexEntries } from '@/lib/daily-data/entryIndex'
import { dayOfLog, sessionsByDay } from '@/lib/daily-data/sessions'
import { isStillOpen } from '@/lib/daily-data/targets'
import { columnWeekFigure } from '@/lib/daily-data/weekFigures'
import { daysOfRange, weekRange, weeksOfRange } from '@/lib/daily-data/weekRange'
import { isPeriodEntry, PERIOD_METRIC_KEY } from '@/lib/progress/cycle'
import { weekStartKey } from '@/lib/training-log/weeks'
import { useCycleSetup } from './useCycleSetup'
import { failuresOf, useDailyDataClient, useDailyDataDays } from './useDailyDataSources'

interface ModelOptions {
  clientId: string
  /** Whether it is known on which day the client's weeks begin. */
  ready: boolean
  weekStartsOn: WeekStart
  /** A day of the week to show; null for the current one. */
  weekStart: IsoDay | null
  /** Reaches back to the client's first data. */
  all: boolean
  /** The day whose panel is open is always among the loaded ones. */
  openDay: IsoDay | null
}

const ALWAYS_ASKED = [...NUTRITION_AUTO_COLUMNS.map((column) => column.metricKey), 'sys-cardio-duration']
const NONE: never[] = []

/** What a client logged, as columns and days: one cell for each, with a figure for each week. */
export function useDailyDataModel({ clientId, ready, weekStartsOn, weekStart, all, openDay }: ModelOptions) {
  const known = useDailyDataClient(clientId)
  const client = known.client.data
  const config = known.config.data
  const cycle = known.cycle.data
  const logs = known.logs.data ?? NONE
  const timezone = client?.timezone
  const today = clientLocalDate(timezone)

  const firstDataDate = useMemo(() => {
    const days = [
      ...(known.oldest.data ?? NONE).map((entry) => entry.recorded_date),
      ...logs.map(dayOfLog),
      client?.created_at && clientLocalDate(timezone, new Date(client.created_at)),
    ].filter((day): day is IsoDay => Boolean(day))
    return days.reduce((first, day) => (day < first ? day : first), today)
  }, [known.oldest.data, logs, client?.created_at, timezone, today])
  const firstWeekStart = weekStartKey(firstDataDate, weekStartsOn)

  const { shownWeek, currentWeekStart, from, to } = weekRange({
    today,
    weekStartsOn,
    weekStart,
    firstWeekStart,
    all,
    openDay,
  })
  const range = useMemo(() => ({ from, to }), [from, to])
  const days = useMemo(() => daysOfRange(from, to), [from, to])
  const weeks = useMemo(() => weeksOfRange(from, to, currentWeekStart), [from, to, currentWeekStart])

  const fields = config?.fields_json ?? NONE
  const habits = config?.habits_json ?? NONE
  const feedback = known.feedback.data?.questions_json
  const metrics = known.metrics.data
  const periodDays = useMemo(
    () => [...new Set((known.periods.data ?? NONE).filter(isPeriodEntry).map((entry) => entry.recorded_date))].sort(),
    [known.periods.data],
  )
  // Without periods, and without a question for them, its columns would stay empty for ever.
  const hasPeriods = periodDays.length > 0 || fields.some((field) => field.key === PERIOD_METRIC_KEY)
  const hasCycle = client?.gender === 'female' && Boolean(cycle) && hasPeriods
  const columns = useMemo(() => {
    const questions = Array.isArray(feedback) ? feedback : []
    const postWorkoutShortNames = Object.fromEntries(questions.map((question) => [question.key, question.short_name]))
    return buildDailyDataColumns({
      // What is no longer asked keeps its column, for the days on which it was.
      fields: [...fields, ...(config?.former_fields_json ?? NONE)],
      habits: [...habits, ...(config?.former_habits_json ?? NONE)],
      cycle: hasCycle,
      postWorkoutShortNames,
      metrics,
    })
  }, [fields, habits, config, hasCycle, feedback, metrics])
  const metricKeys = useMemo(
    () => [...new Set([...ALWAYS_ASKED, ...columns.flatMap((column) => column.metricKey ?? [])])].sort(),
    [columns],
  )

  // Range and metrics follow from these: asked for sooner, all would have to be asked for twice.
  const isRangeKnown = ready && client !== undefined && config !== undefined
  const loaded = useDailyDataDays(clientId, range, metricKeys, isRangeKnown)
  useCycleSetup({ client: known.client.isPlaceholderData ? undefined : client, config, settings: cycle })

  const entries = useMemo(() => indexEntries(loaded.entries.data ?? NONE), [loaded.entries.data])
  const targetDays = useMemo(
    () => new Map(loaded.targets.data?.days.map((day) => [day.date, day])),
    [loaded.targets.data],
  )
  const accountTolerance = loaded.targets.data?.default_tolerance_pct
  const effective = loaded.effective.data
  const effectiveLookup = useMemo(() => {
    const byDay = new Map(effective?.days.map((day) => [day.date, day.values]))
    return (metric: string, date: IsoDay) => byDay.get(date)?.[metric]
  }, [effective])
  const habitAnswer = useMemo(() => {
    const answers = new Map(loaded.habits.data?.map((entry) => [`${entry.habit_key} ${entry.recorded_date}`, entry]))
    return (habit: string, date: IsoDay) => answers.get(`${habit} ${date}`)
  }, [loaded.habits.data])

  const sessions = useMemo(
    () =>
      sessionsByDay({
        logs,
        plannedDays: (loaded.sessions.data ?? NONE).map((session) => session.scheduled_date),
        days,
        cardioMinutesOn: (date) => effectiveLookup('sys-cardio-duration', date)?.value,
        today,
        timezone,
        weekStartsOn,
      }),
    [logs, loaded.sessions.data, days, effectiveLookup, today, timezone, weekStartsOn],
  )

  const { failure, failedKinds } = failuresOf({ ...known, ...loaded })
  const failedText = [...failedKinds].join()
  const usualCycle = cycle?.average_cycle_length ?? undefined
  // biome-ignore lint/correctness/useExhaustiveDependencies: the failed kinds are a new set with every render
  const values = useMemo(() => {
    const day = createDayValues({
      columns,
      from,
      to,
      today,
      timezone,
      entries,
      effectiveLookup,
      habitAnswer,
      sessions,
      targetDays,
      accountTolerance,
      periodDays,
      usualCycle,
      failedKinds,
    })
    const weekSummaries = new Map(effective?.weeks.map((week) => [week.week_start, week.metrics]))
    const figures = new Map<string, ColumnWeekFigure>()
    const sources = {
      cellFor: day.cellFor,
      sessions,
      targetDays,
      accountTolerance,
      today,
      weekSummary: (week: IsoDay, metric: string) => weekSummaries.get(week)?.[metric],
    }
    const weekFigure = (week: IsoDay, column: DailyDataColumn): ColumnWeekFigure => {
      const place = `${week} ${column.key}`
      const figure = figures.get(place) ?? columnWeekFigure(column, week, sources)
      figures.set(place, figure)
      return figure
    }
    const isOpen = (column: DailyDataColumn, from: IsoDay, to = from) => isStillOpen(column, { from, to }, today)
    return { ...day, weekFigure, isOpen }
  }, [
    columns,
    from,
    to,
    today,
    timezone,
    entries,
    effectiveLookup,
    habitAnswer,
    sessions,
    targetDays,
    accountTolerance,
    periodDays,
    usualCycle,
    failedText,
    effective,
  ])

  const loadFailure = [known.client, known.config].find((query) => query.isError && query.data === undefined) ?? null
  return {
    client,
    clientName: client?.full_name ?? '',
    timezone,
    today,
    firstDataDate,
    firstWeekStart,
    range,
    days,
    weeks,
    shownWeek,
    currentWeekStart,
    config,
    configLoading: known.config.isLoading,
    isLoading: !loadFailure && (!isRangeKnown || loaded.entries.isLoading),
    /** Days that have just come into the range are on their way. */
    isLoadingDays: Object.values(loaded).some((query) => query.isPlaceholderData),
    /** Without these there is no table at all. */
    loadFailure,
    /** What else could not be read. */
    failure,
    fields,
    habits,
    columns,
    sessionsByDay: sessions,
    targetDays,
    accountTolerance,
    effectiveLookup,
    /** Cells, notes, targets and week figures. The same object until something in it changes. */
    values,
  }
}

export type DailyDataModel = ReturnType<typeof useDailyDataModel>
