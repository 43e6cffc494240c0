/*
 * Shows a client's direct conversation in a dialog whose open state belongs to the parent.
 * useDirectConversation is asked for the conversation while the dialog is open; until there is
 * one, OpeningChat shows the progress or the failure, and then ChatThread takes its place. Every
 * way of closing ends in onOpenChange.
 */
import { X } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogContent, DialogTitle } from '@/components/ui/Dialog'
import { useDirectConversation } from '@/hooks/chat/useDirectConversation'
import { usePhoneLayout } from '@/hooks/layout'
import { toast } from '@/hooks/toast'
import { cn } from '@/lib/base/classes'
import { ChatThread } from './ChatThread'
import { OpeningChat } from './OpeningChat'

export interface InboxDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Empty while nobody is chosen. */
  clientId: string
  /** The check-in that a message answers. */
  replyTo?: string
}

/** A client's conversation over the page; on phones it is the whole screen. */
export function InboxDialog({ open, onOpenChange, clientId, replyTo }: InboxDialogProps) {
  const isPhone = usePhoneLayout()
  const close = () => onOpenChange(false)
  const chat = useDirectConversation({
    clientId,
    wanted: open,
    // The dialog closes itself on failure, so the toast is what tells the user why.
    onFailed: () => {
      toast.error('Could not open conversation — this client was not found.')
      close()
    },
  })
  const { conversation } = chat

  // On phones the dialog's own close button is hidden, so each branch must bring a way out: the
  // thread gets onBack with the label "Close", and the waiting view gets the X button. Elsewhere
  // inDialog tells the thread that the dialog has its own button.
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent
        hideClose={isPhone}
        aria-describedby={undefined}
        onEscapeKeyDown={leaveFieldFirst}
        className={cn(
          'flex flex-col gap-0 overflow-hidden p-0 phone:p-0',
          isPhone
            ? 'h-[var(--dlg-vh,100dvh)] max-h-none w-screen max-w-none rounded-none border-0 pt-(--safe-top) pb-(--safe-bottom)'
            : 'h-[70vh] max-w-2xl',
        )}
      >
        <DialogTitle className="sr-only">Messages</DialogTitle>
        {conversation ? (
          <ChatThread
            conversation={conversation}
            replyTo={replyTo}
            inDialog={!isPhone}
            onBack={isPhone ? close : undefined}
            backLabel={isPhone ? 'Close' : undefined}
          />
        ) : (
          <>
            {isPhone && (
              <Button
                variant="secondary"
                size="icon"
                aria-label="Close"
                onClick={close}
                className="m-3 shrink-0 rounded-full"
              >
                <X />
              </Button>
            )}
            <OpeningChat chat={chat} />
          </>
        )}
      </DialogContent>
    </Dialog>
  )
}

/** Escape leaves the text field or the search; pressed again it closes the dialog. */
function leaveFieldFirst(event: KeyboardEvent) {
  // Preventing the default keeps the dialog open for this key press, but the field still receives
  // it. In the thread's search, the first Escape closes the search bar and the next one, pressed
  // outside a field, closes the dialog. The optional call covers targets without matches, such as
  // the document.
  if ((event.target as Element | null)?.matches?.('textarea, input')) event.preventDefault()
}
