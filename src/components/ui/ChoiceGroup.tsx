/*
 * Shows a titled section that folds, with its open state kept by the collapsible itself. The props
 * only set how it starts, so changing `startsOpen` after mount doesn't fold or unfold it.
 */
import { ChevronDown } from 'lucide-react'
import type { ReactNode } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Collapsible, CollapsibleContent, CollapsibleTrigger } from '@/components/ui/Collapsible'

/**
 * Kept outside the component so that the ref stays the same function. An inline one would be
 * called again after each render and scroll the page back. React may pass null on unmount.
 */
const bringIntoView = (section: HTMLElement | null) => {
  section?.scrollIntoView({ block: 'center' })
}

/** A group of choices, folded at first; the badge tells what is chosen inside. */
export function ChoiceGroup({
  title,
  badge,
  testId,
  isPointedAt = false,
  startsOpen = isPointedAt,
  children,
}: {
  title: ReactNode
  badge?: ReactNode
  testId?: string
  /** Starts unfolded and in view. */
  isPointedAt?: boolean
  /**
   * Follows `isPointedAt` unless given.
   */
  startsOpen?: boolean
  children: ReactNode
}) {
  return (
    <Collapsible
      defaultOpen={startsOpen}
      ref={isPointedAt ? bringIntoView : undefined}
      data-testid={testId}
      className="border-border border-b last:border-0"
    >
      <CollapsibleTrigger className="group flex min-h-10 w-full items-center gap-2 text-left font-medium text-dense touch:min-h-12 phone:text-roomy">
        <span className="shrink-0">{title}</span>
        {badge && (
          <Badge variant="secondary" className="min-w-0 shrink">
            <span className="truncate">{badge}</span>
          </Badge>
        )}
        <ChevronDown className="ml-auto size-4 shrink-0 text-muted-foreground transition-transform duration-150 group-data-[state=open]:rotate-180" />
      </CollapsibleTrigger>
      <CollapsibleContent>
        <div className="pb-3">{children}</div>
      </CollapsibleContent>
    </Collapsible>
  )
}
