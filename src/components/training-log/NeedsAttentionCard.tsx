/*
 * Lists observations about a client under filter chips, cut to the first few until the coach asks
 * for all. Filter and length are local state, and the list is derived from them in that order:
 * first filtered, then cut. ATTENTION_FLAGS supplies the label and tone of each category for both
 * the chips and the rows, and the tone picks the colour classes. A row hands its observation to
 * onOpen only if canOpen finds something to open.
 */
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { ExpandButton } from '@/components/ui/board/FocusLayout'
import { Card } from '@/components/ui/Card'
import { cn } from '@/lib/base/classes'
import { ATTENTION_FLAGS, type AttentionCategory, type AttentionObservation } from '@/lib/training-log/attention'

interface NeedsAttentionCardProps {
  observations: AttentionObservation[]
  onOpen: (observation: AttentionObservation) => void
}

/**
 * The class names are written out in full because Tailwind finds them by scanning the source; a
 * name pieced together from the tone would get no styles.
 */
const FLAG_TONE_BG_CLASSES = { red: 'bg-destructive', amber: 'bg-warning', blue: 'bg-info' }
const FLAG_TONE_TEXT_CLASSES = { red: 'text-destructive', amber: 'text-warning', blue: 'text-info' }

/**
 * Serves both the cut and the button: five observations show no button, six show the first five
 * and Show all 6.
 */
const SHOWN_AT_FIRST = 5

/**
 * An exercise is enough by itself, but a workout needs both its session and its log. Without
 * either, the subject is plain text.
 */
const canOpen = ({ exerciseId, workoutSessionId, workoutLogId }: AttentionObservation) =>
  Boolean(exerciseId || (workoutSessionId && workoutLogId))

/** Observations about a client's training, by kind. */
export function NeedsAttentionCard({ observations, onOpen }: NeedsAttentionCardProps) {
  // Null stands for all categories.
  const [filter, setFilter] = useState<AttentionCategory | null>(null)
  const [isLong, setIsLong] = useState(false)
  // Filtering keeps the order in which the observations came.
  const filtered = filter ? observations.filter((one) => one.category === filter) : observations
  const shown = isLong ? filtered : filtered.slice(0, SHOWN_AT_FIRST)

  // Pressing the active chip again clears the filter. Each choice also folds the list, so a new
  // category starts with its first rows.
  function choose(next: AttentionCategory | null) {
    setFilter(next === filter ? null : next)
    setIsLong(false)
  }

  return (
    <Card className="flex h-full flex-col gap-3 p-4">
      <div className="flex items-start justify-between gap-2">
        <h3 className="font-semibold text-heading">
          Needs attention{' '}
          <span className="font-normal text-muted-foreground text-xs">observations · the coach decides</span>
        </h3>
        <ExpandButton />
      </div>
      {observations.length === 0 && <p className="text-dense text-muted-foreground">Nothing right now.</p>}
      {observations.length > 0 && (
        <div className="flex flex-wrap gap-1.5">
          <FilterChip isOn={filter === null} onClick={() => choose(null)}>
            All {observations.length}
          </FilterChip>
          {ATTENTION_FLAGS.map(({ key, label, tone }) => {
            // Counted over all observations, not the filtered ones, so the numbers on the chips
            // stay put while a filter is on. A category with none gets no chip.
            const count = observations.filter((one) => one.category === key).length
            return (
              count > 0 && (
                <FilterChip key={key} isOn={filter === key} onClick={() => choose(key)}>
                  <span aria-hidden className={cn('size-2 rounded-full', FLAG_TONE_BG_CLASSES[tone])} />
                  {label} {count}
                </FilterChip>
              )
            )
          })}
        </div>
      )}
      <ul className="flex flex-col gap-2 empty:hidden">
        {shown.map((observation, index) => (
          <Observation key={index} observation={observation} onOpen={onOpen} />
        ))}
      </ul>
      {filtered.length > SHOWN_AT_FIRST && (
        <Button variant="ghost" size="sm" className="self-start" onClick={() => setIsLong(!isLong)}>
          {isLong ? 'Show fewer' : `Show all ${filtered.length}`}
        </Button>
      )}
    </Card>
  )
}

/**
 * The click handler and the children arrive through the spread. The pressed look hangs on
 * aria-pressed alone, so what is seen and what a screen reader says can't drift apart.
 */
const FilterChip = ({ isOn, ...props }: { isOn: boolean; onClick: () => void; children: React.ReactNode }) => (
  <button
    type="button"
    aria-pressed={isOn}
    className="finger-margin relative inline-flex h-7 items-center gap-1.5 rounded-full border border-border px-2.5 text-muted-foreground text-xs transition-colors hover:bg-accent/60 aria-pressed:border-transparent aria-pressed:bg-foreground aria-pressed:text-background touch:h-9"
    {...props}
  />
)

/**
 * Keeps no state of its own, which is why the list can key its rows by position.
 */
function Observation({
  observation,
  onOpen,
}: {
  observation: AttentionObservation
  onOpen: (observation: AttentionObservation) => void
}) {
  const { category, subject, detail } = observation
  // Relies on each category having its entry in ATTENTION_FLAGS; one without would make this line
  // throw.
  const { label, tone } = ATTENTION_FLAGS.find(({ key }) => key === category)!
  return (
    <li className="wrap-anywhere text-dense">
      <span className={cn('flex items-center gap-1.5 text-caption', FLAG_TONE_TEXT_CLASSES[tone])}>
        <span aria-hidden className={cn('size-2 rounded-full', FLAG_TONE_BG_CLASSES[tone])} />
        {label}
      </span>
      {canOpen(observation) ? (
        <button
          type="button"
          className="finger-margin relative text-left font-medium underline-offset-4 hover:underline"
          onClick={() => onOpen(observation)}
        >
          {subject}
        </button>
      ) : (
        <span className="font-medium">{subject}</span>
      )}
      <span className="text-muted-foreground"> · {detail}</span>
    </li>
  )
}
