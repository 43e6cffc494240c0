/*
 * Shows a post's comments with a field to write another. The draft and the choice to show the
 * whole thread belong to the parent, so closing the thread, which unmounts this component, loses
 * neither; only the sending flag lives here.
 */
import { type FormEvent, useState } from 'react'
import { TimeAgo } from '@/components/chat/messages/TimeAgo'
import { Avatar } from '@/components/ui/Avatar'
import { Button } from '@/components/ui/Button'
import { Input } from '@/components/ui/Input'
import { useComposer } from '@/hooks/editing/useComposer'
import { initialsOf } from '@/lib/base/names'
import { memberName } from '@/lib/groups/members'
import type { GroupComment } from '@/lib/groups/records'

/** What shows of a long conversation at first. */
const LAST_SHOWN = 2

interface PostCommentsProps {
  /** Nothing while they are unknown. */
  comments: GroupComment[] | undefined
  showsAll: boolean
  onShowAll: () => void
  draft: string
  onDraftChange: (text: string) => void
  /** Resolves once the comment is stored. */
  onSend: (text: string) => Promise<unknown>
}

export function PostComments({ comments, showsAll, onShowAll, draft, onDraftChange, onSend }: PostCommentsProps) {
  const [isSending, setIsSending] = useState(false)
  const isEmpty = draft.trim() === ''
  const send = useComposer(isEmpty)
  // Undefined and empty differ below: an unknown list shows neither comments nor a hint, while an
  // empty one invites the first comment.
  const count = comments?.length ?? 0
  // Takes the end of the list, so it counts on the newest comments coming last. Of five, the
  // fourth and fifth show under "View all 5 comments"; with one or two, the slice is the whole
  // list.
  const shown = showsAll ? comments : comments?.slice(-LAST_SHOWN)

  async function handleSubmit(event: FormEvent) {
    // Otherwise the browser would submit the form itself and reload the page.
    event.preventDefault()
    // Enter in the field submits too, so blank text and a second submit during sending are stopped
    // here and not only at the button.
    if (isEmpty || isSending) return
    setIsSending(true)
    try {
      await send(() => onSend(draft))
      // Reached only after success. The field is read-only during sending, so no newer words are
      // wiped.
      onDraftChange('')
    } catch {
      // The mutation has said what happened, and the words are still in the field.
    } finally {
      setIsSending(false)
    }
  }

  return (
    <div className="flex flex-col gap-3 border-border border-t px-4 py-3">
      {count > LAST_SHOWN && !showsAll && (
        <Button variant="link" size="sm" className="-my-1 self-start px-0 touch:px-0" onClick={onShowAll}>
          View all {count} comments
        </Button>
      )}
      {comments?.length === 0 && (
        <p className="text-muted-foreground text-sm">No comments yet. Start the conversation.</p>
      )}
      {shown?.map((comment) => {
        const name = memberName(comment.author?.client)
        return (
          <div key={comment.id} className="flex items-start gap-2.5">
            <Avatar initials={initialsOf(name)} name={name} size="sm" />
            <div className="min-w-0">
              <div className="rounded-card bg-muted px-3 py-2 text-sm">
                <p className="wrap-anywhere font-semibold">{name}</p>
                <p className="wrap-anywhere whitespace-pre-wrap">{comment.body}</p>
              </div>
              <TimeAgo moment={comment.created_at} className="ml-3 text-caption text-muted-foreground" />
            </div>
          </div>
        )
      })}
      <form onSubmit={handleSubmit} className="flex items-center gap-2">
        <Avatar initials="CA" size="sm" />
        <Input
          aria-label="Write a comment"
          placeholder="Write a comment..."
          value={draft}
          readOnly={isSending}
          onChange={(event) => onDraftChange(event.target.value)}
          className="min-w-0 flex-1"
        />
        <Button type="submit" variant="outline" disabled={isEmpty} busy={isSending}>
          Post
        </Button>
      </form>
    </div>
  )
}
