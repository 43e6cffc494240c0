/*
 * Lays out one figure as a row: icon, label with an optional badge and second line, people, and
 * the value at the end. The content is built once and then wrapped in a plain box or, when onClick
 * is given, in a button with a hover colour and a chevron. The value's colour comes from
 * valueClass, separately from the chip's.
 */
import { ChevronRight, type LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { cn } from '@/lib/base/classes'
import { IconChip, valueClass, type WidgetTone } from './IconChip'

export interface MetricRowProps {
  icon: LucideIcon
  tone?: WidgetTone
  label: string
  badge?: ReactNode
  sub?: ReactNode
  value: ReactNode
  /**
   * Colours the value alone, while tone colours only the chip. Left out, the value is neutral;
   * with dim set it has no effect.
   */
  valueTone?: WidgetTone
  /** Greys the value: there is nothing to see. */
  dim?: boolean
  /** Whom the figure is about, where the list is wide enough. */
  people?: ReactNode
  onClick?: () => void
  title?: string
}

/** One figure as a line of a `ListFrame`. */
export function MetricRow(props: MetricRowProps) {
  const { icon, tone = 'neutral', label, badge, sub, value, valueTone, dim, people, onClick, title } = props
  // The row needs its own bg-card, because the ground of a ListFrame has the border colour and
  // would otherwise show through the whole row.
  const rowClass = 'flex min-h-12 w-full min-w-0 items-center gap-2.5 bg-card px-3 py-2 text-left'
  const content = (
    <>
      <IconChip icon={icon} tone={tone} />
      <span className="min-w-0 flex-1">
        <span className="flex flex-wrap items-center gap-x-1.5">
          <span className="font-medium text-dense leading-4">{label}</span>
          {badge}
        </span>
        {sub && <span className="block text-muted-foreground text-xs">{sub}</span>}
      </span>
      {people && (
        <span aria-hidden="true" className="@min-[300px]/list:flex hidden shrink-0">
          {people}
        </span>
      )}
      <span className={cn('whitespace-nowrap font-semibold', valueClass(valueTone, dim))}>{value}</span>
    </>
  )
  // Without an action the row is no button, so it takes no keyboard focus and is not announced as
  // something to press.
  if (!onClick) {
    return (
      <div title={title} className={rowClass}>
        {content}
      </div>
    )
  }
  return (
    <button
      type="button"
      title={title}
      onClick={onClick}
      className={cn(rowClass, 'group transition-colors duration-150 hover:bg-muted focus-visible:-outline-offset-2')}
    >
      {content}
      <ChevronRight className="size-4 shrink-0 text-muted-foreground transition-transform duration-150 group-hover:translate-x-0.5" />
    </button>
  )
}
