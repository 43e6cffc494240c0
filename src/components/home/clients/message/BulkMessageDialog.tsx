/*
 * Lets a coach write one message, with an optional attachment, and send it to several clients
 * after a confirmation step. Both steps are drawn by one component from the same state, so going
 * back loses nothing. Typed text goes to the local draft and to a stored one that survives a
 * reload, while the attachment lives in local state alone. The first submit only switches to the
 * confirmation; the second sends to the recipients fixed on mount and reports success if at least
 * one was reached.
 */
import { Mic, Paperclip, User, X } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { FormDialog } from '@/components/ui/FormDialog'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { Textarea } from '@/components/ui/Textarea'
import { useMessageDraft } from '@/hooks/chat/useMessageDraft'
import { useVoiceNote } from '@/hooks/chat/useVoiceNote'
import { useClientLabel } from '@/hooks/client/useClientLabel'
import { tellWorkIsBack } from '@/hooks/editing/useUnfinishedWork'
import { useSendBulkMessage } from '@/hooks/home/clients/useSendBulkMessage'
import { pluralize } from '@/lib/base/text'
import { type BulkDraft, FIRST_NAME_TOKEN, type Recipient, recipientsOf } from '@/lib/home/clients/bulkMessage'
import { EmojiButton, FileButtons } from './MessageTools'
import { RecordButton, VoiceRecordingBar } from './VoiceNote'

interface BulkMessageDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  orgId: string
  /**
   * Split into recipients and archived clients once, on mount; a later change to this list doesn't
   * alter who receives the message.
   */
  clients: Recipient[]
  /**
   * Called when at least one client was reached, even if others failed.
   */
  onSent: () => void
}

/** One message to many clients, each in their own conversation. */
export const BulkMessageDialog = resetOnClose(MessageDialog)

