import { useQuery } from '@tanstack/react-query'
import { useOrg } from '@/hooks/core/useOrg'
import type { ConversationRow } from '@/lib/chat/records'
import { clientQuery } from '@/lib/client/cache'

/** Whether the viewer may only read: a client whose coach writes without waiting for answers. */
export function useIsReadOnly({ type, client_id }: ConversationRow): boolean {
  const { isClient } = useOrg()
  const { data: client } = useQuery(clientQuery((isClient && type === 'direct' && client_id) || ''))
  return client?.messaging_mode === 'one_way'
}
