/*
 * Lets operators write, pin and delete internal notes on an account. The notes come with the
 * account record and are shown in the order received, so pinning affects the position only through
 * refreshed data. Adding, pinning and deleting are separate mutations bound to the account's id,
 * and the draft lives only in the form until it has been added.
 */
import { Pin, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Card, CardTitle } from '@/components/ui/Card'
import { Checkbox } from '@/components/ui/Checkbox'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Label } from '@/components/ui/Label'
import { Textarea } from '@/components/ui/Textarea'
import { useAddAccountNote, useDeleteAccountNote, usePinAccountNote } from '@/hooks/admin/useAccountChanges'
import { toast } from '@/hooks/toast'
import { formatDateTime } from '@/lib/admin/format'
import type { AdminAccountNote, AdminAccountView } from '@/lib/admin/records'
import { cn } from '@/lib/base/classes'

/** What operators know about an account. The customer never sees it. */
export const AccountNotesTab = ({ account: { org, notes } }: { account: AdminAccountView }) => (
  <div className="grid items-start gap-4 lg:grid-cols-3">
    <NewNote accountId={org.id} />
    <Card className="min-w-0 p-4 lg:col-span-2">
      {notes.length === 0 ? (
        <p className="text-muted-foreground text-sm">No notes yet.</p>
      ) : (
        <ul className="divide-y divide-border">
          {notes.map((note) => (
            <Note key={note.id} accountId={org.id} note={note} />
          ))}
        </ul>
      )}
    </Card>
  </div>
)

/**
 * Holds the draft. A body of blanks counts as empty both for the unsaved-changes guard and for the
 * button, and ticking the pin box alone does not make the form unsaved. The body is sent as typed,
 * without trimming.
 */
function NewNote({ accountId }: { accountId: string }) {
  const [body, setBody] = useState('')
  const [pinned, setPinned] = useState(false)
  const add = useAddAccountNote(accountId)

  // Runs only on success, so a failed request leaves the text and the pin choice in place for
  // another try. The textarea is read-only while the request runs; otherwise words typed in the
  // meantime would be wiped here.
  function handleAdded() {
    setBody('')
    setPinned(false)
    toast.success('Note added')
  }

  return (
    <Card className="flex min-w-0 flex-col gap-3 p-4">
      <UnsavedChangesGuard when={body.trim() !== ''} isSaving={add.isPending} />
      <CardTitle>New internal note</CardTitle>
      <Textarea
        rows={4}
        maxLength={10_000}
        aria-label="New internal note"
        placeholder="Never shown to the customer."
        readOnly={add.isPending}
        value={body}
        onChange={(event) => setBody(event.target.value)}
      />
      <Label className="flex items-center gap-2">
        <Checkbox checked={pinned} onCheckedChange={(checked) => setPinned(checked === true)} />
        Pin to the top
      </Label>
      <Button
        size="sm"
        className="self-start"
        busy={add.isPending}
        disabled={!body.trim()}
        onClick={() => add.mutate({ body, pinned }, { onSuccess: handleAdded })}
      >
        Add note
      </Button>
    </Card>
  )
}

/**
 * Each row creates its own pair of mutations, so the busy state appears on the button that was
 * pressed and not on the whole list. Deleting is sent on the click itself, with no question in
 * between.
 */
function Note({ accountId, note }: { accountId: string; note: AdminAccountNote }) {
  const pin = usePinAccountNote(accountId)
  const remove = useDeleteAccountNote(accountId)
  // Names the action and not the state: a pinned note offers 'Unpin'. The click sends the wanted
  // state in the same sense, so a note with pinned false sends pinned true.
  const pinLabel = note.pinned ? 'Unpin' : 'Pin'
  return (
    <li className="py-3 first:pt-0 last:pb-0">
      <div className="flex items-center justify-between gap-3 text-muted-foreground text-xs">
        <span>
          {note.author_name || 'admin'} · {formatDateTime(note.created_at)}
        </span>
        <span role="group" aria-label={note.body.slice(0, 40)} className="flex shrink-0">
          <Button
            variant="ghost"
            size="icon-sm"
            title={pinLabel}
            aria-label={pinLabel}
            busy={pin.isPending}
            className={cn(note.pinned && 'text-primary')}
            onClick={() => pin.mutate({ noteId: note.id, pinned: !note.pinned })}
          >
            <Pin />
          </Button>
          <Button
            variant="ghost"
            size="icon-sm"
            title="Delete"
            aria-label="Delete"
            busy={remove.isPending}
            className="hover:text-destructive"
            onClick={() => remove.mutate(note.id)}
          >
            <Trash2 />
          </Button>
        </span>
      </div>
      <p className="wrap-anywhere mt-1 whitespace-pre-wrap text-sm">{note.body}</p>
    </li>
  )
}
