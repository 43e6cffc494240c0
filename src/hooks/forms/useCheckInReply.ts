import { useMutation, useQuery } from '@tanstack/react-query'
import { deleteChatMessage } from '@/lib/chat/api'
import { sendCheckInReply } from '@/lib/forms/api'
import { invalidateCheckInQueues, submissionQuery } from '@/lib/forms/cache'

/** One submission with its answers; nothing is asked for without an id. */
export const useFormSubmissionDetail = (submissionId: string | null | undefined) =>
  useQuery(submissionQuery(submissionId ?? ''))

/** Sends what was drafted to a check-in in this conversation. */
export const useSendCheckInReply = (conversationId: string) =>
  useMutation({
    mutationFn: sendCheckInReply,
    meta: { failed: 'The reply could not be sent.' },
    onSuccess: () => invalidateCheckInQueues(undefined, conversationId),
  })

export const useDeleteDraftMessage = (conversationId: string) =>
  useMutation({
    mutationFn: deleteChatMessage,
    meta: { failed: 'The draft message could not be removed.' },
    onSuccess: () => invalidateCheckInQueues(undefined, conversationId),
  })
