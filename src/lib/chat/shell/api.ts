/*
 * Asks for an organisation's chat changes, and leaves `since` out when there is no cursor.
 */
import { apiGet } from '@/lib/core/request'
import type { MessagingSyncState } from '../records'

export async function fetchMessagingSync(orgId: string, since?: string): Promise<MessagingSyncState> {
  return (await apiGet<MessagingSyncState>('/messaging/sync', { org_id: orgId, ...(since && { since }) })).data
}
