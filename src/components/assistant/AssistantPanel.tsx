/*
 * Shows the assistant in a sheet: a header to start, choose and delete conversations, and the
 * current conversation below it. useOpenThread supplies the list and the current threadId, and the
 * body shows an error with a retry, the conversation or a skeleton, depending on how far these
 * have come. A typed question or a ready prompt goes through ask to the text mutation of
 * useAssistantSend, while a recording goes straight to the voice mutation. Messages are read from
 * useAssistantThread and not from what a send returns. The draft is kept by threadId, is emptied
 * when a question goes out and is filled again if that question did not arrive.
 */
import { MessageSquarePlus, Sparkles, Trash2, X } from 'lucide-react'
import { useRef } from 'react'
import { Button } from '@/components/ui/Button'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { ChoiceSelect } from '@/components/ui/Select'
import { Sheet, SheetClose, SheetContent, SheetTitle } from '@/components/ui/Sheet'
import { Skeleton } from '@/components/ui/Skeleton'
import { useAssistantSend } from '@/hooks/assistant/useAssistantSend'
import { useAssistantThread, useDeleteAssistantThread, useOpenThread } from '@/hooks/assistant/useAssistantThreads'
import { useDialog } from '@/hooks/useDialog'
import { keepUnheard, timesAsked } from '@/lib/assistant/threads/cache'
import { AssistantComposer } from './AssistantComposer'
import { AssistantMessages } from './AssistantMessages'
import { AssistantPrompts } from './AssistantPrompts'
import { useAssistantDraft } from './useAssistantDraft'

export interface AssistantPanelProps {
  /**
   * Held by the parent; the sheet only asks for a change through onOpenChange. It also goes to
   * useOpenThread, together with the client's id.
   */
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Without a client it is about the whole roster. */
  client?: { id: string; name: string } | null
}

/** The coach's talks with the assistant. */
export function AssistantPanel({ open, onOpenChange, client }: AssistantPanelProps) {
  const thread = useOpenThread(open, client?.id)
  const { threads, threadId } = thread
  // The dialog is shown only by the delete button, which is rendered only when there is a
  // threadId. The non-null assertion in onConfirm relies on that.
  const deletion = useDialog()
  const remove = useDeleteAssistantThread()
  // An empty title counts as missing too, so no option in the select is left blank.
  const titles = (threads.data ?? []).map(({ id, title }) => ({ value: id, label: title || 'New conversation' }))
  // Only a list that has never loaded blocks the panel. When a later refetch fails, the data from
  // before is still there and the conversation stays usable.
  const canRetryThreads = threads.isError && !threads.data

  // The order of the body's branches matters: a failure comes first, then the conversation, then
  // the skeleton. Retry repeats the step that failed, which is loading the list if there is none
  // and otherwise starting a thread.
  return (
    <Sheet open={open} onOpenChange={onOpenChange}>
      <SheetContent
        hideClose
        aria-describedby={undefined}
        className="w-full gap-0 overflow-hidden p-0 max-md:p-0 sm:max-w-md"
      >
        <header className="flex shrink-0 flex-wrap items-center gap-1 border-border border-b p-3">
          <Sparkles className="size-4.5 shrink-0 text-primary" aria-hidden />
          <SheetTitle className="wrap-anywhere ml-1 min-w-0 flex-1 max-md:pr-0">
            {client ? `Agent · ${client.name}` : 'Assistant'}
          </SheetTitle>
          <Button
            variant="ghost"
            size="icon-sm"
            className="touch:size-11"
            aria-label="New conversation"
            title="New conversation"
            disabled={thread.isStarting || !threads.data}
            onClick={thread.startThread}
          >
            <MessageSquarePlus />
          </Button>
          {threadId && (
            <Button
              variant="ghost"
              size="icon-sm"
              className="touch:size-11"
              aria-label="Delete conversation"
              title="Delete conversation"
              onClick={() => deletion.show()}
            >
              <Trash2 />
            </Button>
          )}
          <SheetClose asChild>
            <Button variant="ghost" size="icon-sm" className="touch:size-11" aria-label="Close" title="Close">
              <X />
            </Button>
          </SheetClose>
          {threadId && (
            <ChoiceSelect
              aria-label="Conversation"
              size="sm"
              value={threadId}
              options={titles}
              onChange={thread.chooseThread}
              className="mt-1 basis-full"
            />
          )}
        </header>
        {canRetryThreads || thread.failedToStart ? (
          <LoadFailed
            what="The assistant's conversations"
            error={threads.error}
            busy={threads.isFetching || thread.isStarting}
            onRetry={canRetryThreads ? threads.refetch : thread.startThread}
          >
            {thread.failedToStart ? 'The conversation could not be started' : undefined}
          </LoadFailed>
        ) : threadId && !thread.isStarting ? (
          // While a new one starts, the old one must take no more words.
          <Conversation key={threadId} threadId={threadId} client={client} />
        ) : (
          <LoadingTalk />
        )}
        <ConfirmDialog
          {...deletion.props}
          title="Delete this conversation?"
          description="It cannot be undone."
          confirmLabel="Delete"
          destructive
          onConfirm={() => remove.mutateAsync(threadId!)}
        />
      </SheetContent>
    </Sheet>
  )
}

