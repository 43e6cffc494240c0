import { FatigueBadge } from '@/components/program/FatigueBadge'
import { cn } from '@/lib/base/classes'
import { FATIGUE_KINDS, type WeekFatigue } from '@/lib/program/fatigue'

/** The program week of a row of the calendar, and whether it is a lighter one. */
export const WeekLabel = ({ number, fatigue }: { number: number; fatigue: WeekFatigue | undefined }) => (
  <div
    data-testid="week-label"
    className={cn(
      'flex flex-col items-start gap-0.5 px-2 py-2 text-muted-foreground text-xs max-md:flex-row max-md:items-center max-md:gap-2 max-md:bg-muted/50 max-md:px-2.5 max-md:py-1.5',
      fatigue && FATIGUE_KINDS[fatigue.type].weekBg,
    )}
  >
    <span className="whitespace-nowrap font-semibold tabular-nums">Wk {number}</span>
    <FatigueBadge fatigue={fatigue} className="text-micro max-md:text-caption" />
  </div>
)
