import { Lock, Send } from 'lucide-react'
import { useEffect, useRef } from 'react'
import { Button } from '@/components/ui/Button'
import type { useChatMessages } from '@/hooks/chat/useChatMessages'
import { useMessageDraft } from '@/hooks/chat/useMessageDraft'
import { useVoiceNote } from '@/hooks/chat/useVoiceNote'
import { usePhoneLayout } from '@/hooks/layout'
import { cn } from '@/lib/base/classes'
import type { AttachmentType } from '@/lib/chat/records'
import { ComposerTools } from './ComposerTools'
import { MessageField } from './MessageField'
import { RecordingStrip } from './RecordingStrip'

/** What would not go along if the conversation were left, or its reply sent, right now. */
export type Unsent = 'text' | 'recording' | null

interface ChatComposerProps {
  conversationId: string
  sendMessage: ReturnType<typeof useChatMessages>['sendMessage']
  /** The check-in that everything sent now answers. */
  replyTo?: string
  onUnsent: (unsent: Unsent) => void
  /** Field and send button have a line of their own. */
  wraps: boolean
  autoFocus?: boolean
  /** Left out where there is no client to sum up. */
  onSummarize?: () => void
  /** On a wide screen the assistant's button floats over its right end. */
  clearsCorner?: boolean
  /** The tools are icons only. */
  compact?: boolean
}

/** Where a message is written, or spoken. */
export function ChatComposer({
  conversationId,
  sendMessage,
  replyTo,
  onUnsent,
  wraps,
  autoFocus,
  clearsCorner,
  ...tooling
}: ChatComposerProps) {
  const isPhone = usePhoneLayout()
  const [text, setText] = useMessageDraft(conversationId)
  const field = useRef<{ focus: () => void }>(null)
  const send = (message: Parameters<typeof sendMessage>[0]) => sendMessage({ ...message, formSubmissionId: replyTo })
  const sendFile = (file: File, type: AttachmentType) => send({ attachmentFile: file, attachmentType: type })
  const voice = useVoiceNote({
    onRecorded: (file) => sendFile(file, 'voice'),
    silent: { description: 'The voice message was not sent.', useAnyway: 'Send anyway' },
  })

  const unsent = voice.recording ? 'recording' : text.trim() ? 'text' : null
  useEffect(() => onUnsent(unsent), [onUnsent, unsent])

  function handleSend() {
    const body = text.trim()
    if (!body) return
    send({ body })
    setText('')
  }

  const hint = isPhone ? 'Type a message…' : 'Type a message... (press / to focus)'
  const tools = (
    <ComposerTools
      key="tools"
      {...tooling}
      onFile={sendFile}
      onEmoji={(emoji) => {
        setText(text + emoji)
        field.current?.focus()
      }}
      onRecord={voice.supported && !voice.recording ? voice.startRecording : undefined}
    />
  )
  const line = (
    <div key="line" className="flex min-w-0 flex-1 items-end gap-1.5">
      {voice.recording ? (
        <RecordingStrip {...voice} />
      ) : (
        <MessageField
          ref={field}
          value={text}
          onChange={setText}
          onSend={handleSend}
          placeholder={replyTo ? 'Write, or paste a link…' : hint}
          autoFocus={autoFocus}
        />
      )}
      {voice.recording ? (
        <Button
          size="icon"
          aria-label="Stop and send voice message"
          title="Stop and send"
          onClick={() => voice.finishRecording(true)}
        >
          <Send />
        </Button>
      ) : (
        <Button
          size="icon"
          aria-label="Send"
          title="Send"
          disabled={!text.trim()}
          // The field keeps the focus, and phones their keyboard.
          onMouseDown={(event) => event.preventDefault()}
          onClick={handleSend}
        >
          <Send />
        </Button>
      )}
    </div>
  )

  return (
    <div data-pinned className={cn('shrink-0 border-t p-3 phone:p-2', clearsCorner && 'lg:pr-16')}>
      <div
        className={cn(
          'flex rounded-card border border-input bg-card p-1 transition-[border-color,box-shadow] focus-within:border-field-focus focus-within:ring-3 focus-within:ring-field-halo',
          wraps ? 'flex-col gap-1' : 'items-end gap-1',
        )}
      >
        {wraps && !isPhone ? [line, tools] : [tools, line]}
      </div>
    </div>
  )
}

/** Stands for the composer where only the coach may write. */
export const ReadOnlyNotice = () => (
  <p className="flex shrink-0 items-center justify-center gap-2 border-t p-4 text-muted-foreground text-sm">
    <Lock className="size-4" aria-hidden />
    Messages are read-only
  </p>
)
