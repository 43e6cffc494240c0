// @vitest-environment jsdom
import { waitFor } from '@testing-library/react'
import { expect, test } from 'vitest'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { blankStrategyForm, type StrategyFormState } from '@/lib/client-nutrition/strategyForm'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { type DietStrategies, useDietStrategies } from './useDietStrategies'
import { useSaveStrategy } from './useSaveStrategy'

/** A new diet break for Anna, who eats a copy of her plan then. */
async function dietBreak() {
  const { owner, anna, orgId } = practice()
  const path = `/clients/${anna.id}/nutrition-plans`
  // Goes straight to the server, past the hooks under test, so a test can change the main plan
  // behind the back of a dialog that is already open.
  const follow = async (name: string) => {
    const { data: plan } = await owner.post(path, { name, plan_type: 'structured', status: 'active' })
    await owner.post(`/client-nutrition-plans/${plan.id}/set-main`, {})
  }
  await follow('Lean')
  // Each render writes into this one object, so a later call of dialog.save uses the hook's latest
  // closure, with the data of that render.
  const dialog = {} as { opened: StrategyFormState; save: ReturnType<typeof useSaveStrategy> }
  const Dialog = resetOnClose(() => {
    const data = useDietStrategies(anna.id, orgId).data as DietStrategies
    const opened = data && blankStrategyForm('diet_break', data.calendar)
    Object.assign(dialog, { opened, save: useSaveStrategy({ clientId: anna.id, orgId, edited: null, opened, data }) })
    return null
  })
  await renderWithServer(owner, <Dialog />)
  await waitFor(() => expect(dialog.opened).toBeTruthy())
  const form: StrategyFormState = { ...dialog.opened, eats: 'copy', start: '2126-03-04' }
  const copies = async () => {
    const plans: { name: string; calories: number }[] = (await owner.get(path)).data
    return plans.filter(({ name }) => name.startsWith('Diet Break'))
  }
  return { follow, copies, save: (kcal: number) => dialog.save({ ...form, kcal }) }
}

test('the plan of a diet break has the calories of the try that succeeded', async () => {
  const { copies, save } = await dietBreak()
  // Only the request for the strategy fails. By then the copy exists with 2400 kcal, so the second
  // try meets its id again and has to bring it to 2500 rather than add a second copy.
  const repaired = network.fail('POST /diet-strategies')
  await expect(save(2400)).rejects.toThrow()
  repaired()
  await save(2500)
  expect((await copies()).map(({ calories }) => calories)).toEqual([2500])
})

test('a diet break copies the plan that the client follows by now', async () => {
  const { follow, copies, save } = await dietBreak()
  await follow('Lean 2')
  // The refusal comes before anything is copied, which is why the list of copies is still empty
  // afterwards.
  await expect(save(2400)).rejects.toThrow(/another plan by now/)
  expect(await copies()).toEqual([])
  // Once the form shows the other one.
  await waitFor(() => save(2400))
  expect(await copies()).toMatchObject([{ name: 'Diet Break - Lean 2' }])
})
