import { toast } from '@/hooks/toast'
import { queryClient } from '@/lib/core/cache'
import { fatigueQuery, progressionsQuery } from '@/lib/program/cache'
import type { FatigueOwner } from '@/lib/program/fatigue'

/*
 * A program sets more for its phases and workouts than these hold themselves. What a copy goes without is named; when it
 * can't be read, the copy is there all the same.
 */

/** Of a phase that was copied with its workouts alone. `others` are the program's items beside workouts. */
export async function tellPhaseLeftOut(owner: FatigueOwner, others: unknown[] = []) {
  const fatigue = await queryClient.fetchQuery(fatigueQuery(owner)).catch(() => null)
  if (!fatigue?.entries.length && others.length === 0) return
  toast.info('Not everything was copied', {
    description: 'Deload weeks, rest days and other activities are not in the new phase.',
  })
}

/** Whether the program sets other loads or sets for some weeks of a workout. */
export async function hasWeeklyLoads(owner: FatigueOwner, workoutId: string): Promise<boolean> {
  const table = await queryClient.fetchQuery(progressionsQuery(owner, workoutId)).catch(() => null)
  return table?.columns.some(({ overrides }) => Object.keys(overrides).length > 0) ?? false
}
