/*
 * Lists the records of one exercise, a line for each row that `recordRows` makes of them, with the
 * set written in the given unit system and its day where there is one.
 */
import { format, isValid, parseISO } from 'date-fns'
import { Trophy } from 'lucide-react'
import type { UnitSystem } from '@/lib/base/units'
import { formatSet } from '@/lib/training-log/bestSets'
import { recordRows } from '@/lib/training-log/performance'
import type { TestedRecords } from '@/lib/training-log/records'

interface ExerciseRecordsPanelProps {
  records: TestedRecords | null | undefined
  unitSystem: UnitSystem
  isLoading: boolean
}

export function ExerciseRecordsPanel({ records, unitSystem, isLoading }: ExerciseRecordsPanelProps) {
  // Worked out before `isLoading` is looked at, so `records` may still be null or undefined here.
  // The text for an empty list waits until loading has ended. A single row with a `count` of 3
  // brings the closing remark.
  const rows = recordRows(records)
  return (
    <section className="min-w-0 grow basis-64 text-dense">
      <h4 className="flex items-center gap-1.5 text-muted-foreground text-xs">
        <Trophy className="size-3.5" />
        Records · the heaviest set lifted
      </h4>
      {isLoading && <p>…</p>}
      {!isLoading && rows.length === 0 && <p className="text-muted-foreground">No set with a weight yet</p>}
      {rows.map(({ label, record: { load_kg: kg, reps, date } }) => (
        <p key={label} className="flex flex-wrap justify-between gap-x-3">
          <span className="text-muted-foreground">{label}</span>
          <span>
            <b className="font-semibold tabular-nums">{formatSet({ kg, reps }, unitSystem)}</b>
            {date && <span className="text-muted-foreground"> · {shortDate(date)}</span>}
          </span>
        </p>
      ))}
      {rows.length === 1 && rows[0]!.count === 3 && (
        <p className="text-muted-foreground text-xs">One set holds all three: no lower-rep set has been heavier.</p>
      )}
    </section>
  )
}

/** "Mar 3"; a text that is no date stays. */
function shortDate(date: string): string {
  // `parseISO` answers bad text with an invalid date, on which `format` would throw, hence the
  // check in between.
  const day = parseISO(date)
  return isValid(day) ? format(day, 'MMM d') : date
}
