/*
 * Reads the recovery weeks of a program or a client's plan and sends changes to them to the
 * server. The three mutations share `changed`, which refreshes the cached weeks and then tells the
 * host. Scheduling runs it after success and failure alike, updating and removing only after
 * success.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { toastDeleted } from '@/hooks/editing/toastDeleted'
import { toast } from '@/hooks/toast'
import { deleteFatigueGroup, scheduleFatigue, updateFatigueGroup } from '@/lib/program/api'
import { fatigueChanged, fatigueQuery } from '@/lib/program/cache'
import { FATIGUE_KINDS, type FatigueEdit, type FatigueOwner, type FatigueScheduleRequest } from '@/lib/program/fatigue'

/**
 * A hook can't be skipped, and the query needs an owner to be built. This one fills the gap while
 * `enabled` is false.
 */
const NOBODY: FatigueOwner = { kind: 'program', id: '' }

/** The recovery weeks of a program or a client's plan. Without an owner nothing is asked. */
export const useFatigue = (owner: FatigueOwner | null | undefined, enabled = true) =>
  useQuery({ ...fatigueQuery(owner ?? NOBODY), enabled: enabled && Boolean(owner?.id) })

type GroupChange = FatigueEdit & { items: unknown }

/** Schedules, changes and removes recovery weeks. `onChanged` lets the host refresh what follows from them. */
export function useFatigueChanges(owner: FatigueOwner, onChanged?: () => void) {
  const changed = () => {
    void fatigueChanged(owner)
    onChanged?.()
  }
  const schedule = useMutation({
    meta: { title: 'Error', failed: 'Failed to schedule Fatigue' },
    // `unit` is not sent. It travels along for the words of the toast.
    mutationFn: ({ request }: { request: FatigueScheduleRequest; unit: string }) => scheduleFatigue(owner, request),
    onSuccess: ({ written, skipped }, { request, unit }) => {
      // With 3 written, 2 skipped and the unit "week" the toast says "3 weeks written, 2 skipped".
      // With 1 written and none skipped it says "1 week written".
      const count = `${written} ${unit}${written === 1 ? '' : 's'} written`
      toast.success(`${FATIGUE_KINDS[request.type].label} scheduled`, {
        description: skipped > 0 ? `${count}, ${skipped} skipped` : count,
      })
    },
    // Also after a failure: perhaps only the response was lost.
    onSettled: changed,
  })
  const update = useMutation({
    meta: { title: 'Error', failed: 'Failed to update' },
    // `items` tells which group is meant, and what is left of the argument is the change itself.
    mutationFn: ({ items, ...change }: GroupChange) => updateFatigueGroup(owner, items, change),
    onSuccess: () => {
      toast.success('Fatigue updated')
      changed()
    },
  })
  const remove = useMutation({
    meta: { title: 'Error', failed: 'Failed to delete' },
    mutationFn: (items: unknown) => deleteFatigueGroup(owner, items),
    onSuccess: (_nothing, items) => {
      toastDeleted('Fatigue removed', (items as string[])[0]!)
      changed()
    },
  })
  return { schedule, update, remove }
}
