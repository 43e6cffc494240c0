/*
 * Shows one client's profile: a header, a strip of tabs, the chosen tab's body and the dialogs for
 * quick actions. ClientProfile loads the client and the practice's settings and decides between
 * profile, skeleton, not found and failure; Profile runs only once both are there. The two
 * outcomes also keep the list of open clients in step: a profile adds its client, and a missing
 * one is removed.
 */
import { useQuery } from '@tanstack/react-query'
import { Suspense, startTransition, useEffect, useState } from 'react'
import { Link, useLocation, useParams } from 'react-router'
import { ClientTabBody } from '@/components/client/ClientTabBody'
import { ClientTabStrip } from '@/components/client/ClientTabStrip'
import { ClientHeaderBar } from '@/components/client/header/ClientHeaderBar'
import type { QuickActionKey } from '@/components/client/header/QuickActions'
import { Button } from '@/components/ui/Button'
import { useLeaveConfirm } from '@/components/ui/editing/useLeaveConfirm'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { preloadable } from '@/components/ui/preloadable'
import { Skeleton } from '@/components/ui/Skeleton'
import { useClientChat } from '@/hooks/client/useClientChat'
import { useClientTab } from '@/hooks/client/useClientTab'
import { useOpenClientTabs } from '@/hooks/core/useOpenClientTabs'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useOrgOfRecord } from '@/hooks/core/useOrgSwitch'
import { useFocusFold } from '@/hooks/core/useSidebar'
import { type DirtyGuard, DirtyGuardsProvider } from '@/hooks/editing/dirtyGuards'
import { useLaptopLayout, usePhoneLayout } from '@/hooks/layout'
import { useOrgSettings } from '@/hooks/settings/useOrgSettings'
import { toast } from '@/hooks/toast'
import { useDialog } from '@/hooks/useDialog'
import { clientQuery } from '@/lib/client/cache'
import type { Client } from '@/lib/client/records'
import { ApiError } from '@/lib/core/apiError'
import { messagesStateFrom } from '@/lib/core/splitChat'
import { isBackToCheckIns } from '@/lib/forms/replyLinks'

/**
 * Each of these loaders picks a named export out of a dynamic import, so a dialog's code is asked
 * for separately from this page's. They can suspend, which is why they are rendered inside a
 * Suspense.
 */
const InboxDialog = preloadable(async () => (await import('@/components/chat/InboxDialog')).InboxDialog)
const ClientNoteDialog = preloadable(
  async () => (await import('@/components/client/ClientNoteDialog')).ClientNoteDialog,
)
const AssignFormModal = preloadable(async () => (await import('@/components/forms/AssignFormModal')).AssignFormModal)
const DailyLogAssignDialog = preloadable(
  async () => (await import('@/components/daily-data/DailyLogAssignDialog')).DailyLogAssignDialog,
)

export default function ClientProfile() {
  const { id = '' } = useParams()
  const client = useQuery(clientQuery(id))
  // Gets undefined until the client has loaded, as the practice is known only from the client's
  // own record.
  useOrgOfRecord(client.data?.org_id)
  // A weight typed before the practice's units are known would be taken for kilograms.
  const { isFetched: areUnitsKnown } = useOrgSettings(useOrgId())
  // Data is looked at before the error, so a failed refetch does not take a loaded profile off the
  // screen. The key mounts Profile anew for another client; otherwise open dialogs and dirty
  // guards would carry over from one client to the next.
  if (client.data && areUnitsKnown) return <Profile key={id} client={client.data} />
  // Covers two waits: the client is there but the units are not, or a fetch is running with
  // nothing to show yet, which includes a retry after a failure.
  if (client.data || client.isFetching) return <ProfileSkeleton />
  // Of the errors only a 404 means missing; a 500 or a broken connection leads to LoadFailed with
  // its retry. No data, no error and no running fetch counts as missing too.
  const isMissing = !client.error || (client.error instanceof ApiError && client.error.status === 404)
  return isMissing ? (
    <ClientNotFound id={id} />
  ) : (
    <LoadFailed what="This client" error={client.error} onRetry={client.refetch} />
  )
}

/**
 * Names for the actions that have no dialog in Profile. An action absent here as well is announced
 * by its bare key.
 */
const SOON: Partial<Record<QuickActionKey, string>> = {
  'assign-workout': 'Assign workout/program',
  'assign-meal': 'Assign meal plan',
  'assign-habit': 'Assign habit',
}

