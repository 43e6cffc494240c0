import { useMemo } from 'react'
import { useOpenClientTabs } from '@/hooks/core/useOpenClientTabs'
import { toast } from '@/hooks/toast'
import { useDialog } from '@/hooks/useDialog'
import { useLatest } from '@/hooks/useLatest'
import type { ListSelection } from '@/hooks/useListSelection'
import type { Client } from '@/lib/client/records'
import { changeStatus, type StatusChange, type TagChange, useTagClients } from './useClientChanges'

export type ClientAction = StatusChange | 'message' | 'tab' | 'delete'

/** What rows and cards call. It stays the same object between renders, so that only changed rows are rendered again. */
export interface RowTools {
  orgId: string
  onSelect: (clientId: string) => void
  onAction: (action: ClientAction, client: Client) => void
  onTag: (change: TagChange) => void
}

/** Asked before a client is archived or deleted. */
export interface ClientQuestion {
  kind: 'archive' | 'delete'
  client: Client
}

/** What can be done from the list with one client, or with all that are selected. */
export function useClientActions(
  orgId: string,
  selection: ListSelection,
  selected: Client[],
  openChat: (clientId: string) => void,
) {
  const { openClients, addClient: openTab } = useOpenClientTabs()
  const question = useDialog<ClientQuestion>()
  const { mutate: tag } = useTagClients(orgId)

  const act = useLatest((action: ClientAction, client: Client) => {
    const clientId = client.id
    if (action === 'message') openChat(clientId)
    if (action === 'pause' || action === 'resume' || action === 'restore') void changeStatus(action, [clientId])
    if (action === 'archive' || action === 'delete') question.show({ kind: action, client })
    if (action === 'tab') {
      openTab(clientId, client.full_name)
      toast.success(`${client.full_name} added to tabs`)
    }
  })
  const tools: RowTools = useMemo(
    () => ({
      orgId,
      onSelect: selection.toggle,
      onAction: (action, client) => act.current(action, client),
      onTag: tag,
    }),
    [orgId, selection.toggle, act, tag],
  )

  /** Changes all selected clients that it concerns. Those where it fails are selected again, for another try. */
  const forSelected = (change: StatusChange, status?: Client['status']) => async () => {
    const concerned = selected.filter((client) => !status || client.status === status)
    selection.clear()
    const clientIds = concerned.map((client) => client.id)
    selection.select(await changeStatus(change, clientIds), true)
  }

  return {
    tools,
    /** The clients that stand as tabs in the rail. */
    openIds: useMemo(() => new Set(openClients.map((client) => client.id)), [openClients]),
    question,
    pauseSelected: forSelected('pause', 'active'),
    resumeSelected: forSelected('resume', 'paused'),
    archiveSelected: forSelected('archive'),
  }
}
