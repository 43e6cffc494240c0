import type { ReactNode } from 'react'
import { ExpandButton } from '@/components/ui/board/FocusLayout'
import { Card } from '@/components/ui/Card'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Skeleton } from '@/components/ui/Skeleton'

interface InsightBoxProps {
  title: string
  subtitle?: string
  /** At the right of the header. */
  right?: ReactNode
  /** What the box says is judged from these: until they are there, it says nothing. */
  isLoading?: boolean
  /** What could not be loaded, as it begins a sentence. */
  missing?: string | null
  isRetrying?: boolean
  onRetry?: () => unknown
  testId: string
  children: ReactNode
}

/** A titled box of the Nutrition Center's analyses. */
export const InsightBox = (props: InsightBoxProps) => {
  const { title, subtitle, right, isLoading = false, missing, isRetrying, onRetry, testId, children } = props
  return (
    <Card data-testid={testId} className="flex h-full min-w-0 flex-col gap-3 p-4">
      <div className="flex items-start gap-2">
        <div className="flex min-w-0 flex-1 flex-wrap items-baseline gap-x-2">
          <h4 className="font-semibold text-heading">{title}</h4>
          {subtitle && <span className="text-caption text-muted-foreground">{subtitle}</span>}
          {right && <span className="ml-auto text-caption text-muted-foreground">{right}</span>}
        </div>
        <ExpandButton className="-my-1 touch:-my-3 touch:-mr-3" />
      </div>
      {missing ? (
        <LoadFailed inline what={missing} busy={isRetrying} onRetry={onRetry} />
      ) : isLoading ? (
        <div role="status" aria-label="Loading">
          <Skeleton className="h-36" />
        </div>
      ) : (
        children
      )}
    </Card>
  )
}

/** What a chart or table comes to. */
export const InsightNote = ({ testId, children }: { testId: string; children: ReactNode }) => (
  <p data-testid={testId} className="rounded-control bg-muted px-3 py-2 text-dense text-muted-foreground">
    {children}
  </p>
)

/** A figure within a sentence. */
export const Figure = ({ children }: { children: ReactNode }) => (
  <b className="font-semibold text-foreground">{children}</b>
)

export const SectionLabel = ({ children }: { children: ReactNode }) => (
  <h5 className="font-medium text-caption text-muted-foreground uppercase tracking-wide">{children}</h5>
)

export const NothingYet = ({ children }: { children: ReactNode }) => (
  <p className="text-dense text-muted-foreground">{children}</p>
)
