/*
 * Lays out one week as a header, a day-by-day grid, a foldable grid of usual weekdays and a chart.
 * The rows are built once from the data and go to both grids: the first reads the cells of each
 * day and of the whole week, the second asks each row for its usual weekday. Both grids share one
 * column layout and place their cells purely by order, so each row has to fill its line exactly.
 * The only state is whether the usual week is open.
 */
import { ChevronRight } from 'lucide-react'
import { type ReactNode, useId, useState } from 'react'
import { Hint } from '@/components/ui/Tooltip'
import { cn } from '@/lib/base/classes'
import { formatDayLabel } from '@/lib/base/dayLabel'
import { GLANCE_PARTS } from '@/lib/progress/glance/settings'
import { dayHeaderParts } from '@/lib/progress/glance/texts'
import type { WeekGlance } from '@/lib/progress/glance/week'
import { type GlanceViewProps, NoGlance, NothingToShow } from './GlanceCard'
import { GlanceChart } from './GlanceChart'
import { GlanceDayCell, GlanceRowLabel, GlanceUsualCell, GlanceWeekCell } from './GlanceTableCells'
import { GlanceWeekHeader } from './GlanceWeekHeader'
import { glanceRows, iconOf } from './glanceRows'
import type { GlanceRow } from './rowParts'

/** The week as a table, each day and the whole against what is usual for the client. */
export function GlanceTable(view: GlanceViewProps) {
  const { data, onWeek, settings, onSettings, clientId, orgId } = view
  // Without data the whole view is handed on, and nothing below has to deal with a missing week.
  if (!data) return <NoGlance {...view} />
  const { parts, chart } = data
  // No rows means that both grids are left out, while the chart can still be shown on its own.
  const rows = glanceRows(data)
  return (
    <div className="grid gap-5">
      <GlanceWeekHeader data={data} onWeek={onWeek} />
      {rows.length > 0 && <DayByDay data={data} rows={rows} />}
      {rows.length > 0 && data.usual_week && <UsualWeek usual={data.usual_week} days={data.week.days} rows={rows} />}
      {parts.chart.shown && chart && (
        <section className="grid gap-2">
          <h3 className="font-semibold text-heading">
            {chart.metric.name}, last {chart.range} weeks
          </h3>
          <GlanceChart chart={chart} settings={settings} onSettings={onSettings} clientId={clientId} orgId={orgId} />
        </section>
      )}
      {!GLANCE_PARTS.some((part) => parts[part].shown) && <NothingToShow />}
    </div>
  )
}

/** On a narrow screen each label stands above its cells. */
const GRID_CLASS =
  'relative grid gap-1 grid-cols-[repeat(7,minmax(0,1fr))_minmax(0,1.6fr)] md:grid-cols-[minmax(104px,1.7fr)_repeat(7,minmax(0,1fr))_minmax(76px,1.5fr)]'

/**
 * A fragment keeps the label and the cells direct children of the grid. A wrapping element would
 * take a single column and push the whole row into it. On a wide screen a row is nine items: the
 * label, seven days and the last column. On a narrow one the label spans the full width and the
 * other eight fill the line below.
 */
const Row = ({ row, children }: { row: GlanceRow; children: ReactNode }) => (
  <>
    <GlanceRowLabel icon={iconOf(row)} text={row.label} sub={row.sub} className="max-md:col-span-full max-md:pt-1.5" />
    {children}
  </>
)

/**
 * Draws the header line and then one Row per entry. The coloured band behind the last column is
 * positioned absolutely, so it takes no grid cell. The week header and week cells are relative for
 * that reason: without it the band would be painted over them. The empty span fills the label
 * column and is hidden on a narrow screen, where that column does not exist.
 */
