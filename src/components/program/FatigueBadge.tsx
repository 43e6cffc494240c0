/*
 * Draws the marks of a recovery week: a text or small chip with a tooltip, and a pill with the
 * name of the kind. Both take wording and colours from `FATIGUE_KINDS`, but they accept different
 * input. The badge looks its kind up directly, from a record that is typed already, while the pill
 * takes any string and normalizes it before the lookup.
 */
import { Badge } from '@/components/ui/Badge'
import { Tooltip, TooltipContent, TooltipTrigger } from '@/components/ui/Tooltip'
import { cn } from '@/lib/base/classes'
import { FATIGUE_KINDS, normalizeFatigueType, type WeekFatigue } from '@/lib/program/fatigue'

interface FatigueBadgeProps {
  fatigue: WeekFatigue | null | undefined
  /** "Deload" as text, or a small chip "DL". */
  variant?: 'label' | 'short'
  className?: string
}

/** Marks a recovery week or cycle; the coach's instructions are in its tooltip. */
export function FatigueBadge({ fatigue, variant = 'label', className }: FatigueBadgeProps) {
  if (!fatigue) return null
  // Notes may be null or empty; the tooltip then shows a dimmed "No instructions".
  const { type, notes } = fatigue
  const kind = FATIGUE_KINDS[type]
  return (
    <Tooltip delayDuration={150}>
      <TooltipTrigger asChild>
        <span
          data-fatigue={type}
          className={cn(
            variant === 'short'
              ? ['inline-flex h-4.5 items-center rounded-[4px] border px-1 font-semibold text-micro', kind.badge]
              : ['font-medium text-caption', kind.text],
            className,
          )}
        >
          {variant === 'short' ? kind.short : kind.label}
        </span>
      </TooltipTrigger>
      <TooltipContent side="bottom" className="text-left">
        <p className="font-semibold">{kind.weekLabel}</p>
        <p className={cn('whitespace-pre-line', !notes && 'opacity-70')}>{notes || 'No instructions'}</p>
      </TooltipContent>
    </Tooltip>
  )
}

/** The kind on its tint; nothing for any other value. */
export function FatigueKindPill({ type: value }: { type: string | null | undefined }) {
  // An unknown value comes back falsy, so the `&&` below stops before the table is read.
  const type = normalizeFatigueType(value)
  return type && <Badge className={FATIGUE_KINDS[type].pill}>{FATIGUE_KINDS[type].label}</Badge>
}
