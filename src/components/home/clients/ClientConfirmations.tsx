import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import type { ClientQuestion } from '@/hooks/home/clients/useClientActions'
import { changeStatus, useDeleteClient } from '@/hooks/home/clients/useClientChanges'

interface ClientConfirmationsProps {
  question: ClientQuestion | null
  onClose: () => void
}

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

export function ClientConfirmations({ question, onClose }: ClientConfirmationsProps) {
  const removal = useDeleteClient()
  if (!question) return null
  const { kind, clientId, isOpen } = question
  return (
    <ConfirmDialog
      open={isOpen}
      onOpenChange={(open) => !open && onClose()}
      {...QUESTIONS[kind]}
      onConfirm={() => (kind === 'archive' ? changeStatus(kind, [clientId]) : removal.mutateAsync(clientId))}
    />
  )
}
