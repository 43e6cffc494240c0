import { useMutation, useQuery } from '@tanstack/react-query'
import { useEffect } from 'react'
import { useAuth } from '@/hooks/core/useAuth'
import { useOrg } from '@/hooks/core/useOrg'
import { useOrgId } from '@/hooks/core/useOrgId'
import { asSentFile } from '@/hooks/media/shownPicture'
import { reactToChatMessage, transcribeChatMessage } from '@/lib/chat/api'
import { messagesQuery } from '@/lib/chat/cache'
import type { AttachmentType, ChatMessage } from '@/lib/chat/records'
import { messagesChanged } from '@/lib/chat/shell/cache'
import { type ChatSide, hasReaction, withReaction } from '@/lib/chat/thread'
import { queryClient } from '@/lib/core/cache'
import { reportFailure } from '@/lib/core/failures'
import { forgetArrived, sendOutgoing, useOutgoingMessages } from './outbox'

const NO_MESSAGES: ChatMessage[] = []

interface MessageToSend {
  body?: string
  attachmentFile?: File
  attachmentType?: AttachmentType
  /** The check-in that it answers: it is held back until the whole reply is sent. */
  formSubmissionId?: string
}

interface OwnReaction {
  messageId: string
  emoji: string
}

/** One conversation: its messages, those still on their way, and what can be done with them. */
export function useChatMessages(conversationId: string) {
  const orgId = useOrgId()
  const { isClient } = useOrg()
  const userId = String(useAuth().user?.id ?? '')
  const side: ChatSide = isClient ? 'client' : 'coach'
  const { queryKey } = messagesQuery(conversationId)
  const { data, isPending, error, refetch, isFetching } = useQuery(messagesQuery(conversationId))
  const messages = data ?? NO_MESSAGES
  const outgoing = useOutgoingMessages(conversationId, userId)
  useEffect(() => forgetArrived(messages), [messages])

  /** Shows the message at once. It stays in the outbox until the server has it. */
  async function sendMessage({ body, attachmentFile, attachmentType = 'file', formSubmissionId }: MessageToSend) {
    if (!conversationId || !orgId) throw new Error('Missing context')
    let attachment = attachmentFile && { file: attachmentFile, type: attachmentType }
    try {
      if (attachment?.type === 'image') attachment = await asSentFile(attachment)
    } catch (error) {
      return reportFailure(error, { failed: 'The photo could not be sent' })
    }
    sendOutgoing({
      userId,
      orgId,
      conversationId,
      senderType: side,
      body: body ?? null,
      attachment,
      formSubmissionId,
    })
  }

  const transcribeAgain = useMutation({
    mutationFn: transcribeChatMessage,
    meta: { failed: 'The voice note could not be transcribed.' },
    onSuccess: () => messagesChanged(orgId, [conversationId]),
  })

  const isGiven = ({ messageId, emoji }: OwnReaction) =>
    hasReaction(queryClient.getQueryData(queryKey) ?? NO_MESSAGES, messageId, emoji)
  const show = ({ messageId, emoji }: OwnReaction, on: boolean) =>
    queryClient.setQueryData(queryKey, (known) => known && withReaction(known, messageId, emoji, on, side, new Date()))

  const react = useMutation({
    // What is shown by now is what is meant: sent again after a lost answer, it isn't toggled back.
    mutationFn: (reaction: OwnReaction) => reactToChatMessage(reaction.messageId, reaction.emoji, isGiven(reaction)),
    meta: { unreported: 'The reaction goes back' },
    onMutate: async (reaction) => {
      await queryClient.cancelQueries({ queryKey })
      const on = !isGiven(reaction)
      show(reaction, on)
      return on
    },
    onSuccess: ({ message_id, reactions }) => {
      queryClient.setQueryData(queryKey, (known) =>
        known?.map((message) => (message.id === message_id ? { ...message, reactions } : message)),
      )
    },
    onError: (_error, reaction, on) => {
      // Only this one goes back: messages may have come in meanwhile.
      show(reaction, !on)
      return queryClient.invalidateQueries({ queryKey })
    },
  })

  return {
    data: messages,
    /** Not on the server yet, or not known to be there. */
    outgoing: outgoing.filter(({ id }) => !messages.some((message) => message.id === id)),
    /** Also while it waits for a connection. */
    isLoading: isPending,
    /** Set only while there is nothing to show instead. */
    error: data ? null : error,
    isFetching,
    refetch,
    sendMessage,
    transcribeAgain,
    react,
  }
}
