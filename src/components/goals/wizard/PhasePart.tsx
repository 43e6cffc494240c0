/*
 * Shows the client's phase, or offers to choose one when the summary is empty. With a summary
 * there is just Continue. The phase editor is mounted while it is open, so its component state
 * starts anew at each opening.
 */
import { NewPhaseEditor } from '@/components/goals/NewPhaseEditor'
import { Button } from '@/components/ui/Button'
import { useDialog } from '@/hooks/useDialog'
import { PartMoves, SkipButton, type WizardPartProps } from './parts'

export function PhasePart({ clientId, orgId, summary, onContinue, onSkip }: WizardPartProps) {
  const editor = useDialog()
  return (
    <>
      {summary && <p className="wrap-anywhere text-sm">{summary}</p>}
      <PartMoves>
        {summary ? (
          <Button onClick={onContinue}>Continue</Button>
        ) : (
          <>
            <Button onClick={() => editor.show()}>Choose a phase</Button>
            <SkipButton label="No phase for now" onSkip={onSkip} />
          </>
        )}
      </PartMoves>
      {editor.props.open && <NewPhaseEditor clientId={clientId} orgId={orgId} onClose={editor.close} />}
    </>
  )
}
