import { readFile } from 'node:fs/promises'
import { hasVoiceAi, recordingsWait, transcribe } from '../../ai'
import { uploads } from '../../files'
import { asyncJob, type JobContext } from '../../jobs'
import { collection, type Row, type Store } from '../../store'
import { chatMessages, type MessageRow, threadChanged } from './records'

/** A voice note to be written down, under its file's id. Sent to many clients it is still written down once. */
interface Transcription extends Row {
  org_id: string
  message_ids: string[]
}
const transcriptions = collection<Transcription>('transcriptions', { org: 'org_id', label: 'Transcription' })

/** Has a voice note written down. Its message shows "pending" until then; without an AI it has failed at once. */
export function transcribeLater(store: Store, { id, org_id, attachment_path }: MessageRow) {
  const upload = store.get(uploads, attachment_path ?? '')
  if (!upload || !hasVoiceAi()) return settle(store, [id], { transcript_status: 'failed' })
  const waiting = store.get(transcriptions, upload.id)?.message_ids ?? []
  store.put(transcriptions, { id: upload.id, org_id, message_ids: [...new Set([...waiting, id])] })
  settle(store, [id], { transcript_status: 'pending' })
}

function settle(store: Store, messageIds: string[], transcript: Pick<MessageRow, 'transcript' | 'transcript_status'>) {
  for (const id of messageIds) {
    const message = store.get(chatMessages, id)
    // It may have been deleted meanwhile.
    if (!message) continue
    store.update(chatMessages, id, transcript)
    threadChanged(store, message.conversation_id)
  }
}

/** Takes up again what a stopped server had left. */
export const writeTranscripts = asyncJob({
  name: 'Transcripts',
  everySeconds: 2,
  due: ({ store }) => store.list(transcriptions),
  each: async (context, { id, org_id }) => {
    const { store } = context
    const transcript = recordingsWait(store) ? null : await wordsOf(context, id, org_id)
    if (!transcript) return
    store.transaction(() => {
      // More messages may have taken the same recording meanwhile.
      const { message_ids } = store.must(transcriptions, id)
      settle(store, message_ids, transcript)
      store.remove(transcriptions, id)
    })
  },
})

/** Nothing while the provider takes no more recordings: the note is taken up again. */
async function wordsOf(
  { store, files }: JobContext,
  uploadId: string,
  orgId: string,
): Promise<Pick<MessageRow, 'transcript' | 'transcript_status'> | null> {
  const upload = store.get(uploads, uploadId)
  if (!upload) return { transcript_status: 'failed' }
  try {
    const bytes = await readFile(files.pathOf(upload))
    const recording = { bytes, name: upload.original_name, type: upload.mime_type }
    const transcript = await transcribe({ store, user: null }, recording, orgId)
    return { transcript, transcript_status: transcript ? 'done' : 'empty' }
  } catch {
    return recordingsWait(store) ? null : { transcript_status: 'failed' }
  }
}
