/*
 * Asks for confirmation before a client is archived or deleted, and runs the change once the coach
 * confirms. The subject of `question` says which client and which of the two; its dialog props go
 * on to `ConfirmDialog`.
 */
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import type { ClientQuestion } from '@/hooks/home/clients/useClientActions'
import { changeStatus, useDeleteClient } from '@/hooks/home/clients/useClientChanges'
import type { DialogState } from '@/hooks/useDialog'

interface ClientConfirmationsProps {
  question: DialogState<ClientQuestion>
}

/**
 * Keyed by the question's `kind`. Apart from `title`, which gets the client's name added, each
 * field is spread into the dialog as a prop.
 */
const QUESTIONS = {
  archive: {
    title: 'Archive Client',
    description: 'This client will be moved to the archived list. You can restore them later from the Archived filter.',
    confirmLabel: 'Archive',
  },
  delete: {
    title: 'Delete Client',
    description: 'This will permanently delete this client and all their data. This action cannot be undone.',
    confirmLabel: 'Delete',
    destructive: true,
  },
}

export function ClientConfirmations({ question }: ClientConfirmationsProps) {
  const removal = useDeleteClient()
  // Comes after `useDeleteClient` because hooks must run on every render, with or without a
  // question.
  if (!question.subject) return null
  const { kind, client } = question.subject
  const { title, ...words } = QUESTIONS[kind]
  return (
    <ConfirmDialog
      {...question.props}
      {...words}
      title={`${title} "${client.full_name}"`}
      onConfirm={() => (kind === 'archive' ? changeStatus(kind, [client.id]) : removal.mutateAsync(client.id))}
    />
  )
}