/**
 * Stands in for the conversation while there is no threadId yet or a new thread is being started.
 * Its two blocks mimic a question on the right and an answer on the left.
 */
const LoadingTalk = () => (
  <div role="status" aria-label="Loading…" className="flex flex-1 flex-col gap-3 p-4">
    <Skeleton className="h-10 w-3/4 self-end" />
    <Skeleton className="h-20 w-4/5" />
  </div>
)

/**
 * Rendered with the threadId as its key, so choosing another thread mounts it anew and no local
 * state or pending send carries over from the thread before.
 */
function Conversation({ threadId, client }: { threadId: string; client: AssistantPanelProps['client'] }) {
  const thread = useAssistantThread(threadId)
  const { text, voice, unheard, isPending } = useAssistantSend(threadId)
  const draft = useAssistantDraft(threadId)
  const messages = thread.data?.messages ?? []
  const field = useRef<HTMLTextAreaElement>(null)

  // Replaces whatever is in the draft and moves the focus to the field, so that the coach can type
  // the rest at once.
  function fill(beginning: string) {
    draft.change(beginning)
    field.current?.focus()
  }

  // Takes the composer's text as well as a prompt that was clicked. Blank words end here, since
  // the composer's Enter key checks only whether an answer is awaited.
  async function ask(words: string) {
    const question = words.trim()
    if (!question || isPending) return
    draft.change('')
    // The same may have been asked, and answered, before.
    const before = timesAsked(threadId, question)
    // Catching here also matters because the callers ignore the promise. The words return only if
    // the count has not risen: asked once before, the count is 1, and if it is still 1 after the
    // failure, the question is not in the thread. At 2 it is there already, and restoring it would
    // invite a second sending.
    await text.mutateAsync(question).catch(() => {
      if (timesAsked(threadId, question) === before) draft.restore(question)
    })
  }

  // A failed load replaces the messages only when there are none to show. The bar for an unheard
  // recording stays outside the scrolling part, and its button sends that same recording again.
  return (
    <>
      <div className="min-h-0 flex-1 overflow-y-auto overscroll-contain p-4 text-sm">
        {thread.isError && !thread.data ? (
          <LoadFailed what="This conversation" error={thread.error} onRetry={thread.refetch} busy={thread.isFetching} />
        ) : messages.length === 0 && !isPending ? (
          <AssistantPrompts client={client} onAsk={ask} onFill={fill} />
        ) : (
          <AssistantMessages threadId={threadId} messages={messages} isAnswering={isPending} />
        )}
      </div>
      {unheard && (
        <div
          data-pinned
          role="alert"
          className="flex shrink-0 flex-wrap items-center gap-2 border-border border-t px-3 py-2 text-sm"
        >
          <span className="min-w-0 flex-1">Your question was not heard.</span>
          <Button variant="ghost" size="sm" onClick={() => keepUnheard(threadId, null)}>
            Discard
          </Button>
          <Button size="sm" onClick={() => voice.mutate(unheard)}>
            Send again
          </Button>
        </div>
      )}
      <AssistantComposer
        ref={field}
        text={draft.text}
        onChange={draft.change}
        onSend={() => ask(draft.text)}
        onVoice={(recording) => voice.mutate(recording)}
        busy={isPending}
      />
    </>
  )
}
