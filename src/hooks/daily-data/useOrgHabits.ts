import { useMutation, useQuery } from '@tanstack/react-query'
import { useEffect, useRef } from 'react'
import { SYSTEM_HABITS } from '@/data/daily-data/systemHabits'
import { createOrgHabit, seedOrgHabits } from '@/lib/daily-data/api'
import { orgHabitsChanged, orgHabitsQuery } from '@/lib/daily-data/cache'
import type { NewOrgHabit } from '@/lib/daily-data/habits'

/** The organisation's library of habits. One without the built-in habits gets them behind it. */
export function useOrgHabits(orgId: string | null | undefined) {
  const query = useQuery(orgHabitsQuery(orgId))
  const seeded = useRef(new Set<string>())
  const habits = query.data

  useEffect(() => {
    if (!orgId || !habits || seeded.current.has(orgId) || habits.some((habit) => habit.is_system)) return
    // Once a view at most, or a server that can't take them would be asked without end.
    seeded.current.add(orgId)
    void seedSystemHabits(orgId)
  }, [orgId, habits])

  return query
}

async function seedSystemHabits(orgId: string) {
  const habits = SYSTEM_HABITS.map((habit, order_index) => ({ org_id: orgId, ...habit, is_system: true, order_index }))
  await seedOrgHabits(habits).catch((error) => console.error('Failed to seed system habits:', error))
  await orgHabitsChanged(orgId)
}

export const useCreateOrgHabit = () =>
  useMutation({
    mutationFn: (habit: NewOrgHabit) => createOrgHabit(habit),
    meta: { failed: 'Failed to create the habit' },
    onSuccess: (_habit, { org_id }) => orgHabitsChanged(org_id),
  })
