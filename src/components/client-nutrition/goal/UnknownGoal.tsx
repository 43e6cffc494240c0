import { Target } from 'lucide-react'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { LoadingDialog } from '@/components/ui/LoadingDialog'
import { PreviewFrameDialog } from '@/components/ui/PreviewFrameDialog'
import type { useNutritionGoal } from '@/hooks/client-nutrition/useNutritionGoal'

interface UnknownGoalProps {
  goal: ReturnType<typeof useNutritionGoal>
  onClose: () => void
}

/** In the place of a dialog that starts from the client's nutrition goal, until that is known. */
export function UnknownGoal({ goal, onClose }: UnknownGoalProps) {
  if (!goal.isError) return <LoadingDialog title="Nutrition goal" onClose={onClose} />
  return (
    <PreviewFrameDialog icon={<Target />} title="Nutrition goal" onClose={onClose}>
      <LoadFailed what="The nutrition goal" error={goal.error} onRetry={goal.refetch} busy={goal.isFetching} />
    </PreviewFrameDialog>
  )
}
