import type { ReactNode } from 'react'
import { cn } from '@/lib/base/classes'
import { formatNutrientAmount } from '@/lib/foods/nutrientTotals'

/** Rows of nutrients under a small heading. */
export function NutrientSection({ title, children }: { title: ReactNode; children: ReactNode }) {
  return (
    <section className="mb-4 last:mb-0">
      <h4 className="mb-1.5 border-border border-b pb-1 font-semibold text-caption text-muted-foreground uppercase tracking-[0.06em]">
        {title}
      </h4>
      {children}
    </section>
  )
}

interface NutrientRowProps {
  label: ReactNode
  /** Null when nobody measured it. */
  value: number | null | undefined
  unit: string
}

const NO_DATA = <span className="text-muted-foreground italic">No data</span>

export function NutrientRow({ label, value, unit }: NutrientRowProps) {
  return (
    <div className={cn('flex min-h-7 items-center justify-between gap-3 text-dense', value == null && 'opacity-60')}>
      <span>{label}</span>
      <span className="font-medium tabular-nums">
        {value == null ? NO_DATA : `${formatNutrientAmount(value)}${unit}`}
      </span>
    </div>
  )
}

interface DailyValueBarProps extends NutrientRowProps {
  /** What a day should bring; 0 when nothing is set. */
  dailyValue: number
  /** Colour class of the bar. */
  tone?: string
}

/** A nutrient with a bar that is full when a day's reference amount is reached. */
export function DailyValueBar({ label, value, unit, dailyValue, tone = 'bg-primary' }: DailyValueBarProps) {
  const percent = value != null && dailyValue > 0 ? (value / dailyValue) * 100 : 0
  return (
    <div className={cn('py-1 text-dense', value == null && 'opacity-60')}>
      <div className="flex items-baseline justify-between gap-3">
        <span>{label}</span>
        <span className="font-medium tabular-nums">
          {value == null ? NO_DATA : `${formatNutrientAmount(value)}${unit}`}
          {value != null && dailyValue > 0 && ` (${Math.round(percent)}%)`}
        </span>
      </div>
      <div aria-hidden className="mt-1 h-1 overflow-hidden rounded-full bg-muted">
        <div className={cn('h-full rounded-full', tone)} style={{ width: `${Math.min(percent, 100)}%` }} />
      </div>
    </div>
  )
}
