/*
 * Sets how far a day may stray from the goal, an optional fiber goal, and the day the goal starts.
 * Values are read from the shared goal state and written back through changeForm for the form's
 * own fields and through change for tolerance and start. Tolerance is a part of its own because it
 * alone remembers whether its slider has been opened.
 */
import { Plus } from 'lucide-react'
import { useId, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Input } from '@/components/ui/Input'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import { Slider } from '@/components/ui/Slider'
import { StepSection } from '@/components/ui/StepSection'
import type { GoalFormState } from '@/hooks/client-nutrition/useGoalForm'
import { clampTolerancePct } from '@/lib/client-nutrition/energy'
import { formatPct, MAX_TOLERANCE_PCT, MIN_TOLERANCE_PCT } from '@/lib/nutrition/macroStatus'
import { GoalRow } from './GoalRow'

/**
 * The form keeps a boolean, startsLater, so these values are translated both ways: "date" stands
 * for true and "today" for false.
 */
const STARTS = [
  { value: 'today', label: 'Today' },
  { value: 'date', label: 'On a date' },
] as const

/** Below the fold nobody would see what is still to be filled in. */
const scrollHere = (element: HTMLElement | null) => element?.scrollIntoView({ block: 'nearest' })

interface GoalRangeStepProps {
  goal: GoalFormState
  /**
   * The account setting in percent. It is used for the explanatory text alone and doesn't move the
   * slider.
   */
  defaultTolerance: number
}

/**
 * Removing fiber clears its text along with the switch, so adding it again starts from an empty
 * field. The date field is brought into view through scrollHere, which is defined outside the
 * component so that React calls it when the field appears and, with null, when it goes. A function
 * created during render would be a new ref each time and could scroll the page on every keystroke.
 */
export function GoalRangeStep({ goal, defaultTolerance }: GoalRangeStepProps) {
  const { form, changeForm, startsLater, startDay, hasInvalidDay } = goal
  // Links the date field to its hint for screen readers. The link is set just while the day is
  // invalid, because the hint isn't rendered otherwise.
  const hintId = useId()
  return (
    <StepSection n={3} title="Range and start">
      <div className="flex flex-col gap-3">
        <Tolerance goal={goal} defaultTolerance={defaultTolerance} />

        {form.fiberOn ? (
          <GoalRow field="fiber" label="Fiber" unit="g" value={form.fiber} onChange={(fiber) => changeForm({ fiber })}>
            <Button variant="ghost" size="sm" onClick={() => changeForm({ fiberOn: false, fiber: '' })}>
              Remove
            </Button>
          </GoalRow>
        ) : (
          <Button
            variant="ghost"
            size="sm"
            data-testid="goal-add-fiber"
            className="-ml-2.5 self-start"
            onClick={() => changeForm({ fiberOn: true })}
          >
            <Plus />
            Add a fiber goal
          </Button>
        )}

        <div className="flex flex-wrap items-center gap-x-3 gap-y-2">
          <span className="w-16 shrink-0 font-medium text-dense">Starts</span>
          <SegmentedChoice
            aria-label="Starts"
            value={startsLater ? 'date' : 'today'}
            options={STARTS}
            onChange={(start) => goal.change({ startsLater: start === 'date' })}
            className="p-0.5"
          />
          {startsLater && (
            <span ref={scrollHere} className="flex scroll-mb-16 flex-wrap items-center gap-x-3 gap-y-1">
              <Input
                type="date"
                aria-label="Start date"
                data-testid="goal-start-date"
                className="w-40"
                min={goal.earliestDay || undefined}
                value={startDay}
                aria-describedby={hasInvalidDay ? hintId : undefined}
                onChange={(event) => goal.change({ startDay: event.target.value })}
              />
              {hasInvalidDay && (
                <span id={hintId} className="text-muted-foreground text-xs">
                  Pick a date after today.
                </span>
              )}
            </span>
          )}
        </div>
      </div>
    </StepSection>
  )
}

/**
 * Starts as one line of text and swaps to the slider after Change is pressed. Nothing here folds
 * it again, so it stays open until the component is unmounted.
 */
function Tolerance({ goal, defaultTolerance }: GoalRangeStepProps) {
  const [isOpen, setIsOpen] = useState(false)
  // An empty ranges text means there is nothing to show yet, and a prompt to enter the goal takes
  // its place.
  const { tolerance, ranges, change } = goal
  // Written from the tolerance in force, whereas the slider's position comes from tolerance. The
  // same text serves the folded line, the open heading and the value read out for the slider.
  const shown = `±${formatPct(goal.toleranceInForce)}%`
  if (!isOpen) {
    return (
      <p data-testid="goal-tolerance" className="text-dense">
        On target within <span data-testid="goal-tolerance-value">{shown}</span>
        {goal.followsAccount && ' (account setting)'} ·{' '}
        <button
          type="button"
          data-testid="goal-tolerance-change"
          className="finger-margin relative font-medium text-primary hover:underline dark:text-foreground dark:underline"
          onClick={() => setIsOpen(true)}
        >
          Change
        </button>
      </p>
    )
  }
  // The slider moves in whole percents between the shared limits, and its value still goes through
  // clampTolerancePct before it is stored.
  return (
    <div data-testid="goal-tolerance" className="space-y-1 text-dense">
      <p className="flex justify-between gap-3 font-medium">
        On target within
        <span data-testid="goal-tolerance-value" className="tabular-nums">
          {shown}
        </span>
      </p>
      <Slider
        aria-label="On target within, percent"
        aria-valuetext={shown}
        value={tolerance}
        min={MIN_TOLERANCE_PCT}
        max={MAX_TOLERANCE_PCT}
        step={1}
        onChange={(percent) => change({ tolerance: clampTolerancePct(percent) })}
      />
      <p data-testid="goal-tolerance-ranges">{ranges || 'Enter the goal to see the range.'}</p>
      <p className="text-muted-foreground text-xs">
        A day inside the range counts as on target. Wider suits lifestyle clients; tighter suits a cut or a prep. Starts
        from your account setting (±{formatPct(defaultTolerance)}%).
      </p>
    </div>
  )
}
