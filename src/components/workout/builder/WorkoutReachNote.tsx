/*
 * Asks for the people a workout reaches and puts them into one sentence, naming a few and counting
 * the rest.
 */
import { useQuery } from '@tanstack/react-query'
import { CalendarDays } from 'lucide-react'
import { cn } from '@/lib/base/classes'
import { pluralize } from '@/lib/base/text'
import { workoutReachQuery } from '@/lib/workout/cache'

const MOST_NAMED = 3

/** Above a library workout that stands on calendars: whom its changes reach. */
export function WorkoutReachNote({ workoutId, className }: { workoutId: string; className?: string }) {
  const { data } = useQuery(workoutReachQuery(workoutId))
  // Nothing is shown while the query loads, or if it fails without earlier data.
  if (!data) return null
  const { names, others } = data
  // Adds the names past the limit to those the query only counts: five names and `others` of 2
  // give 2 + 2, so three names and "4 other clients".
  const unnamed = Math.max(0, names.length - MOST_NAMED) + others
  const people = [...names.slice(0, MOST_NAMED), ...(unnamed > 0 ? [pluralize(unnamed, 'other client')] : [])]
  if (people.length === 0) return null
  // `pop` shortens `people`, so the check below sees what is left: with one person that is
  // nothing, and the "and" is dropped.
  const last = people.pop()
  return (
    <p
      role="note"
      className={cn('flex shrink-0 items-start gap-2 rounded-control bg-muted px-3 py-2 text-dense', className)}
    >
      <CalendarDays aria-hidden className="mt-0.5 size-4 shrink-0 text-muted-foreground" />
      <span className="wrap-anywhere">
        On the calendar of {people.length > 0 ? `${people.join(', ')} and ${last}` : last}. What you save here reaches
        them, too.
      </span>
    </p>
  )
}
