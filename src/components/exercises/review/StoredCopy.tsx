/*
 * Switches between two views by `video.file`: a badge with a remove button when a copy is stored,
 * otherwise an upload control. Both mutations and the progress come from `useStoredCopy`, tied to
 * this exercise and video. The view changes when the parent passes a video whose `file` has
 * changed.
 */
import { Check, Trash2, Upload } from 'lucide-react'
import { useCallback } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button, buttonClass } from '@/components/ui/Button'
import { Spinner } from '@/components/ui/Spinner'
import { useUnloadPrompt } from '@/hooks/editing/useUnloadPrompt'
import { useStoredCopy } from '@/hooks/exercises/useReviewRow'
import { cn } from '@/lib/base/classes'
import type { YouTubeReference } from '@/lib/exercises/review/records'

/**
 * Lists types and extensions because a file may match by either, which helps where the system
 * knows no type for an ending. It narrows the file dialog and checks nothing about the file that
 * is chosen.
 */
const VIDEO_FILES = 'video/mp4,video/webm,video/quicktime,video/x-matroska,.mp4,.webm,.mov,.mkv'

/** Whether the server has the video itself, and the way to give it one or take it away. */
export function StoredCopy({ exerciseId, video }: { exerciseId: string; video: YouTubeReference }) {
  const { upload, percent, remove } = useStoredCopy(exerciseId, video.id)
  const isUploading = upload.isPending
  // The callback keeps its identity until `isUploading` changes, so a render for each new
  // percentage doesn't hand the hook a new function.
  useUnloadPrompt(useCallback(() => isUploading, [isUploading]))

  if (video.file) {
    const removal = 'Αφαίρεση αποθηκευμένου βίντεο (το link μένει)'
    return (
      <span className="flex items-center gap-1">
        <Badge variant="success" title="Το βίντεο είναι αποθηκευμένο στον server και το pipeline το χρησιμοποιεί">
          <Check />
          αποθηκευμένο
        </Badge>
        <Button
          variant="ghost"
          size="icon-sm"
          title={removal}
          aria-label={removal}
          disabled={remove.isPending}
          onClick={() => remove.mutate()}
        >
          <Trash2 />
        </Button>
      </span>
    )
  }
  // A label around the hidden input opens the file dialog without any script. The input is
  // visually hidden but still takes the keyboard focus, hence the ring by `focus-within`.
  // `aria-disabled` merely announces the state; the `disabled` on the input is what stops a second
  // choice during an upload.
  return (
    <label
      title="Ανέβασε το βίντεο (mp4/webm/mov). Το YouTube δεν αφήνει τον server να το κατεβάσει."
      aria-disabled={isUploading}
      className={cn(
        buttonClass('outline', 'sm'),
        'cursor-pointer tabular-nums focus-within:ring-3 focus-within:ring-field-halo',
      )}
    >
      {isUploading ? <Spinner /> : <Upload />}
      {isUploading ? `${percent}%` : 'ανέβασμα βίντεο'}
      <input
        type="file"
        accept={VIDEO_FILES}
        disabled={isUploading}
        className="sr-only"
        onChange={(event) => {
          // Has to be read before the value is emptied, since that also clears the input's file
          // list. Without a chosen file this is undefined and no upload starts.
          const file = event.target.files?.[0]
          // Emptied, so that choosing the same file again counts as a choice.
          event.target.value = ''
          if (file) upload.mutate(file)
        }}
      />
    </label>
  )
}
