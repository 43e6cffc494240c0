/*
 * Removes a client's goal in two steps: the first press arms the button and shows what will
 * happen, the second sends the removal. Until it is armed, the line shows the calorie difference
 * instead.
 */
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { useNutritionGoal, useRemoveNutritionGoal } from '@/hooks/client-nutrition/useNutritionGoal'
import { formatChange } from '@/lib/client-nutrition/goalNumbers'
import { removalTexts } from '@/lib/client-nutrition/nutritionGoal'

interface RemoveGoalProps {
  clientId: string
  /** Against the goal that would be removed. */
  kcalChange: number
  /**
   * Called after the removal has succeeded, so a failed one leaves the caller's view as it is.
   */
  onRemoved: () => void
}

/** Takes the goal away on the second press. */
export function RemoveGoal({ clientId, kcalChange, onRemoved }: RemoveGoalProps) {
  // Nothing here sets it back, so the button stays armed until the component is unmounted.
  const [isArmed, setIsArmed] = useState(false)
  const remove = useRemoveNutritionGoal(clientId)
  const goal = useNutritionGoal(clientId)
  // Empty when there is no difference to tell, which hides the comparison.
  const change = formatChange(kcalChange)
  return (
    <div className="flex flex-wrap items-center gap-x-3 text-muted-foreground text-xs">
      <Button
        variant={isArmed ? 'destructive' : 'ghost'}
        size="sm"
        data-testid="goal-remove"
        busy={remove.isPending}
        className={isArmed ? undefined : '-ml-2 text-destructive'}
        onClick={() => (isArmed ? remove.mutate(undefined, { onSuccess: onRemoved }) : setIsArmed(true))}
      >
        {isArmed ? 'Yes, remove from today' : 'Remove goal'}
      </Button>
      {isArmed && (
        <span role="status" className="wrap-anywhere">
          {['History stays.', ...removalTexts(goal.data?.scheduled ?? [])].join(' ')}
        </span>
      )}
      {!isArmed && change && (
        <span data-testid="goal-vs-now" className="tabular-nums">
          vs now: {change} kcal
        </span>
      )}
    </div>
  )
}
