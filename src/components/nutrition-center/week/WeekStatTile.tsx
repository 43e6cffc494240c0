/*
 * Shows one labelled figure of the week in a bordered tile, with an optional unit and an optional
 * line below whose colour follows a status.
 */
import { statusTextClass } from '@/components/nutrition/statusTones'
import { cn } from '@/lib/base/classes'
import type { MacroStatus } from '@/lib/nutrition/macroStatus'

interface WeekStatTileProps {
  label: string
  value: string
  valueUnit?: string
  sub?: string | null
  subTone?: MacroStatus | null
  testId: string
}

/**
 * The unit and the lower line are left out when they are missing or empty, so no blank element
 * takes up space. The tone colours the lower line alone, not the value.
 */
export const WeekStatTile = ({ label, value, valueUnit, sub, subTone = null, testId }: WeekStatTileProps) => (
  <div data-testid={testId} className="flex min-w-0 flex-col gap-0.5 rounded-card border border-border p-3">
    <span className="text-caption text-muted-foreground">{label}</span>
    <span className="font-semibold text-title tabular-nums">
      {value}
      {valueUnit && <span className="ml-1 font-medium text-muted-foreground text-xs">{valueUnit}</span>}
    </span>
    {sub && <span className={cn('text-caption', statusTextClass(subTone))}>{sub}</span>}
  </div>
)
