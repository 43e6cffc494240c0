/*
 * Holds the state behind a client's metrics tab: the open metric or other view, the period of the
 * chart, the selected row and the entry dialogs. The metric key leads through `useClientMetric` to
 * a descriptor and entries, the chart's period becomes a span, and both meet in `rows`, which feed
 * the table. The selection is kept as a period key and looked up in `rows` at each render, so its
 * index follows when rows are rebuilt. `selectMetric` and `openView` switch what is shown, and a
 * link in the address goes through the same two.
 */
import { useQuery } from '@tanstack/react-query'
import { useCallback, useEffect, useEffectEvent, useMemo, useState } from 'react'
import { useSearchParams } from 'react-router'
import { useClientToday } from '@/hooks/goals/useClientToday'
import { useClientWeekDisplay } from '@/hooks/settings/useWeekDisplay'
import { useDialog } from '@/hooks/useDialog'
import { fromIsoDate, type IsoDay } from '@/lib/base/dates'
import { FALLBACK_ORG_ID } from '@/lib/core/roles'
import { orgMetricsQuery } from '@/lib/daily-data/cache'
import { NUTRITION_CONSUMED_KEY } from '@/lib/daily-data/orgMetrics'
import { oldestMetricEntriesQuery } from '@/lib/metrics/cache'
import { rangeToDayNumbers } from '@/lib/metrics/chart/dayNumbers'
import { CHART_KINDS, chartKindFor } from '@/lib/metrics/chart/metricChartModel'
import { resolveRange } from '@/lib/metrics/chart/periods'
import { canBeEntered } from '@/lib/metrics/coachEntry'
import { growsByDay } from '@/lib/metrics/descriptors'
import type { MetricEntry } from '@/lib/metrics/entries'
import { normalizeMetricEntries } from '@/lib/metrics/normalizeEntries'
import { aggregateMetricPeriods, type MetricPeriodRow, periodKey } from '@/lib/metrics/periodRows'
import { DEFAULT_WIDGET_METRIC } from '@/lib/progress/board'
import { useClientMetric } from './useClientMetric'
import type { MetricChartReport } from './useMetricChartModel'
import { useMetricChartView } from './useMetricChartView'

/** What the tab shows in place of a metric. */
export type ProgressView = 'training' | 'nutrition' | 'checkins' | 'photos'

/**
 * One shared array, so that `rows`, and with it `onRowSelect`, keeps its identity while there is
 * no descriptor or kind.
 */
const NO_ROWS: MetricPeriodRow[] = []

/**
 * Zero counts as a number, since the test is for null and not for truth; an entry with nothing but
 * text does not pass.
 */
const hasNumber = ({ value, left_value, right_value }: MetricEntry) =>
  [value, left_value, right_value].some((number) => number !== null)

