/*
 * Shows the form in which an exercise is created, edited or customized, and decides by mode which
 * parts of it appear. The props give the mode, the editor hook holds the draft and does the
 * saving, and the fields read the draft and write it back through the hook's setters. FormDialog
 * submits to the hook's save, and a finished save comes back through onSaved to the caller's
 * onSuccess. Customizing differs most: the name is plain text, tags are absent, and the platform's
 * video takes the place of the file field.
 */
import { Pencil, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Progress } from '@/components/ui/Progress'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { Textarea } from '@/components/ui/Textarea'
import { SmartTagsInput } from '@/components/ui/tags/SmartTagsInput'
import { useExerciseEditor } from '@/hooks/exercises/useExerciseEditor'
import { useExerciseLibrary } from '@/hooks/exercises/useExerciseLibrary'
import { type ExerciseEditorMode, findSameName } from '@/lib/exercises/exerciseForm'
import type { LibraryRecord } from '@/lib/exercises/records'
import type { PlatformReference } from '@/lib/exercises/references'
import { AliasField } from './editor/AliasField'
import { ChoiceSections } from './editor/ChoiceSections'
import { PlatformVideoBox } from './editor/PlatformVideoBox'
import { SwapField } from './editor/SwapField'
import { VideoFileField } from './editor/VideoFileField'
import { YoutubeField } from './editor/YoutubeField'
import { PlatformMark } from './PlatformMark'

/**
 * Only open and onOpenChange are required. With just these two the dialog makes a new exercise
 * that starts without a given name.
 */
export interface CreateExerciseModalProps {
  open: boolean
  /**
   * Not called by the component itself: FormDialog receives it and asks for the closing.
   */
  onOpenChange: (open: boolean) => void
  /** The exercise to edit; without one a new exercise is made. */
  editExercise?: LibraryRecord
  /** Name that a new exercise starts with. */
  initialName?: string
  /** Everything is stored; a new exercise is handed over. */
  onSuccess?: (created?: { id: string; name: string }) => void
  /** Approved clips of the exercise. */
  platformVideos?: PlatformReference[]
  /** The operator edits the shared entry itself instead of customising it. */
  platformEdit?: boolean
}

/** The one dialog in which exercises are written. */
export default resetOnClose(ExerciseDialog)

/**
 * Keyed by the mode type, so a new mode does not compile until it has a title; the save labels
 * work the same way.
 */
const TITLES: Record<ExerciseEditorMode, string> = {
  create: 'Create Exercise',
  edit: 'Edit Exercise',
  customize: 'Customize Platform Exercise',
  'platform-edit': 'Edit Platform Exercise',
}

/**
 * Both modes that change the record itself share one label, while customizing has its own because
 * it saves an override.
 */
const SAVE_LABELS: Record<ExerciseEditorMode, string> = {
  create: 'Create Exercise',
  edit: 'Update Exercise',
  customize: 'Save Customizations',
  'platform-edit': 'Update Exercise',
}

/**
 * The order of the checks matters. Without an exercise the answer is create, even if platformEdit
 * is set. A platform exercise gives platform-edit with the flag and customize without it; one of
 * the practice's own gives edit.
 */
function modeOf({ editExercise, platformEdit }: CreateExerciseModalProps): ExerciseEditorMode {
  if (!editExercise) return 'create'
  // Has to come before the is_platform check, which would turn the operator's edit of the shared
  // entry into a customization.
  if (platformEdit) return 'platform-edit'
  return editExercise.is_platform ? 'customize' : 'edit'
}

/**
 * Stays a function declaration because the default export above uses it before this point.
 * Declarations are hoisted, whereas a const would throw when the module loads.
 */
