/*
 * Renders one post of a group's feed as a card: author line, text or editor, attachments, counts,
 * the two buttons and the comment thread. The card reads and changes what was opened or typed
 * through `usePostState`, which keeps it in the `states` map, so a card that is unmounted and
 * mounted again finds it there. Work on the post itself leaves through `handlers`, with the post's
 * id added here, so the thread and the reaction picker never need to know it. Which menu entries
 * appear depends on whether the viewer wrote the post, is a coach, or is on a phone.
 */
import { formatDistanceToNow } from 'date-fns'
import { Flag, MessageSquare, Pencil, Pin, PinOff, SmilePlus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { TimeAgo } from '@/components/chat/messages/TimeAgo'
import { ActionsMenu } from '@/components/ui/ActionsMenu'
import { Avatar } from '@/components/ui/Avatar'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import type { ItemAction } from '@/components/ui/ItemActions'
import { Popover, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import { isHoverlessDevice, usePhoneLayout } from '@/hooks/layout'
import { toast } from '@/hooks/toast'
import { cn } from '@/lib/base/classes'
import { initialsOf } from '@/lib/base/names'
import { pluralize } from '@/lib/base/text'
import { memberName } from '@/lib/groups/members'
import { GROUP_REACTION_EMOJIS, topEmojis } from '@/lib/groups/posts'
import type { GroupComment, GroupPost, GroupReaction } from '@/lib/groups/records'
import { PostAttachments } from './PostAttachments'
import { PostBody, PostEditor } from './PostBody'
import { PostComments } from './PostComments'
import { type PostStates, usePostState } from './postStates'

/** What can be done with posts. Each resolves once the server has answered, and rejects when it failed. */
export interface PostHandlers {
  /**
   * `PostComments` waits for this promise before it clears the field, so it must not resolve
   * before the comment is stored.
   */
  addComment: (postId: string, text: string) => Promise<unknown>
  /**
   * Called for whichever emoji is picked, including the one that is already the viewer's own; the
   * card doesn't tell the two cases apart.
   */
  toggleReaction: (postId: string, emoji: string) => void
  remove: (postId: string) => void
  /**
   * `isPinned` is the present state, not the wished one: the menu passes `post.is_pinned` as it
   * stands, so "Unpin" sends true.
   */
  togglePin: (postId: string, isPinned: boolean) => void
  /**
   * `seen` is the text from the moment editing began, which can differ from the post's present
   * text if that changed in the meantime. `PostEditor` closes when this resolves and stays open
   * when it rejects.
   */
  edit: (postId: string, text: string, seen: string) => Promise<unknown>
}

interface GroupPostCardProps {
  post: GroupPost
  /** Nothing while they are unknown. */
  comments: GroupComment[] | undefined
  reactions: GroupReaction[]
  /** Through whom the coach acts; nothing while that is unknown. */
  actingMemberId: string | undefined
  /**
   * Allows pinning, and deleting posts of others; editing stays with the author.
   */
  isCoach: boolean
  handlers: PostHandlers
  /**
   * Must be the same map from one mount of the card to the next. It is changed in place, so a
   * change renders this card again but not its neighbours.
   */
  states: PostStates
}

export function GroupPostCard(props: GroupPostCardProps) {
  const { post, comments, reactions, actingMemberId, isCoach, handlers, states } = props
  // The map is read for the first render only, as the initial value of a `useState`. A card must
  // therefore not be reused for another post: give it a key made from the post's id, or the old
  // post's state would show under the new one.
  const [state, change] = usePostState(states, post.id)
  // The first match is taken, so this counts on one reaction per member. While the acting member
  // is unknown, no reaction that carries a member id matches and nothing is highlighted.
  const own = reactions.find((reaction) => reaction.member_id === actingMemberId)?.emoji
  const name = memberName(post.author?.client)
  // Unknown comments count as 0 here, which merely hides the counter. `PostComments` gets the
  // undefined list itself, because it has to tell "unknown" from "none".
  const commentCount = comments?.length ?? 0
  // Most posts are by the coach: their first words tell them apart.
  const label = [`Post by ${name}`, post.body.slice(0, 40)].filter(Boolean).join(': ')

  // Editing is told by `edited` being null or not, never by its being empty: a field cleared to ''
  // is still an open editor. Choosing Edit copies the body into both `edited` and `seen`; typing
  // changes only `edited`, so `seen` stays the text to compare with. Cancelling sets `edited` back
  // to null, and saving ends the same way, because the editor calls `onCancel` after success.
  return (
    <Card className="overflow-hidden">
      <article aria-label={label}>
        <div className="p-4">
          <header className="flex items-start gap-3">
            <Avatar initials={initialsOf(name)} name={name} size="lg" />
            <div className="min-w-0 flex-1">
              <div className="flex flex-wrap items-center gap-x-2 gap-y-1">
                <span className="wrap-anywhere font-semibold text-sm">{name}</span>
                {post.author?.role === 'coach' && <Badge variant="primary">Coach</Badge>}
                {post.author?.role === 'moderator' && <Badge variant="info">Mod</Badge>}
                {post.is_pinned && (
                  <span className="inline-flex items-center gap-1 text-muted-foreground text-xs">
                    <Pin className="size-3" aria-hidden />
                    Pinned
                  </span>
                )}
              </div>
              <TimeAgo moment={post.created_at} className="text-muted-foreground text-xs" />
            </div>
            <PostActions
              post={post}
              authorName={name}
              isOwn={actingMemberId !== undefined && actingMemberId === post.author_member_id}
              isCoach={isCoach}
              handlers={handlers}
              onEdit={() => change({ edited: post.body, seen: post.body })}
            />
          </header>
          {state.edited === null ? (
            <PostBody
              body={post.body}
              isExpanded={state.isExpanded}
              onExpand={(isExpanded) => change({ isExpanded })}
            />
          ) : (
            <PostEditor
              body={state.seen}
              text={state.edited}
              onChange={(edited) => change({ edited })}
              onCancel={() => change({ edited: null })}
              onSave={(text) => handlers.edit(post.id, text, state.seen)}
            />
          )}
          {post.attachments_json && post.attachments_json.length > 0 && (
            <PostAttachments attachments={post.attachments_json} />
          )}
          {(reactions.length > 0 || commentCount > 0) && (
            <div className="mt-3 flex min-h-6 items-center justify-between gap-2 text-muted-foreground text-xs">
              <span>
                {reactions.length > 0 && (
                  <>
                    {topEmojis(reactions).join(' ')} <span className="tabular-nums">{reactions.length}</span>
                  </>
                )}
              </span>
              {commentCount > 0 && (
                <button
                  type="button"
                  className="finger-margin relative hover:underline"
                  onClick={() => change({ showsComments: true })}
                >
                  {pluralize(commentCount, 'comment')}
                </button>
              )}
            </div>
          )}
        </div>
        <div className="grid grid-cols-2 border-border border-t">
          <ReactButton own={own} onPick={(emoji) => handlers.toggleReaction(post.id, emoji)} />
          <Button
            variant="ghost"
            className="rounded-none"
            aria-expanded={state.showsComments}
            onClick={() => change({ showsComments: !state.showsComments })}
          >
            <MessageSquare />
            Comment
          </Button>
        </div>
        {state.showsComments && (
          <PostComments
            comments={comments}
            showsAll={state.showsAllComments}
            onShowAll={() => change({ showsAllComments: true })}
            draft={state.comment}
            onDraftChange={(comment) => change({ comment })}
            onSend={(text) => handlers.addComment(post.id, text)}
          />
        )}
      </article>
    </Card>
  )
}

interface PostActionsProps {
  post: GroupPost
  authorName: string
  /**
   * False while the acting member is unknown, so Edit isn't offered before the author is certain.
   */
  isOwn: boolean
  isCoach: boolean
  handlers: PostHandlers
  /**
   * Opens the editor in the card; nothing is sent until Save is pressed there.
   */
  onEdit: () => void
}

/**
 * Shows a message and nothing else: no handler is called and nothing is stored.
 */
const sayNotYet = () =>
  toast.info('Posts can’t be reported yet', { description: 'A coach of the group can delete the post.' })

function PostActions({ post, authorName, isOwn, isCoach, handlers, onEdit }: PostActionsProps) {
  const isPhone = usePhoneLayout()
  const [isAsking, setIsAsking] = useState(false)

  // Both ways end in `handlers.remove`. With a hovering pointer it is called at once; without one
  // the dialog opens first, and its confirm button makes the call.
  function handleDelete() {
    // A finger has no pointer to aim with.
    if (isHoverlessDevice()) setIsAsking(true)
    else handlers.remove(post.id)
  }

  const pin = post.is_pinned
    ? { label: 'Unpin', sublabel: 'Remove it from the top of the feed', icon: <PinOff /> }
    : { label: 'Pin', sublabel: 'Keep it at the top of the feed', icon: <Pin /> }
  // The order here is the order in the menu. A coach gets Pin, Edit and Delete on their own post,
  // and Pin, Report and Delete on someone else's, where a phone leaves out Report. Somebody who is
  // no coach, looking at another's post on a phone, gets an empty list.
  const possible: (ItemAction | false)[] = [
    isCoach && { ...pin, onClick: () => handlers.togglePin(post.id, post.is_pinned) },
    isOwn && { label: 'Edit', icon: <Pencil />, opensField: true, onClick: onEdit },
    !isOwn && !isPhone && { label: 'Report', icon: <Flag />, onClick: sayNotYet },
    (isOwn || isCoach) && {
      label: 'Delete',
      sublabel: 'For everyone in the group',
      icon: <Trash2 />,
      destructive: true,
      onClick: handleDelete,
    },
  ]
  // The conditions above are real booleans, so an entry that doesn't apply is exactly `false` and
  // this comparison is enough to drop it.
  const actions = possible.filter((action) => action !== false)

  // `created_at` must be a date that can be parsed, since `formatDistanceToNow` throws on an
  // invalid one. The dialog stands beside the menu and is opened by `isAsking`, so it doesn't hang
  // on the menu's entries.
  return (
    <>
      <ActionsMenu
        itemName="Post"
        subtitle={`${authorName} · ${formatDistanceToNow(Date.parse(post.created_at), { addSuffix: true })}`}
        triggerLabel="Post actions"
        triggerClassName="-mt-1 -mr-1"
        actions={actions}
      />
      <ConfirmDialog
        open={isAsking}
        onOpenChange={setIsAsking}
        title="Delete this post for everyone in the group?"
        description="This cannot be undone."
        confirmLabel="Delete"
        destructive
        onConfirm={() => handlers.remove(post.id)}
      />
    </>
  )
}

/**
 * `own` decides the look of the trigger: the viewer's emoji in the primary colour, or a neutral
 * icon when there is none. The emoji is hidden from screen readers there, and the picker marks it
 * with `aria-pressed` instead.
 */
function ReactButton({ own, onPick }: { own: string | undefined; onPick: (emoji: string) => void }) {
  const [isOpen, setIsOpen] = useState(false)
  return (
    <Popover open={isOpen} onOpenChange={setIsOpen}>
      <PopoverTrigger asChild>
        <Button variant="ghost" className={cn('rounded-none border-border border-r', own && 'text-primary')}>
          {own ? <span aria-hidden>{own}</span> : <SmilePlus />}
          React
        </Button>
      </PopoverTrigger>
      <PopoverContent side="top" className="flex w-auto gap-1 p-1.5">
        {GROUP_REACTION_EMOJIS.map((emoji) => (
          <button
            key={emoji}
            type="button"
            aria-label={`React with ${emoji}`}
            aria-pressed={emoji === own}
            onClick={() => {
              onPick(emoji)
              // `isOpen` controls the popover, so a pick has to close it by hand.
              setIsOpen(false)
            }}
            className={cn(
              'flex size-9 items-center justify-center rounded-control text-xl hover:bg-accent touch:size-11',
              emoji === own && 'bg-primary/12',
            )}
          >
            {emoji}
          </button>
        ))}
      </PopoverContent>
    </Popover>
  )
}