/** Everything that the Metrics tab and its phone views share. */
export function useMetricsTab(clientId: string, givenOrgId: string) {
  const orgId = givenOrgId || FALLBACK_ORG_ID
  const today = useClientToday(clientId)
  const { weekStartsOn } = useClientWeekDisplay(clientId, orgId)

  const [metricKey, setMetricKey] = useState(DEFAULT_WIDGET_METRIC)
  const [view, setView] = useState<ProgressView | null>(null)
  const [isPickerOpen, setPickerOpen] = useState(false)
  const [showData, setShowData] = useState(false)
  const [selectedKey, setSelectedKey] = useState<string | null>(null)
  // The report is stored with the metric it was made for. Until the chart of a newly chosen metric
  // has reported, the keys differ and `report` is null instead of showing the former metric's
  // figures.
  const [told, setTold] = useState<{ metricKey: string; report: MetricChartReport } | null>(null)
  const [center, setCenter] = useState<{ key: string; block: string | null }>({ key: 'tc', block: null })
  const chart = useMetricChartView()
  const entryDialog = useDialog<{ date?: IsoDay }>()
  const deleteDialog = useDialog<IsoDay>()

  const selected = useClientMetric(clientId, orgId, metricKey)
  const { metric, descriptor, entries } = selected
  const { data: oldest } = useQuery(oldestMetricEntriesQuery(clientId))
  // Not known until it has been read.
  const metricsWithData = useMemo(() => {
    // Stays undefined while the query has no data, so that "not known" differs from an empty set.
    // A client with `sys-calories` also gets the key for what was consumed, as that one is not
    // looked for in the entries under its own name.
    const keys = oldest?.map((entry) => entry.metric_key)
    return keys && new Set(keys.includes('sys-calories') ? [...keys, NUTRITION_CONSUMED_KEY] : keys)
  }, [oldest])
  const { data: listedMetrics } = useQuery(orgMetricsQuery(orgId))

  const { from, to } = resolveRange(chart.period.period, today, chart.period.custom)
  // Rebuilt only when `from` or `to` changes; a new object at each render would make `rows` be
  // aggregated again each time.
  const span = useMemo(() => ({ from, to }), [from, to])
  const kind = metric && CHART_KINDS[chartKindFor(metric, [], rangeToDayNumbers(span), weekStartsOn)]
  const isWeekly = kind?.rows === 'weekly'
  // Only a kind whose `rows` is null has no table. Without a metric `kind?.rows` is undefined,
  // which is not null, so this is true then.
  const hasTable = kind?.rows !== null

  const rows = useMemo(() => {
    if (!descriptor || !kind) return NO_ROWS
    const isChoice = kind.value === 'answer'
    // One decimal is used where the descriptor names none.
    const { storedUnit, unit, decimals = 1, isBilateral, aggregation } = descriptor
    const reading = { storedUnit, displayUnit: unit, decimals, isBilateral, includeText: isChoice }
    // A kind without a table is still aggregated, by day. `openPeriod` below falls back to the
    // same granularity, and the two must agree for its key to match a row.
    return aggregateMetricPeriods({
      entries: normalizeMetricEntries(entries, reading),
      granularity: kind.rows ?? 'daily',
      span,
      // Weeks say what the bars beside them say.
      aggregationType: kind.addsUpWeeks ? 'sum' : aggregation,
      isBilateral,
      isChoice,
      weekStartsOn,
    })
  }, [descriptor, entries, kind, span, weekStartsOn])

  const foundRow = rows.findIndex((row) => row.periodKey === selectedKey)
  // Row 0 is a valid selection, so a missing row becomes null and is not tested for truth. The
  // check below sets state during render: React renders again at once, and as the key is null by
  // then, it cannot loop. Empty `rows` leave the selection as it is.
  const selectedRowIndex = foundRow < 0 ? null : foundRow
  // A day that is no longer on the screen doesn't come back selected.
  if (selectedKey && rows.length > 0 && selectedRowIndex === null) setSelectedKey(null)

  // Keyed by day, so that a table row or a dialog can find the entry behind a date. If two manual
  // entries share a day, the later one in `entries` wins.
  const manualEntries = useMemo(
    () =>
      new Map(
        entries
          .filter((entry) => entry.source_type === 'manual' && hasNumber(entry))
          .map((entry) => [entry.recorded_date, entry]),
      ),
    [entries],
  )
  const manualDates = useMemo(() => new Set(manualEntries.keys()), [manualEntries])

  // The selected row is dropped too: daily keys are likely to exist for the new metric as well,
  // and the old selection would then carry over to it.
  const selectMetric = useCallback((key: string) => {
    setPickerOpen(false)
    setView(null)
    setSelectedKey(null)
    setMetricKey(key)
  }, [])
  const openView = useCallback((next: ProgressView) => {
    setPickerOpen(false)
    setView(next)
    setMetricKey('')
  }, [])

  const [params, setParams] = useSearchParams()
  const [asked, link] = [params.get('view'), params.get('t')]
  // An effect event reads the current `params` and callbacks without making them dependencies, so
  // the effect runs for a new `view` or `t` and not for each other change of the address.
  const followLink = useEffectEvent(() => {
    if (asked === 'training') {
      // With `?view=training&block=b1&t=5` the center becomes key "5" and block "b1". Without a
      // `t` the time serves as key, so that a repeated link still yields a new one.
      setCenter({ key: link ?? `tc-${Date.now()}`, block: params.get('block') })
      openView('training')
      // Works on a copy, and other parameters stay. Removing these three makes the effect run once
      // more, with both values null, which does nothing. Replacing the history entry keeps the
      // back button from opening the link again.
      const rest = new URLSearchParams(params)
      for (const name of ['view', 'block', 't']) rest.delete(name)
      setParams(rest, { replace: true })
    } else if (link) selectMetric(DEFAULT_WIDGET_METRIC)
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: another `t` alone is another link
  useEffect(() => followLink(), [asked, link])

  // Bound to the metric of its render: a late call from the former chart still carries the former
  // key, and its report is ignored.
  const setReport = useCallback((report: MetricChartReport) => setTold({ metricKey, report }), [metricKey])
  // An index outside the rows clears the selection.
  const onRowSelect = useCallback((index: number) => setSelectedKey(rows[index]?.periodKey ?? null), [rows])
  const addEntry = useCallback(() => entryDialog.show({}), [entryDialog.show])
  const editEntry = useCallback((date: IsoDay) => entryDialog.show({ date }), [entryDialog.show])
  return {
    clientId,
    orgId,
    today,
    weekStartsOn,
    ...selected,
    /** With what the client ate, which no chart draws: it has a view of its own. */
    listedMetrics,
    title: listedMetrics?.find(({ key }) => key === metricKey)?.name ?? 'Select a metric',
    metricKey,
    metricsWithData,
    view,
    center,
    selectMetric,
    openView,
    isPickerOpen,
    setPickerOpen,
    chart,
    span,
    /** The figures and switches of the chart, which stand outside it on a phone; null until it has told them. */
    report: told?.metricKey === metricKey ? told.report : null,
    setReport,
    hasValues: entries.some((entry) => hasNumber(entry) || Boolean(entry.text_value)),
    hasTable,
    showData: showData && hasTable,
    setShowData,
    table: {
      data: rows,
      metric: descriptor,
      openPeriod:
        descriptor && growsByDay(descriptor) && kind
          ? periodKey(fromIsoDate(today), kind.rows ?? 'daily', weekStartsOn)
          : null,
      selectedRowIndex,
      scrollToIndex: selectedRowIndex,
      onRowSelect,
      // Entries are a day's: a week has none of its own.
      ...(!isWeekly && {
        manualDates,
        onEditDate: metric && canBeEntered(metric) ? editEntry : undefined,
        onDeleteDate: deleteDialog.show,
      }),
    },
    isWeekly,
    selectedDate: selectedRowIndex === null ? null : selectedKey,
    selectDate: setSelectedKey,
    manualEntries,
    entryDialog,
    addEntry,
    deleteDialog,
  }
}

export type MetricsTabState = ReturnType<typeof useMetricsTab>
