import type { ReactNode } from 'react'
import { MarkDetail } from '@/components/ui/Tooltip'
import { cn } from '@/lib/base/classes'
import type { TooltipLine } from '@/lib/progress/glance/texts'

interface GlanceTooltipProps {
  lines?: TooltipLine[]
  /** The content is a mark without words: the lines are its name. */
  isMark?: boolean
  className?: string
  children: ReactNode
}

/** What stands behind a figure or a mark, on hover, by keyboard and on a tap; without lines only the content. */
export function GlanceTooltip({ lines = [], isMark = false, className, children }: GlanceTooltipProps) {
  if (lines.length === 0) return children
  const text = lines.map(({ label, value }) => (value ? `${label} ${value}` : label)).join(', ')
  return (
    <MarkDetail detail={<TooltipLines lines={lines} />}>
      <button
        type="button"
        aria-label={isMark ? text : undefined}
        className={cn('block min-w-0 cursor-default rounded-[6px] text-left', className)}
      >
        {children}
      </button>
    </MarkDetail>
  )
}

const TooltipLines = ({ lines }: { lines: TooltipLine[] }) => (
  <span className="grid gap-0.5 whitespace-nowrap">
    {lines.map(({ label, value }) => (
      <span key={`${label} ${value}`}>
        {label}
        {value && <span className="text-muted-foreground"> {value}</span>}
      </span>
    ))}
  </span>
)