function MessageDialog({ open, onOpenChange, orgId, clients, onSent }: BulkMessageDialogProps) {
  // After a reload or a crash the words are there again.
  const [draftText, setDraftText] = useMessageDraft(`to-many:${orgId}`)
  // Reads the draft text without making it a dependency of the effect, which would otherwise have
  // to run again on typing.
  const begin = useEffectEvent(() => {
    if (draftText !== '') tellWorkIsBack()
  })
  // Runs on mount alone, when any text present must come from an earlier session. Run after later
  // changes, it would announce the coach's own fresh typing as recovered work.
  useEffect(() => begin(), [])
  const sending = useSendBulkMessage(orgId)
  const labelOf = useClientLabel()
  // Sending clears the selection while the dialog is still on its way out.
  const [{ recipients, archived }] = useState(() => recipientsOf(clients))
  // Only the text can come back from the store, so a restored draft starts without its attachment.
  const [draft, setDraft] = useState<BulkDraft>(() => ({ text: draftText, attachment: null }))
  const { text, attachment } = draft
  // Merges into the latest state, because a recording can finish long after this drawing and must
  // not overwrite text inserted meanwhile. The stored draft is touched only when text is part of
  // the change; an empty string counts, so clearing the box clears the store too.
  function change(changes: Partial<BulkDraft>) {
    setDraft((before) => ({ ...before, ...changes }))
    if (changes.text !== undefined) setDraftText(changes.text)
  }
  const [isConfirming, setIsConfirming] = useState(false)
  const box = useRef<HTMLTextAreaElement>(null)
  const voice = useVoiceNote({
    onRecorded: (file) => change({ attachment: { file, type: 'voice' } }),
    silent: { description: 'The voice message was not attached.', useAnyway: 'Attach anyway' },
  })

  // Spaces alone are no message, but an attachment without text is.
  const hasContent = text.trim() !== '' || attachment !== null
  // While recording, the note is not attached yet, so sending now would leave it out.
  const canSend = hasContent && recipients.length > 0 && !voice.recording
  const toClients = `to ${pluralize(recipients.length, 'client')}`
  const leftOut = archived.length > 0 && (
    <p className="text-muted-foreground text-xs">
      Not included (archived): {archived.map((client) => client.full_name).join(', ')}
    </p>
  )

  // Replaces the selection, or inserts at the cursor when nothing is selected. With 'Hi !' and the
  // cursor at 3, the piece 'Bo' gives 'Hi Bo!' and the cursor goes to 3 + 2 = 5. While the
  // recording bar replaces the text box there is no selection to read, so the piece is added at
  // the end.
  function insert(piece: string) {
    const { selectionStart: start = text.length, selectionEnd: end = text.length } = box.current ?? {}
    change({ text: text.slice(0, start) + piece + text.slice(end) })
    // Waits a frame so that the box already holds the new text; set earlier, the cursor position
    // would refer to the old text.
    requestAnimationFrame(() => {
      box.current?.focus()
      box.current?.setSelectionRange(start + piece.length, start + piece.length)
    })
  }

  // Empties the stored draft on the way out, so that a message sent or given up doesn't return at
  // the next opening. The value passed by FormDialog is ignored, as any change it reports is a
  // closing.
  function close() {
    setDraftText('')
    onOpenChange(false)
  }

  // Returning false keeps the dialog open; otherwise it would close before the confirmation could
  // be seen.
  function askToConfirm() {
    setIsConfirming(true)
    return false
  }

  // When nobody was reached, false keeps the dialog open with the draft intact for another try. A
  // rejected request also stops before onSent, so the caller isn't told of a success.
  async function send() {
    const { sent } = await sending.mutateAsync({ ...draft, clients: recipients })
    if (sent === 0) return false
    onSent()
  }

  // Shared by both steps so that they close and guard alike. A running recording counts as unsaved
  // work even with no text.
  const dialog = { open, onOpenChange: close, isDirty: hasContent || voice.recording, canSubmit: canSend }
  // The confirmation replaces the writing step within the same component, so Back finds text and
  // attachment as they were.
  if (isConfirming) {
    return (
      <FormDialog
        {...dialog}
        title={`Send ${toClients}?`}
        description="Each one receives it as a normal message in their own conversation."
        right={null}
        onSubmit={send}
        submitLabel="Send"
        cancelButton={
          <Button variant="outline" onClick={() => setIsConfirming(false)}>
            Back
          </Button>
        }
      >
        <div className="flex max-h-60 flex-wrap gap-1.5 overflow-y-auto">
          {recipients.map((client) => (
            <Badge key={client.id}>
              <User /> {labelOf(client.id, client.full_name)}
            </Badge>
          ))}
        </div>
        {leftOut}
      </FormDialog>
    )
  }

  // There is one place for an attachment: a picked file replaces a voice note and the other way
  // round. Emoji and name buttons remain usable during a recording.
  return (
    <FormDialog
      {...dialog}
      title={`Message ${pluralize(recipients.length, 'client')}`}
      description={`One message, sent separately to each client's own conversation. Use ${FIRST_NAME_TOKEN} to address each by name.`}
      right={null}
      onSubmit={askToConfirm}
      submitLabel={`Send ${toClients}`}
    >
      {leftOut}
      <div className="flex flex-col gap-2">
        {voice.recording ? (
          <VoiceRecordingBar {...voice} />
        ) : (
          <Textarea
            ref={box}
            rows={4}
            className="resize-none"
            value={text}
            onChange={(event) => change({ text: event.target.value })}
            placeholder={`Hi ${FIRST_NAME_TOKEN}, …`}
            aria-label="Message"
            data-phone-autofocus
          />
        )}
        {attachment && (
          <div className="flex items-center gap-2 rounded-control bg-muted px-3 py-1.5 text-dense">
            {attachment.type === 'voice' ? (
              <Mic className="size-4 shrink-0" />
            ) : (
              <Paperclip className="size-4 shrink-0" />
            )}
            <span className="min-w-0 flex-1 truncate">{attachment.file.name}</span>
            <Button
              variant="ghost"
              size="icon-sm"
              aria-label="Remove attachment"
              onClick={() => change({ attachment: null })}
            >
              <X />
            </Button>
          </div>
        )}
        <div className="-ml-1.5 flex flex-wrap items-center gap-0.5 text-muted-foreground">
          <FileButtons onPick={(picked) => change({ attachment: picked })} />
          {voice.supported && !voice.recording && <RecordButton startRecording={voice.startRecording} />}
          <EmojiButton onPick={insert} />
          <Button variant="ghost" size="sm" className="font-normal" onClick={() => insert(FIRST_NAME_TOKEN)}>
            {FIRST_NAME_TOKEN}
          </Button>
        </div>
      </div>
    </FormDialog>
  )
}
