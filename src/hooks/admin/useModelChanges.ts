/*
 * Changes which model a tier runs on and clears its breaker. The server replies with the new
 * state, which goes to the cache before the toast appears.
 */
import { useMutation } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import { DEFAULT_EFFORT, tierLabel } from '@/lib/admin/ai/models'
import { resetModelBreaker, type TierChange, updateModelTier } from '@/lib/admin/api'
import { aiModelsChanged } from '@/lib/admin/cache'

/**
 * Tells the kinds of change apart by which key is present, not by its value. An effort of null is
 * therefore still an effort change and shows DEFAULT_EFFORT; what remains after both tests is
 * pinning.
 */
function doneText(tier: string, change: TierChange) {
  const label = tierLabel(tier)
  if ('model' in change) return `${label} now runs on ${change.model} (pinned)`
  if ('reasoning_effort' in change) return `${label}: effort ${change.reasoning_effort ?? DEFAULT_EFFORT}`
  return change.pinned ? `${label} pinned` : `${label} unpinned: the weekly check may move it`
}

export const useUpdateModelTier = () =>
  useMutation({
    mutationFn: ({ tier, change }: { tier: string; change: TierChange }) => updateModelTier(tier, change),
    meta: { failed: 'The tier could not be changed' },
    onSuccess: (state, { tier, change }) => {
      aiModelsChanged(state)
      toast.success(doneText(tier, change))
    },
  })

export const useResetModelBreaker = () =>
  useMutation({
    mutationFn: resetModelBreaker,
    meta: { failed: 'The breaker could not be cleared' },
    onSuccess: (state) => {
      aiModelsChanged(state)
      toast.success('Breaker cleared. The next tier call tries OpenAI again.')
    },
  })
