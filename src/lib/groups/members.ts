import { initialsOf } from '@/lib/base/names'
import { toTenth } from '@/lib/base/numbers'
import type { GroupMember, GroupPointsEntry, GroupRole } from './records'

/** A coach's own membership has no client and so no name. */
const COACH_NAME = 'Coach'

export const memberName = (client: { full_name: string } | null | undefined) => client?.full_name || COACH_NAME

/** The membership through which a coach acts in a group: their own, else that of the group's first coach. */
export function actingMemberOf<T extends Pick<GroupMember, 'user_id' | 'role'>>(members: T[], userId: string) {
  return members.find((member) => member.user_id === userId) ?? members.find((member) => member.role === 'coach')
}

export const ROLE_NAMES: Record<GroupRole, string> = { coach: 'Coach', moderator: 'Moderator', member: 'Member' }

/** A member with the name that screens show. */
export interface NamedMember extends GroupMember {
  display_name: string
  avatar_initials: string
}

export function withName(member: GroupMember): NamedMember {
  const display_name = memberName(member.client)
  return { ...member, display_name, avatar_initials: initialsOf(display_name) }
}

export interface LeaderboardRow {
  member_id: string
  display_name: string
  avatar_initials: string
  total_points: number
  rank: number
}

/** The members who have points, the most first. Equal totals keep the order in which they scored first. */
export function leaderboardOf(entries: Pick<GroupPointsEntry, 'member_id' | 'points'>[], members: GroupMember[]) {
  const totals = new Map<string, number>()
  for (const { member_id, points } of entries) totals.set(member_id, (totals.get(member_id) ?? 0) + points)
  const byId = new Map(members.map((member) => [member.id, member]))
  return [...totals]
    .filter(([id]) => byId.has(id))
    .map(([id, total]) => {
      const { display_name, avatar_initials } = withName(byId.get(id)!)
      // Bonuses for streaks come in tenths, which don't add up exactly.
      return { member_id: id, display_name, avatar_initials, total_points: toTenth(total) }
    })
    .sort((a, b) => b.total_points - a.total_points)
    .map((row, index): LeaderboardRow => ({ ...row, rank: index + 1 }))
}
