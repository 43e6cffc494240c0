/*
 * Gathers what is known about one day and lays it out in sections for the note, check-in answers,
 * nutrition and training. Everything is derived from the controller's model during render, and a
 * section without content is left out. Answers follow the visible columns of the layout, while
 * nutrition and training appear whatever columns are shown. When no section has content, a
 * sentence or a spinner takes their place, depending on whether the day is still ahead and whether
 * days are loading.
 */
import { format } from 'date-fns'
import { StickyNote } from 'lucide-react'
import { Spinner } from '@/components/ui/Spinner'
import type { DailyDataController } from '@/hooks/daily-data/useDailyDataController'
import { fromIsoDate, type IsoDay } from '@/lib/base/dates'
import { lookUp } from '@/lib/base/objects'
import { DIET_STRATEGY_TYPES } from '@/lib/client-nutrition/strategies'
import { NUTRITION_AUTO_COLUMNS } from '@/lib/daily-data/builtInColumns'
import { hasValue } from '@/lib/daily-data/cells'
import type { ColumnKind } from '@/lib/daily-data/columnRecords'
import { valueSourceText } from '@/lib/daily-data/valueSources'
import { unitAfterNumber } from '@/lib/daily-data/valueTexts'
import { weekNumber } from '@/lib/daily-data/weekRange'
import { weekStartKey } from '@/lib/training-log/weeks'
import { DailyDataCell } from '../cells/DailyDataCell'
import { weekRangeText } from '../table/SheetWeek'
import { SectionTitle } from './DailyDataColumnPanel'
import { DailyDataPanelHeader } from './DailyDataPanelHeader'
import { DayTraining } from './DayTraining'
import { NutritionBars, type NutritionItem } from './NutritionBars'

/**
 * The date may lie after today; the panel then says that the day hasn't happened yet.
 */
interface DailyDataDayPanelProps {
  ctrl: DailyDataController
  date: IsoDay
}

/** These have sections of their own. */
const LOGGED_KINDS: ColumnKind[] = ['nutrition', 'compliance', 'strength', 'cardio', 'post_workout']

