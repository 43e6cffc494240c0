/*
 * Renders a warning with an update button when a program's calendar has weeks without workouts or
 * lacks new workouts; each of the two gets its own sentence.
 */
import { CalendarX } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { emptyWeeksSummary, hasCalendarGaps } from '@/lib/client-training/calendarGaps'
import type { CalendarGaps } from '@/lib/client-training/records'

interface CalendarGapsNoteProps {
  gaps: CalendarGaps | undefined
  onUpdate: () => void
}

/** Says above a program what its calendar lacks; nothing when it holds everything. */
export function CalendarGapsNote({ gaps, onUpdate }: CalendarGapsNoteProps) {
  // Covers both gaps that are still undefined and gaps with nothing to report, so the note takes
  // no space in either case.
  if (!gaps || !hasCalendarGaps(gaps)) return null
  const { empty_weeks, new_workouts } = gaps
  const [first, ...others] = empty_weeks
  // Picks the verb. A single range from week 7 to week 7 gives "has"; weeks 7 to 9, or two ranges,
  // give "have". With no ranges both sides are undefined and this is true, but the sentence is
  // then not rendered.
  const isOneWeek = others.length === 0 && first?.from_week === first?.to_week
  return (
    <div
      data-testid="calendar-gaps-note"
      className="flex flex-wrap items-center gap-x-3 gap-y-2 rounded-panel bg-warning/11 px-4 py-2.5 text-dense"
    >
      <CalendarX className="size-4 shrink-0 text-warning" aria-hidden />
      <div className="wrap-anywhere min-w-0 flex-1 basis-52">
        {first && (
          <p>
            The calendar ends before the program: {emptyWeeksSummary(gaps)} {isOneWeek ? 'has' : 'have'} no workouts on
            it.
          </p>
        )}
        {new_workouts.length > 0 && (
          <p>
            {new_workouts.map(({ name }) => name || 'A workout').join(', ')} {new_workouts.length === 1 ? 'is' : 'are'}{' '}
            not on the calendar.
          </p>
        )}
      </div>
      <Button variant="outline" size="sm" onClick={onUpdate}>
        Update calendar
      </Button>
    </div>
  )
}
