/*
 * Shows a group's posts with their comments and reactions, which come from three separate queries
 * and are joined here by post id. Text that is typed but not sent sits in a map shared with the
 * cards; the feed reads it to decide which posts to keep and whether to warn before leaving.
 * Deleted ids are collected in a set that the handlers fill and the keeping rule reads. Both
 * collections are changed in place, so writing to them renders nothing.
 */
import { useCallback, useMemo, useState } from 'react'
import { Card } from '@/components/ui/Card'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { VirtualList } from '@/components/ui/lists/VirtualList'
import { Skeleton } from '@/components/ui/Skeleton'
import { useKeptItems } from '@/hooks/editing/useKeptItems'
import {
  useAddGroupComment,
  useDeleteGroupPost,
  useGroupComments,
  useGroupPosts,
  useGroupReactions,
  useToggleGroupReaction,
  useUpdateGroupPost,
} from '@/hooks/groups/useGroupFeed'
import { groupBy } from '@/lib/base/objects'
import type { GroupComment, GroupPost, GroupReaction } from '@/lib/groups/records'
import { GroupPostCard, type PostHandlers } from './GroupPostCard'
import { hasUnsentText, type PostStates } from './postStates'

interface GroupFeedProps {
  groupId: string
  actingMemberId: string | undefined
  isCoach: boolean
}

/**
 * A shared constant gives a post without entries the same prop on each render, where a fresh []
 * would look like a change.
 */
const NO_COMMENTS: GroupComment[] = []
const NO_REACTIONS: GroupReaction[] = []

/** The posts of a group, as the server orders them. */
export function GroupFeed({ groupId, actingMemberId, isCoach }: GroupFeedProps) {
  const posts = useGroupPosts(groupId)
  const { data: comments, isError: isWithoutComments, isFetching, refetch } = useGroupComments(groupId)
  const { data: reactions } = useGroupReactions(groupId)
  // Kept in state without a setter, just to have one map for the life of the feed. The guard
  // against leaving looks into it when asked, so it sees the latest text even without a render.
  const [states] = useState<PostStates>(() => new Map())
  const [removed] = useState(() => new Set<string>())
  const handlers = usePostHandlers(groupId, removed)
  // A post with unsent text is to be kept, unless it was deleted here: deleting it gives up that
  // text too.
  const shown = useKeptItems(posts.data, ({ id }) => !removed.has(id) && hasUnsentText(states.get(id)))

  // Stays undefined until the comments have arrived. A card can thus tell comments that are not
  // loaded, undefined, from a post that has none, NO_COMMENTS.
  const commentsOf = useMemo(() => comments && groupBy(comments, (comment) => comment.post_id), [comments])
  // Only reactions to posts are grouped, since the id of another kind of target is not a post id.
  // Unlike comments, reactions that are not loaded look the same as none.
  const reactionsOf = useMemo(
    () =>
      groupBy(
        (reactions ?? []).filter((reaction) => reaction.target_type === 'post'),
        (reaction) => reaction.target_id,
      ),
    [reactions],
  )
  const renderPost = useCallback(
    (post: GroupPost) => (
      <GroupPostCard
        post={post}
        comments={commentsOf && (commentsOf.get(post.id) ?? NO_COMMENTS)}
        reactions={reactionsOf.get(post.id) ?? NO_REACTIONS}
        actingMemberId={actingMemberId}
        isCoach={isCoach}
        handlers={handlers}
        states={states}
      />
    ),
    [commentsOf, reactionsOf, actingMemberId, isCoach, handlers, states],
  )

  // The order of the checks matters: while loading there are no posts either, so testing for them
  // first would show a failure. An empty list is a successful answer and gets its own text.
  if (posts.isPending) return [0, 1].map((at) => <PostSkeleton key={at} />)
  if (!shown) {
    return <LoadFailed what="The posts" error={posts.error} onRetry={posts.refetch} busy={posts.isFetching} />
  }
  if (shown.length === 0) {
    return (
      <Card className="px-4 py-10 text-center">
        <p className="font-semibold text-roomy">No posts yet</p>
        <p className="mt-1 text-muted-foreground text-sm">Share the first update with your community!</p>
      </Card>
    )
  }
  return (
    <>
      <UnsavedChangesGuard when={() => [...states.values()].some(hasUnsentText)} />
      {isWithoutComments && !comments && <LoadFailed inline what="The comments" onRetry={refetch} busy={isFetching} />}
      <VirtualList
        items={shown}
        rowHeight={220}
        gap={16}
        getKey={(post) => post.id}
        renderItem={renderPost}
        label="Posts"
      />
    </>
  )
}

/** The same object between renders, or every card would render with every letter typed in the composer. */
function usePostHandlers(groupId: string, removed: Set<string>): PostHandlers {
  // Only the functions are taken from the mutations, as they are the dependencies of the memo
  // below: the handlers stay the same object just as long as each of these does.
  const { mutateAsync: addComment } = useAddGroupComment(groupId)
  const { mutate: toggleReaction } = useToggleGroupReaction(groupId)
  const { mutate: remove } = useDeleteGroupPost(groupId)
  const { mutate: change, mutateAsync: save } = useUpdateGroupPost(groupId)
  return useMemo(
    () => ({
      // Hands back the promise, as `edit` does, so the caller can wait for the result and keep the
      // text if sending fails.
      addComment: (postId, body) => addComment({ postId, body }),
      toggleReaction: (postId, emoji) => toggleReaction({ postId, emoji }),
      remove: (postId) => {
        // Marked before the request starts, so that the keeping rule already lets the post go when
        // it disappears from the list.
        removed.add(postId)
        remove(postId)
      },
      // Takes the present state and sends its opposite: a pinned post, true, is sent as false.
      togglePin: (id, isPinned) => change({ id, is_pinned: !isPinned }),
      // `seen` is sent along as the former body, next to the new one.
      edit: (id, body, seen) => save({ id, body, was: { body: seen } }),
    }),
    [addComment, toggleReaction, remove, removed, change, save],
  )
}

const PostSkeleton = () => (
  <Card className="p-4">
    <div className="flex items-center gap-3">
      <Skeleton className="size-10 rounded-full" />
      <div className="flex flex-col gap-2">
        <Skeleton className="h-3 w-28" />
        <Skeleton className="h-3 w-20" />
      </div>
    </div>
    <Skeleton className="mt-4 h-3 w-full" />
    <Skeleton className="mt-2 h-3 w-2/3" />
  </Card>
)