/** One day across all columns: note, answers, food and training. */
export function DailyDataDayPanel({ ctrl, date }: DailyDataDayPanelProps) {
  const { model, layout, weekStartsOn } = ctrl
  const { values, today, firstWeekStart, sessionsByDay, targetDays, columns } = model
  // ISO dates sort as text in the order of time, so a plain comparison is enough. Today itself is
  // not in the future.
  const isFuture = date > today
  // The week's first day depends on the controller's setting for where weeks start. Both the week
  // number and the range in the eyebrow are taken from it.
  const week = weekStartKey(date, weekStartsOn)
  // Today and later days get a word; an earlier day gets the range of its week, even if that is
  // the current week.
  const when = date === today ? 'Today' : isFuture ? 'Upcoming' : weekRangeText(week)

  const note = isFuture ? null : values.noteFor(date)
  // Undefined for a day without an entry in the map.
  const training = sessionsByDay.get(date)
  // An entry alone isn't enough: it must hold a strength session, a cardio session or a rest mark.
  // With feedback alone the training section stays away, and the day can still count as empty.
  const isTrained = training && (training.strength.length > 0 || training.cardio.length > 0 || training.rest)
  // Takes hidden columns too. Keeping this list apart from the answers lets the empty text tell
  // two cases apart: with two values given but both columns hidden, it says that nothing is in the
  // columns shown, not that nothing was logged.
  const given = columns
    .filter((column) => !LOGGED_KINDS.includes(column.kind))
    .map((column) => ({ column, cell: values.cellFor(date, column.key) }))
    .filter(({ cell }) => hasValue(cell))
  // Walks the visible columns rather than the given values, so the answers stand in the layout's
  // order. A visible column without a value yields an empty list and vanishes in the flattening.
  const answers = layout.visibleColumns.flatMap(({ key }) => given.find(({ column }) => column.key === key) ?? [])
  // The fixed list of nutrition columns sets the order of the bars, and hiding a column in the
  // layout doesn't remove its bar.
  const food = NUTRITION_AUTO_COLUMNS.flatMap(({ key }): NutritionItem[] => {
    const column = columns.find((one) => one.key === key)
    const cell = column && values.cellFor(date, key)
    // A bar needs a number to measure, so a column that is absent from the model, or whose cell is
    // of another kind, is skipped.
    if (!column || cell?.kind !== 'number') return []
    return [{ column, cell, target: values.targetFor(column, date), clientValue: values.clientValueFor(column, date) }]
  })
  // The strategy belongs to the day's targets and may be missing; the heading then goes without
  // its name.
  const strategy = targetDays.get(date)?.nutrition_strategy
  // One text speaks for the whole section: the first food item with a non-empty source supplies
  // it, in the order of the bars. If none has one, the heading falls back to the daily log.
  const source = food.map(({ column }) => valueSourceText(values.sourceFor(column, date))).find(Boolean)
  // Counts the answers shown, not all those given. The spinner also depends on this, so once any
  // section has content, loading no longer shows.
  const isEmpty = !note && answers.length === 0 && food.length === 0 && !isTrained

  return (
    <>
      <DailyDataPanelHeader
        eyebrow={`WK ${weekNumber(firstWeekStart, week)} · ${when}`}
        title={format(fromIsoDate(date), 'EEEE, MMM d')}
        canPrev={ctrl.panelCanPrev}
        canNext={ctrl.panelCanNext}
        onPrev={ctrl.panelPrev}
        onNext={ctrl.panelNext}
        onClose={ctrl.closePanel}
      />
      <div data-testid="dd-day-panel" className="flex flex-1 flex-col gap-5 overflow-y-auto p-4">
        {isFuture && <p className="text-dense text-muted-foreground">This day hasn't happened yet.</p>}
        {!isFuture && isEmpty && model.isLoadingDays && (
          <div className="grid place-items-center py-8">
            <Spinner label="Loading" />
          </div>
        )}
        {!isFuture && isEmpty && !model.isLoadingDays && (
          <p className="text-dense text-muted-foreground">
            {given.length > 0 ? 'Nothing in the columns shown.' : 'Nothing logged on this day.'}
          </p>
        )}

        {note && (
          <div data-testid="dd-note-box" className="rounded-card bg-warning/11 px-3 py-2.5 text-dense">
            <p className="flex items-center gap-1.5 font-medium text-warning">
              <StickyNote className="size-3.5" />
              Client note
              {note.time && <span className="ml-auto font-normal text-caption">logged {note.time}</span>}
            </p>
            <p className="wrap-anywhere mt-1 whitespace-pre-line">{note.text}</p>
          </div>
        )}

        {answers.length > 0 && (
          <section>
            <SectionTitle>Check-in</SectionTitle>
            <div className="grid grid-cols-3 gap-2">
              {answers.map(({ column, cell }) => {
                // Only a number entered by hand can stand above a value from the client. For other
                // cells the client's value isn't looked up, as it would have no line to appear in.
                const isCoachs = cell.kind === 'number' && cell.source === 'manual'
                const clientValue = isCoachs ? values.clientValueFor(column, date) : null
                return (
                  <div
                    key={column.key}
                    title={column.label}
                    className="min-w-0 rounded-card border border-border px-2.5 py-2"
                  >
                    <p className="wrap-anywhere text-caption text-muted-foreground">
                      {[column.shortLabel, column.unit].filter(Boolean).join(' · ')}
                    </p>
                    <div className="wrap-anywhere font-semibold text-dense">
                      {cell.kind === 'text' ? (
                        cell.text
                      ) : (
                        <DailyDataCell cell={cell} column={column} isOpen={values.isOpen(column, date)} />
                      )}
                    </div>
                    {clientValue && (
                      <p data-testid="dd-client-also" className="text-caption text-muted-foreground">
                        Client: {clientValue}
                        {unitAfterNumber(column.unit)}
                      </p>
                    )}
                  </div>
                )
              })}
            </div>
          </section>
        )}

        {food.length > 0 && (
          <section>
            <SectionTitle>
              Nutrition ·{' '}
              {strategy && (
                <>
                  <span className={lookUp(DIET_STRATEGY_TYPES, strategy.type)?.text}>{strategy.name}</span> ·{' '}
                </>
              )}
              <span className="font-normal text-muted-foreground">{source?.toLowerCase() ?? 'from the daily log'}</span>
            </SectionTitle>
            <NutritionBars items={food} />
          </section>
        )}

        {isTrained && (
          <section>
            <SectionTitle>Training</SectionTitle>
            <DayTraining day={training} />
          </section>
        )}
      </div>
    </>
  )
}
