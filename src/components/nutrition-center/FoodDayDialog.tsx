/*
 * Shows the food a client logged on one day and steps to the days around it. The day on view is
 * state of its own, started from the prop, and the entries are read for that day. One array feeds
 * both the list and the day total, and Macros draws the figures of both, so their carbs follow the
 * same basis. Entries come before an error in the choice of what to show: once there is data, it
 * is drawn even if the read reports a failure.
 */
import { format } from 'date-fns'
import { ChevronLeft, ChevronRight, Salad } from 'lucide-react'
import { useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogBar, DialogContent } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import { EmptyState } from '@/components/ui/EmptyState'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Skeleton } from '@/components/ui/Skeleton'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { useClientToday } from '@/hooks/goals/useClientToday'
import { useFoodDayEntries } from '@/hooks/nutrition-center/useFoodDayEntries'
import { fromIsoDate, shiftIsoDate } from '@/lib/base/dates'
import { formatFoodQuantity, formatInt } from '@/lib/base/formats'
import { pluralize } from '@/lib/base/text'
import { carbsForDisplay } from '@/lib/foods/carbDisplay'
import { type FoodLogEntry, type MacroTotals, macrosOfEntries } from '@/lib/nutrition-center/foodLog'

interface Props {
  clientId: string
  /** "yyyy-MM-dd" */
  day: string
  open: boolean
  onOpenChange: (open: boolean) => void
}

/** What a client ate on one day, with the days around it a step away. */
export function FoodDayDialog({ clientId, day: givenDay, open, onOpenChange }: Props) {
  // Bounds the step forward; backwards there is no bound. ISO days compare as text in calendar
  // order: "2024-05-09" >= "2024-05-10" is false, so the next day can still be opened.
  const today = useClientToday(clientId)
  // Keeps the given day beside the one on view, so that a new prop can be told from a step. Given
  // the 5th and stepped to the 6th, it holds 5 and 6; when the prop becomes the 9th, both become
  // 9. While the component stays mounted, closing doesn't undo a step.
  const [shown, setShown] = useState({ givenDay, day: givenDay })
  // Another day from outside holds over the one that was stepped to.
  if (shown.givenDay !== givenDay) setShown({ givenDay, day: givenDay })
  // In the pass that replaces the day this is still the old one. React drops that pass and renders
  // again at once, and there the two given days match, so it doesn't loop.
  const { day } = shown
  // Stores the current givenDay along with the new day; otherwise the check above would undo the
  // step.
  const step = (days: number) => setShown({ givenDay, day: shiftIsoDate(day, days) })
  const entries = useFoodDayEntries(open ? clientId : null, day)

  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent hideClose aria-describedby={undefined} className={`${BARRED_DIALOG_CLASS} max-w-lg`}>
        <DialogBar
          icon={<Salad />}
          title={`Food log · ${format(fromIsoDate(day), 'EEE d MMM yyyy')}`}
          action={
            <div className="flex">
              <Button variant="ghost" size="icon-sm" aria-label="Previous day" onClick={() => step(-1)}>
                <ChevronLeft />
              </Button>
              <Button
                variant="ghost"
                size="icon-sm"
                aria-label="Next day"
                disabled={day >= today}
                onClick={() => step(1)}
              >
                <ChevronRight />
              </Button>
            </div>
          }
        />
        <div className="min-h-40 overflow-y-auto overscroll-contain px-5 py-2">
          {entries.data ? (
            <DayEntries entries={entries.data} />
          ) : entries.isError ? (
            <LoadFailed what="The food log" error={entries.error} onRetry={entries.refetch} busy={entries.isFetching} />
          ) : (
            <div role="status" aria-label="Loading…" className="flex flex-col gap-3 py-2">
              <Skeleton className="h-9" />
              <Skeleton className="h-9" />
              <Skeleton className="h-9" />
            </div>
          )}
        </div>
        {entries.data && entries.data.length > 0 && (
          <div className="flex shrink-0 flex-wrap items-baseline justify-between gap-x-4 border-border border-t px-5 py-3 text-sm">
            <span className="font-medium">Day total · {pluralize(entries.data.length, 'entry', 'entries')}</span>
            <Macros totals={macrosOfEntries(entries.data)} />
          </div>
        )}
      </DialogContent>
    </Dialog>
  )
}

/**
 * An empty list is an answer, not a wait, so it gets its own text; the dialog leaves out the day
 * total then.
 */
function DayEntries({ entries }: { entries: FoodLogEntry[] }) {
  if (entries.length === 0) return <EmptyState icon={<Salad />} title="No food log entries on this day." />
  // "12:30:00" is cut to "12:30"; without a time the column stays empty but as wide, so the names
  // line up. A quantity that can't be read as a number counts as 0.
  return (
    <ul className="divide-y divide-border">
      {entries.map((entry) => (
        <li key={entry.id} className="flex flex-wrap items-start gap-x-3 gap-y-1 py-2.5 text-sm">
          <span className="w-10 shrink-0 text-muted-foreground tabular-nums">{entry.logged_time?.slice(0, 5)}</span>
          <div className="min-w-32 flex-1">
            <p className="wrap-anywhere">
              {entry.food_name || 'Manual entry'}{' '}
              {entry.meal_slot && <Badge className="capitalize">{entry.meal_slot}</Badge>}
            </p>
            <p className="text-muted-foreground text-xs">
              {formatFoodQuantity({ ...entry, quantity_grams: Number(entry.quantity_grams) || 0 })}
            </p>
          </div>
          <Macros totals={macrosOfEntries([entry])} />
        </li>
      ))}
    </ul>
  )
}

function Macros({ totals: { kcal, protein, carbs, fiber, fat } }: { totals: MacroTotals }) {
  // Fibre isn't shown itself; it is needed to bring the carbs to the chosen basis.
  const shownCarbs = carbsForDisplay(carbs, fiber, useCarbDisplayBasis())
  return (
    <div className="ml-auto text-right tabular-nums">
      <p className="font-medium">{formatInt(kcal)} kcal</p>
      <p className="text-muted-foreground text-xs">
        P {formatInt(protein)} · C {formatInt(shownCarbs)} · F {formatInt(fat)}
      </p>
    </div>
  )
}
