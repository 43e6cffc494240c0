/*
 * Reads, creates and removes a client's milestones, and reports them as changed after each
 * success. A removal is stored at once, and undoing it creates a new milestone from the removed
 * one's values.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import { createMilestone, deleteMilestone } from '@/lib/goals/api'
import { milestonesChanged, milestonesQuery } from '@/lib/goals/cache'
import type { Milestone, NewMilestone } from '@/lib/goals/milestones'

/**
 * Without a client the query is still built, with an empty id.
 */
export const useMilestones = (clientId: string | null | undefined) => useQuery(milestonesQuery(clientId ?? ''))

export const useCreateMilestone = (clientId: string) =>
  useMutation({
    mutationFn: (milestone: NewMilestone) => createMilestone(clientId, milestone),
    meta: { title: 'Error', failed: 'Failed to add the milestone' },
    onSuccess: () => milestonesChanged(clientId),
  })

const UNDO_MS = 8000

/** Removes a milestone and offers to bring it back, until that has succeeded. */
export function useRemoveMilestone(clientId: string) {
  const bringBack = useMutation({
    // Only name, date and note are sent, so the milestone that comes back doesn't reuse the old
    // id.
    mutationFn: ({ name, date, note }: Milestone) => createMilestone(clientId, { name, date, note }),
    meta: { failed: 'Failed to bring the milestone back' },
    onSuccess: () => {
      toast.success('Milestone is back')
      return milestonesChanged(clientId)
    },
    // The toast's action is used up by the click, so a failure offers it again with the same
    // milestone.
    onError: (_error, milestone) => offerUndo(milestone),
  })
  function offerUndo(milestone: Milestone) {
    const action = { label: 'Undo', onClick: () => bringBack.mutate(milestone) }
    toast.success('Milestone removed', { description: milestone.name, duration: UNDO_MS, action })
  }
  return useMutation({
    mutationFn: (milestone: Milestone) => deleteMilestone(milestone.id),
    meta: { failed: 'Failed to remove the milestone' },
    onSuccess: (_nothing, milestone) => {
      // The removed milestone is passed on whole, since it can no longer be read from the list
      // once that is loaded again.
      offerUndo(milestone)
      return milestonesChanged(clientId)
    },
  })
}
