/*
 * Puts one conversation on screen: a header, a search bar on demand, the messages, a bar for
 * answering a check-in, and a composer or a read-only notice. The messages from useChatMessages
 * feed the list, the search, the reply mode and the last-seen mark, so these work from one set of
 * data. The composer reports unsent work through onUnsent, and that state decides whether a reply
 * can be finished and whether leaving asks first. The header's back button and the guard at the
 * bottom are tied together by the leave and scopes of one useLeaveScope call.
 */
import { useCallback, useMemo, useRef, useState } from 'react'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Spinner } from '@/components/ui/Spinner'
import { useChatMessages } from '@/hooks/chat/useChatMessages'
import { ChatSearchContext } from '@/hooks/chat/useChatSearch'
import { useGroupChatMembers } from '@/hooks/chat/useGroupChatMembers'
import { useIsReadOnly } from '@/hooks/chat/useIsReadOnly'
import { useReplyMode } from '@/hooks/chat/useReplyMode'
import { useThreadSearch } from '@/hooks/chat/useThreadSearch'
import { useOrg } from '@/hooks/core/useOrg'
import { LeaveScopes, useLeaveScope } from '@/hooks/editing/leavePage'
import { useDeleteDraftMessage } from '@/hooks/forms/useCheckInReply'
import { usePhoneLayout } from '@/hooks/layout'
import { toast } from '@/hooks/toast'
import { useDialog } from '@/hooks/useDialog'
import { conversationName } from '@/lib/chat/inbox'
import type { ChatMessage, ConversationRow } from '@/lib/chat/records'
import { type ChatListItem, lastSeenMessage } from '@/lib/chat/thread'
import { SPLIT_CHAT_PARAM } from '@/lib/core/splitChat'
import { AddNoteButton } from './AddNoteButton'
import { AgentButton } from './AgentButton'
import { ChatHeader } from './ChatHeader'
import { ChatComposer, ReadOnlyNotice, type Unsent } from './composer/ChatComposer'
import { ReplyBar } from './composer/ReplyBar'
import { FramePreview } from './FramePreview'
import { ManageMembersButton } from './ManageMembersButton'
import { ThreadItem } from './messages/ThreadItem'
import { ThreadMessages } from './messages/ThreadMessages'
import { ColleaguesDraftsDialog } from './reply/ColleaguesDraftsDialog'
import { SearchBar } from './SearchBar'
import { useSummaryToNote } from './summary/useSummaryToNote'
import { useIsNarrow } from './useIsNarrow'

export interface ChatThreadProps {
  conversation: ConversationRow
  /** Shown in a dialog with a close button of its own. */
  inDialog?: boolean
  /** Opened from the Messages page. */
  fromInbox?: boolean
  /** Shown beside a client's page. */
  inSplit?: boolean
  onClose?: () => void
  onCollapse?: () => void
  /** The check-in being answered. */
  replyTo?: string
  onBack?: () => void
  backLabel?: string
}

/**
 * Used only while a recording is unsent. Unsent text does not raise this question, though it does
 * hold back handleDone.
 */
const RECORDING_LOST = { title: 'Discard the recording?', description: 'The voice message has not been sent.' }

/** One conversation: who it is with, what was said, and where to write. */
export function ChatThread(props: ChatThreadProps) {
  // Each conversation has a draft, a search and a place of its own.
  return <Thread key={props.conversation.id} {...props} />
}

/**
 * Props that are not taken out here stay in host and are spread onto ChatHeader, so a prop added
 * to ChatThreadProps reaches the header unless it is destructured.
 */
