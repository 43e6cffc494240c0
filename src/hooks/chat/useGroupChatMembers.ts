import { useQuery } from '@tanstack/react-query'
import { groupMembersQuery } from '@/lib/chat/cache'
import type { ConversationMember } from '@/lib/chat/records'

const NOBODY: ConversationMember[] = []

/** The clients in a group chat; nobody without one. */
export function useGroupChatMembers(conversationId: string | null | undefined) {
  const { data, isLoading } = useQuery(groupMembersQuery(conversationId ?? ''))
  return { members: data ?? NOBODY, membersLoading: isLoading }
}
