import { useQuery } from '@tanstack/react-query'
import { type FormEvent, useEffect, useEffectEvent, useState } from 'react'
import { useNavigate } from 'react-router'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogContent, DialogFooter, DialogTitle } from '@/components/ui/Dialog'
import { useCreateClients } from '@/hooks/home/addClients/useCreateClients'
import { toast } from '@/hooks/toast'
import { cn } from '@/lib/base/classes'
import { pluralize } from '@/lib/base/text'
import { clientsQuery } from '@/lib/client/cache'
import { type ClientDraft, newClientDraft } from '@/lib/client/draft'
import { clientPath } from '@/lib/client/links'
import { isEmailAddress } from '@/lib/client/profile'
import type { Client } from '@/lib/client/records'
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
  const { create, isCreating, addedIds, complain, forget } = useCreateClients(orgId)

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

  function handleSubmit(event: FormEvent) {
    event.preventDefault()
    if (isCreating) return
    if (mode === 'single') submitOne()
    else submitTable()
  }

  function submitOne() {
    const email = draft.email.trim()
    if (!draft.fullName.trim()) return complain('Name required', "Please enter the client's name.")
    if (email && !isEmailAddress(email)) return complain('Invalid email', 'Please enter a valid email address.')
    if (sameEmail) {
      return complain(
        'Email already in use',
        `${email} belongs to ${sameEmail.full_name}. Each client needs their own email.`,
      )
    }
    create(
      { drafts: [draft], mode },
      {
        onSuccess: ([client]: Client[]) => {
          setCreated({ id: client.id, name: draft.fullName, email: email || null, sendInvite })
          setIsFinished(true)
        },
      },
    )
  }

  function submitTable() {
    if (named.length === 0) return complain('No clients', 'Add at least one client name.')
    create(
      { drafts: named, mode },
      {
        onSuccess: () => {
          toast.success('Clients created', { description: `${pluralize(named.length, 'client')} added successfully.` })
          setIsFinished(true)
          onOpenChange(false)
        },
      },
    )
  }

  if (created) {
    return (
      <Dialog open={open} onOpenChange={onOpenChange}>
        <DialogContent className="max-w-md" aria-describedby={undefined}>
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
        </DialogContent>
      </Dialog>
    )
  }

  const isBulk = mode === 'bulk'
  const left = named.filter((row) => !addedIds.has(row.id)).length
  return (
    <Dialog open={open} onOpenChange={(next) => !isCreating && onOpenChange(next)}>
      <DialogContent
        aria-describedby={undefined}
        className={cn(
          'flex max-h-[85vh] flex-col gap-0 overflow-hidden p-0 phone:p-0',
          isBulk ? 'w-[95vw] max-w-[95vw]' : 'max-w-lg',
        )}
      >
        <header className="flex items-center justify-between gap-3 border-border border-b py-3.5 pr-14 pl-6 phone:py-1.5 phone:pl-5">
          <DialogTitle className="max-md:pr-0">{isBulk ? 'Bulk Add Clients' : 'Add Client'}</DialogTitle>
          <Button variant="outline" size="sm" disabled={isCreating} onClick={() => setMode(isBulk ? 'single' : 'bulk')}>
            {isBulk ? 'Single Mode' : 'Bulk Add'}
          </Button>
        </header>
        <form noValidate onSubmit={handleSubmit} className="flex min-h-0 flex-1 flex-col">
          <div className="min-h-0 flex-1 overflow-y-auto overscroll-contain p-6 phone:p-5">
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
          </div>
          <DialogFooter className="border-border border-t px-6 py-3.5 max-sm:flex-row max-sm:*:flex-1 phone:px-5 phone:py-3">
            <Button variant="outline" disabled={isCreating} onClick={() => onOpenChange(false)}>
              Cancel
            </Button>
            <Button type="submit" busy={isCreating} disabled={!orgId}>
              {isCreating ? 'Creating...' : isBulk ? `Add ${pluralize(left, 'Client')}` : 'Add Client'}
            </Button>
          </DialogFooter>
        </form>
      </DialogContent>
    </Dialog>
  )
}
