import { useMutation } from '@tanstack/react-query'
import { asSentFile } from '@/hooks/media/shownPicture'
import { toast } from '@/hooks/toast'
import { pluralize } from '@/lib/base/text'
import { sendBulkMessage } from '@/lib/chat/api'
import { conversationsChanged } from '@/lib/chat/shell/cache'
import type { BulkDraft, Recipient } from '@/lib/home/clients/bulkMessage'
import { uploadMedia } from '@/lib/media/api'

/** The outcome of a second try takes the place of the first on screen. */
const OUTCOME = { id: 'bulk-message' }

/** One message to many clients. When it reached nobody, that is said as a failure. */
export function useSendBulkMessage(orgId: string) {
  return useMutation({
    mutationFn: async ({ text, attachment, clients }: BulkDraft & { clients: Recipient[] }) => {
      const upload = attachment && (await uploadMedia((await asSentFile(attachment)).file, 'chat', orgId))
      return sendBulkMessage({
        org_id: orgId,
        client_ids: clients.map(({ id }) => id),
        body: text.trim() || null,
        ...(upload && {
          attachment_url: upload.url,
          attachment_name: upload.original_name,
          attachment_mime: upload.mime_type,
          attachment_size: upload.size,
          attachment_type: attachment.type,
        }),
      })
    },
    meta: { failed: 'The message could not be sent.' },
    onSuccess: ({ sent, failed }, { clients }) => {
      const outcome = `Sent to ${pluralize(sent, 'client')}`
      if (sent > 0) toast.success(outcome, OUTCOME)
      else toast.error(outcome, OUTCOME)
      if (failed.length > 0) {
        // Who has another coach by now is known here alone: the server doesn't name them any more.
        const nameOf = (one: (typeof failed)[number]) =>
          clients.find(({ id }) => id === one.client_id)?.full_name ?? one.name
        toast.error(`Could not send to: ${failed.map(nameOf).join(', ')}`)
      }
      void conversationsChanged(orgId)
    },
  })
}
