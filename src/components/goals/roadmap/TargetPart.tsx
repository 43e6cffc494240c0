/*
 * Shows how one target went through a phase: the value it stands at, then either a remark that it
 * stayed the same or a button that unfolds the changes. One function words the value for the
 * headline, the starting line and the list, so the three read alike. The kind decides which shape
 * a value is read as; it has to match the values passed in, since the casts do not check it.
 */
import { ChevronDown } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { cn } from '@/lib/base/classes'
import type { IsoDay } from '@/lib/base/dates'
import { formatDayMonth } from '@/lib/base/dayTexts'
import { pluralize } from '@/lib/base/text'
import { cardioTargetText, DASH, formatIntOrDash, stepsTargetText } from '@/lib/goals/roadmap/texts'
import type {
  CardioTarget,
  NutritionTarget,
  TargetChange,
  TargetRange,
  TargetValues,
} from '@/lib/training-log/statistics'

export type TargetPartKind = 'nutrition' | 'steps' | 'cardio'
type Value = TargetValues[TargetPartKind] | null | undefined

interface TargetPartProps {
  title: string
  kind: TargetPartKind
  start: IsoDay
  initial: Value
  last: Value
  changes: TargetChange[]
}

/** How one target moved in a phase: where it stands, and every change on demand. */
export function TargetPart({ title, kind, start, initial, last, changes }: TargetPartProps) {
  const [isOpen, setIsOpen] = useState(false)
  // changes must run from oldest to newest, as the last entry gives the date on the button. An
  // empty list gives undefined, which swaps the button for the remark.
  const latest = changes.at(-1)
  return (
    <div className="min-w-0 text-xs">
      <PartTitle>{title}</PartTitle>
      <p className="font-semibold text-dense">{targetPartText(kind, last)}</p>
      {!latest && <p className="text-muted-foreground">Same all phase</p>}
      {latest && (
        <button
          type="button"
          aria-expanded={isOpen}
          onClick={() => setIsOpen(!isOpen)}
          className="finger-margin relative flex min-h-6 items-center gap-1 text-left text-muted-foreground hover:text-foreground"
        >
          {pluralize(changes.length, 'change')} · last {formatDayMonth(latest.date)}
          <ChevronDown aria-hidden className={cn('size-3.5 transition-transform', isOpen && 'rotate-180')} />
        </button>
      )}
      {latest && isOpen && (
        <ul className="mt-1 flex flex-col gap-0.5">
          <li className="text-muted-foreground">
            {formatDayMonth(start)} {targetPartText(kind, initial)}
          </li>
          {changes.map((change) => (
            <li key={`${change.date} ${JSON.stringify(change.to)}`} className="text-warning">
              {formatDayMonth(change.date)} {targetPartText(kind, change.to as Value)}
            </li>
          ))}
        </ul>
      )}
    </div>
  )
}

export const PartTitle = ({ children }: { children: string }) => (
  <h4 className="mb-0.5 font-medium text-caption text-muted-foreground uppercase tracking-[0.06em]">{children}</h4>
)

const Muted = ({ children }: { children: ReactNode }) => (
  <span className="font-normal text-muted-foreground">{children}</span>
)

/**
 * A missing target reads 'None', and so does a steps or cardio target that is there but has no
 * values in it. What is left after the first two kinds is read as cardio.
 */
function targetPartText(kind: TargetPartKind, value: Value): ReactNode {
  if (!value) return 'None'
  if (kind === 'nutrition') {
    const { calories, protein, carbs, fats } = value as NutritionTarget
    // Tests for null, so 0 g stays 0 and does not become a dash; 149.6 shows as 150.
    const grams = (amount: number | null) => (amount === null ? DASH : Math.round(amount))
    return (
      <>
        {formatIntOrDash(calories)} kcal{' '}
        <Muted>
          · P {grams(protein)} · C {grams(carbs)} · F {grams(fats)}
        </Muted>
      </>
    )
  }
  if (kind === 'steps') {
    const { min, max } = value as TargetRange
    // One bound is enough to count as a target; both must be null for 'None'.
    if (min === null && max === null) return 'None'
    return (
      <>
        {stepsTargetText(min, max)} <Muted>a day</Muted>
      </>
    )
  }
  const { minutes_per_week, sessions_per_week } = value as CardioTarget
  // 0 minutes still count as a target here, while 0 sessions count the same as no sessions.
  if (minutes_per_week === null && !sessions_per_week) return 'None'
  return (
    <>
      {cardioTargetText(value as CardioTarget)} <Muted>a week</Muted>
    </>
  )
}
