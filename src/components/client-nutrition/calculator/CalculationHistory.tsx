/*
 * Lists the calorie calculations saved for a client, each with its formula, day, results and
 * notes. The query comes from the caller, so this component loads nothing itself except when a
 * failed load is tried again.
 */
import { LoadFailed } from '@/components/ui/LoadFailed'
import type { useBmrCalculations } from '@/hooks/client-nutrition/useBmrCalculations'
import { toIsoDate } from '@/lib/base/dates'
import { formatDayMonthYear } from '@/lib/base/dayTexts'
import { formatInt } from '@/lib/base/formats'
import { bmrFormulaName } from '@/lib/client-nutrition/bmr'

/**
 * Defined outside the component so that the ref stays the same function in every render. An inline
 * one would be called again after each render and pull the view back here. React also calls it
 * with null on removal. 'nearest' scrolls no further than needed.
 */
const scrollHere = (element: HTMLElement | null) => element?.scrollIntoView({ block: 'nearest' })

/** What was calculated for the client before. */
export function CalculationHistory({ calculations }: { calculations: ReturnType<typeof useBmrCalculations> }) {
  const { data, isError, refetch } = calculations
  // Error and loading texts appear only while there is no data, so a failed reload leaves the
  // loaded list in place. An empty list gets its own sentence, because undefined and empty are
  // different answers here.
  return (
    <section
      ref={scrollHere}
      aria-label="History"
      data-testid="bmr-history"
      className="border-border border-t pt-3 text-dense"
    >
      {!data && isError && <LoadFailed inline what="The history" onRetry={refetch} />}
      {!data && !isError && <p className="text-muted-foreground">Loading…</p>}
      {data?.length === 0 && <p className="text-muted-foreground">No saved calculations yet.</p>}
      <ul className="divide-y divide-border">
        {data?.map((one) => (
          <li key={one.id} className="py-2">
            <p className="flex flex-wrap items-baseline gap-x-2">
              <span className="font-medium">{bmrFormulaName(one.formula)}</span>
              <span className="text-muted-foreground text-xs">
                {formatDayMonthYear(toIsoDate(new Date(one.created_at)))}
              </span>
              <span className="ml-auto text-muted-foreground tabular-nums">
                BMR {formatInt(one.bmr)} · TDEE {formatInt(one.tdee)} ·{' '}
                <strong className="text-foreground">{formatInt(one.adjusted_tdee)} kcal</strong>
              </span>
            </p>
            {one.notes && <p className="wrap-anywhere whitespace-pre-wrap text-muted-foreground italic">{one.notes}</p>}
          </li>
        ))}
      </ul>
    </section>
  )
}