function Profile({ client }: { client: Client }) {
  // The same Set must reach useClientTab and DirtyGuardsProvider, or the check before a tab change
  // would not see the guards of the tab's body. State with an initialiser creates it once, and
  // adding to it causes no render.
  const [guards] = useState(() => new Set<DirtyGuard>())
  const leaving = useLeaveConfirm()
  const [tab, changeTab] = useClientTab(guards, leaving.confirmLeave)
  const chat = useClientChat()
  const location = useLocation()
  const note = useDialog()
  const checkIn = useDialog()
  const dailyLog = useDialog()
  // The first showing may have to load the dialog's code. In a transition React keeps the present
  // screen meanwhile; without it, the shared Suspense would hide a dialog that is already open.
  const addNote = () => startTransition(() => note.show())

  const isLaptop = useLaptopLayout()
  const isPhone = usePhoneLayout()
  // True for a laptop that is not also a phone layout, and only on two tabs: 'training' there
  // gives true, the same tab on a phone false.
  useFocusFold(isLaptop && !isPhone && (tab === 'training' || tab === 'nutrition'))

  function handleQuickAction(key: QuickActionKey) {
    if (key === 'add-note') addNote()
    else if (key === 'assign-checkin') startTransition(() => checkIn.show())
    else if (key === 'assign-daily-log') startTransition(() => dailyLog.show())
    else toast.info(SOON[key] ?? key, { description: 'This feature is coming soon.' })
  }

  const { addClient } = useOpenClientTabs()
  // Runs again when the name changes, so a renamed client is passed on under the new name. React
  // takes what the arrow returns for a cleanup, so addClient must return nothing or a function.
  useEffect(() => addClient(client.id, client.full_name), [addClient, client.id, client.full_name])

  // The tab's body and the dialogs have separate Suspense boundaries, so loading a dialog never
  // swaps the tab for its skeleton. The wasOpened checks keep a dialog's code from being needed
  // before its first use.
  return (
    <div className="mx-auto flex w-full max-w-[1440px] flex-col gap-3">
      <ClientHeaderBar
        client={client}
        backToMessages={messagesStateFrom(location)}
        backToCheckins={isBackToCheckIns(location.state)}
        chatOpen={chat.isBeside}
        onCloseProfile={chat.closeProfile}
        onSendMessage={chat.toggle}
        onAddNote={addNote}
        onQuickAction={handleQuickAction}
      />
      <ClientTabStrip tab={tab} onChange={changeTab} />
      <DirtyGuardsProvider guards={guards}>
        <Suspense fallback={<Skeleton className="h-64" />}>
          <ClientTabBody tab={tab} client={client} onAddNote={addNote} />
        </Suspense>
      </DirtyGuardsProvider>
      {leaving.dialog}
      <Suspense>
        {chat.dialog && <InboxDialog {...chat.dialog} clientId={client.id} />}
        {note.wasOpened && <ClientNoteDialog {...note.props} clientId={client.id} orgId={client.org_id} />}
        {checkIn.wasOpened && <AssignFormModal {...checkIn.props} clientId={client.id} />}
        {dailyLog.wasOpened && <DailyLogAssignDialog {...dailyLog.props} orgId={client.org_id} clientId={client.id} />}
      </Suspense>
    </div>
  )
}

function ProfileSkeleton() {
  return (
    <div className="mx-auto flex w-full max-w-[1440px] flex-col gap-3 py-2" role="status" aria-label="Loading">
      <Skeleton className="h-10 w-72" />
      <Skeleton className="h-9 w-full max-w-3xl" />
      <Skeleton className="h-64" />
    </div>
  )
}

function ClientNotFound({ id }: { id: string }) {
  const { removeClient } = useOpenClientTabs()
  // An effect, because it changes state outside this component, which must not happen during
  // render. A load that failed for another reason never gets here, so that client stays in the
  // list.
  useEffect(() => removeClient(id), [removeClient, id])
  return (
    <div className="flex flex-col items-center gap-1 px-4 py-20 text-center">
      <h1 className="font-semibold text-lg">Client not found</h1>
      <p className="text-muted-foreground">This client doesn't exist or you don't have access.</p>
      <Button asChild className="mt-3">
        <Link to="/clients">Back to Clients</Link>
      </Button>
    </div>
  )
}
