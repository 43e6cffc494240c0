import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Textarea } from '@/components/ui/Textarea'
import { storeAndTell } from '@/hooks/business/storeAndTell'
import { demoDataStore } from '@/lib/business/demoDataStore'
import { withQuickNote } from '@/lib/business/leads'

/** Adds a line to a lead's notes. */
export function QuickNoteForm({ leadId, onDone }: { leadId: string; onDone: () => void }) {
  const [text, setText] = useState('')
  const isBlank = text.trim() === ''

  function save() {
    // Read now: another tab may have added a note since this list was drawn.
    const notes = demoDataStore.getLeads().find(({ id }) => id === leadId)?.notes ?? ''
    const change = { notes: withQuickNote(notes, text, new Date()) }
    if (!storeAndTell(() => demoDataStore.updateLead(leadId, change), 'Note saved')) return
    // It fades out for a moment, in which nothing may ask about a note that is saved.
    setText('')
    onDone()
  }

  return (
    <>
      <UnsavedChangesGuard when={!isBlank} />
      <Textarea
        data-autofocus
        aria-label="Note"
        rows={3}
        placeholder="Add a note..."
        value={text}
        onChange={(event) => setText(event.target.value)}
      />
      <Button disabled={isBlank} onClick={save}>
        Save note
      </Button>
    </>
  )
}