function ExerciseDialog(props: CreateExerciseModalProps) {
  const { open, onOpenChange, editExercise, initialName, onSuccess, platformVideos = [] } = props
  const mode = modeOf(props)
  const isCustomizing = mode === 'customize'
  // The whole library serves two fields: the name is compared with it for the warning, and swaps
  // are chosen from it.
  const { exercises } = useExerciseLibrary()
  // The hook also gets open, as isOpen, so it knows whether the dialog is showing. The mode is
  // passed in and not worked out a second time, which keeps the texts and the save in agreement.
  const editor = useExerciseEditor({
    exercise: editExercise,
    mode,
    initialName,
    isOpen: open,
    // Created is set only for a new exercise. After an edit onSuccess is called with no argument
    // at all, not with undefined, and the tests check for that.
    onSaved: (created) => {
      if (created) onSuccess?.(created)
      else onSuccess?.()
    },
  })
  // setForm replaces the whole draft, so each field has to spread the current form or the other
  // entries would be lost. An uploadPercent of null means that no upload runs. Zero is a running
  // upload, so the checks below compare with null: at 0 the label already reads "Uploading
  // Video..." and the progress bar is there.
  const { form, setForm, aliases, tags, uploadPercent } = editor

  // Tags have three states here: the input once they are known, a retry after a failed load, and a
  // loading text until then. Showing the input earlier would let someone edit a list that has not
  // arrived.
  return (
    <FormDialog
      right="can_edit_training"
      open={open}
      onOpenChange={onOpenChange}
      size="lg"
      icon={
        isCustomizing && (
          <>
            <PlatformMark className="size-4" />
            <Pencil />
          </>
        )
      }
      title={TITLES[mode]}
      // A stray key must not replace the name of an exercise that has one.
      autoFocus={!editExercise}
      isDirty={editor.isDirty}
      isUploading={uploadPercent !== null}
      onSubmit={editor.save}
      submitLabel={uploadPercent !== null ? 'Uploading Video...' : SAVE_LABELS[mode]}
      footerAction={
        uploadPercent !== null && <Progress value={uploadPercent} aria-label="Video upload" className="h-1.5 w-48" />
      }
    >
      {isCustomizing && (
        <Warning>
          You are customizing "{editExercise?.name}" for your organization. These changes will only be visible to your
          team and your clients. What you leave empty stays as the platform has it.
        </Warning>
      )}
      {mode === 'platform-edit' && (
        <Warning>
          You are editing the shared library entry. Changes apply to every organization that has not customized it.
        </Warning>
      )}

      {isCustomizing ? (
        <div className="flex flex-col gap-1.5">
          <span className="font-medium text-dense">Exercise Name</span>
          <p className="flex items-center gap-2 text-sm">
            <PlatformMark />
            {editExercise?.name}
            <Badge variant="info">Platform</Badge>
          </p>
        </div>
      ) : (
        <Field label="Exercise Name *" warning={sameNameWarning(findSameName(exercises, form.name, editor.exerciseId))}>
          {(field) => (
            <Input
              {...field}
              value={form.name}
              placeholder="e.g., Romanian Deadlift"
              onChange={(event) => setForm({ ...form, name: event.target.value })}
            />
          )}
        </Field>
      )}

      <AliasField aliases={aliases.texts} onAdd={aliases.add} onRemove={aliases.remove} />

      <div className="grid gap-5 md:grid-cols-2">
        <div className="flex flex-col gap-2">
          <span className="font-medium text-dense">
            Video {isCustomizing ? '(Override Platform Video)' : '(Optional)'}
          </span>
          {isCustomizing && editExercise ? (
            <PlatformVideoBox exercise={editExercise} references={platformVideos} />
          ) : (
            <VideoFileField file={editor.videoFile} onChange={editor.setVideoFile} />
          )}
          <YoutubeField
            value={form.youtubeUrl}
            onChange={(youtubeUrl) => setForm({ ...form, youtubeUrl })}
            placeholder={isCustomizing ? 'Your own YouTube link (optional)…' : 'https://www.youtube.com/watch?v=...'}
          />
        </div>
        <Field label={`Instructions ${isCustomizing ? '(Override)' : '(Optional)'}`} className="gap-2">
          {(field) => (
            <Textarea
              {...field}
              value={form.instructions}
              placeholder={'Setup: Stand with feet hip-width apart...\nExecution: Hinge at the hips...'}
              onChange={(event) => setForm({ ...form, instructions: event.target.value })}
              className="min-h-45 flex-1"
            />
          )}
        </Field>
      </div>

      <SwapField
        exercises={exercises}
        ownId={editor.exerciseId}
        swaps={form.suggestedSwaps}
        onChange={(suggestedSwaps) => setForm({ ...form, suggestedSwaps })}
      />

      <ChoiceSections
        form={form}
        onChange={setForm}
        fractionalShare={editor.fractionalShare}
        titleNote={isCustomizing ? ' (Override)' : ''}
        isModalityRequired={mode === 'create'}
        modalityRefusals={editor.modalityRefusals}
      />

      {!isCustomizing && (
        <div className="flex flex-col gap-1.5">
          <span className="font-medium text-dense">Tags</span>
          {tags.isKnown && <SmartTagsInput category="exercise" selectedTagIds={tags.ids} onChange={tags.setIds} />}
          {!tags.isKnown && tags.isError && <LoadFailed what="Tags" onRetry={tags.refetch} inline />}
          {!tags.isKnown && !tags.isError && <p className="text-muted-foreground text-sm">Loading tags...</p>}
        </div>
      )}
    </FormDialog>
  )
}

/**
 * May stand below the dialog that uses it, since it is read only at render, when the whole module
 * has been evaluated.
 */
const Warning = ({ children }: { children: ReactNode }) => (
  <p className="flex gap-2 rounded-card bg-warning/11 px-3 py-2.5 text-dense text-warning">
    <TriangleAlert className="mt-0.5 size-4 shrink-0" />
    <span>{children}</span>
  </p>
)

/**
 * Gives the name field a hint and does not block the save. The advice depends on whose exercise
 * has the name: a platform one should be customized, while a second one of the practice's own is
 * allowed.
 */
function sameNameWarning(other: LibraryRecord | undefined) {
  // Null leaves the field without a warning.
  if (!other) return null
  return (
    <span data-testid="exercise-same-name">
      {other.is_platform
        ? 'A platform exercise already has this name. Customize that one instead of adding a copy.'
        : 'One of your exercises already has this name. Saving adds a second one with the same name.'}
    </span>
  )
}
