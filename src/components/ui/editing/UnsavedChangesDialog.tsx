/*
 * Puts the choice to stay, discard or save into an alert dialog that holds no state: the parent
 * opens it, and its controls only call back. With `naming` set, the same dialog asks for a name,
 * which the parent holds too, and Enter in the field saves under the same condition as the button.
 */
import * as Primitive from 'radix-ui/alert-dialog'
import {
  AlertDialog,
  AlertDialogContent,
  AlertDialogDescription,
  AlertDialogFooter,
  AlertDialogHeader,
  AlertDialogTitle,
} from '../AlertDialog'
import { Button } from '../Button'
import { Input } from '../Input'

interface UnsavedChangesDialogProps {
  open: boolean
  /**
   * Disables all three buttons, so that no second answer comes in while a save runs.
   */
  saving: boolean
  /**
   * Gives way to the request for a name while `naming` is set.
   */
  question?: string
  onStay: () => void
  onDiscard: () => void
  onSave: () => void
  /** Asks for a name first, because the record has none. */
  naming?: null | { name: string; placeholder: string; onNameChange: (name: string) => void }
}

/** Asks what to do with unsaved changes. Only its buttons answer it. */
export function UnsavedChangesDialog({
  open,
  saving,
  question = 'You have unsaved changes. What would you like to do?',
  onStay,
  onDiscard,
  onSave,
  naming,
}: UnsavedChangesDialogProps) {
  // Without `naming` the left side is undefined, which differs from '', so saving is allowed. A
  // name of two spaces trims to '' and blocks both the button and Enter.
  const canSave = !saving && naming?.name.trim() !== ''
  return (
    <AlertDialog open={open}>
      <AlertDialogContent
        data-testid="unsaved-changes-dialog"
        className="max-w-md"
        onEscapeKeyDown={(event) => event.preventDefault()}
      >
        <AlertDialogHeader>
          <AlertDialogTitle>Unsaved Changes</AlertDialogTitle>
          <AlertDialogDescription>
            {naming ? 'Give it a name so you can find it again.' : question}
          </AlertDialogDescription>
        </AlertDialogHeader>
        {naming && (
          <Input
            autoFocus
            data-testid="unsaved-name-input"
            aria-label={naming.placeholder}
            placeholder={naming.placeholder}
            value={naming.name}
            onChange={(event) => naming.onNameChange(event.target.value)}
            onKeyDown={(event) => event.key === 'Enter' && canSave && onSave()}
          />
        )}
        <AlertDialogFooter className="flex-col">
          <Primitive.Cancel asChild>
            <Button variant="ghost" disabled={saving} onClick={onStay}>
              Stay
            </Button>
          </Primitive.Cancel>
          <Button variant="outline" disabled={saving} onClick={onDiscard} data-testid="unsaved-discard">
            Discard
          </Button>
          <Button disabled={!canSave} busy={saving} onClick={onSave} data-testid="unsaved-save-leave">
            Save & Leave
          </Button>
        </AlertDialogFooter>
      </AlertDialogContent>
    </AlertDialog>
  )
}
