import { RotateCw, TriangleAlert } from 'lucide-react'
import { cn } from '@/lib/base/classes'
import { apiErrorMessage } from '@/lib/core/apiError'
import { Button } from './Button'

export interface LoadFailedProps {
  /** What is missing, as it begins a sentence: "Clients". */
  what?: string
  /** The failure; what the server said about it is shown. */
  error?: unknown
  onRetry?: () => unknown
  /** A new try is under way. */
  busy?: boolean
  /** One line, for small places. */
  inline?: boolean
  className?: string
  /** In place of the sentence about `what`. */
  children?: string
}

/** Stands where something could not be loaded, so that it never reads as empty. */
export function LoadFailed({
  what = 'This',
  error,
  onRetry,
  busy = false,
  inline = false,
  className,
  children = `${what} could not be loaded`,
}: LoadFailedProps) {
  const detail = apiErrorMessage(error, '')
  return (
    <div
      role="alert"
      className={cn(
        'flex items-center',
        inline ? 'flex-wrap gap-x-3 gap-y-1 py-2 text-dense' : 'flex-col justify-center gap-1 px-4 py-10 text-center',
        className,
      )}
    >
      <TriangleAlert className={cn('shrink-0 text-warning', inline ? 'size-4' : 'mb-2 size-6')} />
      <p className={inline ? 'text-muted-foreground' : 'font-semibold text-roomy'}>{children}</p>
      {!inline && (
        <p className="max-w-80 text-balance text-muted-foreground text-sm">
          {detail || 'Check the connection and try again.'}
        </p>
      )}
      {onRetry && (
        <Button variant="outline" size="sm" busy={busy} onClick={() => onRetry()} className={cn(!inline && 'mt-3')}>
          <RotateCw />
          Try again
        </Button>
      )}
    </div>
  )
}
