/*
 * Shows the daily data on a phone as one day at a time, with a week bar and a strip of days above
 * it and a card of week figures below. The shown week, the collapsed groups and the opening of day
 * details belong to the controller; only the day picked in the strip is local state. That pick is
 * stored with its week, so a change of week falls back to a default day. Values are read from the
 * model on each render.
 */
import { format } from 'date-fns'
import { ChevronLeft, ChevronRight, StickyNote } from 'lucide-react'
import { useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Chip } from '@/components/ui/Chip'
import type { DailyDataController } from '@/hooks/daily-data/useDailyDataController'
import { cn } from '@/lib/base/classes'
import { fromIsoDate, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { hasValue } from '@/lib/daily-data/cells'
import type { DailyDataColumn } from '@/lib/daily-data/columnRecords'
import { metricGroupLabels } from '@/lib/daily-data/columns'
import { daysOfWeek } from '@/lib/daily-data/sessions'
import { DailyDataDelta, DailyDataWeekFigure } from '../cells/DailyDataWeekFigure'
import { DailyDataBody } from '../DailyDataBody'
import { weekTexts } from '../DailyDataWeekNav'
import { DailyDataMobileRow } from './DailyDataMobileRow'

type CtrlProps = { ctrl: DailyDataController }

/** One day of a client at a time, and the week in short. */
export const DailyDataMobile = ({ ctrl }: CtrlProps) => (
  <DailyDataBody ctrl={ctrl}>
    <DayView ctrl={ctrl} />
  </DailyDataBody>
)

/**
 * Looks only at the columns it is handed. The default day passes the visible ones, so a day with
 * answers in hidden columns alone doesn't count as logged.
 */
const dayHasValues = ({ model }: DailyDataController, date: IsoDay, columns: DailyDataColumn[]) =>
  columns.some((column) => hasValue(model.values.cellFor(date, column.key)))

/** Today, or in an earlier week the last day on which the client logged anything. */
function defaultDay(ctrl: DailyDataController): IsoDay {
  const { shownWeek, atCurrentWeek, layout, model } = ctrl
  const days = daysOfWeek(shownWeek)
  // Days up to and including today, in the order of the week, so its last entry is the latest day
  // that can hold data. The list is empty if the whole week lies ahead.
  const past = days.filter((date) => date <= model.today)
  // In the current week the last past day is today, and it is chosen even when nothing is logged
  // yet.
  if (atCurrentWeek) return past.at(-1) ?? days.at(-1)!
  // Searches backwards through the week: with answers on its first, second and fourth day, the
  // fourth is chosen. A week without any answer opens on its last past day, and a week wholly
  // ahead on its first.
  return past.findLast((date) => dayHasValues(ctrl, date, layout.visibleColumns)) ?? past.at(-1) ?? days[0]!
}

function DayView({ ctrl }: CtrlProps) {
  const { shownWeek, layout, model, collapsedGroups, toggleGroupCollapse, selectDay } = ctrl
  const { today, values } = model
  // Stores the week beside the date so that the choice lapses by itself when the week changes,
  // with no effect to reset it.
  const [chosen, setChosen] = useState<{ week: IsoDay; date: IsoDay } | null>(null)
  // A choice made in another week is ignored, not deleted: going to the previous week shows that
  // week's default day, and coming back restores the earlier choice, unless a day was picked in
  // between.
  const day = chosen?.week === shownWeek ? chosen.date : defaultDay(ctrl)
  const isFuture = day > today
  // No note is looked up for a day still ahead. When there is one, tapping it opens the same day
  // details as the button above.
  const note = isFuture ? null : values.noteFor(day)

  return (
    <div data-testid="mobile-dd" data-date={day} className="flex flex-col gap-3">
      <WeekBar ctrl={ctrl} />
      <DayStrip week={shownWeek} day={day} today={today} onChoose={(date) => setChosen({ week: shownWeek, date })} />
      <button
        type="button"
        data-testid="mobile-dd-open-day"
        onClick={() => selectDay(day)}
        className="flex min-h-11 items-center gap-2 text-left"
      >
        <span className="font-semibold text-roomy">{format(fromIsoDate(day), 'EEEE, d MMM')}</span>
        {day === today && <Badge variant="default">Today</Badge>}
        <span className="ml-auto flex shrink-0 items-center text-dense text-primary">
          Day details
          <ChevronRight className="size-4" />
        </span>
      </button>
      {note && (
        <button
          type="button"
          data-testid="mobile-dd-note"
          onClick={() => selectDay(day)}
          className="flex min-h-11 items-center gap-2 rounded-card bg-warning/11 px-3 text-left text-dense"
        >
          <StickyNote className="size-4 shrink-0 text-warning" />
          <span className="min-w-0 flex-1 truncate">
            <b className="font-semibold">Client note</b>
            {note.time && ` · ${note.time}`} · {note.text}
          </span>
          <ChevronRight className="size-4 shrink-0 text-muted-foreground" />
        </button>
      )}
      {layout.visibleColumns.length === 0 ? (
        <p data-testid="mobile-dd-no-columns" className="py-4 text-center text-muted-foreground text-sm">
          No columns shown. Turn some on under Columns.
        </p>
      ) : (
        <>
          {layout.groups
            .filter((group) => group.visible.length > 0)
            .map(({ key, visible }) => {
              // The controller holds the collapsed groups by key, so a group stays as it is when
              // another day or week is chosen.
              const isCollapsed = collapsedGroups.has(key)
              // Counts this group's visible columns with a value on the chosen day. With three of
              // five filled, the collapsed heading reads "3 of 5 logged"; an open group shows its
              // rows instead, and a day ahead shows no count.
              const logged = visible.filter((column) => hasValue(values.cellFor(day, column.key))).length
              return (
                <section key={key} data-testid={`mobile-dd-group-${key}`}>
                  <button
                    type="button"
                    aria-expanded={!isCollapsed}
                    onClick={() => toggleGroupCollapse(key)}
                    className="flex min-h-11 w-full items-center gap-1.5 text-left"
                  >
                    <ChevronRight
                      className={cn('size-4 text-muted-foreground transition-transform', !isCollapsed && 'rotate-90')}
                    />
                    <span className="font-semibold text-dense">{metricGroupLabels[key]}</span>
                    {isCollapsed && !isFuture && (
                      <span className="ml-auto text-muted-foreground text-xs">
                        {logged} of {visible.length} logged
                      </span>
                    )}
                  </button>
                  {!isCollapsed &&
                    visible.map((column) => (
                      <DailyDataMobileRow key={column.key} ctrl={ctrl} col={column} date={day} group={key} />
                    ))}
                </section>
              )
            })}
          <WeekCard ctrl={ctrl} />
        </>
      )}
    </div>
  )
}

/**
 * The controller moves the week, and the day view then works out its day anew. Going forward stops
 * at the current week; going back has no limit here.
 */
function WeekBar({ ctrl }: CtrlProps) {
  // Both lines come from the same helper: the range on top and the distance in time below it.
  const { range, ago } = weekTexts(ctrl)
  const round = 'size-11 rounded-full'
  return (
    <div data-testid="mobile-dd-week" className="flex items-center justify-between gap-2">
      <Button
        variant="outline"
        size="icon"
        className={round}
        aria-label="Previous week"
        data-testid="mobile-dd-prev-week"
        onClick={ctrl.goPrevWeek}
      >
        <ChevronLeft />
      </Button>
      <span className="text-center">
        <span data-testid="mobile-dd-week-label" className="block font-semibold text-roomy">
          {range}
        </span>
        <span className="block text-muted-foreground text-xs">{ago}</span>
      </span>
      <Button
        variant="outline"
        size="icon"
        className={round}
        aria-label="Next week"
        data-testid="mobile-dd-next-week"
        disabled={ctrl.atCurrentWeek}
        onClick={ctrl.goNextWeek}
      >
        <ChevronRight />
      </Button>
    </div>
  )
}

/**
 * The parent owns the choice; the strip only reports the tapped date, and the parent adds the week
 * to it.
 */
interface DayStripProps {
  week: IsoDay
  day: IsoDay
  today: IsoDay
  onChoose: (date: IsoDay) => void
}

/**
 * Each day of the week keeps its place, but those after today are disabled, so a tap can only
 * choose today or an earlier day. Today carries a dot whether it is chosen or not.
 */
const DayStrip = ({ week, day, today, onChoose }: DayStripProps) => (
  <div data-testid="mobile-dd-days" className="grid grid-cols-7 gap-1">
    {daysOfWeek(week).map((date) => {
      // Drives the look, the pressed state and the data attribute. For the attribute, false is
      // turned into undefined, because React would otherwise write it out as the text "false" and
      // a selector for its mere presence would match each day.
      const isShown = date === day
      return (
        <Chip
          key={date}
          noChevron
          variant={isShown ? 'primary' : 'picker'}
          aria-pressed={isShown}
          aria-label={format(fromIsoDate(date), 'EEEE d MMMM')}
          data-testid="mobile-dd-day"
          data-date={date}
          data-selected={isShown || undefined}
          disabled={date > today}
          onClick={() => onChoose(date)}
          className="relative h-12 w-full min-w-0 justify-center px-0"
        >
          <span className="flex flex-col items-center leading-4">
            <span className="font-normal text-micro">{format(fromIsoDate(date), 'EEE')}</span>
            <span>{format(fromIsoDate(date), 'd')}</span>
          </span>
          {date === today && <span className="absolute bottom-0.5 size-1 rounded-full bg-primary" />}
        </Chip>
      )
    })}
  </div>
)

/**
 * Sets the shown week's figure for each visible column beside that of the week before, with the
 * difference below. It depends on the week alone, so choosing another day leaves it unchanged.
 */
function WeekCard({ ctrl }: CtrlProps) {
  const { layout, model, shownWeek } = ctrl
  return (
    <div data-testid="mobile-dd-week-card" className="rounded-card border border-border p-3">
      <div className="mb-2 flex items-baseline justify-between gap-2">
        <span className="font-semibold text-dense">This week</span>
        <span className="text-muted-foreground text-xs">average · previous week</span>
      </div>
      <div className="grid grid-cols-2 gap-x-4 gap-y-2.5">
        {layout.visibleColumns.map((column) => {
          const figure = model.values.weekFigure(shownWeek, column)
          // Seven days back from the first day of the shown week is the first day of the one
          // before, which is what the model expects as a week.
          const previous = model.values.weekFigure(shiftIsoDate(shownWeek, -7), column)
          // Asks about the whole week: adding 6 to its first day gives the seventh and last. The
          // answer goes to the current figure and the difference, not to the previous week's
          // figure.
          const isOpen = model.values.isOpen(column, shownWeek, shiftIsoDate(shownWeek, 6))
          // A unit such as "kg" follows the label as " · kg", while one that starts with a slash,
          // such as "/10", is left out of the label. A column without a unit adds nothing.
          const unit = column.unit && !column.unit.startsWith('/') ? ` · ${column.unit}` : ''
          return (
            <div key={column.key} data-testid="mobile-dd-week-stat" data-col={column.key} className="min-w-0">
              <p title={column.label} className="wrap-anywhere text-muted-foreground text-xs">
                {column.shortLabel}
                {unit}
              </p>
              <p className="flex flex-wrap items-baseline gap-x-1.5 text-dense">
                <span className="font-semibold">
                  <DailyDataWeekFigure figure={figure} column={column} isOpen={isOpen} />
                </span>
                <span className="text-xs">
                  <DailyDataWeekFigure figure={previous} column={column} muted />
                </span>
              </p>
              <DailyDataDelta column={column} current={figure} previous={previous} isOpen={isOpen} />
            </div>
          )
        })}
      </div>
    </div>
  )
}
