import type { RowTools } from '@/hooks/home/clients/useClientActions'
import type { ListedClient } from '@/lib/home/clients/list'

/** What a row or a card gets. */
export interface ClientItemProps {
  item: ListedClient
  isSelected: boolean
  /** Open as a tab in the rail. */
  isOpen: boolean
  tools: RowTools
}
