import { ArrowRight } from 'lucide-react'
import type { ReactNode } from 'react'
import { cn } from '@/lib/base/classes'

interface WidgetFooterProps {
  note?: ReactNode
  action?: string
  onAction?: () => void
  /** Lets the note take more than one line. */
  wrap?: boolean
}

/** The last line of a widget: what its figures mean, and the way to more. */
export function WidgetFooter({ note, action, onAction, wrap = false }: WidgetFooterProps) {
  return (
    <div className="mt-auto flex min-h-6 items-center gap-3 text-xs">
      <span className={cn('min-w-0 flex-1 text-muted-foreground', !wrap && 'truncate')}>{note}</span>
      {action && (
        <button
          type="button"
          onClick={onAction}
          className="-my-2 inline-flex shrink-0 items-center gap-1 rounded-[6px] py-2 font-medium text-foreground underline-offset-4 hover:underline phone:text-[13px]"
        >
          {action}
          <ArrowRight className="size-3.5" />
        </button>
      )}
    </div>
  )
}
