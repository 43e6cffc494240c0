import { ArrowRight } from 'lucide-react'
import type { ComponentProps, ReactNode } from 'react'
import { cn } from '@/lib/base/classes'

interface WidgetFooterProps {
  note?: ReactNode
  action?: string
  onAction?: () => void
}

/** The last line of a widget: what its figures mean, and the way to more. */
export function WidgetFooter({ note, action, onAction }: WidgetFooterProps) {
  return (
    <div className="mt-auto flex min-h-6 items-center gap-3">
      <span className="min-w-0 flex-1 truncate text-muted-foreground text-xs">{note}</span>
      {action && (
        <TextAction onClick={onAction}>
          {action}
          <ArrowRight className="size-3.5" />
        </TextAction>
      )}
    </div>
  )
}

/** A button that reads like a link. Its touch area reaches beyond its text. */
export const TextAction = ({ className, ...props }: ComponentProps<'button'>) => (
  <button
    type="button"
    className={cn(
      'relative inline-flex shrink-0 items-center gap-1 rounded-[4px] font-medium text-foreground text-xs underline-offset-4 after:absolute after:-inset-x-2 after:-inset-y-2.5 touch:after:-inset-y-3.5 hover:underline phone:text-dense',
      className,
    )}
    {...props}
  />
)
