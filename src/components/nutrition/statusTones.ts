import type { DayOutcome, MacroStatus } from '@/lib/nutrition/macroStatus'

/** How near an amount came to its goal, in words and in bars. */
export const STATUS_TEXT_CLASSES: Record<MacroStatus, string> = {
  on: 'text-success',
  near: 'text-warning',
  off: 'text-destructive',
}

export const STATUS_BG_CLASSES: Record<MacroStatus, string> = {
  on: 'bg-success',
  near: 'bg-warning',
  off: 'bg-destructive',
}

/** Grey without a goal. */
export const statusTextClass = (tone: MacroStatus | null) =>
  tone ? STATUS_TEXT_CLASSES[tone] : 'text-muted-foreground'
export const statusBgClass = (tone: MacroStatus | null) => (tone ? STATUS_BG_CLASSES[tone] : 'bg-muted-foreground/40')

/** The square of a day in a calendar. */
export const HIT_STATE_CLASSES: Record<DayOutcome, string> = {
  hit: 'bg-success',
  partial: 'bg-warning/70',
  miss: 'bg-destructive/45',
  nogoal: 'bg-muted-foreground/40 border border-border',
  nodata: 'bg-muted border border-border',
}
