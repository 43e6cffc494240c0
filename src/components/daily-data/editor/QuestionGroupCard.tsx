/*
 * Folds a group of questions under a header button that counts how many of them are enabled. The
 * parent holds the open state; the button only asks for the opposite through `onOpenChange`. The
 * count and the chips come from `items`, but the rows come in as `children`, so the caller has to
 * keep the two in step.
 */
import { ChevronRight } from 'lucide-react'
import type { ReactNode } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Card } from '@/components/ui/Card'
import { cn } from '@/lib/base/classes'
import type { DailyLogItem } from '@/lib/daily-data/dailyLog'

/** How many questions a closed card names. */
const COLLAPSED_CHIP_LIMIT = 3

interface QuestionGroupCardProps {
  label: string
  items: DailyLogItem[]
  /** Spans all columns above the rows. */
  hint?: string
  open: boolean
  onOpenChange: (open: boolean) => void
  children: ReactNode
}

/** A card of questions that folds. Closed, it still names what is on. */
export function QuestionGroupCard({ label, items, hint, open, onOpenChange, children }: QuestionGroupCardProps) {
  const asked = items.filter((item) => item.enabled)
  // With five enabled questions, three are named and this is 2, shown as "+2 more". With three or
  // fewer it is zero or negative, and no such badge appears.
  const left = asked.length - COLLAPSED_CHIP_LIMIT
  // The rows exist only while the card is open. Closing it unmounts them, and any state they hold
  // themselves is lost.
  return (
    <Card className="@container shrink-0 shadow-none">
      <button
        type="button"
        aria-expanded={open}
        onClick={() => onOpenChange(!open)}
        className="flex min-h-11 w-full flex-wrap items-center gap-2 px-3 py-2 text-left"
      >
        <ChevronRight
          className={cn('size-4 shrink-0 text-muted-foreground transition-transform', open && 'rotate-90')}
        />
        <span className="font-semibold text-caption uppercase tracking-[0.06em]">{label}</span>
        <Badge>
          {asked.length}/{items.length}
        </Badge>
        {!open && asked.length > 0 && (
          <span className="flex min-w-0 flex-wrap gap-1">
            {asked.slice(0, COLLAPSED_CHIP_LIMIT).map((item) => (
              <Badge key={item.key} variant="outline" className="max-w-44">
                <span className="truncate">{item.label}</span>
              </Badge>
            ))}
            {left > 0 && <Badge variant="outline">+{left} more</Badge>}
          </span>
        )}
      </button>
      {open && (
        <div className="grid @2xl:grid-cols-2 @5xl:grid-cols-3 gap-2 px-3 pb-3">
          {hint && <p className="col-span-full text-muted-foreground text-xs">{hint}</p>}
          {children}
        </div>
      )}
    </Card>
  )
}
