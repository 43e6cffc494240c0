import { useMemo, useState } from 'react'
import { useOpenClientTabs } from '@/hooks/core/useOpenClientTabs'
import { toast } from '@/hooks/toast'
import { useLatest } from '@/hooks/useLatest'
import type { Client } from '@/lib/client/records'
import {
  type TagChange,
  useArchiveClient,
  usePauseClient,
  useRestoreClient,
  useResumeClient,
  useTagClients,
} from './useClientChanges'
import type { ClientSelection } from './useClientSelection'

export type ClientAction = 'message' | 'tab' | 'pause' | 'resume' | 'restore' | 'archive' | 'delete'

/** What rows and cards call. It stays the same object between drawings, so that only changed rows are redrawn. */
export interface RowTools {
  orgId: string
  onSelect: (clientId: string) => void
  onAction: (action: ClientAction, client: Client) => void
  onTag: (change: TagChange) => void
}

/** Asked before a client is archived or deleted. */
export interface ClientQuestion {
  kind: 'archive' | 'delete'
  clientId: string
  isOpen: boolean
}

/** What can be done from the list with one client, or with all that are selected. */
export function useClientActions(orgId: string, selection: ClientSelection, openChat: (clientId: string) => void) {
  const { openClients, addClient: openTab } = useOpenClientTabs()
  const [question, setQuestion] = useState<ClientQuestion | null>(null)
  const archive = useArchiveClient()
  const restore = useRestoreClient()
  const pause = usePauseClient()
  const resume = useResumeClient()
  const { mutate: tag } = useTagClients(orgId)

  const act = useLatest((action: ClientAction, client: Client) => {
    const clientId = client.id
    if (action === 'message') openChat(clientId)
    if (action === 'pause') pause.mutate(clientId)
    if (action === 'resume') resume.mutate(clientId)
    if (action === 'restore') restore.mutate(clientId)
    if (action === 'archive' || action === 'delete') setQuestion({ kind: action, clientId, isOpen: true })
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

  /**
   * Does something to all selected clients that it concerns, each with a request of its own. Those where it fails stay
   * selected: among many messages of success theirs is easily missed.
   */
  const forSelected = (change: ReturnType<typeof useArchiveClient>, status?: Client['status']) => () => {
    selection.clear()
    for (const { id, status: own } of selection.selected) {
      if (!status || own === status) change.mutateAsync(id).catch(() => selection.toggle(id))
    }
  }

  return {
    tools,
    /** The clients that stand as tabs in the rail. */
    openIds: useMemo(() => new Set(openClients.map((client) => client.id)), [openClients]),
    question,
    closeQuestion: () => setQuestion((asked) => asked && { ...asked, isOpen: false }),
    pauseSelected: forSelected(pause, 'active'),
    resumeSelected: forSelected(resume, 'paused'),
    archiveSelected: forSelected(archive),
  }
}
