/*
 * Writes a new post: text, picked files and links are collected here and handed to `onSubmit`
 * together. What was typed and attached stays until that promise resolves, so a failed post can be
 * sent again. Leaving the page during posting is the delicate part: the guard's answer reaches the
 * running submission through `isDiscarded`, and once `onGoingOut` has been called a discard no
 * longer has any effect. The file buttons share one hidden input, with a ref remembering which of
 * them opened it.
 */
import { X } from 'lucide-react'
import { useRef, useState } from 'react'
import { Avatar } from '@/components/ui/Avatar'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Input } from '@/components/ui/Input'
import { Textarea } from '@/components/ui/Textarea'
import { useMessageDraft } from '@/hooks/chat/useMessageDraft'
import { leaveAnswered } from '@/hooks/editing/leavePage'
import { useComposer } from '@/hooks/editing/useComposer'
import type { NewPost } from '@/hooks/groups/useGroupFeed'
import { type DraftAttachment, newAttachment } from '@/lib/groups/posts'
import type { PostAttachment } from '@/lib/groups/records'
import { ATTACHMENT_ICONS, placeholderStyle } from './PostAttachments'

/**
 * `as const` keeps the types as literals, so they can index `ATTACHMENT_ICONS` and be given to
 * `newAttachment`.
 */
const FILE_KINDS = [
  { type: 'photo', label: 'Photo', accept: 'image/*' },
  { type: 'video', label: 'Video', accept: 'video/*' },
  { type: 'pdf', label: 'PDF', accept: '.pdf' },
] as const

/** On a phone all four stand in one line with "Post". */
const KIND_CLASS = 'phone:gap-1 phone:px-1.5 phone:text-dense'

interface PostComposerProps {
  groupId: string
  /** Resolves once the post is stored. Until then nothing typed is taken away. */
  onSubmit: (post: NewPost) => Promise<unknown>
}

