import { toast } from '@/hooks/toast'
import { queryClient } from '@/lib/core/cache'
import { fatigueQuery, progressionsQuery } from '@/lib/program/cache'
import type { PhaseWeeks } from '@/lib/program/editor'
import type { FatigueOwner } from '@/lib/program/fatigue'

/*
 * A program sets more for its phases and workouts than these hold themselves. What a copy goes without is named; when it
 * can't be read, the copy is there all the same.
 */

/** Of a phase that was copied with its workouts alone. `readOthers` gives what lies in its weeks beside workouts. */
export async function tellPhaseLeftOut(
  owner: FatigueOwner,
  { firstWeek, lastWeek }: Pick<PhaseWeeks, 'firstWeek' | 'lastWeek'>,
  readOthers: () => Promise<unknown[]>,
) {
  const [fatigue, others] = await Promise.all([
    queryClient.fetchQuery(fatigueQuery(owner)).catch(() => null),
    readOthers().catch(() => []),
  ])
  const isRecovery = fatigue?.entries.some(({ weeks }) => weeks.some((week) => firstWeek <= week && week <= lastWeek))
  if (!isRecovery && others.length === 0) return
  toast.info('Not everything was copied', {
    description: 'Deload weeks, rest days and other activities are not in the new phase.',
  })
}

/** Whether the program sets other loads or sets for some weeks of a workout. */
export async function hasWeeklyLoads(owner: FatigueOwner, workoutId: string): Promise<boolean> {
  const table = await queryClient.fetchQuery(progressionsQuery(owner, workoutId)).catch(() => null)
  return table?.columns.some(({ overrides }) => Object.keys(overrides).length > 0) ?? false
}
