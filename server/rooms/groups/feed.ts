/*
 * Serves what coaches put into a group: posts, comments, reactions, stories and shared files. For
 * posts, comments and stories, `beforeWrite` finds the group or post with `reachable` and enters
 * the acting coach's membership as the author; reactions have a toggle route of their own. The
 * lists under `/groups/:id` are cut down to what the caller may see by `withAuthors`,
 * `ofMembersSeen` and `toPostsSeen`. Stories expire, and the list and the clean-up job share one
 * age limit.
 */
import { z } from 'zod'
import { clientsSeen, reachable } from '../../access'
import { type Call, route } from '../../app'
import { forbidden, invalid, notFound } from '../../errors'
import { freeForm, link, notStored, typedNumber } from '../../fields'
import { job } from '../../jobs'
import { type Resource, resource } from '../../resource'
import { contentFiles } from '../content/records'
import { actingMember, ofMembersSeen, removeAnswers, withAuthors } from './members'
import {
  type CommentRow,
  type GroupRow,
  groupComments,
  groupPosts,
  groupReactions,
  groupResources,
  groupStories,
  groups,
  type PostRow,
  type ResourceRow,
  type StoryRow,
} from './records'

const STORY_HOURS = 24

const text = z.string().max(20_000, 'This text is too long: it can have 20,000 characters.')

/** Who writes is the signed-in coach, whatever member the request names. */
function signed<T extends { group_id: string }>(changes: Partial<T>, call: Call): Partial<T> {
  // Throws when the caller can't reach the group. The author fields come last in the result, so
  // they win over any that the request brought.
  const group = reachable(call, groups, changes.group_id!)
  return { ...changes, author_member_id: actingMember(call, group).id, author_client_id: null }
}

const groupAsked = (call: Call): GroupRow => reachable(call, groups, call.params.id!)

/**
 * The records may come from several groups while `withAuthors` works on one, so they are passed
 * singly. One that it leaves out vanishes from the answer.
 */
const oneWithAuthor = (found: (PostRow | CommentRow | StoryRow)[], call: Call) =>
  found.flatMap((one) => withAuthors(call, reachable(call, groups, one.group_id), [one]))

const posts: Resource<PostRow> = {
  path: '/group-posts',
  of: groupPosts,
  write: 'member',
  only: ['create', 'update', 'remove'],
  fields: z.object({
    group_id: z.string().max(200),
    body: text.default(''),
    attachments_json: freeForm(100, z.array(z.looseObject({ id: z.string(), type: z.string() }))).default([]),
    is_pinned: z.boolean().default(false),
  }),
  notStored: ['author', 'author_member_id'],
  present: oneWithAuthor,
  // Runs for new posts and for changes; `before` is missing for a new one. The check for an empty
  // post looks at the merged result: clearing the text is fine as long as an attachment remains.
  beforeWrite: (changes, call, before) => {
    const { body = '', attachments_json } = { ...before, ...changes }
    if (!body.trim() && !attachments_json?.length) throw invalid('body', 'Please write something.')
    if (!before) return signed(changes, call)
    // A post stays in its group: a group_id in a change is dropped.
    const { group_id, ...allowed } = changes
    const isRewritten = 'body' in allowed || 'attachments_json' in allowed
    // Authorship is compared by membership, not by user, so coaches who act through the same one
    // can rewrite each other's posts. Pinning alone skips this check.
    if (isRewritten && actingMember(call, reachable(call, groups, before.group_id)).id !== before.author_member_id) {
      throw forbidden('Only who wrote a post can change it.')
    }
    return allowed
  },
  // Comments and reactions hang on the post's id and would be left without a post.
  beforeRemove: (post, call) => removeAnswers(call.store, post.id),
  undoable: true,
}
resource(posts)

// Pinned posts stay on top, then the newest first.
route('GET', '/groups/:id/posts', (call) => {
  const group = groupAsked(call)
  const found = call.store.list(groupPosts, { group_id: group.id }, { order: '-created_at' })
  return withAuthors(call, group, [...found.filter((post) => post.is_pinned), ...found.filter((one) => !one.is_pinned)])
})

resource<CommentRow>({
  path: '/group-comments',
  of: groupComments,
  write: 'member',
  only: ['create', 'remove'],
  fields: z.object({ post_id: z.string().max(200), body: text.trim().min(1, 'Please write something.') }),
  notStored: ['author', 'author_member_id'],
  present: oneWithAuthor,
  beforeWrite: (changes, call) => {
    // The request names only the post. Group and organisation are taken from that post, so a
    // comment can't end up in a different group than what it answers.
    const { group_id, org_id } = reachable(call, groupPosts, changes.post_id!)
    return signed({ ...changes, group_id, org_id }, call)
  },
  // Under the post of a client whom the caller may not see, nothing is theirs to delete.
  beforeRemove: ({ post_id }, call) => void reachable(call, groupPosts, post_id),
})