export function PostComposer({ groupId, onSubmit }: PostComposerProps) {
  // The key holds the group's id, so drafts for different groups stay apart.
  const [text, setText] = useMessageDraft(`group-post:${groupId}`)
  const [attachments, setAttachments] = useState<DraftAttachment[]>([])
  const [isLinking, setIsLinking] = useState(false)
  const [url, setUrl] = useState('')
  /** The attachments of the post that is on its way. */
  const [sent, setSent] = useState<DraftAttachment[] | null>(null)
  // Compared with null because a post of text alone has an empty array in `sent` and is on its way
  // all the same.
  const isPosting = sent !== null
  // Set by the submission through `onGoingOut`. From then on the guard shows saving, and
  // discarding does nothing.
  const [isGoingOut, setIsGoingOut] = useState(false)
  // A ref, because the function given to `onSubmit` reads it long after the render that made it; a
  // state value would be frozen at what it was when Post was pressed.
  const isDiscarded = useRef(false)
  const picker = useRef<HTMLInputElement>(null)
  // Remembers the pressed button until the input's change event, which doesn't say which one it
  // was. Nothing drawn depends on it, so no render is needed.
  const kind = useRef<(typeof FILE_KINDS)[number]>(FILE_KINDS[0])
  const isEmpty = text.trim() === '' && attachments.length === 0
  const send = useComposer(isEmpty)

  // Builds on the latest list, not on the one of this render, so attachments added in quick
  // succession don't replace each other.
  const attach = (attachment: Parameters<typeof newAttachment>[0]) =>
    setAttachments((last) => [...last, newAttachment(attachment)])

  // `accept` is written straight to the element because it must be in place before `click()` opens
  // the dialog; a state change would arrive only with the next render.
  function pickFile(chosen: (typeof FILE_KINDS)[number]) {
    kind.current = chosen
    if (!picker.current) return
    picker.current.accept = chosen.accept
    picker.current.click()
  }

  // An empty field does nothing and stays open. The address serves as description too, which lets
  // the finished link card print it once. It isn't checked here: `AttachmentBlock` passes it
  // through `webLink` when the post is shown.
  function addLink() {
    if (!url) return
    attach({ type: 'link', url, description: url, title: 'Link Preview' })
    setUrl('')
    setIsLinking(false)
  }

  async function post() {
    // `attachments` is this render's list throughout the function, so what is sent is also what
    // gets removed later. If A and B are sent and C is picked meanwhile, filtering the latest list
    // by identity leaves C.
    setSent(attachments)
    // Must be reset before sending, or a discard from an earlier attempt would count against this
    // post.
    isDiscarded.current = false
    try {
      await send(() =>
        onSubmit({
          body: text,
          attachments,
          // The ref is read only after `leaveAnswered()` has resolved. Read at once, it could
          // still be false while the question about leaving is open.
          isDiscarded: () => leaveAnswered().then(() => isDiscarded.current),
          onGoingOut: () => setIsGoingOut(true),
        }),
      )
      // By now another text may have been begun here.
      if (isDiscarded.current) return
      setText('')
      // One picked meanwhile belongs to the next post.
      setAttachments((last) => last.filter((one) => !attachments.includes(one)))
    } catch {
      // The mutation has said what happened; everything is still here.
    } finally {
      // Also runs after the early return for a discarded post, so the composer is never left
      // locked.
      setSent(null)
      setIsGoingOut(false)
    }
  }

  // During posting only the text is frozen, by `inert`; files and links can still be added for the
  // next post. Chips that are part of the running post get no remove button, since taking them
  // away here wouldn't take them out of what was sent. A half-typed link also counts as unsaved
  // for the guard, though not for the Post button.
  return (
    <Card className="p-4">
      <UnsavedChangesGuard
        when={!isEmpty || url !== ''}
        isSaving={isGoingOut}
        onDiscard={() => {
          // It arrives all the same. Should it not, its text is still here.
          if (isGoingOut) return
          // Marks the running submission as discarded, so that `post()` stops before it clears the
          // field, where a new text may stand by then.
          isDiscarded.current = true
          setText('')
        }}
      />
      <div inert={isPosting} className="flex gap-3">
        <Avatar initials="CA" size="lg" />
        <Textarea
          aria-label="Write something"
          placeholder="Write something…"
          rows={2}
          value={text}
          onChange={(event) => setText(event.target.value)}
          className="min-w-0 flex-1 phone:text-base"
        />
      </div>
      {attachments.length > 0 && (
        <ul className="mt-3 flex flex-wrap gap-2">
          {attachments.map((attachment) => (
            <AttachmentChip
              key={attachment.id}
              attachment={attachment}
              onRemove={
                sent?.includes(attachment)
                  ? undefined
                  : () => setAttachments((last) => last.filter(({ id }) => id !== attachment.id))
              }
            />
          ))}
        </ul>
      )}
      {isLinking && (
        <div className="mt-3 flex items-center gap-2">
          <Input
            autoFocus
            aria-label="URL"
            placeholder="Paste URL..."
            value={url}
            onChange={(event) => setUrl(event.target.value)}
            onKeyDown={(event) => event.key === 'Enter' && addLink()}
          />
          <Button variant="outline" onClick={addLink}>
            Add
          </Button>
          <Button variant="ghost" size="icon" aria-label="Close" onClick={() => setIsLinking(false)}>
            <X />
          </Button>
        </div>
      )}
      <div className="mt-3 flex flex-wrap items-center gap-1 phone:gap-0">
        {FILE_KINDS.map((one) => {
          const Icon = ATTACHMENT_ICONS[one.type]
          return (
            <Button key={one.type} variant="ghost" size="sm" className={KIND_CLASS} onClick={() => pickFile(one)}>
              <Icon />
              {one.label}
            </Button>
          )
        })}
        <Button
          variant="ghost"
          size="sm"
          className={KIND_CLASS}
          aria-expanded={isLinking}
          onClick={() => setIsLinking(true)}
        >
          <ATTACHMENT_ICONS.link />
          Link
        </Button>
        <Button className="ml-auto" disabled={isEmpty} busy={isPosting} onClick={post}>
          Post
        </Button>
      </div>
      <input
        ref={picker}
        type="file"
        hidden
        aria-label="File to attach"
        onChange={(event) => {
          // Taken before the value is reset, because the reset empties the input's file list.
          const file = event.target.files?.[0]
          // The same file can be chosen again.
          event.target.value = ''
          // The type comes from the button pressed, not from the file: `accept` only guides the
          // dialog, and a browser may let another kind through. When nothing was chosen, nothing
          // is attached.
          if (file) attach({ type: kind.current.type, filename: file.name, file })
        }}
      />
    </Card>
  )
}

/**
 * Without `onRemove` the chip has no remove button; that is how the composer locks what is being
 * sent.
 */
function AttachmentChip({ attachment, onRemove }: { attachment: PostAttachment; onRemove?: () => void }) {
  const { type, filename, title } = attachment
  const Icon = ATTACHMENT_ICONS[type]
  // A picked file goes by its filename, and a link by its title, so its chip reads "Link Preview".
  // Tiles don't print the name, which is why it is also set as the item's `title`.
  const name = filename ?? title ?? type
  const isTile = type === 'photo' || type === 'video'
  return (
    <li
      title={name}
      className={
        isTile
          ? 'relative flex size-16 items-center justify-center rounded-card bg-muted text-white'
          : 'relative flex h-16 max-w-56 items-center gap-2 rounded-card border border-border px-3 pr-6 text-dense'
      }
      style={isTile ? placeholderStyle(attachment) : undefined}
    >
      <Icon className="size-5 shrink-0" aria-hidden />
      {!isTile && <span className="wrap-anywhere line-clamp-2">{name}</span>}
      {onRemove && (
        <button
          type="button"
          aria-label={`Remove ${name}`}
          onClick={onRemove}
          className="finger-margin absolute -top-1.5 -right-1.5 flex size-5 items-center justify-center rounded-full bg-foreground text-background"
        >
          <X className="size-3" />
        </button>
      )}
    </li>
  )
}
