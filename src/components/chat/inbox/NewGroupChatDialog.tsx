import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Checkbox } from '@/components/ui/Checkbox'
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '@/components/ui/Dialog'
import { Input } from '@/components/ui/Input'
import { RemovableChip } from '@/components/ui/RemovableChip'
import type { NewGroupChat } from '@/hooks/chat/useGroupChatMembers'
import { newId } from '@/lib/base/ids'
import { pluralize } from '@/lib/base/text'
import { SMALLEST_GROUP } from '@/lib/chat/inbox'
import type { Client } from '@/lib/client/records'
import { ClientPicker } from './ClientPicker'

interface NewGroupChatDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Answers once the group is there; until then nothing that was typed or chosen is given up. */
  onCreate: (group: NewGroupChat) => Promise<unknown>
}

export function NewGroupChatDialog({ open, onOpenChange, onCreate }: NewGroupChatDialogProps) {
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent className="max-w-md" aria-describedby={undefined}>
        <DialogHeader>
          <DialogTitle>New Group Chat</DialogTitle>
        </DialogHeader>
        <GroupForm onCreate={onCreate} onCreated={() => onOpenChange(false)} />
      </DialogContent>
    </Dialog>
  )
}

interface GroupFormProps extends Pick<NewGroupChatDialogProps, 'onCreate'> {
  onCreated: () => void
}

/** Mounted with each opening, so that it starts afresh. */
function GroupForm({ onCreate, onCreated }: GroupFormProps) {
  const [id] = useState(newId)
  const [name, setName] = useState('')
  const [chosen, setChosen] = useState<readonly Client[]>([])
  const [isCreating, setIsCreating] = useState(false)
  const canCreate = name.trim() !== '' && chosen.length >= SMALLEST_GROUP

  const isChosen = (client: Client) => chosen.some((one) => one.id === client.id)
  const toggle = (client: Client) =>
    setChosen(isChosen(client) ? chosen.filter((one) => one.id !== client.id) : [...chosen, client])

  async function handleCreate() {
    setIsCreating(true)
    try {
      await onCreate({ id, name: name.trim(), clientIds: chosen.map((client) => client.id) })
      onCreated()
    } catch {
      // Reported already. The form stays for another try.
      setIsCreating(false)
    }
  }

  return (
    <>
      <Input
        value={name}
        onChange={(event) => setName(event.target.value)}
        placeholder="Group name..."
        aria-label="Group name"
        maxLength={200}
        data-phone-autofocus
      />
      {chosen.length > 0 && (
        <div className="flex max-h-24 flex-wrap gap-1.5 overflow-y-auto">
          {chosen.map((client) => (
            <RemovableChip key={client.id} label={client.full_name} onRemove={() => toggle(client)} />
          ))}
        </div>
      )}
      <ClientPicker
        onPick={toggle}
        mark={(client) => <Checkbox checked={isChosen(client)} tabIndex={-1} className="pointer-events-none" />}
      />
      <Button disabled={!canCreate} busy={isCreating} onClick={handleCreate}>
        Create Group ({pluralize(chosen.length, 'member')})
      </Button>
    </>
  )
}
