/*
 * Reads the habits out of a client's daily log and offers one mutation to add habits and one to
 * remove a habit. Both go through change, which fetches the log afresh, lets the edit work out the
 * new parts from it, and saves the result along with the log it started from. After a success the
 * cache is told that this client's log has changed.
 */
import { useMutation } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import { fetchClientDailyLogConfig, saveClientDailyLogConfig } from '@/lib/daily-data/api'
import { clientDailyLogChanged } from '@/lib/daily-data/cache'
import type { DailyLogConfig, Habit } from '@/lib/daily-data/dailyLogRecords'
import { changedDailyLog, type OrgHabit, withHabits, withoutHabit } from '@/lib/daily-data/habits'
import { useClientDailyLogConfig } from './useDailyLog'

/**
 * One shared array, so a client without habits gets the same reference at each render and memos
 * that depend on it hold.
 */
const NO_HABITS: Habit[] = []

/** The habits in a client's daily log. */
export function useClientHabits(clientId: string, orgId: string) {
  const query = useClientDailyLogConfig(clientId)

  /** One after another, each on the log as the server has it then: none undoes another, and none wipes an unread log. */
  async function change(edit: (config: DailyLogConfig | null) => Partial<DailyLogConfig>) {
    const config = await fetchClientDailyLogConfig(clientId)
    return saveClientDailyLogConfig(clientId, changedDailyLog(config, { clientId, orgId }, edit(config)), config)
  }
  // The id contains the client, so changes to one client's log queue up while another client's can
  // run at the same time.
  const scope = { id: `daily-log:${clientId}` }

  const addHabits = useMutation({
    scope,
    mutationFn: (habits: OrgHabit[]) => change((config) => withHabits(config, habits)),
    meta: { title: 'Error', failed: 'Failed to add the habits' },
    onSuccess: (_config, habits) => {
      toast.success(`${habits.length} habit(s) added`)
      // Returned because TanStack Query awaits it: isPending stays true, and the next change in
      // the scope waits, until it settles.
      return clientDailyLogChanged(clientId)
    },
  })

  const removeHabit = useMutation({
    scope,
    mutationFn: (key: string) => change((config) => withoutHabit(config, key)),
    meta: { title: 'Error', failed: 'Failed to remove the habit' },
    onSuccess: () => {
      toast.success('Habit removed')
      return clientDailyLogChanged(clientId)
    },
  })

  return {
    habits: query.data?.habits_json ?? NO_HABITS,
    isLoading: query.isLoading,
    isFailed: query.isError && query.data === undefined,
    reload: query.refetch,
    addHabits,
    removeHabit,
    isPending: addHabits.isPending || removeHabit.isPending,
  }
}
