/*
 * Gathers unread messages, waiting check-ins and unread groups, and maps them to navigation paths.
 * The two returned functions look an item up by its path; items that aren't links, or have no
 * entry, give 0 and false.
 */
import { useQuery } from '@tanstack/react-query'
import { useUnreadMessagesTotal } from '@/hooks/chat/useMessagingSync'
import { useCheckInInbox } from '@/hooks/forms/useCheckInInbox'
import type { NavItem } from '@/lib/core/navigation'
import { unreadGroupsQuery } from '@/lib/groups/shell/cache'
import { useAuth } from './useAuth'
import { useOrg } from './useOrg'
import { useOrgId } from './useOrgId'

/** What waits for the coach, as the navigation shows it: a number, or a dot where only "something new" is known. */
export function useNavBadges() {
  const orgId = useOrgId()
  const userId = useAuth().user?.id
  const unreadMessages = useUnreadMessagesTotal()
  const { permissions } = useOrg()
  // Without the permission, null goes in place of the organisation, and missing data counts as 0.
  const waitingCheckIns = useCheckInInbox(permissions.can_view_check_ins ? orgId : null).data?.length ?? 0
  const { data: unreadGroups = [] } = useQuery(unreadGroupsQuery(orgId, userId ?? ''))

  const counts: Record<string, number> = { '/messages': unreadMessages, '/check-ins': waitingCheckIns }
  // Three unread messages give both the number 3 and a dot; two unread groups give only a dot.
  const news: Record<string, boolean> = { '/messages': unreadMessages > 0, '/groups': unreadGroups.length > 0 }
  return {
    countOf: (item: NavItem) => (item.kind === 'link' ? (counts[item.path] ?? 0) : 0),
    hasNews: (item: NavItem) => item.kind === 'link' && (news[item.path] ?? false),
  }
}
