import { useMutation, useQuery } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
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
    meta: { silent: true },
    onSuccess: () => invalidateCheckInQueues(undefined, conversationId),
    onError: () => toast.error('The reply could not be sent.'),
  })

export const useDeleteDraftMessage = (conversationId: string) =>
  useMutation({
    mutationFn: deleteChatMessage,
    meta: { silent: true },
    onSuccess: () => invalidateCheckInQueues(undefined, conversationId),
    onError: () => toast.error('The draft message could not be removed.'),
  })
