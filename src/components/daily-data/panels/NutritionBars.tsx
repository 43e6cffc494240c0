/*
 * Shows nutrition values as rows of text, each with a bar below it when the target is a number to
 * come near to. The list passes its items straight on to the rows, which work out fill and colour
 * from the cell's value and target. Items need distinct column keys, since these identify the
 * rows.
 */
import { Badge } from '@/components/ui/Badge'
import { cn } from '@/lib/base/classes'
import { formatNumber } from '@/lib/base/formats'
import type { DailyDataCellValue } from '@/lib/daily-data/cells'
import type { DailyDataColumn } from '@/lib/daily-data/columnRecords'
import { type DailyDataTarget, missesTarget } from '@/lib/daily-data/targets'

export interface NutritionItem {
  column: DailyDataColumn
  /**
   * Narrowed to number cells because the bar calculates with the value; the caller filters out
   * other kinds beforehand.
   */
  cell: Extract<DailyDataCellValue, { kind: 'number' }>
  target: DailyDataTarget | null
  /** What the client recorded, where the coach's value stands above it. */
  clientValue: string | null
}

/** So much of a target fills the bar: values above it can still be told apart. */
const FULL_SHARE = 1.3

export const NutritionBars = ({ items }: { items: NutritionItem[] }) => (
  <div data-testid="dd-nutrition-bars" className="flex flex-col gap-2.5">
    {items.map((item) => (
      <NutritionBar key={item.column.key} {...item} />
    ))}
  </div>
)

function NutritionBar({ column, cell, target, clientValue }: NutritionItem) {
  // Other kinds of target give no goal and so no bar, though missing them can still colour the
  // number.
  const goal = target?.kind === 'near' ? target.value : null
  const isOutside = missesTarget(target, cell.value)
  // The goal sits at 1 / 1.3 of the width, about 76.9%, which is also where the mark is placed.
  // With a goal of 2000, a value of 1000 fills about 38.5%, 2000 reaches the mark, and 2600 or
  // more fills the bar. A goal of 0 gives an empty bar instead of a division by zero.
  const share = goal ? Math.min(cell.value / goal, FULL_SHARE) / FULL_SHARE : 0
  return (
    <div className="text-dense">
      <div className="flex flex-wrap items-baseline gap-x-1.5">
        <span>{column.label}</span>
        <span className={cn('ml-auto font-semibold tabular-nums', isOutside && 'text-warning')}>{cell.text}</span>
        <span className="text-muted-foreground">{goal ? `/ ${formatNumber(goal)} ${column.unit}` : column.unit}</span>
        {cell.corrected && (
          <Badge variant="info" title={cell.sourceTitle ?? undefined}>
            corrected
          </Badge>
        )}
        {cell.source === 'manual' && clientValue && (
          <span className="text-caption text-muted-foreground">client: {clientValue}</span>
        )}
      </div>
      {goal !== null && (
        <div className="relative mt-1 h-1.5 rounded-full bg-muted">
          <div
            className={cn('h-full rounded-full', isOutside ? 'bg-warning' : 'bg-success')}
            style={{ width: `${share * 100}%` }}
          />
          <span
            className="absolute -inset-y-0.5 w-0.5 rounded-full bg-foreground/60"
            style={{ left: `${100 / FULL_SHARE}%` }}
          />
        </div>
      )}
    </div>
  )
}
