/*
 * Loads the waiting proposals, shows a card for each and sends the coach's decisions on. Two
 * states are kept apart: the one card open for editing, and the cards that may hold a draft. A
 * successful decision clears the card from both and then refreshes the day's figures.
 */
import { useState } from 'react'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Spinner } from '@/components/ui/Spinner'
import { useAiApprovals, useResolveAiApproval } from '@/hooks/assistant/useAiApprovals'
import { useKeptItems } from '@/hooks/editing/useKeptItems'
import type { ApprovalDecision } from '@/lib/assistant/api'
import { yourDayChanged } from '@/lib/home/cache'
import { ApprovalCard } from './ApprovalCard'

/** What the assistant proposes, for the coach to accept, correct or refuse. */
export function AssistantApprovalsList() {
  const { data, isPending, error, refetch, isFetching } = useAiApprovals()
  const { mutate: resolve, isPending: isResolving } = useResolveAiApproval()
  // A single id, so opening one card closes the one before it.
  const [editingId, setEditingId] = useState<string | null>(null)
  /** Where something may be written that is neither sent nor dropped. */
  const [begun, setBegun] = useState<string[]>([])
  // Goes by `begun` and not by `editingId`: a card closed because another was opened may still
  // hold a draft.
  const approvals = useKeptItems(data, ({ id }) => begun.includes(id))
  const edit = (id: string, isOpen: boolean) => {
    // Closing clears the id only if that card is the open one. With B open, closing A leaves B
    // open.
    setEditingId((last) => (isOpen ? id : last === id ? null : last))
    // The id is taken out before it is added, so it never appears twice: opening a with [a, b]
    // gives [b, a].
    setBegun((last) => [...last.filter((one) => one !== id), ...(isOpen ? [id] : [])])
  }

  if (isPending) {
    return (
      <p className="flex items-center gap-2 p-4 text-dense text-muted-foreground">
        <Spinner /> Loading
      </p>
    )
  }
  // Tests the list and not `error`, so an error that comes while there are proposals to show
  // doesn't hide them.
  if (!approvals) {
    return <LoadFailed inline what="Suggestions" error={error} onRetry={refetch} busy={isFetching} className="px-4" />
  }
  if (approvals.length === 0) {
    return (
      <p className="p-4 text-dense text-muted-foreground">
        Nothing waiting. Suggestions land here when the assistant has one.
      </p>
    )
  }
  const handleResolve = (decision: ApprovalDecision) =>
    resolve(decision, {
      onSuccess: () => {
        // Runs on success only; after a failure the card stays open with its draft.
        edit(decision.id, false)
        // The number beside this list counts the same suggestions.
        yourDayChanged()
      },
    })

  return (
    <ul className="divide-y divide-border">
      {approvals.map((approval) => (
        <ApprovalCard
          key={approval.id}
          approval={approval}
          isEditing={approval.id === editingId}
          onEdit={(isOpen) => edit(approval.id, isOpen)}
          busy={isResolving}
          onResolve={handleResolve}
        />
      ))}
    </ul>
  )
}
