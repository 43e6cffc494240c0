import type { TagChange } from '@/hooks/home/clients/useClientChanges'
import type { Client } from '@/lib/client/records'
import type { ListedClient } from '@/lib/home/clients/list'

export type ClientAction = 'message' | 'tab' | 'pause' | 'resume' | 'restore' | 'archive' | 'delete'

/** What rows and cards call. It stays the same object between drawings, so that only changed rows are redrawn. */
export interface RowTools {
  orgId: string
  onSelect: (clientId: string) => void
  onAction: (action: ClientAction, client: Client) => void
  onTag: (change: TagChange) => void
}

export interface ClientItemProps {
  item: ListedClient
  isSelected: boolean
  /** Open as a tab in the rail. */
  isOpen: boolean
  tools: RowTools
}
