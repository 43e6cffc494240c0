/*
 * Lays out the practice's chats as a list and a thread that share one selection. The conversations
 * query feeds both the list and useSelectedConversation, whose answer decides which pane is seen
 * where there is room for one. Picking a row, opening a direct chat and creating a group all end
 * in select with a conversation's id, and going back passes null.
 */
import { MessagesSquare } from 'lucide-react'
import { useMemo } from 'react'
import { ChatThread } from '@/components/chat/ChatThread'
import { ConversationList } from '@/components/chat/inbox/ConversationList'
import { NewDirectChatDialog } from '@/components/chat/inbox/NewDirectChatDialog'
import { NewGroupChatDialog } from '@/components/chat/inbox/NewGroupChatDialog'
import { AlertBox } from '@/components/ui/AlertBox'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { PageHeader } from '@/components/ui/PageHeader'
import { Spinner } from '@/components/ui/Spinner'
import { useConversations } from '@/hooks/chat/useConversations'
import { useGroupChatMembers } from '@/hooks/chat/useGroupChatMembers'
import { useUnreadMessagesTotal } from '@/hooks/chat/useMessagingSync'
import { useSelectedConversation } from '@/hooks/chat/useSelectedConversation'
import { toast } from '@/hooks/toast'
import { useDialog } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import type { ConversationRow } from '@/lib/chat/records'

/**
 * One array for as long as there is no data. A literal [] as the default would be a new one at
 * each render, and existingClientIds would be computed again each time.
 */
const NONE: ConversationRow[] = []

/** As high as the window. On phones the list ends at the tab bar, and an open thread fills the screen. */
const LIST =
  'h-[calc(100dvh-var(--page-chrome))] lg:-mb-14 phone:-mb-13 phone:h-[calc(var(--dlg-vh,100dvh)-var(--page-chrome)+3.25rem)]'
/**
 * Differs from LIST on phones alone. The width has to be auto there: with the w-full of the page's
 * root, negative side margins would shift the box instead of widening it.
 */
const THREAD =
  'h-[calc(100dvh-var(--page-chrome))] lg:-mb-14 phone:-mx-4 phone:-mt-2 phone:-mb-4 phone:h-[calc(var(--dlg-vh,100dvh)-var(--page-chrome)+1.5rem)] phone:w-auto'

/** All chats of the practice: the list, and the thread beside it or, where there is no room, in its place. */
export default function Messages() {
  // The whole query is kept, not just its rows, because the selection, the subtitle, the skeleton
  // state and the retry read different parts of it.
  const list = useConversations()
  const { data: conversations = NONE, createConversation } = list
  const { createGroupChat } = useGroupChatMembers()
  const unreadTotal = useUnreadMessagesTotal()
  const newDirect = useDialog()
  const newGroup = useDialog()
  const { selectedId, selected, isClosed, isOpening, select } = useSelectedConversation(list, () => newDirect.show())
  // A chat still being opened counts as open, so on narrow screens the spinner takes the list's
  // place at once and the layout does not jump when the conversation arrives.
  const isThreadOpen = isOpening || selected !== undefined
  // Clients who already have a direct chat, for the dialog that starts one. Groups and rows
  // without a client add nothing: a direct row with c1, a group and a direct row with null give a
  // set of just c1.
  const existingClientIds = useMemo(
    () => new Set(conversations.flatMap(({ type, client_id }) => (type === 'direct' && client_id ? client_id : []))),
    [conversations],
  )

  const openDirectChat = (clientId: string) =>
    createConversation.mutate(clientId, {
      // A client's id goes in and a conversation's id comes out, and select needs the latter. On
      // failure the selection stays as it was.
      onSuccess: (id) => select(id),
      onError: () => toast.error('Could not open the conversation with this client.'),
    })

  // Below lg the panes change places by classes alone and both stay mounted. The closed notice
  // does not depend on what else the column shows, so it stands above the thread and leaves the
  // draft readable. Until the list has loaded, a no-break space keeps the subtitle's line from
  // collapsing. If creating a group fails, the await throws and select is never reached.
  return (
    <div className={cn('mx-auto flex w-full max-w-[1440px] flex-col gap-4 phone:gap-3', isThreadOpen ? THREAD : LIST)}>
      <PageHeader
        title="Messages"
        subtitle={list.data ? `${unreadTotal} unread` : '\u00a0'}
        className={cn(isThreadOpen && 'max-lg:hidden')}
      />
      <div
        className={cn(
          'relative grid min-h-0 flex-1 overflow-hidden rounded-panel border border-border bg-card shadow-hairline lg:grid-cols-[minmax(18rem,1fr)_2fr]',
          isThreadOpen && 'phone:rounded-none phone:border-0 print:block',
        )}
      >
        <ConversationList
          conversations={conversations}
          selectedId={selectedId}
          onSelect={select}
          onNewDirectChat={() => newDirect.show()}
          onNewGroupChat={() => newGroup.show()}
          loading={list.isPending}
          failure={
            list.isLoadingError && (
              <LoadFailed what="Conversations" error={list.error} onRetry={list.refetch} busy={list.isFetching} />
            )
          }
          // Behind an open thread it keeps its place, which it would lose if it were gone.
          className={cn('lg:border-r', isThreadOpen && 'max-lg:invisible max-lg:absolute max-lg:inset-0 print:hidden')}
        />
        <div className={cn('flex min-h-0 min-w-0 flex-col', !isThreadOpen && 'max-lg:hidden')}>
          {isClosed && (
            <AlertBox tone="destructive" title="This chat is closed to you" className="m-3">
              You no longer have the client, a client who isn't yours was added to the group, or it was deleted. Copy
              what you have written before you leave.
            </AlertBox>
          )}
          {selected ? (
            <ChatThread conversation={selected} fromInbox onBack={() => select(null)} />
          ) : isOpening ? (
            <Spinner label="Opening the chat" className="m-auto size-5 text-muted-foreground" />
          ) : (
            <NothingSelected />
          )}
        </div>
      </div>

      <NewDirectChatDialog {...newDirect.props} onSelect={openDirectChat} existingClientIds={existingClientIds} />
      <NewGroupChatDialog
        {...newGroup.props}
        onCreate={async (group) => select(await createGroupChat.mutateAsync(group))}
      />
    </div>
  )
}

/**
 * Rendered when no chat is selected or being opened. Its column is hidden below lg in that state,
 * so it fills the space beside the list on wide screens.
 */
const NothingSelected = () => (
  <div className="m-auto px-6 text-center">
    <MessagesSquare className="mx-auto mb-3 size-8 text-muted-foreground/60" aria-hidden />
    <p className="font-medium">Select a conversation to start messaging</p>
    <p className="mt-1 text-muted-foreground text-sm">or create a new one from the sidebar</p>
  </div>
)
