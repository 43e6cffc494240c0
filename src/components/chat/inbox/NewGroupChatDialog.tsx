/*
 * Collects a group name and a list of clients and hands both to onCreate. The picker and the chips
 * share one toggle, and the chosen list feeds the checkboxes, the chips, the member count and the
 * ids that are sent.
 */
import { useState } from 'react'
import { Checkbox } from '@/components/ui/Checkbox'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { RemovableChip } from '@/components/ui/RemovableChip'
import { resetOnClose } from '@/components/ui/resetOnClose'
import type { NewGroupChat } from '@/hooks/chat/useGroupChatMembers'
import { useTypedState } from '@/hooks/editing/keptForm'
import { newId } from '@/lib/base/ids'
import { pluralize } from '@/lib/base/text'
import { SMALLEST_GROUP } from '@/lib/chat/inbox'
import { clientLabel, contactsOfNamesakes } from '@/lib/client/labels'
import type { Client } from '@/lib/client/records'
import { ClientPicker } from './ClientPicker'

interface NewGroupChatDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Resolves once the group is there; until then nothing that was typed or chosen is given up. */
  onCreate: (group: NewGroupChat) => Promise<unknown>
}

/**
 * Callers get the wrapped form. GroupDialog has no code of its own that clears its fields.
 */
export const NewGroupChatDialog = resetOnClose(GroupDialog)

function GroupDialog({ onCreate, ...dialog }: NewGroupChatDialogProps) {
  // newId is passed as the initializer, so the id is made on mount and kept between renders. A
  // second submit after a failed one therefore sends the same id.
  const [id] = useState(newId)
  const [name, setName] = useTypedState('name', '')
  const [chosen, setChosen] = useTypedState<readonly Client[]>('chosen', [])

  const contacts = contactsOfNamesakes([...chosen])
  // Compared by id and not by object, so a client record that was loaded anew still counts as
  // chosen.
  const isChosen = (client: Client) => chosen.some((one) => one.id === client.id)
  // Adds at the end or removes by id, in a new array. With A and B chosen, toggling A leaves B,
  // and toggling it again gives B, A.
  const toggle = (client: Client) =>
    setChosen(isChosen(client) ? chosen.filter((one) => one.id !== client.id) : [...chosen, client])

  // A name of spaces alone neither makes the form dirty nor lets it be submitted. The checkbox
  // takes no clicks and no focus, so toggling is left to the picker's onPick.
  return (
    <FormDialog
      {...dialog}
      size="sm"
      title="New Group Chat"
      isDirty={name.trim() !== '' || chosen.length > 0}
      canSubmit={name.trim() !== '' && chosen.length >= SMALLEST_GROUP}
      right={null}
      onSubmit={() => onCreate({ id, name: name.trim(), clientIds: chosen.map((client) => client.id) })}
      submitLabel={`Create Group (${pluralize(chosen.length, 'member')})`}
    >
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
            <RemovableChip key={client.id} label={clientLabel(client, contacts)} onRemove={() => toggle(client)} />
          ))}
        </div>
      )}
      <ClientPicker
        onPick={toggle}
        mark={(client) => <Checkbox checked={isChosen(client)} tabIndex={-1} className="pointer-events-none" />}
      />
    </FormDialog>
  )
}
