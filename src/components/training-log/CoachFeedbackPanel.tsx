/*
 * Lets a coach write, edit and delete the comment on a logged workout and toggle reactions to it.
 * The panel switches between an editor and the sent comment, and the local value typed decides
 * which one shows. Typing goes through one helper that updates the state and the stored draft
 * together, so unfinished text can come back later. Server data comes from useWorkoutLogFeedback,
 * and nothing can be written until it has arrived.
 */
import { MessageSquareText, Pencil, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { ReactionChips, ReactionPicker } from '@/components/ui/Reactions'
import { Spinner } from '@/components/ui/Spinner'
import { Textarea } from '@/components/ui/Textarea'
import { useMessageDraft } from '@/hooks/chat/useMessageDraft'
import { toast } from '@/hooks/toast'
import { useWorkoutLogFeedback } from '@/hooks/training-log/useWorkoutLogFeedback'
import type { WorkoutLogComment } from '@/lib/training-log/records'

interface CoachFeedbackPanelProps {
  workoutLogId: string
  clientId: string
}

/** The coach's one comment on a logged workout, and any number of reactions. */
export function CoachFeedbackPanel({ workoutLogId, clientId }: CoachFeedbackPanelProps) {
  const { feedback, saveComment, removeComment, react } = useWorkoutLogFeedback(workoutLogId, clientId)
  // The key holds the workout's id, so the drafts of two workouts do not mix.
  const [draft, keepDraft] = useMessageDraft(`workout-comment:${workoutLogId}`)
  // Null means not editing, and an empty string means an editor that was cleared; the two must
  // stay distinct, because null brings the sent comment back. An empty draft becomes null here, so
  // a stored draft reopens the editor and a blank one does not.
  const [typed, setTyped] = useState(draft || null)
  // Keeps the state and the draft in step; null clears the draft. The Edit button calls setTyped
  // directly instead, so merely opening a comment does not store its unchanged text as a draft.
  const type = (text: string | null) => {
    setTyped(text)
    keepDraft(text ?? '')
  }
  const { data, isError, error, refetch, isFetching } = feedback
  const comment = data?.comment
  const text = typed ?? ''
  // Decides whether leaving needs a warning. Blank text and text equal to the sent comment, apart
  // from outer spaces, do not count. With no comment yet, any other text does.
  const isEdited = text.trim() !== '' && text.trim() !== comment?.body

  function handleSend() {
    // The editor and the draft are cleared on success alone, so a failed save leaves the text in
    // place for another try. While the save runs the field is read-only, so what gets cleared is
    // what was sent.
    saveComment.mutate(text.trim(), {
      onSuccess: () => {
        type(null)
        toast.success('Comment sent to the client’s conversation')
      },
    })
  }

  return (
    <section aria-label="Coach feedback" className="rounded-card border border-border p-3">
      <div className="flex flex-wrap items-center gap-2">
        <h3 className="mr-auto flex items-center gap-1.5 font-semibold text-heading">
          <MessageSquareText className="size-4 text-muted-foreground" />
          Coach feedback
        </h3>
        {data && (
          <>
            <ReactionChips reactions={data.reactions} onToggle={(emoji) => react.mutate(emoji)} />
            <ReactionPicker onPick={(emoji) => react.mutate(emoji)} />
          </>
        )}
      </div>

      {/* Without knowing the comment, sending one would replace it unseen. */}
      {!data && !isError && <Spinner label="Loading…" className="mx-auto my-4 text-muted-foreground" />}
      {!data && isError && <LoadFailed inline what="The feedback" error={error} busy={isFetching} onRetry={refetch} />}
      {data && (typed !== null || !comment) && (
        <div className="mt-2 flex flex-col gap-2">
          <UnsavedChangesGuard when={isEdited} isSaving={saveComment.isPending} onDiscard={() => type(null)} />
          <Textarea
            rows={2}
            aria-label="Comment"
            placeholder="One comment for the whole workout. It reaches the client's conversation when you save."
            value={text}
            readOnly={saveComment.isPending}
            onChange={(event) => type(event.target.value)}
          />
          <div className="flex justify-end gap-2">
            {comment && (
              <Button variant="ghost" size="sm" disabled={saveComment.isPending} onClick={() => type(null)}>
                Cancel
              </Button>
            )}
            <Button size="sm" disabled={text.trim() === ''} busy={saveComment.isPending} onClick={handleSend}>
              {comment ? 'Save changes' : 'Send comment'}
            </Button>
          </div>
        </div>
      )}
      {comment && typed === null && (
        <SentComment
          comment={comment}
          isDeleting={removeComment.isPending}
          onEdit={() => setTyped(comment.body)}
          onDelete={() => removeComment.mutate()}
        />
      )}
    </section>
  )
}

/**
 * The component holds no state: editing and deleting are passed up to the panel, which owns the
 * typed text and the mutations.
 */
interface SentCommentProps {
  comment: WorkoutLogComment
  isDeleting: boolean
  onEdit: () => void
  onDelete: () => void
}

/**
 * The buttons depend on can_change, not on mine, so the author's label and the right to edit are
 * separate questions. A comment by someone else without a name is signed "Coach".
 */
function SentComment({ comment, isDeleting, onEdit, onDelete }: SentCommentProps) {
  const { body, mine, can_change, user_name, created_at, updated_at } = comment
  // Both times must be present and differ; with one missing, the comment does not count as edited.
  const isEdited = Boolean(created_at && updated_at && created_at !== updated_at)
  return (
    <>
      <p className="wrap-anywhere mt-2 whitespace-pre-line text-sm">{body}</p>
      <div className="mt-1 flex flex-wrap items-center gap-1 text-muted-foreground text-xs">
        <span className="mr-auto">
          {mine ? 'You' : user_name || 'Coach'}
          {isEdited && ' · edited'}
        </span>
        {can_change && (
          <>
            <Button variant="ghost" size="sm" onClick={onEdit}>
              <Pencil />
              Edit
            </Button>
            <Button variant="ghost" size="sm" busy={isDeleting} onClick={onDelete}>
              <Trash2 />
              Delete
            </Button>
          </>
        )}
      </div>
    </>
  )
}
