import { localDayFinder } from '@/lib/base/clientDates'
import type { IsoDay } from '@/lib/base/dates'
import type * as lib from '@/lib/groups/records'
import { countsAsActivity } from '../../engines/activity'
import { collection, type Row, type Store, type Stored } from '../../store'
import { timeZoneOfCoach } from '../home/coachSettings'

export type GroupRow = Stored<Omit<lib.Group, 'group_members'>>
/** Finds the day of a moment where a group's coach is: what they give in the evening is not of tomorrow's challenge. */
export const dayFinderOf = (store: Store, group: GroupRow) => localDayFinder(timeZoneOfCoach(store, group))

/** Without a first day a challenge counts from when it was set up. */
export const firstDayOf = (store: Store, group: GroupRow): IsoDay =>
  group.challenge_start_date ?? dayFinderOf(store, group)(group.challenge_set_at ?? group.created_at!)

export type MemberRow = Stored<Omit<lib.GroupMember, 'client' | 'group'>>
/** What a client wrote belongs to the client as well, also after they have left the group; `created_by` names a coach. */
type Written<T extends { id: string }> = Stored<Omit<T, 'author'>> & {
  author_client_id?: string | null
  created_by?: string | null
}
export type PostRow = Written<lib.GroupPost>
/** Comments and reactions repeat the id of their group, to be read all at once. */
export type CommentRow = Written<lib.GroupComment> & { group_id: string }
export type ReactionRow = Stored<lib.GroupReaction> & { group_id: string }
export type StoryRow = Written<lib.GroupStory>
export type ResourceRow = Stored<lib.GroupResource>
export type PointsRow = Stored<lib.GroupPointsEntry>

/** When a coach without a membership of their own last looked into a group. */
interface GroupLook extends Row {
  group_id: string
  org_id: string
  user_id: string
  seen_at: string
}

const inGroup = { org: 'org_id', parent: 'group_id', parentOf: () => groups } as const
const written = { ...inGroup, client: 'author_client_id', day: 'created_at' } as const

export const groups = collection<GroupRow>('groups', { org: 'org_id', label: 'Group' })
export const groupMembers = collection<MemberRow>('group_members', {
  ...inGroup,
  client: 'client_id',
  key: 'user_id',
  label: 'Member',
})
/** Clients who were taken out. Whoever comes back is the same member: points, reactions and words are theirs again. */
export const formerMembers = collection<MemberRow>('former_group_members', { ...inGroup, client: 'client_id' })
export const groupLooks = collection<GroupLook>('group_looks', { ...inGroup, key: 'user_id' })
export const groupPosts = collection<PostRow>('group_posts', { ...written, label: 'Post' })
export const groupComments = collection<CommentRow>('group_comments', { ...written, key: 'post_id', label: 'Comment' })
export const groupReactions = collection<ReactionRow>('group_reactions', {
  ...inGroup,
  key: 'target_id',
  label: 'Reaction',
})
export const groupStories = collection<StoryRow>('group_stories', { ...written, label: 'Story' })
export const groupResources = collection<ResourceRow>('group_resources', {
  ...inGroup,
  key: 'content_file_id',
  label: 'Resource',
})
export const groupPoints = collection<PointsRow>('group_points', { ...inGroup, key: 'member_id', label: 'Entry' })

countsAsActivity(groupPosts)
countsAsActivity(groupComments)
countsAsActivity(groupStories)
