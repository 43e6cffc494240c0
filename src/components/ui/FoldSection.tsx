/*
 * Provides the foldable headers for stacked sections and cards, with the open state held by the
 * parent. A press calls `onToggle`, the parent passes a new `open`, and the chevron and
 * `aria-expanded` follow it. Summaries stand in for the content and show only while it is folded.
 * One component also renders its content, whereas the others are only header parts and leave
 * showing or hiding the body to the parent.
 */
import { ChevronDown, ChevronRight } from 'lucide-react'
import type { ComponentProps, ReactNode } from 'react'
import { cn } from '@/lib/base/classes'
import { ToneIcon } from './ToneIcon'
import { Hint } from './Tooltip'
import type { Tone } from './tones'

const Chevron = ({ open, className }: { open: boolean; className?: string }) => {
  const Icon = open ? ChevronDown : ChevronRight
  return <Icon aria-hidden="true" className={cn('size-4 shrink-0 text-muted-foreground', className)} />
}

/** One foldable section of a stacked list. While folded, its summary tells what is inside. */
export function FoldSection({
  open,
  onToggle,
  label,
  summary,
  badge,
  className,
  testId,
  children,
}: {
  open: boolean
  onToggle: () => void
  label: ReactNode
  summary?: ReactNode
  badge?: ReactNode
  className?: string
  testId?: string
  children?: ReactNode
}) {
  // Folding unmounts the children, so state kept inside them is lost; anything that must survive
  // belongs in the parent. The summary's span stays in place when open, because its `flex-1` is
  // what pushes the badge to the right edge.
  return (
    <section
      data-testid={testId}
      className={cn('border-border border-t first:border-t-0', open && 'bg-card', className)}
    >
      <button
        type="button"
        aria-expanded={open}
        onClick={onToggle}
        className="flex min-h-10 w-full items-center gap-2 px-3 py-2 text-left text-dense transition-colors hover:bg-accent/40 touch:min-h-12 phone:text-roomy"
      >
        <Chevron open={open} />
        <span className="min-w-26 shrink-0 font-medium">{label}</span>
        <span className="min-w-0 flex-1 truncate text-muted-foreground text-xs phone:line-clamp-2 phone:whitespace-normal">
          {!open && summary}
        </span>
        {badge}
      </button>
      {open && <div className="px-3 pb-3">{children}</div>}
    </section>
  )
}

/** Folds and opens a card from its header. */
export function FoldToggle({
  open,
  onToggle,
  className,
  ...props
}: { open: boolean; onToggle: () => void } & Omit<ComponentProps<'button'>, 'onToggle'>) {
  // The label names what a press will do, not the current state. It serves as both the tooltip and
  // the accessible name, since the button holds only an icon.
  const label = open ? 'Fold' : 'Open'
  return (
    <Hint text={label}>
      <button
        type="button"
        aria-label={label}
        aria-expanded={open}
        onClick={onToggle}
        className={cn(
          'finger-margin relative flex size-5 shrink-0 items-center justify-center rounded-[4px] transition-colors hover:bg-accent',
          className,
        )}
        {...props}
      >
        <Chevron open={open} />
      </button>
    </Hint>
  )
}

/** What a folded card holds, in one line after its title. */
export function RowHint({ className, ...props }: ComponentProps<'span'>) {
  return <span className={cn('min-w-0 truncate text-muted-foreground text-xs', className)} {...props} />
}

/** The header of a card on a phone. It folds when it gets both `open` and `onToggle`. */
export function SectionTitleRow({
  icon,
  tone,
  label,
  summary,
  open,
  onToggle,
  action,
  testId,
  className,
}: {
  icon: ReactNode
  tone: Tone
  label: ReactNode
  summary?: ReactNode
  open?: boolean
  onToggle?: () => void
  /** A button of its own, after the title. */
  action?: ReactNode
  testId?: string
  className?: string
}) {
  // `open` is compared with undefined because false is a valid, folded state. With only one of the
  // two props the row is a plain title, without chevron or summary.
  const canFold = open !== undefined && onToggle !== undefined
  const title = (
    <>
      <ToneIcon tone={tone} size="sm">
        {icon}
      </ToneIcon>
      <span className="shrink-0 font-semibold text-caption text-muted-foreground uppercase tracking-[0.06em]">
        {label}
      </span>
      <span className="min-w-0 flex-1 truncate text-muted-foreground text-xs phone:line-clamp-2 phone:whitespace-normal">
        {canFold && !open && summary}
      </span>
      {canFold && <Chevron open={open} />}
    </>
  )
  const titleClass = 'flex min-h-12 min-w-0 flex-1 items-center gap-2 text-left'
  // The action sits beside the title and not inside it: a button within a button is invalid HTML,
  // and a press on it would also fold the card.
  return (
    <div data-testid={testId} className={cn('flex items-center gap-1', className)}>
      {canFold ? (
        <button type="button" aria-expanded={open} onClick={onToggle} className={titleClass}>
          {title}
        </button>
      ) : (
        <div className={titleClass}>{title}</div>
      )}
      {action}
    </div>
  )
}
