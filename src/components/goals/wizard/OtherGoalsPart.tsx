/*
 * Opens a dialog for adding further goals and shows the summary of those that exist. The summary
 * alone steers the buttons: with one, adding becomes the secondary choice and Done appears;
 * without one, Skip takes its place.
 */
import { OtherGoalDialog } from '@/components/goals/otherGoals/OtherGoalDialog'
import { Button } from '@/components/ui/Button'
import { useDialog } from '@/hooks/useDialog'
import { PartMoves, SkipButton, type WizardPartProps } from './parts'

export function OtherGoalsPart({ clientId, orgId, summary, onContinue, onSkip }: WizardPartProps) {
  const adding = useDialog()
  return (
    <>
      {summary && <p className="text-sm">{summary}</p>}
      <PartMoves>
        <Button variant={summary ? 'outline' : 'default'} onClick={() => adding.show()}>
          Add a goal
        </Button>
        {summary ? <Button onClick={onContinue}>Done</Button> : <SkipButton onSkip={onSkip} />}
      </PartMoves>
      <OtherGoalDialog {...adding.props} clientId={clientId} orgId={orgId} />
    </>
  )
}
