// @vitest-environment jsdom
import { act, waitFor } from '@testing-library/react'
import { expect, test } from 'vitest'
import { useClientHabits } from '@/hooks/daily-data/useClientHabits'
import { withoutVital, withVitalRange } from '@/lib/goals/coreVitals'
import { practice, renderHookWithServer } from '@/testing/renderWithServer'
import { useClientCoreVitals } from './useClientCoreVitals'

/**
 * Id and name repeat the key, so the keys alone tell at the end which habits are left.
 */
const habit = (key: string) => ({
  id: key,
  org_id: '',
  key,
  name: key,
  input_mode: 'boolean' as const,
  is_system: false,
  order_index: 0,
})

test('edits made before the first one is stored build on each other', async () => {
  const { owner, anna, orgId } = practice()
  const { result } = await renderHookWithServer(owner, () => ({
    vitals: useClientCoreVitals(anna.id, orgId),
    habits: useClientHabits(anna.id, orgId),
  }))
  // Both hooks must have loaded first, because the edits are taken from one render's result.
  await waitFor(() => expect(result.current.vitals.isLoading || result.current.habits.isLoading).toBe(false))
  await act(async () => {
    const { vitals, habits } = result.current
    // All five start before any is awaited. The two edits of the vitals are functions and not
    // finished values: each is applied to what the server holds when its turn comes. With values
    // worked out beforehand the second would undo the first.
    await Promise.all([
      vitals.updateClientOverrides.mutateAsync((now) => withVitalRange(now, 'sys-steps', 5000, 6000)),
      vitals.updateClientOverrides.mutateAsync((now) => withoutVital(now as never, 'sys-sleep')),
      habits.addHabits.mutateAsync([habit('walk')]),
      habits.addHabits.mutateAsync([habit('read')]),
      habits.removeHabit.mutateAsync('walk'),
    ])
  })
  // Read from the server and not from the hook, as a cached copy could hide a lost edit.
  const { core_vitals_json } = (await owner.get(`/clients/${anna.id}`)).data
  const stored = typeof core_vitals_json === 'string' ? JSON.parse(core_vitals_json) : core_vitals_json
  expect(stored.enabled).not.toContain('sys-sleep')
  expect(stored.targets['sys-steps']).toEqual({ min: 5000, max: 6000 })
  // 'walk' was added and removed again in the same burst, so only 'read' may be left.
  await waitFor(() => expect(result.current.habits.habits.map(({ key }) => key)).toEqual(['read']))
})
