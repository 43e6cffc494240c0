import { ArrowRight, type LucideIcon } from 'lucide-react'
import { type ReactNode, Suspense, useRef } from 'react'
import { Link } from 'react-router'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogContent, DialogDescription, DialogTitle } from '@/components/ui/Dialog'
import { Skeleton } from '@/components/ui/Skeleton'
import { cn } from '@/lib/base/classes'
import { IconChip } from './IconChip'

export interface WidgetLink {
  to: string
  label: string
}

interface WidgetLargeViewProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  icon: LucideIcon
  title: string
  meta?: ReactNode
  goTo?: WidgetLink
  className?: string
  children: ReactNode
}

/** Otherwise the first button of the content takes the focus, and shows its hint. */
function focusView(event: Event) {
  event.preventDefault()
  ;(event.currentTarget as HTMLElement).focus({ preventScroll: true })
}

/**
 * The fuller form of a widget, over the page. Its content starts afresh at every opening, so a slip of the hand must not
 * close it over unsent words: while an element in it has `data-unfinished="true"`, only its buttons do.
 */
export function WidgetLargeView(props: WidgetLargeViewProps) {
  const { open, onOpenChange, icon, title, meta, goTo, className, children } = props
  const body = useRef<HTMLDivElement>(null)
  const keepUnfinished = (event: Event) => {
    if (body.current?.querySelector('[data-unfinished="true"]')) event.preventDefault()
  }
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent
        {...(!meta && { 'aria-describedby': undefined })}
        onOpenAutoFocus={focusView}
        onEscapeKeyDown={keepUnfinished}
        onInteractOutside={keepUnfinished}
        className={cn('flex max-h-[90dvh] max-w-3xl flex-col gap-0 overflow-hidden p-0 phone:p-0', className)}
      >
        <div className="flex shrink-0 flex-wrap items-center gap-x-3 gap-y-2 border-border border-b py-3 pr-14 pl-4 phone:min-h-14 phone:pr-13">
          <IconChip icon={icon} size="md" className="phone:hidden" />
          {/* On a phone the link goes below when there is no room for both. */}
          <div className="min-w-0 flex-1 phone:flex-auto">
            <DialogTitle className="truncate max-md:pr-0">{title}</DialogTitle>
            {meta && <DialogDescription className="text-xs">{meta}</DialogDescription>}
          </div>
          {goTo && (
            <Button asChild variant="outline" size="sm" className="phone:h-9 phone:px-2.5 phone:text-dense">
              <Link to={goTo.to}>
                {goTo.label}
                <ArrowRight />
              </Link>
            </Button>
          )}
        </div>
        <div ref={body} className="min-h-0 flex-1 overflow-y-auto overscroll-contain p-4">
          <Suspense fallback={<Skeleton className="h-[50dvh]" />}>{children}</Suspense>
        </div>
      </DialogContent>
    </Dialog>
  )
}
