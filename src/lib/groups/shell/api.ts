import { apiGet } from '@/lib/core/request'

/** Groups with posts that the coach has not seen. */
export async function fetchUnreadGroupIds(orgId: string): Promise<string[]> {
  return (await apiGet<{ group_ids: string[] }>('/groups/unread', { org_id: orgId })).data.group_ids
}
