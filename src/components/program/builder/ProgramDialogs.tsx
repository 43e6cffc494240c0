import { HeartPulse } from 'lucide-react'
import {
  AlertDialog,
  AlertDialogContent,
  AlertDialogDescription,
  AlertDialogFooter,
  AlertDialogHeader,
  AlertDialogTitle,
} from '@/components/ui/AlertDialog'
import { Button } from '@/components/ui/Button'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { Dialog, DialogBar, DialogContent } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS, PHONE_SCREEN_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import type { ProgramBuilder } from '@/hooks/program/builder/useProgramBuilder'
import { useSaveWorkoutTemplate } from '@/hooks/program/useSaveWorkoutTemplate'
import type { DialogProps } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { FatiguePanel } from '../FatiguePanel'
import { ProgressionsGrid } from '../progressions/ProgressionsGrid'
import { RotateWorkoutsDialog } from '../RotateWorkoutsDialog'
import { AddWorkoutFromTemplatesDialog } from '../workouts/AddWorkoutFromTemplatesDialog'
import { CreateWorkoutDialog } from '../workouts/CreateWorkoutDialog'
import { SaveWorkoutTemplateDialog } from '../workouts/SaveWorkoutTemplateDialog'
import { ProgramDetailsDialog } from './ProgramDetailsDialog'

/** Everything that the builder opens above itself, on the desk and on a phone alike. */
export function ProgramDialogs({ builder }: { builder: ProgramBuilder }) {
  const { editor, dialogs, workoutActions, progressions } = builder
  const { library, createWorkout, revert, fatigue, rotation, template, removeWorkout } = dialogs
  const saveTemplate = useSaveWorkoutTemplate({ kind: 'program', id: editor.id ?? '' })
  const programName = editor.program.name || 'Program'
  const grid = progressions.grid.subject
  return (
    <>
      <ProgramDetailsDialog {...editor.details} editor={editor} />
      <AddWorkoutFromTemplatesDialog
        {...library.props}
        onSelect={(id) => {
          library.close()
          workoutActions.addFromLibrary.mutate(id)
        }}
        onCreateNew={() => {
          library.close()
          builder.buildNewWorkout()
        }}
      />
      <CreateWorkoutDialog {...createWorkout.props} onCreateWorkout={workoutActions.create.mutateAsync} />
      <SaveWorkoutTemplateDialog
        {...template.props}
        defaultName={template.subject?.name}
        defaultTagIds={template.subject?.tags_json ?? []}
        onSave={(name, description, tagIds) =>
          saveTemplate.mutateAsync({ workoutId: template.subject!.id, name, description, tagIds })
        }
      />
      <ConfirmDialog
        {...removeWorkout.props}
        title="Remove workout"
        description={`Remove "${removeWorkout.subject?.name}" from this phase? The workout is deleted.`}
        confirmLabel="Remove"
        destructive
        onConfirm={async () => {
          await workoutActions.remove.mutateAsync(removeWorkout.subject!.id)
          builder.setIsWorkoutOpen(false)
        }}
      />
      <RevertChangesDialog {...revert.props} onConfirm={editor.revert}>
        {editor.revertNotes()}
      </RevertChangesDialog>
      <RotateWorkoutsDialog
        {...rotation.props}
        title={programName}
        blocks={builder.blocks}
        replaceNote="Workouts already on these weeks of the phase are replaced."
        onPlace={async (plan) => builder.scheduleActions.placeRotation(plan)}
      />
      {editor.id && <FatigueManagementDialog {...fatigue.props} programId={editor.id} programName={programName} />}
      <SaveFirstDialog progressions={progressions} />
      {editor.id && grid && (
        <ProgressionsGrid
          {...progressions.grid.props}
          programId={editor.id}
          workoutSessionId={grid.workoutId}
          workoutName={grid.name}
        />
      )}
    </>
  )
}

const RevertChangesDialog = ({ children, ...props }: DialogProps & { onConfirm: () => void; children: string }) => (
  <ConfirmDialog
    {...props}
    title="Discard unsaved changes?"
    description="This will revert all changes to the last saved version. This action cannot be undone."
    confirmLabel="Revert"
    destructive
  >
    {children && <p className="wrap-anywhere text-sm">{children}</p>}
  </ConfirmDialog>
)

interface FatigueManagementDialogProps extends DialogProps {
  programId: string
  programName: string
}

const FatigueManagementDialog = ({ programId, programName, ...dialog }: FatigueManagementDialogProps) => (
  <Dialog {...dialog}>
    <DialogContent hideClose className={cn(BARRED_DIALOG_CLASS, PHONE_SCREEN_DIALOG_CLASS, 'max-h-[90dvh] max-w-xl')}>
      <DialogBar
        icon={<HeartPulse />}
        title="Fatigue Management"
        description={`${programName} · schedule recovery periods`}
      />
      <div className="min-h-0 flex-1 overflow-y-auto overscroll-contain p-5">
        <FatiguePanel owner={{ kind: 'program', id: programId }} />
      </div>
    </DialogContent>
  </Dialog>
)

function SaveFirstDialog({ progressions }: Pick<ProgramBuilder, 'progressions'>) {
  const { question, isSaving, openWithoutSaving, saveAndOpen } = progressions
  return (
    <AlertDialog open={question.props.open} onOpenChange={(open) => !isSaving && question.props.onOpenChange(open)}>
      <AlertDialogContent data-testid="progressions-save-ask" className="max-w-md">
        <AlertDialogHeader>
          <AlertDialogTitle>Save the program first?</AlertDialogTitle>
          <AlertDialogDescription>
            The calendar or the weeks have unsaved changes. Progressions follow the saved calendar, so without saving
            they show it as it was last saved.
          </AlertDialogDescription>
        </AlertDialogHeader>
        <AlertDialogFooter>
          <Button variant="ghost" disabled={isSaving} onClick={question.close}>
            Cancel
          </Button>
          <Button variant="outline" disabled={isSaving} onClick={openWithoutSaving}>
            Open without saving
          </Button>
          <Button busy={isSaving} onClick={saveAndOpen}>
            Save and open
          </Button>
        </AlertDialogFooter>
      </AlertDialogContent>
    </AlertDialog>
  )
}
