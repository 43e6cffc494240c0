/*
 * Pairs two mutations for one thread: one applies a prepared action, the other discards it, and
 * both refresh that thread afterwards.
 */
import { useMutation } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import { applyAssistantAction, discardAssistantAction } from '@/lib/assistant/api'
import { actionApplied, threadChanged } from '@/lib/assistant/threads/cache'

/** Carries out what the assistant has prepared, or drops it. */
export function useAssistantActions(threadId: string) {
  const apply = useMutation({
    mutationFn: applyAssistantAction,
    meta: { failed: 'Could not apply that.' },
    onSuccess: async ({ success, message }) => {
      // A request that was answered can still report success false, which never reaches
      // `meta.failed` and so is told here.
      if (success) toast.success(message || 'Applied')
      else toast.error(message || 'Could not apply that.')
      // Without success the first entry is just false, which Promise.all lets through.
      await Promise.all([success && actionApplied(), threadChanged(threadId)])
    },
  })
  const discard = useMutation({
    mutationFn: discardAssistantAction,
    meta: { failed: 'Could not discard that.' },
    onSuccess: () => threadChanged(threadId),
  })
  return { apply, discard }
}
