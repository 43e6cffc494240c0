/*
 * Provides the cells that the week table is made of: row labels, day cells, the week's total and
 * usual weekdays. The cells share one base class and take their colour from a tone or a trend that
 * the caller has already decided; nothing is judged here. Each cell hands its lines to
 * GlanceTooltip, which returns the bare content when there are none.
 */
import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { cn } from '@/lib/base/classes'
import type { TooltipLine } from '@/lib/progress/glance/texts'
import type { GlanceTrend } from '@/lib/progress/glance/week'
import { GlanceTooltip } from './GlanceTooltip'

/**
 * Null is a day without a verdict and gets a fainter background than the muted "nl".
 */
export type DayTone = 'ok' | 'miss' | 'nl' | null
/**
 * Null leaves a plain border, slightly stronger than the one for "nd".
 */
export type UsualTone = 'ok' | 'miss' | 'nd' | null

const CELL_CLASS =
  'flex h-full min-h-9 w-full min-w-0 flex-col items-center justify-center rounded-[6px] px-0.5 py-1 text-center text-xs leading-tight tabular-nums phone:text-caption'

interface GlanceRowLabelProps {
  icon?: LucideIcon
  text: string
  sub?: string | null
  className?: string
}

/**
 * Without an icon the text is indented by pl-5, which is 20 pixels at the default root size: the
 * 14 of the icon plus the 6 of the gap. Such a label lines up with those that have an icon, so
 * change the three sizes together. The sub text follows on the same line on a narrow screen and
 * stands below on a wide one.
 */
export const GlanceRowLabel = ({ icon: Icon, text, sub, className }: GlanceRowLabelProps) => (
  <div className={cn('flex min-w-0 items-center gap-1.5', className)}>
    {Icon && <Icon className="size-3.5 shrink-0 text-muted-foreground" />}
    <span
      className={cn('wrap-anywhere min-w-0 text-dense leading-tight', !Icon && 'pl-5 text-muted-foreground text-xs')}
    >
      {text}
      {sub && <span className="ml-1.5 text-caption text-muted-foreground md:ml-0 md:block">{sub}</span>}
    </span>
  </div>
)

/**
 * Leaving null out of the keys makes the compiler ask for a class for each named tone, while the
 * cell itself handles null.
 */
const DAY_TONES: Record<Exclude<DayTone, null>, string> = {
  ok: 'bg-success/12 text-success',
  miss: 'bg-warning/12 text-warning',
  nl: 'bg-muted text-muted-foreground',
}

/**
 * Generic over the tone, so that a day cell can't be given a tone that only a usual cell knows,
 * and the reverse.
 */
interface CellProps<Tone> {
  tone: Tone
  tooltip: TooltipLine[]
  children: ReactNode
}

/** One day of a row. The hardest day of the week has a ring in every row. */
export const GlanceDayCell = ({ tone, tough = false, tooltip, children }: CellProps<DayTone> & { tough?: boolean }) => (
  <GlanceTooltip lines={tooltip} isMark className="h-full w-full">
    <span
      className={cn(
        CELL_CLASS,
        'phone:px-0',
        tone ? DAY_TONES[tone] : 'bg-muted/45',
        tough && 'ring-1 ring-warning/70 ring-inset',
      )}
    >
      {children}
    </span>
  </GlanceTooltip>
)

interface GlanceWeekCellProps {
  value: ReactNode
  trend?: GlanceTrend
  /**
   * Shown only next to a better or worse trend; with "as usual" it would say nothing new.
   */
  usual?: string | null
  tooltip?: TooltipLine[]
}

/** The column's own colour must not shine through. */
const OPAQUE_SUCCESS_CLASS = 'bg-[color-mix(in_srgb,var(--color-success)_14%,var(--color-card))]'
const OPAQUE_WARNING_CLASS = 'bg-[color-mix(in_srgb,var(--color-warning)_14%,var(--color-card))]'

/** The whole week, next to what is usual. */
export function GlanceWeekCell({ value, trend, usual, tooltip }: GlanceWeekCellProps) {
  // Splits three cases. Better and worse get a coloured background, an arrow and the usual value.
  // Another trend that is set gets "=" without a background. No trend gives just the value, for
  // instance when there is nothing to compare with.
  const isChange = trend === 'better' || trend === 'worse'
  return (
    <GlanceTooltip lines={tooltip} className="h-full w-full">
      <span
        className={cn(
          CELL_CLASS,
          trend === 'better' && OPAQUE_SUCCESS_CLASS,
          trend === 'worse' && OPAQUE_WARNING_CLASS,
        )}
      >
        <span className="font-semibold">
          {value}
          {trend === 'better' && <TrendSign className="text-success" sign="▲" text="better than usual" />}
          {trend === 'worse' && <TrendSign className="text-warning" sign="▼" text="worse than usual" />}
          {trend && !isChange && <TrendSign className="text-muted-foreground" sign="=" text="as usual" />}
        </span>
        {isChange && usual && <span className="text-micro text-muted-foreground">usual {usual}</span>}
      </span>
    </GlanceTooltip>
  )
}

/**
 * The sign is hidden from screen readers and the words are hidden from sight, so each reader gets
 * the trend once and colour is never its only carrier.
 */
const TrendSign = ({ sign, text, className }: { sign: string; text: string; className: string }) => (
  <span className={cn('ml-1 text-micro', className)}>
    <span aria-hidden="true">{sign}</span>
    <span className="sr-only">{text}</span>
  </span>
)

/**
 * Usual cells are told apart by border and text colour, day cells by their filled background.
 */
const USUAL_TONES: Record<Exclude<UsualTone, null>, string> = {
  ok: 'border-success/50 text-success',
  miss: 'border-warning/60 text-warning',
  nd: 'border-border/60 text-muted-foreground',
}

/** What a weekday is usually like. */
export const GlanceUsualCell = ({ tone, tooltip, children }: CellProps<UsualTone>) => (
  <GlanceTooltip lines={tooltip} isMark className="h-full w-full">
    <span className={cn(CELL_CLASS, 'border phone:px-0 phone:text-micro', tone ? USUAL_TONES[tone] : 'border-border')}>
      {children}
    </span>
  </GlanceTooltip>
)
