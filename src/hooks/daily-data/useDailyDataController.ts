/*
 * Holds what is open, collapsed and selected in one client's Daily Data and joins it to the loaded
 * data. The chosen week, the wish for the whole history and an open day go into useDailyDataModel;
 * its columns go on to useDailyDataLayout, whose visible columns decide whether a column's panel
 * may stay open and which neighbours it has. The result carries the model, the layout, this state
 * and the actions that change it. A null weekStart means the current week.
 */
import { useMemo, useState } from 'react'
import { useClientWeekDisplay } from '@/hooks/settings/useWeekDisplay'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import type { ColumnGroupKey } from '@/lib/daily-data/columns'
import { useDailyDataLayout } from './useDailyDataLayout'
import { useDailyDataModel } from './useDailyDataModel'
import { useNewColumnKeys } from './useNewColumnKeys'

/** What the side panel explains. */
export type PanelSelection = { type: 'col'; key: string } | { type: 'day'; date: IsoDay }

const toggled = <Key>(keys: ReadonlySet<Key>, key: Key): ReadonlySet<Key> => {
  // The copy matters: given the same set back, React would see no change and skip the render.
  // delete returns false for a key that was absent, and only then is the key added.
  const next = new Set(keys)
  if (!next.delete(key)) next.add(key)
  return next
}

const CHART_WEEKS = 12

/** One view of a client's Daily Data: its data, its columns, and what the coach has opened. All its parts share it. */
export function useDailyDataController(clientId: string, orgId: string) {
  const weekDisplay = useClientWeekDisplay(clientId, orgId)
  const { weekStartsOn } = weekDisplay
  const [weekStart, setWeekStart] = useState<IsoDay | null>(null)
  const [all, setAll] = useState(false)
  const [sheetOpen, setSheetOpen] = useState(false)
  const [panel, setPanel] = useState<PanelSelection | null>(null)
  const [collapsedGroups, setCollapsedGroups] = useState<ReadonlySet<ColumnGroupKey>>(new Set())
  const [collapsedWeeks, setCollapsedWeeks] = useState<ReadonlySet<IsoDay>>(new Set())
  const [columnsOpen, setColumnsOpen] = useState<'card' | 'sheet' | null>(null)

  // Weeks that begin on another day are other weeks.
  const [countedFrom, setCountedFrom] = useState(weekStartsOn)
  // Set while rendering, not in an effect: React drops this pass and renders again before any
  // child sees a week cut at the old start day. countedFrom changes along with it, so the
  // condition is false in the next pass and there is no loop.
  if (countedFrom !== weekStartsOn) {
    setCountedFrom(weekStartsOn)
    setWeekStart(null)
  }

  const model = useDailyDataModel({
    clientId,
    ready: !weekDisplay.isLoading,
    weekStartsOn,
    weekStart,
    all,
    openDay: panel?.type === 'day' ? panel.date : null,
  })
  const { columns, shownWeek, currentWeekStart, range, weeks } = model
  const layout = useDailyDataLayout({
    clientId,
    orgId,
    clientName: model.clientName,
    columns,
    columnsReady: Boolean(model.config),
  })
  const { visibleColumns } = layout
  const newKeys = useNewColumnKeys(clientId, columns)

  // A column that was hidden or has gone can't keep its panel open. With panel at null the
  // condition no longer holds, so this too settles after one extra pass.
  if (panel?.type === 'col' && !visibleColumns.some((column) => column.key === panel.key)) setPanel(null)

  function neighbourOf(step: -1 | 1): PanelSelection | null {
    if (panel?.type === 'col') {
      // Stepping back from the first column gives index -1 and stepping on from the last gives the
      // length; both read undefined, which becomes null.
      const column = visibleColumns[visibleColumns.findIndex((one) => one.key === panel.key) + step]
      return column ? { type: 'col', key: column.key } : null
    }
    if (!panel) return null
    const date = shiftIsoDate(panel.date, step)
    // Back as far as the range reaches, forward to the end of the current week: if that begins on
    // the 6th, the 12th is the last day. ISO days sort as text, so plain comparison works.
    const isReachable = step < 0 ? date >= range.from : date <= shiftIsoDate(currentWeekStart, 6)
    return isReachable ? { type: 'day', date } : null
  }
  const previous = neighbourOf(-1)
  const next = neighbourOf(1)

  /** The same between renders, for rows that are drawn again only when they change themselves. */
  const selection = useMemo(
    () => ({
      // Works from the state React hands in, since the empty dependency list would freeze panel at
      // its first value. Selecting the open column again closes it.
      selectColumn: (key: string) =>
        setPanel((open) => (open?.type === 'col' && open.key === key ? null : { type: 'col', key })),
      selectDay: (date: IsoDay) =>
        setPanel((open) => (open?.type === 'day' && open.date === date ? null : { type: 'day', date })),
      closePanel: () => setPanel(null),
      toggleGroupCollapse: (group: ColumnGroupKey) => setCollapsedGroups((keys) => toggled(keys, group)),
      toggleWeekCollapse: (week: IsoDay) => setCollapsedWeeks((keys) => toggled(keys, week)),
    }),
    [],
  )

  // Oldest first: index 0 lies 7 * (1 - 12) = -77 days from the shown week, index 11 lies 0 days
  // from it.
  const chartWeeks = useMemo(
    () => Array.from({ length: CHART_WEEKS }, (_, index) => shiftIsoDate(shownWeek, 7 * (index + 1 - CHART_WEEKS))),
    [shownWeek],
  )

  return {
    clientId,
    orgId,
    weekDisplay,
    weekStartsOn,
    model,
    layout,
    newKeys,

    shownWeek,
    currentWeekStart,
    atCurrentWeek: shownWeek >= currentWeekStart,
    goPrevWeek: () => setWeekStart(shiftIsoDate(shownWeek, -7)),
    goNextWeek: () => {
      const week = shiftIsoDate(shownWeek, 7)
      // Arriving at the current week stores null, not its date, so the view moves along when a new
      // week begins.
      setWeekStart(week >= currentWeekStart ? null : week)
    },

    panel,
    ...selection,
    panelPrev: () => previous && setPanel(previous),
    panelNext: () => next && setPanel(next),
    panelCanPrev: previous !== null,
    panelCanNext: next !== null,
    /** The weeks of a column's chart, ending with the shown one. */
    chartWeeks,

    collapsedGroups,
    collapsedWeeks,
    expandAllWeeks: () => setCollapsedWeeks(new Set()),
    // Takes the weeks in the range at this moment; one that enters the range later appears
    // expanded.
    collapseAllWeeks: () => setCollapsedWeeks(new Set(weeks)),

    sheetOpen,
    openSheet: () => {
      // Widens the range to the client's first data. closeSheet leaves this set, so the earlier
      // weeks stay in the range afterwards.
      setAll(true)
      setCollapsedWeeks(new Set())
      setColumnsOpen(null)
      setSheetOpen(true)
    },
    closeSheet: () => {
      setSheetOpen(false)
      setColumnsOpen(null)
    },
    columnsOpen,
    setColumnsOpen,
  }
}

export type DailyDataController = ReturnType<typeof useDailyDataController>
