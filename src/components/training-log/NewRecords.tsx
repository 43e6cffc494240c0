/*
 * Shows a client's recent records either as a panel, where each exercise is a button, or as a
 * one-line strip that lists them in a hover card. Both get the latest records along with the count
 * of all, and work out from that how many are left unlisted. PrListItem draws a record in both
 * places, and its second line comes from recordText. An exercise in the panel leads to
 * onOpenExercise, while the strip and the button for the rest lead to onOpenCenter.
 */
import { format } from 'date-fns'
import { Trophy } from 'lucide-react'
import { HoverCard, HoverCardContent, HoverCardTrigger } from '@/components/ui/HoverCard'
import { cn } from '@/lib/base/classes'
import { fromIsoDate } from '@/lib/base/dates'
import { pluralize } from '@/lib/base/text'
import type { UnitSystem } from '@/lib/base/units'
import { formatSet } from '@/lib/training-log/bestSets'
import type { RecentRecord } from '@/lib/training-log/recentRecords'

export type OpenExercise = (exerciseId: string, exerciseName: string) => void

interface RecordsProps {
  /** The latest. */
  records: RecentRecord[]
  /** Of all. */
  count: number
  unitSystem: UnitSystem
  onOpenCenter: () => void
}

/** "100 kg × 5 · new 5RM · Mar 3" */
export const recordText = ({ set, n, date }: RecentRecord, unitSystem: UnitSystem, dayPattern = 'MMM d') =>
  `${formatSet(set, unitSystem)} · new ${n}RM · ${format(fromIsoDate(date), dayPattern)}`

interface PrListItemProps {
  record: RecentRecord
  unitSystem: UnitSystem
  onOpenExercise?: OpenExercise
}

/**
 * Without a handler the name is plain text, as in the hover card of the strip.
 */
export const PrListItem = ({ record, unitSystem, onOpenExercise }: PrListItemProps) => (
  <li className="text-dense">
    {onOpenExercise ? (
      <button
        type="button"
        className="finger-margin relative wrap-anywhere text-left font-medium underline-offset-4 hover:underline"
        onClick={() => onOpenExercise(record.exerciseId, record.exerciseName)}
      >
        {record.exerciseName}
      </button>
    ) : (
      <span className="wrap-anywhere font-medium">{record.exerciseName}</span>
    )}
    <span className="block text-muted-foreground text-xs">{recordText(record, unitSystem)}</span>
  </li>
)

/** Tells of records that a list leaves out. */
export const OlderPrs = ({ count }: { count: number }) =>
  count > 0 && <li className="text-muted-foreground text-xs">and {count} more</li>

/** The client's latest records, each leading to its exercise. */
export function NewPrsPanel({
  records,
  count,
  unitSystem,
  onOpenExercise,
  onOpenCenter,
  max = 3,
}: RecordsProps & { onOpenExercise: OpenExercise; max?: number }) {
  // Counts from max, not from the length of the list, so records should hold at least max entries
  // whenever count is larger. A count of 7 with max 3 gives +4 more PRs, a count of 4 gives +1
  // more PR, and 3 or fewer give no button.
  const restCount = count - max
  // Rows are keyed by exercise, so the list is expected to hold one record per exercise.
  return (
    <section className="rounded-card border border-success/25 bg-success/6 p-3">
      <h4 className="flex items-center gap-1.5 font-medium text-dense text-success">
        <Trophy className="size-4" />
        New PRs · last 14 days
      </h4>
      {records.length === 0 && <p className="mt-1 text-dense text-muted-foreground">None</p>}
      <ul className="mt-1.5 flex flex-col gap-2 empty:hidden">
        {records.slice(0, max).map((record) => (
          <PrListItem key={record.exerciseId} record={record} unitSystem={unitSystem} onOpenExercise={onOpenExercise} />
        ))}
      </ul>
      {restCount > 0 && (
        <div className="-ml-2">
          <MoreButton onClick={onOpenCenter}>{`+${restCount} more ${restCount === 1 ? 'PR' : 'PRs'}`}</MoreButton>
        </div>
      )}
    </section>
  )
}

export const MoreButton = ({ onClick, children }: { onClick: () => void; children: string }) => (
  <button
    type="button"
    onClick={onClick}
    className="finger-margin relative mt-1.5 self-start px-2 text-dense text-muted-foreground underline-offset-4 hover:text-foreground hover:underline"
  >
    {children}
  </button>
)

/** The same in one line; pointing at it lists them. */
export function PrStrip({ records, count, unitSystem, onOpenCenter }: RecordsProps) {
  // Built once as an element, since it is either returned alone or made the trigger of the hover
  // card; asChild there uses this very button and adds no second one around it.
  const strip = (
    <button
      type="button"
      onClick={onOpenCenter}
      className={cn(
        'min-h-8 w-full rounded-control px-2.5 text-left text-dense touch:min-h-11',
        records.length > 0 ? 'bg-success/11 text-success' : 'bg-muted text-muted-foreground',
      )}
    >
      {records.length > 0 ? `↑ ${pluralize(count, 'new PR')} · last 14 days` : 'No new PRs'}
    </button>
  )
  // With nothing to list, the strip stays a plain button without a hover card.
  if (records.length === 0) return strip
  // Lists all records that were passed and then the remainder: 5 records with a count of 8 end in
  // and 3 more. If none are left, that last row is missing.
  return (
    <HoverCard openDelay={150}>
      <HoverCardTrigger asChild>{strip}</HoverCardTrigger>
      <HoverCardContent side="top" align="start">
        <ul className="flex flex-col gap-2">
          {records.map((record) => (
            <PrListItem key={record.exerciseId} record={record} unitSystem={unitSystem} />
          ))}
          <OlderPrs count={count - records.length} />
        </ul>
      </HoverCardContent>
    </HoverCard>
  )
}
