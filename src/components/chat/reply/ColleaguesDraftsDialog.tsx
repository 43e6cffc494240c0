import { useState } from 'react'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { TickRow } from '@/components/ui/TickRow'
import type { DialogProps } from '@/hooks/useDialog'
import { pluralize } from '@/lib/base/text'
import type { ChatMessage } from '@/lib/chat/records'

interface ColleaguesDraftsDialogProps extends DialogProps {
  drafts: readonly ChatMessage[]
  /** The reply holds messages of one's own, too. */
  hasOwn: boolean
  onSend: (withTheirs: boolean) => void
}

/** Asks before a colleague's half of a reply goes out: they were told that nothing does until they press "Done". */
export const ColleaguesDraftsDialog = resetOnClose(function ColleaguesDraftsDialog({
  drafts,
  hasOwn,
  onSend,
  ...dialog
}: ColleaguesDraftsDialogProps) {
  const [isWithTheirs, setIsWithTheirs] = useState(false)
  const names = [...new Set(drafts.map(({ drafted_by }) => drafted_by))].join(' and ')
  const theirs = `${pluralize(drafts.length, 'message')} by ${names}`
  return (
    <ConfirmDialog
      {...dialog}
      title={hasOwn ? 'Send your reply?' : `Send what ${names} wrote?`}
      description={`The draft holds ${theirs}, who may not have finished.`}
      confirmLabel="Send"
      onConfirm={() => onSend(isWithTheirs || !hasOwn)}
    >
      {hasOwn && (
        <TickRow checked={isWithTheirs} onToggle={() => setIsWithTheirs(!isWithTheirs)}>
          Send {theirs}, too
        </TickRow>
      )}
    </ConfirmDialog>
  )
})
