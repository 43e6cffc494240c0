/*
 * Lets a coach write a new recipe or change an old one in a dialog that covers most of the screen.
 * The recipe travels from `useRecipeEditor` into the plan canvas as `plan`, and edits come back
 * through `setPlan`. The canvas is mounted once loading is over without an error; until then a
 * spinner or a failure notice with a retry takes its place. Saving can start from the canvas or
 * from `RecordEditorDialogs`, and both call the same `save`.
 */
import { X } from 'lucide-react'
import { StructuredPlanEditor } from '@/components/nutrition/canvas/StructuredPlanEditor'
import { Dialog, DialogClose, DialogContent, DialogTitle } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import { RecordEditorDialogs } from '@/components/ui/editing/RecordEditorDialogs'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { Spinner } from '@/components/ui/Spinner'
import { useHeldLayout } from '@/hooks/layout'
import { useRecipeEditor } from '@/hooks/meals/useRecipeEditor'
import type { DialogProps } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'

interface RecipeEditorDialogProps extends DialogProps {
  /** Null for a new recipe. */
  recipeId: string | null
}

/** Stray clicks and Escape, which many fields inside have a use for, don't close the editor. */
const stay = (event: Event) => event.preventDefault()

/** A recipe to write, on the canvas of the plan editor. */
export const RecipeEditorDialog = resetOnClose(function RecipeEditor(props: RecipeEditorDialogProps) {
  // `open` and `onOpenChange` belong to the parent, so this component never closes itself: the
  // close button and the hook both ask through `onOpenChange`.
  const { open, onOpenChange, recipeId } = props
  // The second argument hands the hook a way to close the dialog. `editor` carries the loading,
  // error and saving state that decides below what is shown.
  const { editor, plan, setPlan, save } = useRecipeEditor(recipeId, () => onOpenChange(false))
  // Called on every render with `open` as its argument, since a hook can't sit behind a condition.
  useHeldLayout(open)
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      {open && <RecordEditorDialogs editor={editor} onSave={save} />}
      <DialogContent
        hideClose
        data-fills-screen
        aria-describedby={undefined}
        onEscapeKeyDown={stay}
        onInteractOutside={stay}
        className={cn(BARRED_DIALOG_CLASS, 'h-[95dvh] max-h-none w-[95vw] max-w-none phone:h-dvh phone:w-screen')}
      >
        <DialogTitle className="sr-only">Recipe editor</DialogTitle>
        <DialogClose
          aria-label="Close editor"
          className="absolute top-2 right-3 z-20 flex size-9 items-center justify-center rounded-control text-muted-foreground hover:bg-accent touch:top-1 touch:size-11"
        >
          <X className="size-4.5" />
        </DialogClose>
        {!editor.isLoading && editor.loadError === undefined && (
          <StructuredPlanEditor
            plan={plan}
            onPlanChange={setPlan}
            onSave={() => void save()}
            isSaving={editor.status === 'saving'}
            singleItemMode
            recipeMode
          />
        )}
        {editor.isLoading && (
          <div className="grid flex-1 place-items-center">
            <Spinner label="Loading" />
          </div>
        )}
        {editor.loadError !== undefined && (
          <div className="grid flex-1 place-items-center">
            <LoadFailed what="The recipe" error={editor.loadError} onRetry={editor.reload} />
          </div>
        )}
      </DialogContent>
    </Dialog>
  )
})
