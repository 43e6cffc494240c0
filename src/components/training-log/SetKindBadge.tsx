/*
 * Draws the coloured sign of a set kind from SET_KIND_BADGES, with its full label as a tooltip
 * and, if asked for, as text beside it.
 */
import { cn } from '@/lib/base/classes'
import { SET_KIND_BADGES, type SetKind } from '@/lib/training-log/sets'

interface SetKindBadgeProps {
  type: SetKind
  withLabel?: boolean
  className?: string
}

/** The short sign of a special kind of set; nothing for a normal one. */
export function SetKindBadge({ type, withLabel = false, className }: SetKindBadgeProps) {
  // Comes before the lookup, so that only special kinds are looked up below.
  if (type === 'normal') return null
  const { short, label, className: tone } = SET_KIND_BADGES[type]
  return (
    <span className={cn('inline-flex items-center gap-1.5 whitespace-nowrap', className)}>
      <span
        title={label}
        className={cn(
          'grid h-4.5 min-w-4.5 shrink-0 place-items-center rounded-[4px] px-1 font-semibold text-micro',
          tone,
        )}
      >
        {short}
      </span>
      {withLabel && label}
    </span>
  )
}
