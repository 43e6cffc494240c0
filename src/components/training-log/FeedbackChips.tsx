/*
 * Shows the first few feedback answers in a row and hides the others behind a "+n" that opens a
 * card on hover. Both places draw the value with `Answer`, so a low one is coloured alike in each.
 */
import { HoverCard, HoverCardContent, HoverCardTrigger } from '@/components/ui/HoverCard'
import { cn } from '@/lib/base/classes'
import { formatNumber } from '@/lib/base/formats'
import type { FeedbackChip } from '@/lib/training-log/feedbackChips'

/** The client's answers after a workout; those clearly below their usual ones stand out. */
export function FeedbackChips({ chips, max = 3 }: { chips: FeedbackChip[]; max?: number }) {
  // Five chips with a `max` of 3 give "+2"; two chips give -1, and nothing is drawn. The card
  // lists the whole set again, not just the two left out.
  const restCount = chips.length - max
  return (
    <>
      {chips.slice(0, max).map((chip) => (
        <span key={chip.key} title={explain(chip)} className="whitespace-nowrap text-muted-foreground text-xs">
          {chip.short} <Answer chip={chip} />
        </span>
      ))}
      {restCount > 0 && (
        <HoverCard openDelay={150}>
          <HoverCardTrigger asChild>
            <span className="text-muted-foreground text-xs">+{restCount}</span>
          </HoverCardTrigger>
          <HoverCardContent className="w-auto text-dense">
            {chips.map((chip) => (
              <p key={chip.key} className="flex justify-between gap-4">
                {chip.label} <Answer chip={chip} />
              </p>
            ))}
          </HoverCardContent>
        </HoverCard>
      )}
    </>
  )
}

/**
 * The test is for null, so an average of 0 is still written out.
 */
const explain = ({ label, value, avg }: FeedbackChip) =>
  `${label}: ${value}${avg === null ? '' : ` (4-week average ${formatNumber(avg, 1)})`}`

const Answer = ({ chip }: { chip: FeedbackChip }) => (
  <b className={cn('font-semibold text-foreground', chip.low && 'text-destructive')}>{chip.value}</b>
)
