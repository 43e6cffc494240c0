/*
 * Lays out a week's title between two arrow buttons, with an optional subtitle after them and
 * extra controls at the far right. It knows no dates: the parent works out the texts, decides
 * which arrows are enabled and changes the week in the callbacks.
 */
import { ChevronLeft, ChevronRight } from 'lucide-react'
import type { ReactNode } from 'react'
import { cn } from '@/lib/base/classes'
import { Button } from './Button'

export interface WeekControlProps {
  /** The week's text. */
  title: ReactNode
  subtitle?: ReactNode
  canPrev: boolean
  canNext: boolean
  onPrev: () => void
  onNext: () => void
  /**
   * The arrows show only an icon, so this is the name a screen reader speaks; override it where
   * the step is not a week.
   */
  prevLabel?: string
  nextLabel?: string
  /** Stands at the far right. */
  children?: ReactNode
  className?: string
}

export function WeekControl({
  title,
  subtitle,
  canPrev,
  canNext,
  onPrev,
  onNext,
  prevLabel = 'Previous week',
  nextLabel = 'Next week',
  children,
  className,
}: WeekControlProps) {
  return (
    <div className={cn('flex flex-wrap items-center gap-1.5', className)}>
      <Button variant="ghost" size="icon-sm" aria-label={prevLabel} disabled={!canPrev} onClick={onPrev}>
        <ChevronLeft />
      </Button>
      <span className="whitespace-nowrap font-semibold text-dense tabular-nums">{title}</span>
      <Button variant="ghost" size="icon-sm" aria-label={nextLabel} disabled={!canNext} onClick={onNext}>
        <ChevronRight />
      </Button>
      {subtitle && <span className="min-w-0 text-muted-foreground text-xs">{subtitle}</span>}
      {children && <div className="ml-auto flex shrink-0 items-center gap-2">{children}</div>}
    </div>
  )
}
