import { LoadFailed } from '@/components/ui/LoadFailed'
import { LoadingDialog } from '@/components/ui/LoadingDialog'
import type { useNutritionGoal } from '@/hooks/client-nutrition/useNutritionGoal'

interface UnknownGoalProps {
  goal: ReturnType<typeof useNutritionGoal>
  onClose: () => void
}

/** In the place of a dialog that starts from the client's nutrition goal, until that is known. */
export const UnknownGoal = ({ goal, onClose }: UnknownGoalProps) => (
  <LoadingDialog
    title="Nutrition goal"
    failed={
      goal.isError && (
        <LoadFailed what="The nutrition goal" error={goal.error} onRetry={goal.refetch} busy={goal.isFetching} />
      )
    }
    onClose={onClose}
  />
)
