/*
 * Defines the cached queries for groups and the functions that mark them stale after a write. Keys
 * start with a fixed name followed by ids, and React Query matches them by prefix, so a name alone
 * reaches the lists of many groups or clients. Components read through the queries; whoever writes
 * through the api calls the matching "changed" function afterwards. Queries with an empty id stay
 * disabled.
 */
import { queryOptions } from '@tanstack/react-query'
import { queryClient } from '@/lib/core/cache'
import {
  fetchClientGroupMemberships,
  fetchGroupComments,
  fetchGroupMembers,
  fetchGroupPoints,
  fetchGroupPosts,
  fetchGroupReactions,
  fetchGroupResources,
  fetchGroupStories,
  fetchGroups,
} from './api'
import { leaderboardOf } from './members'

/**
 * The names for members and leaderboard are repeated in the listOf calls below. Both spellings
 * must stay equal, or groupMembersChanged would invalidate keys that no query uses.
 */
const groupKeys = {
  list: (orgId: string) => ['groups', orgId] as const,
  // The client comes before the organisation, and the bare name ['client-groups'] matches every
  // client's entry, which groupMembersChanged relies on.
  ofClient: (clientId: string, orgId: string) => ['client-groups', clientId, orgId] as const,
  members: (groupId: string) => ['group-members', groupId] as const,
  leaderboard: (groupId: string) => ['group-points-leaderboard', groupId] as const,
}

/** One of the lists inside a group. */
const listOf =
  <T>(name: string, fetchList: (groupId: string) => Promise<T[]>) =>
  (groupId: string) =>
    queryOptions({ queryKey: [name, groupId] as const, queryFn: () => fetchList(groupId), enabled: Boolean(groupId) })

export const groupMembersQuery = listOf('group-members', fetchGroupMembers)
export const groupPostsQuery = listOf('group-posts', fetchGroupPosts)
/** The comments on all posts of a group. */
export const groupCommentsQuery = listOf('group-comments', fetchGroupComments)
export const groupReactionsQuery = listOf('group-reactions', fetchGroupReactions)
export const groupStoriesQuery = listOf('group-stories', fetchGroupStories)
export const groupResourcesQuery = listOf('group-resources', fetchGroupResources)
/**
 * Members are needed for the names and to leave out those who have gone, so the ranking goes stale
 * when membership changes, not just when points are given. If either request fails, the whole
 * query fails.
 */
export const groupLeaderboardQuery = listOf('group-points-leaderboard', async (groupId) => {
  const [entries, members] = await Promise.all([fetchGroupPoints(groupId), fetchGroupMembers(groupId)])
  return leaderboardOf(entries, members)
})

/**
 * These names are the ends of query names: "points-leaderboard" becomes
 * "group-points-leaderboard". A new entry works only if a listOf query has the matching name.
 * Members are absent because their changes reach further and go through groupMembersChanged.
 */
export type GroupList = 'posts' | 'comments' | 'reactions' | 'stories' | 'resources' | 'points-leaderboard'

/** Something inside a group was written, changed or deleted. */
export const groupListChanged = (list: GroupList, groupId: string) =>
  queryClient.invalidateQueries({ queryKey: [`group-${list}`, groupId] })

/** Somebody joined a group or left it. Their client's page lists their groups. */
export const groupMembersChanged = (groupId: string, orgId: string) =>
  Promise.all([
    queryClient.invalidateQueries({ queryKey: groupKeys.members(groupId) }),
    queryClient.invalidateQueries({ queryKey: groupKeys.leaderboard(groupId) }),
    queryClient.invalidateQueries({ queryKey: ['client-groups'] }),
    groupsChanged(orgId),
  ])

export const groupsQuery = (orgId: string) =>
  queryOptions({ queryKey: groupKeys.list(orgId), queryFn: () => fetchGroups(orgId), enabled: Boolean(orgId) })

/** Groups were made, changed or deleted, or their number of members changed. */
export const groupsChanged = (orgId: string) => queryClient.invalidateQueries({ queryKey: groupKeys.list(orgId) })

/**
 * The organisation is part of the key, so clientGroupsChanged must be given the same pair of ids
 * to hit this entry.
 */
export const clientGroupsQuery = (clientId: string, orgId: string) =>
  queryOptions({
    queryKey: groupKeys.ofClient(clientId, orgId),
    // Screens need the group's name, so memberships that came without their group are dropped.
    queryFn: async () => (await fetchClientGroupMemberships(clientId)).filter((membership) => membership.group),
    enabled: Boolean(clientId && orgId),
  })

/** A client joined a group or left it. */
export const clientGroupsChanged = (clientId: string, orgId: string) =>
  Promise.all([
    queryClient.invalidateQueries({ queryKey: groupKeys.ofClient(clientId, orgId) }),
    queryClient.invalidateQueries({ queryKey: ['group-members'] }),
    groupsChanged(orgId),
  ])
