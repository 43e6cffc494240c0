import { useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useState } from 'react'
import { useNavigate } from 'react-router'
import { Button } from '@/components/ui/Button'
import { DialogTitle } from '@/components/ui/Dialog'
import { FormDialog } from '@/components/ui/FormDialog'
import { useCreateClients } from '@/hooks/home/addClients/useCreateClients'
import { toast } from '@/hooks/toast'
import { pluralize } from '@/lib/base/text'
import { clientsQuery } from '@/lib/client/cache'
import { type ClientDraft, newClientDraft } from '@/lib/client/draft'
import { clientPath } from '@/lib/client/links'
import { isEmailAddress } from '@/lib/client/profile'
import { newBulkTable } from '@/lib/home/clients/bulkTable'
import { BulkClientsForm } from './addClients/BulkClientsForm'
import { ClientCreatedDialog } from './addClients/ClientCreatedDialog'
import { SingleClientForm } from './addClients/SingleClientForm'

interface AddClientsDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Empty while no organisation is known. */
  orgId: string
}

const CLOSING_MS = 250

const sameText = (a: string | null | undefined, b: string) =>
  b.trim() !== '' && a?.trim().toLowerCase() === b.trim().toLowerCase()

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

  const [mode, setMode] = useState<'single' | 'bulk'>('single')
  const [draft, setDraft] = useState(newClientDraft)
  const [sendInvite, setSendInvite] = useState(true)
  const [table, setTable] = useState(newBulkTable)
  const [created, setCreated] = useState<CreatedClient | null>(null)
  /** All is done: the next opening starts afresh. Cancelling keeps what was typed. */
  const [isFinished, setIsFinished] = useState(false)

  // A client that an earlier try made half is no double of itself.
  const others = clients.filter((client) => client.id !== draft.id)
  const sameName = others.find((client) => sameText(client.full_name, draft.fullName))
  const sameEmail = others.find((client) => sameText(client.email, draft.email))
  const named = table.rows.filter((row) => row.fullName.trim() !== '')

  function reset() {
    setMode('single')
    setDraft(newClientDraft())
    setSendInvite(true)
    setTable(newBulkTable())
    setCreated(null)
    setIsFinished(false)
    forget()
  }

  // Only when the dialog has left, or it would change under the eyes.
  const resetUnseen = useEffectEvent(reset)
  useEffect(() => {
    if (open || !isFinished) return
    const timer = setTimeout(resetUnseen, CLOSING_MS)
    return () => clearTimeout(timer)
  }, [open, isFinished])

  async function submitOne() {
    const email = draft.email.trim()
    if (!draft.fullName.trim()) return complain('Name required', "Please enter the client's name.")
    if (email && !isEmailAddress(email)) return complain('Invalid email', 'Please enter a valid email address.')
    if (sameEmail) {
      return complain(
        'Email already in use',
        `${email} belongs to ${sameEmail.full_name}. Each client needs their own email.`,
      )
    }
    const [client] = await create({ drafts: [draft], mode })
    if (client) setCreated({ id: client.id, name: draft.fullName, email: email || null, sendInvite })
    setIsFinished(true)
    // The invite is next.
    return false
  }

  async function submitTable() {
    if (named.length === 0) return complain('No clients', 'Add at least one client name.')
    await create({ drafts: named, mode })
    toast.success('Clients created', { description: `${pluralize(named.length, 'client')} added successfully.` })
    setIsFinished(true)
  }

  const isBulk = mode === 'bulk'
  const left = named.filter((row) => !addedIds.has(row.id)).length
  const hasInput = [draft, ...table.rows].some((one) => (one.fullName + one.email + one.phone + one.notes).trim())
  return (
    <FormDialog
      open={open}
      onOpenChange={onOpenChange}
      size={isBulk ? 'full' : 'md'}
      title={isBulk ? 'Bulk Add Clients' : 'Add Client'}
      headerAction={
        <Button variant="outline" size="sm" onClick={() => setMode(isBulk ? 'single' : 'bulk')}>
          {isBulk ? 'Single Mode' : 'Bulk Add'}
        </Button>
      }
      isDirty={hasInput}
      keepsInput
      canSubmit={Boolean(orgId)}
      onSubmit={isBulk ? submitTable : submitOne}
      submitLabel={isBulk ? `Add ${pluralize(left, 'Client')}` : 'Add Client'}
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
              onAddAnother={reset}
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
        <BulkClientsForm orgId={orgId} table={table} addedIds={addedIds} onChange={setTable} />
      ) : (
        <SingleClientForm
          draft={draft}
          onChange={(changes: Partial<ClientDraft>) => setDraft((before) => ({ ...before, ...changes }))}
          sendInvite={sendInvite}
          onSendInviteChange={setSendInvite}
          sameName={sameName}
          sameEmail={sameEmail}
        />
      )}
    </FormDialog>
  )
}
