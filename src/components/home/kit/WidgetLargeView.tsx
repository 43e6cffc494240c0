/*
 * Shows a widget's content in a dialog: a bar on top with icon, title, description and an optional
 * link, and below it an area that scrolls on its own. The caller owns the open state and hears of
 * each wish to change it through `onOpenChange`. Children may suspend; the skeleton then stands in
 * for them while the bar stays usable.
 */
import { ArrowRight, type LucideIcon } from 'lucide-react'
import { type ReactNode, Suspense } from 'react'
import { Link } from 'react-router'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogBar, DialogContent } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import { Skeleton } from '@/components/ui/Skeleton'
import { usePhoneLayout } from '@/hooks/layout'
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
  /**
   * Without it the bar has no action button.
   */
  goTo?: WidgetLink
  className?: string
  children: ReactNode
}

/** Otherwise the first button of the content takes the focus, and shows its hint. */
function focusView(event: Event) {
  // The default choice of focus has to be cancelled first, or it would compete with the call
  // below. `currentTarget` is the dialog content that carries the handler, and `preventScroll`
  // keeps the view from jumping.
  event.preventDefault()
  ;(event.currentTarget as HTMLElement).focus({ preventScroll: true })
}

/** The fuller form of a widget, over the page. Its content starts afresh at every opening. */
export function WidgetLargeView(props: WidgetLargeViewProps) {
  const { open, onOpenChange, icon, title, meta, goTo, className, children } = props
  const isPhone = usePhoneLayout()
  // Without `meta` there is no description to point at, so `aria-describedby` is passed as an
  // explicit undefined instead of being left out.
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent
        {...(!meta && { 'aria-describedby': undefined })}
        onOpenAutoFocus={focusView}
        hideClose
        className={cn(BARRED_DIALOG_CLASS, 'max-h-[90dvh] max-w-3xl', className)}
      >
        <DialogBar
          icon={!isPhone && <IconChip icon={icon} size="md" />}
          title={title}
          description={meta}
          action={
            goTo && (
              <Button asChild variant="outline" size="sm">
                <Link to={goTo.to}>
                  {goTo.label}
                  <ArrowRight />
                </Link>
              </Button>
            )
          }
        />
        <div className="min-h-0 flex-1 overflow-y-auto overscroll-contain px-5 py-4 phone:px-4">
          <Suspense fallback={<Skeleton className="h-[50dvh]" />}>{children}</Suspense>
        </div>
      </DialogContent>
    </Dialog>
  )
}
