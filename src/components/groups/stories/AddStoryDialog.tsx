import { Image, Video, X } from 'lucide-react'
import { useRef } from 'react'
import { Button } from '@/components/ui/Button'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import { useKeptInput } from '@/hooks/editing/useKeptInput'
import type { NewStory } from '@/hooks/groups/useGroupFiles'
import type { DialogProps } from '@/hooks/useDialog'

const KINDS = [
  { value: 'photo', label: 'Photo' },
  { value: 'video', label: 'Video' },
] as const

const blank = () => ({ mediaType: 'photo' as NewStory['mediaType'], file: null as File | null, caption: '' })

interface AddStoryDialogProps extends DialogProps {
  groupId: string
  /** Uploads and stores the story. The dialog keeps its values until that has succeeded. */
  onSubmit: (story: NewStory) => Promise<unknown>
}

/** "Cancel" keeps what was entered for the next opening. */
export function AddStoryDialog({ groupId, onSubmit, ...dialog }: AddStoryDialogProps) {
  const input = useKeptInput(`new-story-${groupId}`, blank)
  const { values, change, reset } = input
  const { mediaType, file, caption } = values
  const picker = useRef<HTMLInputElement>(null)
  const word = mediaType === 'photo' ? 'Photo' : 'Video'
  const Icon = mediaType === 'photo' ? Image : Video

  async function submit() {
    if (!file) return false
    await onSubmit({ mediaType, caption, file })
    reset()
  }

  return (
    <FormDialog
      {...dialog}
      keepsInput={input}
      icon={<Image />}
      title="Add Story"
      autoFocus={false}
      isDirty={file !== null || caption !== ''}
      canSubmit={file !== null}
      right={null}
      onSubmit={submit}
      submitLabel="Post Story"
    >
      <div>
        <p className="mb-1.5 font-medium text-sm">Media Type</p>
        <SegmentedChoice
          aria-label="Media Type"
          value={mediaType}
          options={KINDS}
          onChange={(next) => next !== mediaType && change({ mediaType: next, file: null })}
        />
      </div>
      <div>
        <p className="mb-1.5 font-medium text-sm">Select File</p>
        {file ? (
          <div className="flex items-center gap-2.5 rounded-card border border-border px-3 py-2 text-sm">
            <Icon className="size-4 shrink-0 text-muted-foreground" aria-hidden />
            <span className="wrap-anywhere min-w-0 flex-1">{file.name}</span>
            <Button
              variant="ghost"
              size="icon-sm"
              aria-label={`Remove ${file.name}`}
              onClick={() => change({ file: null })}
            >
              <X />
            </Button>
          </div>
        ) : (
          <Button variant="outline" className="w-full" onClick={() => picker.current?.click()}>
            <Icon />
            Select {word}
          </Button>
        )}
        <input
          ref={picker}
          type="file"
          hidden
          aria-label={`${word} of the story`}
          accept={mediaType === 'photo' ? 'image/*' : 'video/*'}
          onChange={(event) => {
            const chosen = event.target.files?.[0]
            event.target.value = ''
            if (chosen) change({ file: chosen })
          }}
        />
      </div>
      <Field label="Caption (optional)">
        {(field) => (
          <Input
            {...field}
            placeholder="Add a caption..."
            value={caption}
            onChange={(event) => change({ caption: event.target.value })}
          />
        )}
      </Field>
    </FormDialog>
  )
}
