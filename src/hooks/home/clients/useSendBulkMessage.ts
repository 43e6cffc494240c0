import { useMutation } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import { pluralize } from '@/lib/base/text'
import { sendBulkMessage } from '@/lib/chat/api'
import { conversationsChanged } from '@/lib/chat/shell/cache'
import type { BulkDraft } from '@/lib/home/clients/bulkMessage'
import { uploadMedia } from '@/lib/media/api'

/** The outcome of a second try takes the place of the first on screen. */
const OUTCOME = { id: 'bulk-message' }

/** One message to many clients. When it reached nobody, that is said as a failure. */
export function useSendBulkMessage(orgId: string) {
  return useMutation({
    mutationFn: async ({ text, attachment, clientIds }: BulkDraft & { clientIds: string[] }) => {
      const upload = attachment && (await uploadMedia(attachment.file, 'chat', orgId))
      return sendBulkMessage({
        org_id: orgId,
        client_ids: clientIds,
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
    onSuccess: ({ sent, failed }) => {
      const outcome = `Sent to ${pluralize(sent, 'client')}`
      if (sent > 0) toast.success(outcome, OUTCOME)
      else toast.error(outcome, OUTCOME)
      if (failed.length > 0) {
        toast.error(`Could not send to: ${failed.map((one) => one.name || one.client_id).join(', ')}`)
      }
      void conversationsChanged(orgId)
    },
  })
}