/** Answers to the posts that the caller may see. Others may tell of clients who are not assigned to them. */
function toPostsSeen<T>(call: Call, group: GroupRow, answers: T[], postOf: (answer: T) => string): T[] {
  // Nothing returned here means that the caller's view isn't limited to certain clients, so the
  // answers need no filter.
  if (!clientsSeen(call, group.org_id)) return answers
  // `withAuthors` leaves out posts whose author the caller may not see; the ids that remain decide
  // which answers stay.
  const posts = withAuthors(call, group, call.store.list(groupPosts, { group_id: group.id }))
  const seen = new Set(posts.map(({ id }) => id))
  return answers.filter((answer) => seen.has(postOf(answer)))
}

route('GET', '/groups/:id/comments', (call) => {
  const group = groupAsked(call)
  const comments = withAuthors(call, group, call.store.list(groupComments, { group_id: group.id }))
  return toPostsSeen(call, group, comments, (comment) => comment.post_id)
})

route('GET', '/groups/:id/reactions', (call) => {
  const group = groupAsked(call)
  const reactions = ofMembersSeen(call, group, call.store.list(groupReactions, { group_id: group.id }))
  return toPostsSeen(call, group, reactions, (reaction) => reaction.target_id)
})

const reaction = z.object({
  target_type: z.literal('post'),
  target_id: z.string().max(200),
  emoji: z.string().min(1).max(32),
  ...notStored('member_id'),
})

// A member has one reaction to a post: another emoji replaces it, the same one again takes it back.
route('POST', '/group-reactions/toggle', 'member', (call) => {
  const { target_type, target_id, emoji } = reaction.parse(call.body)
  const { group_id, org_id } = reachable(call, groupPosts, target_id)
  const member = actingMember(call, reachable(call, groups, group_id))
  // Looks up this member's reactions to the post before any is removed; the comparison with the
  // new emoji further down needs them.
  const given = call.store.list(groupReactions, { target_id, member_id: member.id })
  // Whatever was given goes first, in both cases. After 🔥, a 👏 removes the 🔥 and is inserted; a
  // second 👏 is removed and nothing is inserted, so `reacted` is false.
  for (const { id } of given) call.store.remove(groupReactions, id)
  const reacted = !given.some((one) => one.emoji === emoji)
  if (reacted)
    call.store.insert(groupReactions, { org_id, group_id, target_type, target_id, member_id: member.id, emoji })
  return { reacted }
})

resource<StoryRow>({
  path: '/group-stories',
  of: groupStories,
  write: 'member',
  only: ['create'],
  fields: z.object({
    group_id: z.string().max(200),
    media_type: z.enum(['photo', 'video']),
    media_url: link.nullish(),
    caption: z.string().max(1000).nullish(),
  }),
  notStored: ['author', 'author_member_id'],
  present: oneWithAuthor,
  beforeWrite: signed,
})

/**
 * 24 × 3,600,000 ms before `now`, as an ISO string in UTC to compare with `created_at`.
 */
const oldestStory = (now: Date) => new Date(now.getTime() - STORY_HOURS * 3_600_000).toISOString()

route('GET', '/groups/:id/stories', (call) => {
  const group = groupAsked(call)
  // Filters by age itself, so a story drops out of the list on time even if the job, which runs
  // every ten minutes, hasn't reached it.
  const current = call.store.list(groupStories, { group_id: group.id, created_at: { from: oldestStory(call.now) } })
  return withAuthors(call, group, current)
})

export const removeOldStories = job({
  name: 'old stories of groups',
  everySeconds: 600,
  due: ({ store, now }) => store.idsOf(groupStories, { created_at: { to: oldestStory(now) } }),
  each: ({ store, files }, id) => {
    // Read before the row goes, because the organisation and the address of the file are needed
    // afterwards.
    const { org_id, media_url } = store.must(groupStories, id)
    store.remove(groupStories, id)
    files.removeUnused(store, org_id, [media_url ?? ''])
  },
})

resource<ResourceRow>({
  path: '/group-resources',
  of: groupResources,
  write: 'member',
  only: ['create', 'remove'],
  fields: z.object({
    group_id: z.string().max(200),
    name: z.string().trim().min(1).max(255),
    file_url: link.nullish(),
    content_file_id: z.string().max(200).nullish(),
    file_type: z.string().max(255).default(''),
    file_size: typedNumber.min(0).default(0),
  }),
  notStored: ['uploaded_by'],
  // A library file is optional, and without one the check is skipped. With one, file and group
  // must belong to the same organisation: somebody who can reach two of them still can't share
  // across, and is told that the file isn't found.
  beforeWrite: (changes, call) => {
    const { content_file_id: fileId, group_id } = changes
    const file = fileId && reachable(call, contentFiles, fileId)
    if (file && file.org_id !== reachable(call, groups, group_id!).org_id) throw notFound('File')
    return { ...changes, uploaded_by: call.user!.id }
  },
  undoable: true,
})

route('GET', '/groups/:id/resources', (call) =>
  call.store.list(groupResources, { group_id: groupAsked(call).id }, { order: '-created_at' }),
)
