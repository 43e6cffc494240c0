// @vitest-environment jsdom
import { waitFor } from '@testing-library/react'
import { expect, test } from 'vitest'
import { blankStrategyForm, type StrategyFormState } from '@/lib/client-nutrition/strategyForm'
import { network, practice, renderHookWithServer } from '@/testing/renderWithServer'
import { type DietStrategies, useDietStrategies } from './useDietStrategies'
import { useSaveStrategy } from './useSaveStrategy'

test('the plan of a diet break has the calories of the try that succeeded', async () => {
  const { owner, anna, orgId } = practice()
  const path = `/clients/${anna.id}/nutrition-plans`
  const { data: main } = await owner.post(path, { name: 'Lean', plan_type: 'structured', status: 'active' })
  await owner.post(`/client-nutrition-plans/${main.id}/set-main`, {})
  const { result } = await renderHookWithServer(owner, () => {
    const data = useDietStrategies(anna.id, orgId).data as DietStrategies
    const opened = data && blankStrategyForm('diet_break', data.calendar)
    return { opened, save: useSaveStrategy({ clientId: anna.id, orgId, edited: null, opened, data }) }
  })
  await waitFor(() => expect(result.current.opened).toBeTruthy())
  const { opened, save } = result.current
  const form: StrategyFormState = { ...opened, eats: 'copy', start: '2126-03-04' }

  const repaired = network.fail('POST /diet-strategies')
  await expect(save({ ...form, kcal: 2400 })).rejects.toThrow()
  repaired()
  await save({ ...form, kcal: 2500 })
  const plans: { name: string; calories: number }[] = (await owner.get(path)).data
  const copies = plans.filter(({ name }) => name.startsWith('Diet Break'))
  expect(copies.map(({ calories }) => calories)).toEqual([2500])
})
