/*
 * Draws one exercise row of the phone editor as a single large button that reports a tap and
 * changes nothing. It gathers the name and thumbnail from the row, the number of alternatives from
 * swapsOf, and a note about weeks with their own values from a context.
 */
import { ArrowLeftRight, ChevronRight } from 'lucide-react'
import { use } from 'react'
import { Badge } from '@/components/ui/Badge'
import { cn } from '@/lib/base/classes'
import { pluralize } from '@/lib/base/text'
import type { ExerciseRow } from '@/lib/workout/records'
import { swapsOf } from '@/lib/workout/swaps'
import { WeekValuesContext } from '../rows/weekValues'
import { RowThumbnail } from './RowThumbnail'

interface MobileExerciseRowProps {
  row: ExerciseRow
  subtitle: string
  /** Its place in the rotation of an EMOM. */
  slotBadge?: string
  onTap: () => void
}

/** One exercise of the phone editor. A tap opens everything about it. */
export function MobileExerciseRow({ row, subtitle, slotBadge, onTap }: MobileExerciseRowProps) {
  // Counts the effective list that swapsOf works out, not a field of the row. At 0 the badge is
  // left out.
  const alternatives = swapsOf(row).effectiveList.length
  const name = row.exercise?.name
  // Without a provider around it the context gives nothing, and the line about own values is left
  // out.
  const weeks = use(WeekValuesContext)?.weeksOf(row)
  // The whole row is one button, so nothing inside it may be a control of its own: HTML forbids
  // nested buttons. A missing or empty name gives a muted prompt instead.
  return (
    <button
      type="button"
      data-testid="mobile-exercise-row"
      data-exercise-row-id={row.id}
      data-item="row"
      onClick={onTap}
      className="flex min-h-15 w-full items-center gap-3 rounded-control px-2 py-2 text-left active:bg-accent"
    >
      <RowThumbnail exercise={row.exercise} />
      <span className="min-w-0 flex-1">
        <span className={cn('line-clamp-2 font-medium text-roomy leading-5', !name && 'text-muted-foreground')}>
          {slotBadge && (
            <Badge variant="info" className="mr-2 align-top">
              {slotBadge}
            </Badge>
          )}
          {name || 'Select exercise...'}
        </span>
        <span className="line-clamp-4 text-dense text-muted-foreground leading-5">{subtitle}</span>
        {weeks && <span className="block text-dense text-warning leading-5">Own values in {weeks}</span>}
      </span>
      {alternatives > 0 && (
        <Badge title={pluralize(alternatives, 'alternative')}>
          <ArrowLeftRight aria-hidden />
          {alternatives}
        </Badge>
      )}
      <ChevronRight className="size-4 shrink-0 text-muted-foreground" aria-hidden />
    </button>
  )
}
