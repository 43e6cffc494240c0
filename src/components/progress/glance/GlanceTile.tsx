/*
 * Supplies the frame, title and bar that the tiles of the glance card are built from. The part
 * picks the icon, colour and label through shared lookups, so a tile passes only its figures and
 * texts. Everything is made of spans because GlanceTooltip may put the content inside a button,
 * where block elements such as div are not allowed.
 */
import type { CSSProperties, ReactNode } from 'react'
import { TONE_BG_CLASSES, TONE_TEXT_CLASSES } from '@/components/ui/tones'
import { cn } from '@/lib/base/classes'
import { GLANCE_PART_LABELS, type GlancePart } from '@/lib/progress/glance/settings'
import type { TooltipLine } from '@/lib/progress/glance/texts'
import { GlanceTooltip } from './GlanceTooltip'
import { GLANCE_PART_LOOKS } from './parts'

/**
 * Exported for a tile that arranges its own content but needs the same frame.
 */
export const TILE_CLASS = 'flex h-full w-full min-w-0 flex-col gap-1 rounded-control border border-border p-2.5'

interface GlanceTileProps {
  part: GlancePart
  big: ReactNode
  /** Right after the figure, muted. */
  small?: ReactNode
  sub: ReactNode
  /** Marks or a bar below the figure. */
  children?: ReactNode
  /**
   * Leave this out when the children have tooltips of their own. With lines the whole tile becomes
   * a button, and buttons must not be nested.
   */
  tooltip?: TooltipLine[]
}

/**
 * The small text is tested for truth, so an empty string or a 0 is not drawn.
 */
export const GlanceTile = ({ part, big, small, sub, children, tooltip }: GlanceTileProps) => (
  <GlanceTooltip lines={tooltip} className="h-full w-full">
    <span className={TILE_CLASS}>
      <TileTitle part={part} />
      <span className="font-semibold text-title leading-tight tabular-nums">
        {big}
        {small && <span className="font-medium text-muted-foreground text-sm">{small}</span>}
      </span>
      {children}
      <span className="text-caption text-muted-foreground leading-snug">{sub}</span>
    </span>
  </GlanceTooltip>
)

export function TileTitle({ part }: { part: GlancePart }) {
  const { icon: Icon, tone } = GLANCE_PART_LOOKS[part]
  return (
    <span className={cn('flex items-center gap-1.5 font-medium text-xs', TONE_TEXT_CLASSES[tone])}>
      <Icon className="size-3.5 shrink-0" />
      {GLANCE_PART_LABELS[part]}
    </span>
  )
}

interface GlanceBarProps {
  /**
   * Decides only the colour of the bar.
   */
  part: GlancePart
  value: number | null
  /** Full at this value. */
  bound: number | null
  className?: string
}

export function GlanceBar({ part, value, bound, className }: GlanceBarProps) {
  // The share is kept between 0 and 1: 9000 of 12000 gives 0.75 and a bar of 75%, while 15000
  // stops at 100% instead of running out. A missing value, or a bound of null or 0, gives an empty
  // bar and avoids dividing by zero.
  const share = value !== null && bound ? Math.min(1, Math.max(0, value / bound)) : 0
  // The width goes through a CSS variable because Tailwind can't generate a class for a number
  // known only at run time.
  return (
    <span className={cn('my-1 block h-1.5 overflow-hidden rounded-full bg-muted', className)}>
      <span
        className={cn('block h-full w-(--share) rounded-full', TONE_BG_CLASSES[GLANCE_PART_LOOKS[part].tone])}
        style={{ '--share': `${share * 100}%` } as CSSProperties}
      />
    </span>
  )
}
