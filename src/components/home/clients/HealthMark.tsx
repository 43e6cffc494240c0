/*
 * Draws a client's health as a coloured dot, as a badge with dot and label, and as that badge with
 * a tooltip that breaks the result down. Level, label and texts arrive finished in the health
 * object; the code here maps the level to colours through two lookup tables. The badge and the
 * tooltip lines share the same dot, so a level keeps its colour in both places.
 */
import { Badge, type BadgeVariant } from '@/components/ui/Badge'
import { Tooltip, TooltipContent, TooltipTrigger } from '@/components/ui/Tooltip'
import { cn } from '@/lib/base/classes'
import type { ClientHealth, HealthLevel } from '@/lib/home/clients/health'

/**
 * The Record type makes the compiler ask for an entry here when a new health level is added.
 */
const DOT_CLASSES: Record<HealthLevel, string> = {
  'on-track': 'bg-success',
  'needs-attention': 'bg-warning',
  'at-risk': 'bg-destructive',
  none: 'bg-muted-foreground/60',
}

const BADGES: Record<HealthLevel, BadgeVariant> = {
  'on-track': 'success',
  'needs-attention': 'warning',
  'at-risk': 'danger',
  none: 'neutral',
}

/**
 * Hidden from screen readers because colour alone says nothing there; both uses here put words
 * beside the dot.
 */
export const HealthDot = ({ level, className }: { level: HealthLevel; className?: string }) => (
  <span aria-hidden className={cn('size-1.5 shrink-0 rounded-full', DOT_CLASSES[level], className)} />
)

export function HealthBadge({ health, title }: { health: ClientHealth; title?: string }) {
  return (
    <Badge variant={BADGES[health.level]} title={title}>
      <HealthDot level={health.level} />
      {health.label}
    </Badge>
  )
}

/** What the mark is made of, one line each. */
export const healthLines = ({ breakdown }: ClientHealth) => breakdown.map(({ name, text }) => `${name} · ${text}`)

/** The badge, explained when the pointer rests on it. */
export function ExplainedHealth({ health }: { health: ClientHealth }) {
  // The trigger hands its props and ref to its one child through asChild. HealthBadge accepts
  // neither, so a plain span stands between them. Breakdown names serve as keys and must differ
  // within one client.
  return (
    <Tooltip delayDuration={200}>
      <TooltipTrigger asChild>
        <span className="inline-flex align-middle">
          <HealthBadge health={health} />
        </span>
      </TooltipTrigger>
      <TooltipContent className="flex flex-col gap-1 py-2 text-left">
        {health.breakdown.map(({ name, level, text }) => (
          <span key={name} className="flex items-baseline gap-1.5">
            <HealthDot level={level} className="-translate-y-px" />
            <span>
              {name} · {text}
            </span>
          </span>
        ))}
        <span className="opacity-70">Pain, missed training and weight stand in Who needs you.</span>
      </TooltipContent>
    </Tooltip>
  )
}