function DayByDay({ data, rows }: { data: WeekGlance; rows: GlanceRow[] }) {
  // The older field counts only when the newer one is null or undefined. If neither names a day,
  // no date below matches and nothing is marked.
  const toughDay = data.tough_day_v2 ?? data.tough_day
  return (
    <section className="grid gap-2">
      <h3 className="font-semibold text-heading">Day by day</h3>
      <div className={GRID_CLASS}>
        <div aria-hidden="true" className="-inset-0.5 absolute col-[-2/-1] rounded-control bg-tone-weight-bg" />
        <span className="max-md:hidden" />
        {data.week.days.map((day) => {
          const { weekday, date } = dayHeaderParts(day)
          // The same comparison is made for the cells of each row, so the header and the ring
          // always mark the same column.
          const isTough = day === toughDay
          return (
            <span
              key={day}
              className={cn(
                'flex flex-col items-center justify-end text-center text-muted-foreground text-xs leading-tight',
                isTough && 'text-warning',
              )}
            >
              {isTough && <span className="text-micro leading-none">tough day</span>}
              <b className="font-semibold">{weekday}</b>
              {date}
            </span>
          )
        })}
        <span className="relative flex flex-col items-center justify-end text-center text-tone-weight text-xs leading-tight">
          <b className="font-semibold">Week</b>
          vs usual
        </span>
        {rows.map((row) => (
          <Row key={row.key} row={row}>
            {row.days.map(({ date, tone, content, about }) => (
              <GlanceDayCell
                key={date}
                tone={tone}
                tough={date === toughDay}
                tooltip={about ? [{ label: formatDayLabel(date), value: about }] : []}
              >
                {content}
              </GlanceDayCell>
            ))}
            <div className="relative">
              <GlanceWeekCell {...row.week} />
            </div>
          </Row>
        ))}
      </div>
    </section>
  )
}

interface UsualWeekProps {
  /**
   * Never null here: the caller checks it before it renders this part.
   */
  usual: NonNullable<WeekGlance['usual_week']>
  /**
   * The dates of the week on show, used only for the weekday names in the header.
   */
  days: string[]
  rows: GlanceRow[]
}

/**
 * The header comes from the dates of the week and the cells from the usual days, matched only by
 * position. Both lists must run through the same weekdays in the same order, or an average would
 * stand under the wrong name. The default of 8 weeks applies when the field is undefined, not when
 * it is null.
 */
function UsualWeek({ usual: { weeks = 8, days: usualDays }, days, rows }: UsualWeekProps) {
  const [isOpen, setIsOpen] = useState(false)
  // Ties the button to the grid through aria-controls, which is set only while open because the
  // grid is not in the page otherwise.
  const gridId = useId()
  return (
    <section className="grid gap-2">
      <Hint text="The average of each weekday over the last weeks, to compare with this week">
        <button
          type="button"
          aria-expanded={isOpen}
          aria-controls={isOpen ? gridId : undefined}
          onClick={() => setIsOpen(!isOpen)}
          className="flex w-full min-w-0 items-center gap-2 rounded-control border border-border px-3 py-2 text-left hover:bg-accent touch:min-h-11"
        >
          <ChevronRight
            className={cn('size-4 shrink-0 text-muted-foreground transition-transform', isOpen && 'rotate-90')}
          />
          <span className="min-w-0 flex-1">
            <span className="mr-2 font-semibold text-heading text-tone-weight">Usual week</span>
            <span className="text-muted-foreground text-xs">each weekday's average · last {weeks} weeks</span>
          </span>
          <span className="shrink-0 text-muted-foreground text-xs">{isOpen ? 'Hide' : 'Show'}</span>
        </button>
      </Hint>
      {isOpen && (
        <div id={gridId} className={GRID_CLASS}>
          <span className="max-md:hidden" />
          {days.map((day) => (
            <span key={day} className="flex flex-col items-center text-muted-foreground text-xs leading-tight">
              <b className="font-semibold">{dayHeaderParts(day).weekday}</b>
              <span className="text-tone-weight">avg</span>
            </span>
          ))}
          <span />
          {rows.map((row) => (
            <Row key={row.key} row={row}>
              {usualDays.map((day) => {
                // Worked out while rendering, so a closed section costs no calls. Unlike a day
                // cell, which has no tooltip without a text, this one always gets a line, such as
                // "Mondays, last 8 weeks".
                const { tone, content, about } = row.usualDay(day)
                return (
                  <GlanceUsualCell
                    key={day.weekday}
                    tone={tone}
                    tooltip={[{ label: `${day.weekday}s, last ${weeks} weeks`, value: about }]}
                  >
                    {content}
                  </GlanceUsualCell>
                )
              })}
              <span />
            </Row>
          ))}
        </div>
      )}
    </section>
  )
}
