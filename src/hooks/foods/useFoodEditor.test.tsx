// @vitest-environment jsdom
import { act } from '@testing-library/react'
import { expect, test } from 'vitest'
import { isChangedElsewhere } from '@/lib/core/changedElsewhere'
import { normalizeFood } from '@/lib/foods/normalizeFood'
import { network, practice, renderHookWithServer } from '@/testing/renderWithServer'
import { foodOverrides, foods } from '../../../server/rooms/foods/records'
import { seedPlatformFoods } from '../../../server/seed/food/platformFoods'
import { useFoodEditor } from './useFoodEditor'

// Follows one editor through four saves, with the same hook instance throughout, because each save
// is compared with what the one before it left in `before`.
test('figures that a colleague has corrected since are replaced only after a question; a second try asks nothing', async () => {
  const { owner, restricted, store, orgId } = practice()
  const nutrients_per_gram_json = { caloriesPerG: 1, proteinPerG: 0.1, carbsPerG: 0.1, fatsPerG: 0.02, fiberPerG: 0 }
  const body = { org_id: orgId, name: 'Greek yoghurt', category: 'dairy', nutrients_per_gram_json }
  const { data: food } = await owner.post('/food-library', body)
  // Reads the store at each call, so it shows what the server holds now and not what the form
  // believes.
  const protein = () => store.get(foods, food.id)!.nutrients_per_gram_json.proteinPerG
  const { result } = await renderHookWithServer(owner, () => useFoodEditor(normalizeFood(food)))
  const type = (protein: number) =>
    act(() =>
      result.current.setForm((form) => ({ ...form, amounts: { ...form.amounts, protein }, typed: ['protein'] })),
    )
  // Gives null for a save that went through and the error for one that failed, so a refusal can be
  // examined without `act` rejecting.
  const save = () =>
    act(() =>
      result.current.save().then(
        () => null,
        (error: unknown) => error,
      ),
    )

  // Without an answer the hook never reaches `setBefore`, so the next save still compares with the
  // record from before the first try. That retry must pass without a conflict.
  const heardAgain = network.loseAnswer('PATCH /food-library/:id')
  type(12)
  await save()
  heardAgain()
  type(13)
  expect(await save()).toBeNull()
  expect(protein()).toBeCloseTo(0.13)

  // The colleague's 0.09 comes after the editor's last save, so the attempt with 14 must be
  // refused and leave 0.09 in place.
  await restricted.patch(`/food-library/${food.id}`, {
    nutrients_per_gram_json: { ...nutrients_per_gram_json, proteinPerG: 0.09 },
  })
  type(14)
  expect(isChangedElsewhere(await save())).toBe(true)
  expect(protein()).toBe(0.09)

  // Typing 13 again brings the form back to what was last saved. What is checked is that saving
  // lifts the archiving, which the editor asks for because its own copy wasn't archived.
  await restricted.patch(`/food-library/${food.id}`, { is_archived: true, nutrients_per_gram_json })
  type(13)
  await save()
  expect(store.get(foods, food.id)!.is_archived).toBe(false)
})

test('what a colleague has customised of a platform food meanwhile is neither set back nor replaced unseen', async () => {
  const { owner, restricted, store, orgId } = practice()
  seedPlatformFoods(store)
  const food = normalizeFood((await owner.get(`/food-library?org_id=${orgId}`)).data.foods[0])
  // The hook is rendered before the colleague's override exists and keeps this `food` to the end,
  // so its save takes the path that creates an override.
  const { result } = await renderHookWithServer(owner, () => useFoodEditor(food))
  const theirs = {
    org_id: orgId,
    platform_food_id: food.id,
    serving_units_json: [{ unitId: 'heap', gramsPerUnit: 40 }],
  }
  const { data: override } = await restricted.post('/food-overrides', theirs)

  const type = (protein: number) =>
    act(() =>
      result.current.setForm((form) => ({ ...form, amounts: { ...form.amounts, protein }, typed: ['protein'] })),
    )
  type(12)
  await act(() => result.current.save())
  const stored = () => store.get(foodOverrides, override.id)
  // Only protein was typed here, so the colleague's serving unit of 40 g must outlast the save.
  expect(stored()!.serving_units_json).toEqual(override.serving_units_json)
  expect(stored()!.nutrients_per_gram_json!.proteinPerG).toBeCloseTo(0.12)

  // The other nutrients are spread in so that the colleague's change differs from the stored
  // figures in protein alone. The editor's next save touches the same figures and must be refused.
  const nutrients_per_gram_json = { ...stored()!.nutrients_per_gram_json, proteinPerG: 0.3 }
  await restricted.patch(`/food-overrides/${override.id}`, { nutrients_per_gram_json })
  type(13)
  await act(() => expect(result.current.save()).rejects.toSatisfy(isChangedElsewhere))
})
