/*
 * Lists the written notes of a period as a scrolling list of the given height, with the day above
 * its text. Entries become buttons when onPointClick is passed, and plain blocks otherwise. The
 * button hands over the note's date, the same value that is compared with selectedDate to tint the
 * entry.
 */
import { cn } from '@/lib/base/classes'
import { formatDayWithWeekday } from '@/lib/metrics/chart/dayNumbers'
import { MetricChartEmpty } from '../ChartLayers'
import type { MetricKindProps } from '../contract'

/** What was written, the newest first. */
export function NotesChart({ points, selectedDate, onPointClick, height }: MetricKindProps) {
  // Points without text, or with an empty one, drop out. The reversal puts the newest first only
  // if points arrive oldest first. It works on the new array from filter, so the caller's array
  // keeps its order.
  const notes = points.filter(({ text }) => text).reverse()
  if (notes.length === 0) return <MetricChartEmpty>No notes in this period</MetricChartEmpty>
  return (
    <ul className="divide-y divide-border overflow-y-auto" style={{ height }}>
      {notes.map(({ date, t, text }) => {
        const isSelected = date === selectedDate
        const content = (
          <>
            <span className="block text-muted-foreground text-xs">{formatDayWithWeekday(t)}</span>
            <span className="wrap-anywhere whitespace-pre-wrap text-sm">{text}</span>
          </>
        )
        return (
          <li key={date} className={cn(isSelected && 'bg-primary/5')}>
            {onPointClick ? (
              <button
                type="button"
                aria-pressed={isSelected}
                className="block w-full px-2 py-2 text-left hover:bg-accent/50 touch:min-h-11"
                onClick={() => onPointClick(date)}
              >
                {content}
              </button>
            ) : (
              <div className="px-2 py-2">{content}</div>
            )}
          </li>
        )
      })}
    </ul>
  )
}
