/*
 * Lists the conversations with a search field and a menu for starting a new one. Conversations,
 * search text and pinned ids go through inboxEntries, which yields a single flat array of headings
 * (plain strings) and conversation rows. VirtualList draws that array through renderEntry, and
 * useFirstInView finds the selected row in it. Search and pins live here, while the selection
 * belongs to the parent: a click goes up through onSelect and returns as selectedId.
 */
import { MessageSquare, SquarePen, Users } from 'lucide-react'
import { type ReactNode, useCallback, useMemo, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { DropdownMenu, DropdownMenuContent, DropdownMenuItem, DropdownMenuTrigger } from '@/components/ui/DropdownMenu'
import { useFirstInView } from '@/components/ui/lists/useFirstInView'
import { VirtualList } from '@/components/ui/lists/VirtualList'
import { SearchField } from '@/components/ui/SearchField'
import { Spinner } from '@/components/ui/Spinner'
import { usePersistedState } from '@/hooks/usePersistedState'
import { cn } from '@/lib/base/classes'
import { inboxEntries } from '@/lib/chat/inbox'
import type { ConversationRow } from '@/lib/chat/records'
import { ConversationItem } from './ConversationItem'

interface ConversationListProps {
  conversations: readonly ConversationRow[]
  /**
   * With null no entry matches, so the search for the selected row ends at -1.
   */
  selectedId: string | null
  /** The same function between renders. */
  onSelect: (conversationId: string) => void
  onNewDirectChat: () => void
  onNewGroupChat: () => void
  /**
   * Holds back the scroll to the selected row until the rows are there. The loading text appears
   * only while there are no entries, so rows already present stay visible during a load.
   */
  loading: boolean
  /** Stands in place of a list that could not be loaded. */
  failure?: ReactNode
  className?: string
}

/** All conversations, the pinned ones first; a new one begins here too. */
export function ConversationList(props: ConversationListProps) {
  const { conversations, selectedId, onSelect, loading, failure, className } = props
  const [search, setSearch] = useState('')
  // Only ids are stored, not conversations. A newly pinned id goes to the end of the array.
  const [pinnedIds, setPinnedIds] = usePersistedState<string[]>('pinned-conversations', [])
  // Headings count as entries, so a position in this array is not a position in conversations.
  // Whatever needs an index, such as the scroll to the selected row, must take it from here.
  const entries = useMemo(() => inboxEntries(conversations, search, pinnedIds), [conversations, search, pinnedIds])

  // Who comes from elsewhere sees where their conversation stands.
  const list = useFirstInView(
    () => entries.findIndex((entry) => typeof entry !== 'string' && entry.id === selectedId),
    { align: 'auto', ready: !loading },
  )

  // Kept between renders until the selection, the pins or a callback changes; this is why onSelect
  // has to be stable. Both selectedId and pinnedIds must remain dependencies, or rows would be
  // drawn with an old highlight or pin.
  const renderEntry = useCallback(
    (entry: string | ConversationRow) => {
      // A heading's text is also its key in the list, so two headings must not read the same.
      if (typeof entry === 'string') {
        return <h2 className="px-4 pt-3 pb-1 font-medium text-muted-foreground text-xs">{entry}</h2>
      }
      // The toggle works on the ids handed to the updater, not on those of this render. From ['a',
      // 'b'], toggling 'a' gives ['b'], and toggling it again gives ['b', 'a'].
      const { id } = entry
      return (
        <ConversationItem
          conversation={entry}
          selected={id === selectedId}
          pinned={pinnedIds.includes(id)}
          onSelect={() => onSelect(id)}
          onTogglePin={() => setPinnedIds((ids) => (ids.includes(id) ? ids.filter((one) => one !== id) : [...ids, id]))}
        />
      )
    },
    [selectedId, pinnedIds, onSelect, setPinnedIds],
  )

  // A failure suppresses the empty text but not the list, so any entries still appear below it.
  // Among the empty texts loading comes first, then a search without matches, then an inbox with
  // no conversations.
  return (
    <section aria-label="Conversations" className={cn('flex min-h-0 min-w-0 flex-col', className)}>
      <div className="flex min-h-14 shrink-0 items-center gap-2 border-b px-3 py-2">
        <SearchField placeholder="Search conversations..." value={search} onChange={setSearch} className="flex-1" />
        <DropdownMenu>
          <DropdownMenuTrigger asChild>
            <Button variant="outline" size="icon" aria-label="New Conversation" title="New Conversation">
              <SquarePen />
            </Button>
          </DropdownMenuTrigger>
          <DropdownMenuContent align="end">
            <DropdownMenuItem onSelect={props.onNewDirectChat}>
              <MessageSquare /> Direct Message
            </DropdownMenuItem>
            <DropdownMenuItem onSelect={props.onNewGroupChat}>
              <Users /> Group Chat
            </DropdownMenuItem>
          </DropdownMenuContent>
        </DropdownMenu>
      </div>
      {/* On phones the assistant's button floats above the end of the list. */}
      <div className="min-h-0 flex-1 overflow-y-auto overscroll-contain phone:pb-16">
        {failure}
        {!failure && entries.length === 0 && (
          <p className="flex items-center justify-center gap-2 px-4 py-10 text-muted-foreground text-sm">
            {loading && <Spinner />}
            {loading ? 'Loading...' : search ? 'No matching conversations' : 'No conversations yet'}
          </p>
        )}
        <VirtualList
          handle={list}
          label="Conversations"
          items={entries}
          rowHeight={64}
          getKey={(entry) => (typeof entry === 'string' ? entry : entry.id)}
          renderItem={renderEntry}
        />
      </div>
    </section>
  )
}
