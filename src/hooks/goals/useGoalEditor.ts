import { useState } from 'react'
import { useOrg } from '@/hooks/core/useOrg'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { toast } from '@/hooks/toast'
import {
  applyCaloriesToGoalForm,
  EMPTY_GOAL_FORM,
  goalToForm,
  type NutritionGoalForm,
  type NutritionGoalState,
} from '@/lib/client-nutrition/nutritionGoal'

interface OpenEditor {
  initialForm?: NutritionGoalForm
  title?: string
  note?: string
}

/** The dialogs around a nutrition goal: the editor, with what it starts with, and the calculator that hands it calories. */
export function useGoalEditor(goal: NutritionGoalState | undefined) {
  const basis = useCarbDisplayBasis()
  const canEdit = useOrg().permissions.can_edit_nutrition
  const [editor, setEditor] = useState<OpenEditor | null>(null)
  const [isCalculating, setIsCalculating] = useState(false)

  function takeCalories(kcal: number) {
    const form = goal?.current ? goalToForm(goal.current, basis) : EMPTY_GOAL_FORM
    const filled = applyCaloriesToGoalForm(form, kcal, basis)
    setIsCalculating(false)
    setEditor({ initialForm: filled.form })
    if (filled.carbsFilled) toast.info('Carbs fill the rest')
  }

  return {
    canEdit,
    edit: (start: OpenEditor = {}) => setEditor(start),
    calculate: () => setIsCalculating(true),
    editorProps: {
      open: editor !== null,
      // What it was to start with is for this one opening.
      onOpenChange: (open: boolean) => !open && setEditor(null),
      ...editor,
    },
    calculatorProps: {
      open: isCalculating,
      onOpenChange: setIsCalculating,
      // Not before the goal is known: the calories go into its form.
      ...(canEdit && goal && { onUseTarget: takeCalories }),
    },
  }
}
