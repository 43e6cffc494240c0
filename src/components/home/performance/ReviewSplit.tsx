/*
 * Draws how a coach's reviewed check-ins divide over three time bands: up to the target, from
 * there to twice the target, and beyond. One array of parts feeds the bar, the spoken label and
 * the legend, so the three can't disagree. The share of this week's check-ins comes from separate
 * counts and is shown in either case.
 */
import type { CoachFigures } from '@/lib/home/performance'

interface ReviewSplitProps {
  split: CoachFigures['review_split']
  /** The coach's own numbers. */
  own: boolean
}

/** How soon check-ins were reviewed, measured against the coach's own target. */
export function ReviewSplit({ split, own }: ReviewSplitProps) {
  const { target_hours: target, reviewed, within, between, over } = split
  // With a target of 24 and shares of 70, 20 and 10, the short texts read "70% within 24 h", "20%
  // in 24 to 48 h" and "10% over 48 h". Colors also serve as React keys below, so they must
  // differ.
  const parts = [
    { percent: within, word: 'within', span: `${target}`, color: 'bg-success' },
    { percent: between, word: 'in', span: `${target} to ${2 * target}`, color: 'bg-warning' },
    { percent: over, word: 'over', span: `${2 * target}`, color: 'bg-destructive' },
  ].map(({ percent, word, span, color }) => ({
    percent,
    color,
    short: `${percent}% ${word} ${span} h`,
    long: `${percent}% ${word} ${span} hours`,
  }))
  return (
    <>
      {reviewed === 0 ? (
        <p className="text-dense text-muted-foreground">
          None reviewed by {own ? 'you' : 'this coach'} in the last four weeks.
        </p>
      ) : (
        <>
          <div
            role="img"
            aria-label={parts.map(({ long }) => long).join(', ')}
            className="flex h-2 gap-px overflow-hidden rounded-full bg-muted"
          >
            {parts.map(({ percent, color, short }) => (
              <span key={color} title={short} style={{ width: `${percent}%` }} className={color} />
            ))}
          </div>
          <ul aria-hidden="true" className="flex flex-col gap-1 text-xs">
            {parts.map(({ color, short }) => (
              <li key={color} className="flex items-center gap-1.5">
                <span className={`size-2 rounded-full ${color}`} />
                {short}
              </li>
            ))}
          </ul>
        </>
      )}
      <p className="mt-auto text-muted-foreground text-xs">
        Reviewed this week: {split.this_week_reviewed} of {split.this_week_sent}
      </p>
    </>
  )
}