function Thread({ conversation, replyTo, ...host }: ChatThreadProps) {
  const { inDialog = false, inSplit = false } = host
  const { id, type, client_id: clientId } = conversation
  const { isClient } = useOrg()
  const isPhone = usePhoneLayout()
  const frame = useRef<HTMLElement>(null)
  const isNarrow = useIsNarrow(frame)
  // The viewer's side of the conversation. It picks the message that carries the last-seen mark
  // and tells each ThreadItem which side is looking.
  const own = isClient ? 'client' : 'coach'

  const chat = useChatMessages(id)
  // Only a group hands over its id; for other conversations the hook gets null.
  const { members } = useGroupChatMembers(type === 'group' ? id : null)
  const isReadOnly = useIsReadOnly(conversation)
  const search = useThreadSearch(chat.data)
  const reply = useReplyMode(conversation, chat.data, replyTo)
  const removeDraft = useDeleteDraftMessage(id)
  // The message whose frame is shown in FramePreview, or null when no preview is open. It can be
  // set only where isCoachWithClient holds, because renderItem passes the setter on in that case
  // alone.
  const [opened, setOpened] = useState<ChatMessage | null>(null)
  const summary = useSummaryToNote(id, clientId ?? null)
  // Falsy when nothing is waiting in the composer, 'recording' for a voice message, and another
  // truthy value for something written.
  const [unsent, setUnsent] = useState<Unsent>(null)
  const { scopes, leave } = useLeaveScope()
  const question = useDialog()

  // The order of the checks matters: unsent work of one's own comes before the drafts of
  // colleagues. With a recording in the composer and two colleagues' drafts, only the toast
  // appears; once the recording is sent or deleted, the next press opens the dialog. The reply
  // goes out directly only when neither stands in the way, and otherwise through the dialog's
  // onSend.
  function handleDone() {
    if (unsent === 'recording') toast.info('Send your recording first, or delete it.')
    else if (unsent) toast.info('Send what you have written first, or delete it.')
    else if (reply.colleaguesDrafts.length > 0) question.show()
    else reply.sendReply()
  }

  const { query, activeId } = search
  // A context value with a new identity renders all its readers again. This object changes only
  // with the query or the active hit, not on other renders of the thread.
  const searched = useMemo(() => ({ query, activeId }), [query, activeId])
  // Only the id is kept, so when new data arrives and the last seen message is the same,
  // renderItem keeps its identity.
  const lastSeenId = useMemo(() => lastSeenMessage(chat.data, own)?.id, [chat.data, own])

  // The mutate functions are taken out because TanStack Query keeps them stable, while the object
  // around them changes with the state of the mutation. With the whole objects as dependencies,
  // renderItem would be rebuilt at each such change.
  const { mutate: react } = chat.react
  const { mutate: transcribeAgain } = chat.transcribeAgain
  const { mutate: deleteDraft } = removeDraft
  // A mutation keeps its variables after it has finished, so isPending must be checked too.
  // Without it the last item retried or deleted would go on looking busy.
  const retryingId = chat.transcribeAgain.isPending ? chat.transcribeAgain.variables : null
  const deletingId = removeDraft.isPending ? removeDraft.variables : null
  // Gates the agent and note buttons, the summary and the frame preview. The clientId! assertions
  // in the header rely on its last condition.
  const isCoachWithClient = !isClient && type === 'direct' && Boolean(clientId)
  // Taken apart into plain values for the dependency list below; the object that ThreadItem gets
  // as answered is built from them inside the callback.
  const { submissionId: answeredId, day: answeredDay } = reply
  // Must list every changing value an item shows, or the list would go on drawing items with old
  // values. setOpened is left out because React never changes a state setter. A client gets
  // undefined for transcribing again and deleting drafts, which withholds those handlers.
  const renderItem = useCallback(
    (item: ChatListItem) => (
      <ThreadItem
        item={item}
        own={own}
        members={members}
        lastSeenId={lastSeenId}
        answered={answeredId === undefined ? null : { id: answeredId, day: answeredDay }}
        retryingId={retryingId}
        deletingId={deletingId}
        onReact={(messageId, emoji) => react({ messageId, emoji })}
        onTranscribeAgain={isClient ? undefined : transcribeAgain}
        onDeleteDraft={isClient ? undefined : deleteDraft}
        onOpenFrame={isCoachWithClient ? setOpened : undefined}
      />
    ),
    [
      own,
      members,
      lastSeenId,
      answeredId,
      answeredDay,
      retryingId,
      deletingId,
      react,
      transcribeAgain,
      deleteDraft,
      isClient,
      isCoachWithClient,
    ],
  )

  // Loading is looked at before the error. Null means that the messages can be shown, and the key
  // of ThreadMessages follows from it: the list is mounted afresh when this turns from something
  // into null.
  const missing = chat.isLoading ? (
    <p className="m-auto flex items-center gap-2 py-10 text-muted-foreground">
      <Spinner /> Loading messages...
    </p>
  ) : chat.error ? (
    <LoadFailed what="Messages" error={chat.error} onRetry={chat.refetch} busy={chat.isFetching} />
  ) : null

  // The guard sits inside LeaveScopes so that it joins the scopes which leave() belongs to. The
  // colleagues' drafts are part of draftCount, so hasOwn compares the two: 3 drafts with 1 by a
  // colleague leave own ones, while 1 and 1 leave none. In the composer, wraps also counts
  // inDialog, but compact does not, so a wide dialog wraps without becoming compact.
  return (
    <section
      ref={frame}
      // The field below is called "Message", whoever gets it.
      aria-label={isClient ? 'Conversation' : `Conversation with ${conversationName(conversation)}`}
      className="flex min-h-0 min-w-0 flex-1 flex-col bg-card"
    >
      <ChatHeader
        {...host}
        // On the Messages page this leads to another URL, which asks by itself.
        onBack={host.onBack && !host.fromInbox ? () => leave(host.onBack!) : host.onBack}
        conversation={conversation}
        memberCount={members.length}
        isSearchOpen={search.isOpen}
        onToggleSearch={search.isOpen ? search.close : search.open}
      >
        {isCoachWithClient && (
          <>
            <AgentButton clientId={clientId!} client={conversation.client} compact={inSplit || isPhone} />
            <AddNoteButton clientId={clientId!} compact={inSplit || isPhone} />
          </>
        )}
        {type === 'group' && !isClient && <ManageMembersButton conversation={conversation} compact={isPhone} />}
        {inSplit && reply.submissionId && (
          <span className="@max-[26rem]:hidden shrink-0 px-1 text-muted-foreground text-xs">
            {reply.toAnswer} to answer
          </span>
        )}
      </ChatHeader>
      {search.isOpen && <SearchBar search={search} />}
      <ChatSearchContext value={searched}>
        <ThreadMessages
          // A new list once it has loaded: screen readers tell only what comes in after that.
          key={missing ? 'missing' : 'loaded'}
          conversationId={id}
          messages={chat.data}
          missing={missing}
          outgoing={chat.outgoing}
          search={searched}
          renderItem={renderItem}
        />
      </ChatSearchContext>
      {reply.submissionId && (
        <ReplyBar
          day={reply.day || '…'}
          clientFirstName={reply.clientFirstName}
          draftCount={reply.draftCount}
          isWaitingForMessages={chat.outgoing.some((one) => one.formSubmissionId === reply.submissionId)}
          backToList={reply.backToList}
          onDone={handleDone}
          onStop={reply.stop}
          sending={reply.isSending}
        />
      )}
      <ColleaguesDraftsDialog
        {...question.props}
        drafts={reply.colleaguesDrafts}
        hasOwn={reply.draftCount > reply.colleaguesDrafts.length}
        onSend={reply.sendReply}
      />
      {isReadOnly ? (
        <ReadOnlyNotice />
      ) : (
        <ChatComposer
          conversationId={id}
          sendMessage={chat.sendMessage}
          replyTo={reply.submissionId}
          onUnsent={setUnsent}
          wraps={isPhone || inSplit || inDialog || isNarrow}
          autoFocus={inDialog}
          onSummarize={isCoachWithClient ? summary.summarize : undefined}
          compact={isPhone || inSplit || isNarrow}
          clearsCorner={host.fromInbox}
        />
      )}
      <LeaveScopes value={scopes}>
        {/* Beside a client's page one may speak and look through the tabs meanwhile. */}
        <UnsavedChangesGuard
          when={unsent === 'recording'}
          guardsQuery={inSplit ? SPLIT_CHAT_PARAM : host.fromInbox}
          discardWords={RECORDING_LOST}
        />
      </LeaveScopes>
      {isCoachWithClient && summary.dialogs}
      {opened && clientId && <FramePreview clientId={clientId} message={opened} onClose={() => setOpened(null)} />}
    </section>
  )
}
