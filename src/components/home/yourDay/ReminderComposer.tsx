/*
 * Edits one reminder text and sends it as a chat message to each target. For a single client the
 * template is filled in before editing; for several the placeholders stay visible and are filled
 * per client on sending. The text lives in a draft under a key of its own, which is forgotten on
 * cancel, on discard and after a successful send.
 */
import { useEffect, useId, useRef } from 'react'
import { Button } from '@/components/ui/Button'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Textarea } from '@/components/ui/Textarea'
import { useMessageDraft } from '@/hooks/chat/useMessageDraft'
import { useComposer } from '@/hooks/editing/useComposer'
import { useSendReminders } from '@/hooks/home/useSendReminders'
import { fillReminderTemplate, REMINDER_TEMPLATE } from '@/lib/home/reminders'
import type { MissedCheckIn } from '@/lib/home/yourDay'

interface ReminderComposerProps {
  targets: MissedCheckIn[]
  onDone: () => void
}

/** A reminder into the chat of one client, or of each of several. */
export function ReminderComposer({ targets, onDone }: ReminderComposerProps) {
  const [first] = targets
  const isSingle = targets.length === 1
  const template = isSingle && first ? fillReminderTemplate(REMINDER_TEMPLATE, first) : REMINDER_TEMPLATE
  // The due date is part of the key, so a draft about one missed check-in does not turn up for a
  // later one of the same client.
  const about = isSingle && first ? `${first.client_id}:${first.due_date}` : 'all'
  const [text, setText, forget] = useMessageDraft(`reminder:${about}`, template)
  const send = useSendReminders()
  const compose = useComposer(false)
  const noteId = useId()
  const field = useRef<HTMLTextAreaElement>(null)
  const box = useRef<HTMLDivElement>(null)
  useEffect(() => {
    // It may open below the edge of a long list: bring its buttons into view too, not only the text.
    box.current?.scrollIntoView({ block: 'nearest' })
    // Focusing would otherwise scroll by itself and could undo the position just set.
    field.current?.focus({ preventScroll: true })
  }, [])

  // Shared by Cancel and a successful send: the draft goes first, then the parent takes the
  // composer away.
  const close = () => {
    forget()
    onDone()
  }

  // Filling runs for a single client too, so a placeholder typed in by hand is still replaced. A
  // failed send ends in the empty handler, which leaves the composer open with its text and
  // prevents an unhandled rejection.
  const handleSend = () => {
    const items = targets.map((row) => ({ client_id: row.client_id, body: fillReminderTemplate(text, row) }))
    compose(() => send.mutateAsync(items)).then(close, () => {})
  }

  return (
    <div ref={box} className="flex scroll-m-4 flex-col gap-2 rounded-card border border-border bg-muted/40 p-3">
      <p id={noteId} className="text-muted-foreground text-xs">
        {isSingle
          ? `Sent to ${first?.client_name}'s chat.`
          : `Sent to the chat of each of the ${targets.length} clients. {name} and {date} are filled in for each one.`}
      </p>
      <Textarea
        ref={field}
        rows={3}
        aria-label="Reminder"
        aria-describedby={noteId}
        value={text}
        readOnly={send.isPending}
        onChange={(event) => setText(event.target.value)}
      />
      <UnsavedChangesGuard when={text !== template} isSaving={send.isPending} onDiscard={forget} />
      <div data-pinned className="flex justify-end gap-2">
        <Button variant="ghost" size="sm" disabled={send.isPending} onClick={close}>
          Cancel
        </Button>
        <Button size="sm" disabled={send.isPending || !text.trim()} onClick={handleSend}>
          {isSingle ? 'Send reminder' : `Send ${targets.length} reminders`}
        </Button>
      </div>
    </div>
  )
}
