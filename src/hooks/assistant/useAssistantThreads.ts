import { useMutation, useQuery } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { createAssistantThread, deleteAssistantThread } from '@/lib/assistant/api'
import { threadKeys, threadQuery, threadsChanged, threadsQuery } from '@/lib/assistant/threads/cache'
import { queryClient } from '@/lib/core/cache'

export const useAssistantThreads = (clientId?: string | null) => useQuery(threadsQuery(clientId))

export const useAssistantThread = (threadId: string | null) => useQuery(threadQuery(threadId))

/** The lists hold the new thread before the caller's own success step runs. */
export const useCreateAssistantThread = (clientId?: string | null) =>
  useMutation({
    mutationKey: threadKeys.creating(clientId),
    mutationFn: (title: string | null) => createAssistantThread(title, clientId),
    meta: { failed: 'The conversation could not be started.' },
    onSuccess: threadsChanged,
  })

export const useDeleteAssistantThread = () =>
  useMutation({
    mutationFn: deleteAssistantThread,
    meta: { failed: 'The conversation could not be deleted.' },
    onSuccess: threadsChanged,
  })

/**
 * Which thread the panel shows: the chosen one, else the newest. Without any, one is made, and only one, however often
 * the panel is opened meanwhile. A list that could not be read says nothing about that.
 */
export function useOpenThread(open: boolean, clientId?: string | null) {
  const threads = useQuery({ ...threadsQuery(clientId), enabled: open })
  const create = useCreateAssistantThread(clientId)
  const [chosenId, chooseThread] = useState<string | null>(null)
  const list = threads.data
  const threadId = list?.some(({ id }) => id === chosenId) ? chosenId : (list?.[0]?.id ?? null)

  const needsThread = open && list?.length === 0 && !threads.isFetching && !create.isError
  const { mutate } = create
  useEffect(() => {
    if (needsThread && queryClient.isMutating({ mutationKey: threadKeys.creating(clientId) }) === 0) mutate(null)
  }, [needsThread, mutate, clientId])

  const startThread = () => create.mutate(null, { onSuccess: ({ id }) => chooseThread(id) })
  return { threads, threadId, chooseThread, startThread, isStarting: create.isPending, failedToStart: create.isError }
}
