import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { cn } from '@/lib/base/classes'
import { IconChip, valueClass, type WidgetTone } from './IconChip'

interface MetricTileProps {
  icon: LucideIcon
  tone?: WidgetTone
  label: string
  value: ReactNode
  valueTone?: WidgetTone
  /** Greys the value: there is nothing to see. */
  dim?: boolean
  sub?: ReactNode
  /** At the right end, where the tile is wide enough. */
  footer?: ReactNode
  onClick?: () => void
  /** For a tile that switches something: whether it is on. */
  active?: boolean
  /** Right after the value. */
  corner?: ReactNode
  title?: string
}

/** One figure in a box of its own. */
export function MetricTile(props: MetricTileProps) {
  const { icon, tone = 'neutral', label, value, valueTone, dim, sub, footer, onClick, active, corner, title } = props
  const boxClass = cn(
    'flex h-full w-full min-w-0 items-center gap-3 rounded-card border border-border px-3 py-2.5 text-left transition-colors duration-150 @max-[175px]/tile:gap-2 @max-[175px]/tile:px-2',
    onClick && 'hover:bg-accent/50 focus-visible:bg-accent/50',
    active && 'border-primary ring-1 ring-primary',
  )
  const content = (
    <>
      <IconChip icon={icon} tone={tone} size="md" className="@max-[122px]/tile:hidden @max-[175px]/tile:size-7" />
      <span className="min-w-0 flex-1">
        <span className="flex min-h-7 items-center gap-1.5 whitespace-nowrap">
          <span className={cn('font-semibold text-xl tabular-nums leading-6', valueClass(valueTone, dim))}>
            {value}
          </span>
          {corner}
          {/* Beside the value, so that the label keeps the whole width. */}
          {footer && (
            <span aria-hidden="true" className="@min-[220px]/tile:flex ml-auto hidden items-center">
              {footer}
            </span>
          )}
        </span>
        <span className="block text-muted-foreground text-xs @max-[175px]/tile:text-caption">{label}</span>
        {sub && <span className="block text-muted-foreground text-xs">{sub}</span>}
      </span>
    </>
  )
  return (
    <div className="@container/tile min-w-0">
      {onClick ? (
        <button type="button" title={title} aria-pressed={active} onClick={onClick} className={boxClass}>
          {content}
        </button>
      ) : (
        <div title={title} className={boxClass}>
          {content}
        </div>
      )}
    </div>
  )
}
