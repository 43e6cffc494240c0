/*
 * Draws a sheet with the dated changes of a target, for any change type that has the fields of
 * DatedChange. The caller supplies the data, the words for the sources and a function that renders
 * the value of a change; the sheet puts the date, status, source and author around it. The order
 * is the one given, as nothing is sorted here. Failure, placeholders, the empty sentence or the
 * list are chosen from error and changes alone.
 */
import type { ReactNode } from 'react'
import { Badge, type BadgeVariant } from '@/components/ui/Badge'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Sheet, SheetContent, SheetDescription, SheetHeader, SheetTitle } from '@/components/ui/Sheet'
import { Skeleton } from '@/components/ui/Skeleton'
import type { DialogProps } from '@/hooks/useDialog'
import { formatDayMonthYear, formatHistoryTimestamp } from '@/lib/base/dayTexts'

/** The state of a dated change, where it is worth a word. */
export const TARGET_HISTORY_STATUS_CHIPS: Record<string, { label: string; variant: BadgeVariant }> = {
  in_force: { label: 'In force', variant: 'success' },
  scheduled: { label: 'Scheduled', variant: 'info' },
  cancelled: { label: 'Cancels a scheduled change', variant: 'neutral' },
  replaced: { label: 'Replaced the same day', variant: 'neutral' },
}

interface DatedChange {
  id: string
  /**
   * The day from which the change applies, shown in the head of the entry. It can differ from
   * created_at, which stands in the small line below the value.
   */
  effective_date: string
  status: string
  /**
   * Looked up in sources; a source without an entry there is shown as the raw string, so an
   * unknown one still renders.
   */
  source: string
  created_at: string
  changed_by_name?: string | null
}

interface HistorySheetProps<Change> extends DialogProps {
  title: string
  description: string
  /** Nothing while it loads. */
  changes: Change[] | undefined
  /**
   * Shown for an empty array, which unlike undefined means that the changes have arrived and there
   * are none.
   */
  empty: string
  /** The words for where a change came from, by its source. */
  sources: Record<string, string>
  /**
   * Matters only while changes is undefined: a list that has already loaded stays on screen when a
   * later fetch fails.
   */
  error?: unknown
  onRetry?: () => unknown
  children: (change: Change) => ReactNode
}

/** Every change of a target with the day from which it applies, newest first. */
export function HistorySheet<Change extends DatedChange>(props: HistorySheetProps<Change>) {
  // What is left in sheet are the dialog props, which go to Sheet as they are.
  const { title, description, changes, empty, sources, error, onRetry, children, ...sheet } = props
  return (
    <Sheet {...sheet}>
      <SheetContent className="w-full sm:max-w-md">
        <SheetHeader>
          <SheetTitle>{title}</SheetTitle>
          <SheetDescription>{description}</SheetDescription>
        </SheetHeader>
        {error && !changes ? <LoadFailed what="The history" error={error} onRetry={onRetry} /> : null}
        {!error && !changes && [0, 1, 2].map((place) => <Skeleton key={place} className="h-20" />)}
        {changes?.length === 0 && <p className="text-muted-foreground text-sm">{empty}</p>}
        {changes && changes.length > 0 && (
          <ol className="flex flex-col gap-2">
            {changes.map((change) => (
              <li key={change.id} className="rounded-card border border-border p-3">
                <ChangeHead change={change} />
                <div className="mt-1 text-sm">{children(change)}</div>
                <p className="mt-1 text-muted-foreground text-xs">
                  {sources[change.source] ?? change.source} · {formatHistoryTimestamp(change.created_at)}
                  {change.changed_by_name && ` by ${change.changed_by_name}`}
                </p>
              </li>
            ))}
          </ol>
        )}
      </SheetContent>
    </Sheet>
  )
}

function ChangeHead({ change }: { change: DatedChange }) {
  // A status outside the table gives undefined, and the head then shows the date without a chip.
  // With in_force the chip reads "In force" in the success variant.
  const chip = TARGET_HISTORY_STATUS_CHIPS[change.status]
  return (
    <div className="flex flex-wrap items-center justify-between gap-2">
      <span className="font-medium text-dense">From {formatDayMonthYear(change.effective_date)}</span>
      {chip && <Badge variant={chip.variant}>{chip.label}</Badge>}
    </div>
  )
}
