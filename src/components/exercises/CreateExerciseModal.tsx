import { Pencil, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogContent, DialogTitle } from '@/components/ui/Dialog'
import { Input } from '@/components/ui/Input'
import { Label } from '@/components/ui/Label'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Progress } from '@/components/ui/Progress'
import { SmartTagsInput } from '@/components/ui/SmartTagsInput'
import { Textarea } from '@/components/ui/Textarea'
import { useExerciseEditor } from '@/hooks/exercises/useExerciseEditor'
import { useExerciseLibrary } from '@/hooks/exercises/useExerciseLibrary'
import { isPhoneLayout } from '@/hooks/layout'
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

interface EditorProps {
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

export interface CreateExerciseModalProps extends EditorProps {
  open: boolean
  onOpenChange: (open: boolean) => void
}

/** The one dialog in which exercises are written. */
export default function CreateExerciseModal({ open, onOpenChange, ...editor }: CreateExerciseModalProps) {
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent
        aria-describedby={undefined}
        // A stray click beside a long form must not throw it away.
        onInteractOutside={(event) => event.preventDefault()}
        // Escape closes an open list of exercises first. The dialog hears the key before the field does.
        onEscapeKeyDown={(event) => {
          const isListOpen = (event.target as HTMLElement).matches('[role="combobox"][aria-expanded="true"]')
          if (isListOpen) event.preventDefault()
        }}
        onOpenAutoFocus={(event) => {
          // A new exercise starts with its name. Elsewhere a stray key must not replace the name, nor a phone's
          // keyboard cover the form.
          if (!editor.editExercise && !isPhoneLayout()) return
          event.preventDefault()
          ;(event.currentTarget as HTMLElement).focus({ preventScroll: true })
        }}
        className="flex h-[90dvh] max-w-4xl flex-col gap-0 overflow-hidden p-0 phone:p-0"
      >
        <ExerciseEditor key={editor.editExercise?.id} {...editor} onClose={() => onOpenChange(false)} />
      </DialogContent>
    </Dialog>
  )
}

const TITLES: Record<ExerciseEditorMode, string> = {
  create: 'Create Exercise',
  edit: 'Edit Exercise',
  customize: 'Customize Platform Exercise',
  'platform-edit': 'Edit Platform Exercise',
}

const SAVE_LABELS: Record<ExerciseEditorMode, string> = {
  create: 'Create Exercise',
  edit: 'Update Exercise',
  customize: 'Save Customizations',
  'platform-edit': 'Update Exercise',
}

function modeOf({ editExercise, platformEdit }: EditorProps): ExerciseEditorMode {
  if (!editExercise) return 'create'
  if (platformEdit) return 'platform-edit'
  return editExercise.is_platform ? 'customize' : 'edit'
}

/** Lives as long as the dialog is open for one exercise: each opening starts from what is stored. */
function ExerciseEditor({ onClose, ...props }: EditorProps & { onClose: () => void }) {
  const { editExercise, initialName, onSuccess, platformVideos = [] } = props
  const mode = modeOf(props)
  const isCustomizing = mode === 'customize'
  const { exercises } = useExerciseLibrary()
  const editor = useExerciseEditor({
    exercise: editExercise,
    mode,
    initialName,
    onSaved: (created) => {
      onClose()
      if (created) onSuccess?.(created)
      else onSuccess?.()
    },
  })
  const { form, setForm, aliases, tags, isSaving, uploadPercent } = editor

  return (
    <>
      <DialogTitle className="flex h-15 shrink-0 items-center gap-2 border-border border-b px-6 phone:h-14 phone:px-4">
        {isCustomizing && (
          <>
            <PlatformMark className="size-4" />
            <Pencil className="size-3.5 text-muted-foreground" />
          </>
        )}
        {TITLES[mode]}
      </DialogTitle>

      <div className="flex min-h-0 flex-1 flex-col gap-5 overflow-y-auto overscroll-contain px-6 py-5 phone:px-4 phone:py-4">
        {isCustomizing && (
          <Warning>
            You are customizing "{editExercise?.name}" for your organization. These changes will only be visible to you
            and your clients.
          </Warning>
        )}
        {mode === 'platform-edit' && (
          <Warning>You are editing the shared library entry. Changes apply to every organization.</Warning>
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
          <div className="flex flex-col gap-1.5">
            <Label htmlFor="exercise-name">Exercise Name *</Label>
            <Input
              id="exercise-name"
              value={form.name}
              placeholder="e.g., Romanian Deadlift"
              onChange={(event) => setForm({ ...form, name: event.target.value })}
            />
            <SameNameWarning other={findSameName(exercises, form.name, editor.exerciseId)} />
          </div>
        )}

        <AliasField
          aliases={aliases.texts}
          text={aliases.typed}
          onTextChange={aliases.setTyped}
          onAdd={aliases.addTyped}
          onRemove={aliases.remove}
        />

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
          <div className="flex flex-col gap-2">
            <Label htmlFor="exercise-instructions">Instructions {isCustomizing ? '(Override)' : '(Optional)'}</Label>
            <Textarea
              id="exercise-instructions"
              value={form.instructions}
              placeholder={'Setup: Stand with feet hip-width apart...\nExecution: Hinge at the hips...'}
              onChange={(event) => setForm({ ...form, instructions: event.target.value })}
              className="min-h-45 flex-1"
            />
          </div>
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
      </div>

      {uploadPercent !== null && (
        <Progress value={uploadPercent} aria-label="Video upload" className="-mb-1 h-1 shrink-0 rounded-none" />
      )}
      <div className="flex shrink-0 justify-end gap-2 border-border border-t px-6 py-3 phone:px-4">
        <Button variant="outline" onClick={onClose}>
          Cancel
        </Button>
        <Button busy={isSaving} onClick={editor.save}>
          {uploadPercent !== null ? 'Uploading Video...' : SAVE_LABELS[mode]}
        </Button>
      </div>
    </>
  )
}

const Warning = ({ children }: { children: ReactNode }) => (
  <p className="flex gap-2 rounded-card bg-warning/11 px-3 py-2.5 text-dense text-warning">
    <TriangleAlert className="mt-0.5 size-4 shrink-0" />
    <span>{children}</span>
  </p>
)

function SameNameWarning({ other }: { other?: LibraryRecord }) {
  if (!other) return null
  return (
    <p data-testid="exercise-same-name" className="text-warning text-xs">
      {other.is_platform
        ? 'A platform exercise already has this name. Customize that one instead of adding a copy.'
        : 'One of your exercises already has this name. Saving adds a second one with the same name.'}
    </p>
  )
}
