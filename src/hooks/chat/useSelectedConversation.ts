import { useCallback, useEffect, useEffectEvent, useState } from 'react'
import { type NavigateOptions, useLocation, useNavigate, useSearchParams } from 'react-router'
import { usePhoneLayout } from '@/hooks/layout'
import type { useConversations } from './useConversations'

type Conversations = Pick<ReturnType<typeof useConversations>, 'data' | 'isPending' | 'isFetching'>

/**
 * The conversation that the URL of the Messages page names (`c`), and how to choose another. Who comes back from a
 * client's page brings theirs in the history entry. `new=1` asks for a new conversation, once.
 */
export function useSelectedConversation({ data, isPending, isFetching }: Conversations, onNew: () => void) {
  const [params, setParams] = useSearchParams()
  const navigate = useNavigate()
  const brought = (useLocation().state as { conversationId?: string } | null)?.conversationId
  const selectedId = params.get('c') ?? brought ?? null
  const found = data?.find((one) => one.id === selectedId)
  // It may be closed to its reader while a message is being written.
  const [last, setLast] = useState(found)
  if (found && found !== last) setLast(found)
  const selected = found ?? (last?.id === selectedId ? last : undefined)

  const isNew = params.get('new') === '1'
  const isSettled = !isNew && selectedId === params.get('c')
  const settle = useEffectEvent(() => {
    if (isNew) onNew()
    params.delete('new')
    if (selectedId) params.set('c', selectedId)
    setParams(params, { replace: true })
  })
  useEffect(() => {
    if (!isSettled) settle()
  }, [isSettled])

  const select = useCallback(
    (id: string | null, options?: NavigateOptions) =>
      navigate({ search: id ? `?c=${encodeURIComponent(id)}` : '' }, options),
    [navigate],
  )

  // While the URL names a conversation, phones have no tab bar. One that isn't there must not take it away.
  const isUnknown = selectedId !== null && data !== undefined && !selected && !isFetching
  const isStranded = usePhoneLayout() && isUnknown
  useEffect(() => {
    if (isStranded) select(null, { replace: true })
  }, [isStranded, select])

  return {
    selectedId,
    selected,
    /** The client has another coach by now, or somebody has deleted it. */
    isClosed: selected !== undefined && data !== undefined && !found,
    /** It is not known yet whether the conversation is there. */
    isOpening: selectedId !== null && isPending,
    select,
  }
}
