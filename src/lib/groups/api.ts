/*
 * Wraps the server's group endpoints in typed functions, from groups and members to posts,
 * comments, reactions, stories, points and resources. Lists inside a group are read under the
 * group's own path, while new records go to flat collections and carry their group or post id in
 * the body. Nothing here touches the query cache: after a write the caller has to invalidate the
 * lists concerned. Failed requests aren't caught either, so a rejection reaches the caller.
 */
import type { ChangeSince } from '@/lib/base/objects'
import { apiDelete, apiGet, apiPatch, apiPost, path } from '@/lib/core/request'
import type {
  Group,
  GroupComment,
  GroupMember,
  GroupPointsEntry,
  GroupPost,
  GroupReaction,
  GroupResource,
  GroupStory,
} from './records'

/** What a new record is sent with: the server adds its id and its moment. */
type New<T, Needed extends keyof T> = Pick<T, Needed> & Partial<T>

export async function fetchGroups(orgId: string): Promise<Group[]> {
  return (await apiGet<Group[]>('/groups', { org_id: orgId })).data
}

export async function createGroup(group: New<Group, 'org_id' | 'name'>): Promise<Group> {
  return (await apiPost<Group>('/groups', group)).data
}

/**
 * Unlike the updates of members and posts, this one hands back the group from the server's answer.
 */
export async function updateGroup(groupId: string, changes: ChangeSince<Group>): Promise<Group> {
  return (await apiPatch<Group>(path`/groups/${groupId}`, changes)).data
}

export async function deleteGroup(groupId: string): Promise<void> {
  await apiDelete(path`/groups/${groupId}`)
}

export async function fetchGroupMembers(groupId: string): Promise<GroupMember[]> {
  return (await apiGet<GroupMember[]>(path`/groups/${groupId}/members`)).data
}

/**
 * A membership can be made without a client_id or user_id, since only the group and the
 * organisation are required. A coach's own membership has no client.
 */
export type NewGroupMember = New<GroupMember, 'group_id' | 'org_id'>

/**
 * Several members travel as { members: [...] } in one request, a single one as the bare record.
 * The result is typed as a list in both cases. An empty array is still sent, as { members: [] }.
 */
export async function addGroupMembers(members: NewGroupMember | NewGroupMember[]) {
  return (await apiPost<GroupMember[]>('/group-members', Array.isArray(members) ? { members } : members)).data
}

export async function updateGroupMember(memberId: string, changes: Partial<GroupMember>): Promise<void> {
  await apiPatch(path`/group-members/${memberId}`, changes)
}

export async function removeGroupMember(memberId: string): Promise<void> {
  await apiDelete(path`/group-members/${memberId}`)
}

/**
 * Asks across groups by client, so these rows can carry the `group` with its name, which is
 * optional on a membership. The client's query drops rows that lack it.
 */
export async function fetchClientGroupMemberships(clientId: string): Promise<GroupMember[]> {
  return (await apiGet<GroupMember[]>('/group-members', { client_id: clientId })).data
}

export async function fetchGroupPosts(groupId: string): Promise<GroupPost[]> {
  return (await apiGet<GroupPost[]>(path`/groups/${groupId}/posts`)).data
}

/**
 * The author is given as a membership id, not a user id. For a coach, actingMemberOf finds the
 * membership to write through.
 */
export async function createGroupPost(
  post: New<GroupPost, 'group_id' | 'org_id' | 'author_member_id' | 'body'>,
): Promise<GroupPost> {
  return (await apiPost<GroupPost>('/group-posts', post)).data
}

export async function updateGroupPost(postId: string, changes: ChangeSince<GroupPost>): Promise<void> {
  await apiPatch(path`/group-posts/${postId}`, changes)
}

export async function deleteGroupPost(postId: string): Promise<void> {
  await apiDelete(path`/group-posts/${postId}`)
}

/** The comments on all posts of the group. */
export async function fetchGroupComments(groupId: string): Promise<GroupComment[]> {
  return (await apiGet<GroupComment[]>(path`/groups/${groupId}/comments`)).data
}

/**
 * A comment knows its post but not its group. Keep the group id at hand, because the cached
 * comments are stored per group and groupListChanged needs it.
 */
export async function createGroupComment(
  comment: New<GroupComment, 'post_id' | 'org_id' | 'author_member_id' | 'body'>,
): Promise<GroupComment> {
  return (await apiPost<GroupComment>('/group-comments', comment)).data
}

export async function deleteGroupComment(commentId: string): Promise<void> {
  await apiDelete(path`/group-comments/${commentId}`)
}

/**
 * Without an orgId, or with an empty one, no query is sent at all. The cached query passes just
 * the group id and so takes that way.
 */
export async function fetchGroupReactions(groupId: string, orgId?: string): Promise<GroupReaction[]> {
  return (await apiGet<GroupReaction[]>(path`/groups/${groupId}/reactions`, orgId ? { org_id: orgId } : undefined)).data
}

/** Gives a reaction, or takes it back when the member gave the same one before. */
export async function toggleGroupReaction(reaction: Omit<GroupReaction, 'id'>) {
  return (await apiPost('/group-reactions/toggle', reaction)).data
}

/** The stories that are still current. */
export async function fetchGroupStories(groupId: string): Promise<GroupStory[]> {
  return (await apiGet<GroupStory[]>(path`/groups/${groupId}/stories`)).data
}

export async function createGroupStory(
  story: New<GroupStory, 'group_id' | 'org_id' | 'author_member_id' | 'media_type'>,
): Promise<GroupStory> {
  return (await apiPost<GroupStory>('/group-stories', story)).data
}

/**
 * These are single awards, not totals. leaderboardOf adds them up per member.
 */
export async function fetchGroupPoints(groupId: string): Promise<GroupPointsEntry[]> {
  return (await apiGet<GroupPointsEntry[]>(path`/groups/${groupId}/points`)).data
}

/**
 * The reason is required, but rule_key, awarded_by and is_auto may be left out.
 */
export type NewGroupPoints = New<GroupPointsEntry, 'group_id' | 'org_id' | 'member_id' | 'points' | 'reason'>

/**
 * Mind the two meanings of `points` in the body: in a single entry it is the number awarded, in a
 * batch it is the list of entries.
 */
export async function addGroupPoints(entries: NewGroupPoints | NewGroupPoints[]) {
  return (await apiPost<GroupPointsEntry[]>('/group-points', Array.isArray(entries) ? { points: entries } : entries))
    .data
}

export async function fetchGroupResources(groupId: string): Promise<GroupResource[]> {
  return (await apiGet<GroupResource[]>(path`/groups/${groupId}/resources`)).data
}

export async function createGroupResource(
  resource: New<GroupResource, 'group_id' | 'org_id' | 'name'>,
): Promise<GroupResource> {
  return (await apiPost<GroupResource>('/group-resources', resource)).data
}

export async function deleteGroupResource(resourceId: string): Promise<void> {
  await apiDelete(path`/group-resources/${resourceId}`)
}
