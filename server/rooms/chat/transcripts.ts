import { readFile } from 'node:fs/promises'
import { isAiConfigured, transcribe } from '../../ai'
import type { Call } from '../../app'
import { uploads } from '../../files'
import { threadChanged } from './deliver'
import { chatMessages, type MessageRow } from './records'

/** Has a voice note written down. The message shows "pending" until then; without an AI it has failed at once. */
export function transcribeLater(call: Call, message: MessageRow) {
  const settle = (changes: Partial<MessageRow>) =>
    call.store.transaction(() => {
      // It may have been deleted meanwhile.
      if (!call.store.get(chatMessages, message.id)) return
      call.store.update(chatMessages, message.id, changes)
      threadChanged(call.store, message.conversation_id)
    })
  const upload = call.store.get(uploads, message.attachment_path ?? '')
  if (!upload || !isAiConfigured()) return settle({ transcript_status: 'failed' })
  settle({ transcript_status: 'pending' })
  void readFile(call.files.pathOf(upload))
    .then((bytes) => transcribe(call, { bytes, name: upload.original_name, type: upload.mime_type }, message.org_id))
    .then((transcript) => settle({ transcript, transcript_status: transcript ? 'done' : 'empty' }))
    .catch(() => settle({ transcript_status: 'failed' }))
}
