import { useQuery } from '@tanstack/react-query'
import { useCallback, useState } from 'react'
import { useNavigate } from 'react-router'
import { Button } from '@/components/ui/Button'
import { DialogTitle } from '@/components/ui/Dialog'
import { FormDialog } from '@/components/ui/FormDialog'
import { useClientDrafts } from '@/hooks/home/addClients/useClientDrafts'
import { useCreateClients } from '@/hooks/home/addClients/useCreateClients'
import { toast } from '@/hooks/toast'
import { newId } from '@/lib/base/ids'
import { pluralize } from '@/lib/base/text'
import { clientsQuery } from '@/lib/client/cache'
import { type ClientDraft, clientChangedBy, doublesOf } from '@/lib/client/draft'
import { clientPath } from '@/lib/client/links'
import { isEmailAddress } from '@/lib/client/profile'
import type { BulkTable } from '@/lib/home/clients/bulkTable'
import { BulkClientsForm } from './addClients/BulkClientsForm'
import { ClientCreatedDialog } from './addClients/ClientCreatedDialog'
import { SingleClientForm } from './addClients/SingleClientForm'

interface AddClientsDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Empty while no organisation is known. */
  orgId: string
}

interface CreatedClient {
  id: string
  name: string
  email: string | null
  sendInvite: boolean
}

/** How every client comes into the practice: one by one with an invite, or many from a table. */
export function AddClientsDialog({ open, onOpenChange, orgId }: AddClientsDialogProps) {
  const navigate = useNavigate()
  const { data: clients = [] } = useQuery({ ...clientsQuery(orgId), enabled: open && Boolean(orgId) })
  const { create, addedIds, complain, forget } = useCreateClients(orgId)

  const [opening, setOpening] = useState(newId)
  const input = useClientDrafts(opening)
  const [created, setCreated] = useState<CreatedClient | null>(null)
  /** What was just saved, for the dialog to show while it fades out. */
  const [saved, setSaved] = useState<typeof input.values | null>(null)
  const { isBulk, draft, sendInvite, table } = (!open && saved) || input.values
  const changeTable = useCallback(
    (update: (table: BulkTable) => BulkTable) => input.change((last) => ({ table: update(last.table) })),
    [input.change],
  )

  const { sameName, sameEmail } = doublesOf(draft, opening, clients)
  const named = table.rows.filter((row) => row.fullName.trim() !== '')
  const left = named.filter((row) => !addedIds.has(row.id))

  function reset() {
    input.reset()
    forget()
  }

  // Only when it opens again: while the dialog fades out, it would change under the eyes.
  const [wasOpen, setWasOpen] = useState(open)
  if (open !== wasOpen) {
    setWasOpen(open)
    if (open) {
      setCreated(null)
      setSaved(null)
      setOpening(newId())
    }
  }

  async function submitOne() {
    const email = draft.email.trim()
    if (!draft.fullName.trim()) return complain('Name required', "Please enter the client's name.")
    if (email && !isEmailAddress(email)) return complain('Invalid email', 'Please enter a valid email address.')
    if (sameEmail) return complain('Email already in use', 'Each client needs their own email.')
    const drafts = await input.tried([draft], orgId, clients)
    if (!drafts) return false
    const [client] = await create({ drafts, mode: 'single' })
    if (client) setCreated({ id: client.id, name: draft.fullName, email: email || null, sendInvite })
    reset()
    // The invite is next.
    return false
  }

  async function submitTable() {
    if (named.length === 0) return complain('No clients', 'Add at least one client name.')
    const drafts = await input.tried(left, orgId, clients)
    if (!drafts) return false
    await create({ drafts, mode: 'bulk' })
    toast.success('Clients created', { description: `${pluralize(named.length, 'client')} added successfully.` })
    setSaved(input.values)
    reset()
  }

  const hasInput = [draft, ...table.rows].some((one) => (one.fullName + one.email + one.phone + one.notes).trim())
  return (
    <FormDialog
      open={open}
      onOpenChange={onOpenChange}
      size={isBulk ? 'full' : 'md'}
      title={isBulk ? 'Bulk Add Clients' : 'Add Client'}
      headerAction={
        <Button variant="outline" size="sm" onClick={() => input.change({ isBulk: !isBulk })}>
          {isBulk ? 'Single Mode' : 'Bulk Add'}
        </Button>
      }
      isDirty={hasInput}
      failed="Failed to create client"
      keepsInput={{ ...input, reset }}
      canSubmit={Boolean(orgId)}
      right="can_manage_clients"
      onSubmit={isBulk ? submitTable : submitOne}
      footerNote={(isBulk ? left : [draft]).map((one) => {
        const changed = clientChangedBy(one, opening, clients)
        return (
          changed && (
            <p key={one.id} role="status" className="text-warning text-xs">
              This changes {changed.full_name}, who is in the list already. For somebody else, cancel first.
            </p>
          )
        )
      })}
      submitLabel={isBulk ? `Add ${pluralize(left.length, 'Client')}` : 'Add Client'}
      busyLabel="Creating..."
      result={
        created && (
          <>
            <DialogTitle className="sr-only">Client created</DialogTitle>
            <ClientCreatedDialog
              clientId={created.id}
              clientName={created.name}
              clientEmail={created.email}
              sendEmail={created.sendInvite}
              onAddAnother={() => setCreated(null)}
              onGoToDashboard={() => {
                onOpenChange(false)
                navigate(clientPath(created.id))
              }}
            />
          </>
        )
      }
    >
      {isBulk ? (
        <BulkClientsForm orgId={orgId} table={table} addedIds={addedIds} onChange={changeTable} />
      ) : (
        <SingleClientForm
          draft={draft}
          onChange={(changes: Partial<ClientDraft>) =>
            input.change((last) => ({ draft: { ...last.draft, ...changes } }))
          }
          sendInvite={sendInvite}
          onSendInviteChange={(sendInvite) => input.change({ sendInvite })}
          sameName={sameName}
          sameEmail={sameEmail}
        />
      )}
    </FormDialog>
  )
}
