/*
 * Shows the client's nutrition goal summary, or two ways to set a goal when there is none:
 * calculating it or typing the numbers. The shared goal editor holds the state, the buttons here
 * open it, and the dialogs at the end draw it. Having a summary also decides between Continue and
 * Skip.
 */
import { NutritionGoalDialogs } from '@/components/goals/nutrition/NutritionGoalDialogs'
import { Button } from '@/components/ui/Button'
import { useNutritionGoal } from '@/hooks/client-nutrition/useNutritionGoal'
import { useGoalEditor } from '@/hooks/goals/useGoalEditor'
import { PartMoves, SkipButton, type WizardPartProps } from './parts'

export function NutritionPart({ clientId, orgId, summary, onContinue, onSkip }: WizardPartProps) {
  const goal = useNutritionGoal(clientId).data
  const editor = useGoalEditor(goal)
  // The goal is undefined until the query has data, and the editing buttons stay hidden so that
  // nobody edits without knowing what is stored.
  const canEdit = editor.canEdit && goal !== undefined
  return (
    <>
      {summary && <p className="wrap-anywhere text-sm">{summary}</p>}
      <PartMoves>
        {canEdit && summary && (
          <Button variant="outline" onClick={() => editor.edit()}>
            Edit
          </Button>
        )}
        {canEdit && !summary && (
          <>
            <Button onClick={editor.calculate}>Calculate with BMR / TDEE</Button>
            <Button variant="outline" onClick={() => editor.edit()}>
              Type the numbers
            </Button>
          </>
        )}
        {summary ? <Button onClick={onContinue}>Continue</Button> : <SkipButton onSkip={onSkip} />}
      </PartMoves>
      <NutritionGoalDialogs clientId={clientId} orgId={orgId} goal={goal} editor={editor} />
    </>
  )
}
