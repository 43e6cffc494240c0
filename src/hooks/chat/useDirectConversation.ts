import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useConversations } from './useConversations'

interface DirectConversationOptions {
  clientId: string
  /** Makes the conversation when the client has none. */
  wanted: boolean
  /** It could not be made. This client is not tried again as long as the view stays. */
  onFailed: () => void
}

/** The conversation of one client with the coaching team, made when it is first asked for. */
export function useDirectConversation({ clientId, wanted, onFailed }: DirectConversationOptions) {
  const { data, error, refetch, isFetching, createConversation } = useConversations()
  const conversation = data?.find((one) => one.type === 'direct' && one.client_id === clientId)
  const asked = useRef(new Set<string>())
  const [failedClients, setFailedClients] = useState<readonly string[]>([])

  const create = useEffectEvent(async () => {
    // A client just given a conversation may be missing in the list until it has been read again.
    if (asked.current.has(clientId)) return
    asked.current.add(clientId)
    try {
      await createConversation.mutateAsync(clientId)
    } catch {
      setFailedClients((failed) => [...failed, clientId])
      onFailed()
    }
  })
  const isMissing = wanted && clientId !== '' && data !== undefined && !conversation
  // biome-ignore lint/correctness/useExhaustiveDependencies: another client may be missing theirs too
  useEffect(() => {
    if (isMissing) void create()
  }, [isMissing, clientId])

  return {
    conversation,
    isUnavailable: failedClients.includes(clientId),
    /** The list of conversations could not be read, and none is known from before. */
    listError: data ? null : error,
    retry: refetch,
    isFetching,
  }
}
