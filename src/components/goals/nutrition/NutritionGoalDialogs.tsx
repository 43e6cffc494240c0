/*
 * Mounts the goal editor and the BMR calculator side by side, both driven by the editor object the
 * caller passes in. That object decides what is open, so it must be the same one whose edit and
 * calculate functions the caller's buttons use.
 */
import { BmrCalculatorDialog } from '@/components/client-nutrition/BmrCalculatorDialog'
import { NutritionGoalEditor } from '@/components/client-nutrition/NutritionGoalEditor'
import { useClientToday } from '@/hooks/goals/useClientToday'
import type { useGoalEditor } from '@/hooks/goals/useGoalEditor'
import type { NutritionGoalState } from '@/lib/client-nutrition/nutritionGoal'

interface NutritionGoalDialogsProps {
  clientId: string
  orgId: string
  goal: NutritionGoalState | undefined
  editor: ReturnType<typeof useGoalEditor>
}

export function NutritionGoalDialogs({ clientId, orgId, goal, editor }: NutritionGoalDialogsProps) {
  // Stands in for the day until the goal has loaded; a loaded goal's own today wins.
  const today = useClientToday(clientId)
  return (
    <>
      <NutritionGoalEditor
        clientId={clientId}
        orgId={orgId}
        today={goal?.today ?? today}
        current={goal?.current ?? null}
        defaultTolerance={goal?.default_tolerance_pct}
        {...editor.editorProps}
      />
      <BmrCalculatorDialog clientId={clientId} orgId={orgId} {...editor.calculatorProps} />
    </>
  )
}
