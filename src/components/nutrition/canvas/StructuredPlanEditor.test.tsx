// @vitest-environment jsdom
import { fireEvent, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, test } from 'vitest'
import { queryClient } from '@/lib/core/cache'
import type { Food } from '@/lib/foods/records'
import { type EditorPlan, newStructuredPlan } from '@/lib/nutrition/editorPlan'
import { toEditorPlan, toStoredPlanDays } from '@/lib/nutrition/planConverters'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import { foods } from '../../../../server/rooms/foods/records'
import { seedPlatformFoods } from '../../../../server/seed/food/platformFoods'
import { StructuredPlanEditor, type StructuredPlanEditorProps } from './StructuredPlanEditor'

/**
 * The names kept from the seeded foods. The rest are removed, so that a typed search meets few and
 * known candidates.
 */
const FOODS = ['Apple', 'Banana', 'Chicken breast, grilled', 'Olive oil']

/** Only keeps the plan. */
function Host({ kept, ...props }: Partial<StructuredPlanEditorProps> & { kept: { plan: EditorPlan } }) {
  // The plan is read from kept only on mount, so a test that replaces host.plan must do so before
  // it opens the canvas.
  const [plan, setPlan] = useState(kept.plan)
  const change = (next: EditorPlan) => {
    // The plan is also written outside React, where assertions can read the newest version without
    // going through the screen.
    kept.plan = next
    setPlan(next)
  }
  // The spread comes last, so a test's own props win over the defaults set here.
  return <StructuredPlanEditor plan={plan} onPlanChange={change} onSave={() => {}} {...props} />
}

/** The canvas, and a few foods of the platform. */
async function openCanvas(props: Partial<StructuredPlanEditorProps> = {}) {
  // The order matters: the foods are seeded, then thinned out, and only then collected by name
  // into found.
  const people = practice()
  seedPlatformFoods(people.store)
  for (const { id, name } of people.store.list(foods)) if (!FOODS.includes(name)) people.store.remove(foods, id)
  const found = Object.fromEntries(people.store.list(foods).map((food) => [food.name, food as Food]))
  const host = { plan: newStructuredPlan('Cut') }
  // It can be called again after an unmount: each call mounts the same host, so edits made earlier
  // are still in the plan.
  const open = (more: Partial<StructuredPlanEditorProps> = {}) =>
    renderWithServer(people.owner, <Host kept={host} {...props} {...more} />)
  // meal is a function because each edit puts a new plan into host. It reads the first meal of the
  // first day and throws while there is none.
  return { ...people, found, host, open, meal: () => host.plan.days[0]!.mealBlocks[0]! }
}

/**
 * Waits for the button to appear, so steps can follow each other without waiting for renders in
 * between.
 */
const click = async (name: string | RegExp) => userEvent.click(await screen.findByRole('button', { name }))
const quantityOf = (food: string) => screen.findByRole('spinbutton', { name: `Quantity of ${food}` })

async function addFood(typed: string, name: string) {
  // Types into whatever has the focus, so the food field must have it already, as it does after a
  // click on "Add Food".
  await userEvent.keyboard(typed)
  await userEvent.click(await screen.findByRole('option', { name: new RegExp(name) }, { timeout: 5000 }))
  return quantityOf(name)
}

// Covers the path from typing to quantity to the next line, then when an emptied quantity takes
// effect, then deletion with undo.
test('a coach writes a meal on the keyboard alone', async () => {
  const { open, meal } = await openCanvas()
  await open()
  await click('Add Meal')
  await click('Add Food')
  const quantity = await addFood('chick', 'Chicken breast, grilled')
  // Picking the food must move the focus to its quantity, since 150 is typed next without a click.
  // The Enters after it must lead to a new food field, which takes the pickles.
  expect(document.activeElement).toBe(quantity)
  await userEvent.keyboard('150{Enter}{Enter}')

  // What is no food of the library stays as it was typed.
  await userEvent.keyboard("Grandma's pickles{Tab}")
  // Read afresh on each call, so that waitFor sees later versions of the plan.
  const lines = () => meal().options[0]!.ingredients
  await waitFor(() =>
    expect(lines().map((line) => line.foodLabelRawText)).toEqual([expect.any(String), "Grandma's pickles"]),
  )
  expect(lines()[0]).toMatchObject({ quantity: 150, unitId: 'g' })
  expect(screen.getByRole('group', { name: 'Selected totals' }).textContent).toContain(
    `${Math.round(lines()[0]!.computedTotals.calories)} kcal`,
  )

  // An emptied field isn't a zero yet: the line keeps its calories until Tab leaves the field, and
  // only then do quantity and calories become 0.
  await userEvent.clear(quantity)
  expect(lines()[0]!.computedTotals.calories).toBeGreaterThan(0)
  await userEvent.tab()
  await waitFor(() => expect(lines()[0]).toMatchObject({ quantity: 0, computedTotals: { calories: 0 } }))

  // One click takes the whole meal away, and one brings it back.
  const full = meal()
  // The meal is the day's only one, so the empty-day text proves that it is gone before the undo.
  // The restored meal must equal the one held in full.
  await click('Delete Meal 1')
  await screen.findByText('Start Building Your Day')
  await click('Undo')
  expect(await quantityOf('Chicken breast, grilled')).toBeTruthy()
  expect(meal()).toEqual(full)
})

// Two lines share one made-up food, to show that giving its values once corrects both, even after
// the plan has been through its stored form.
test('a typed food that the library lacks says that its values are a placeholder, and gets its own', async () => {
  const { open, meal, host, store } = await openCanvas()
  const { unmount } = await open()
  await click('Add Meal')
  for (const _ of [1, 2]) {
    await click('Add Food')
    await userEvent.keyboard('Macadamia')
    await screen.findByRole('option', { name: /Macadamia/ }, { timeout: 5000 })
    await userEvent.keyboard('{Enter}')
    // Selecting everything first makes 30 replace the quantity that stands there. At the
    // placeholder's 100 kcal per 100 g, 30 g come to 30 kcal.
    await userEvent.keyboard('{Control>}a{/Control}30')
  }
  const lines = () => meal().options[0]!.ingredients
  await waitFor(() => expect(lines().map(({ computedTotals }) => computedTotals.calories)).toEqual([30, 30]))
  expect(await screen.findAllByText(/values of Macadamia: 100 kcal per 100 g are a placeholder/)).toHaveLength(2)
  // The canvas has to go before host.plan is replaced, because Host takes its plan only when it
  // mounts.
  unmount()

  // A stored plan has only the food's name and figures.
  host.plan = toEditorPlan({ days: toStoredPlanDays(host.plan.days) }, 'Cut')
  await open()
  // Both lines offer the button, and the first is enough.
  await userEvent.click((await screen.findAllByRole('button', { name: 'Enter values' }))[0]!)
  const dialog = within(await screen.findByRole('dialog', { name: 'Add New Food' }, { timeout: 10_000 }))
  expect(dialog.getByLabelText<HTMLInputElement>('Food Name').value).toBe('Macadamia')
  await userEvent.type(dialog.getByRole('spinbutton', { name: /^Calories/ }), '720')
  await userEvent.type(dialog.getByRole('spinbutton', { name: /^Fat/ }), '76')
  await userEvent.click(dialog.getByRole('button', { name: 'Add Food' }))
  // 720 kcal per 100 g make 216 kcal for 30 g, on both lines although only one was opened.
  await waitFor(() => expect(lines().map(({ computedTotals }) => computedTotals.calories)).toEqual([216, 216]))
  expect(screen.queryByText(/placeholder/)).toBeNull()
  // Exactly one food was saved, and the line now points to its id instead of the placeholder's.
  expect(store.list(foods, { name: 'Macadamia' } as never).map(({ id }) => id)).toEqual([lines()[0]!.foodId])
})

test('an archived food stays in the plan that has it, and is offered for nothing new', async () => {
  const { open, found, store } = await openCanvas()
  await open()
  await click('Add Meal')
  await click('Add Food')
  await addFood('banan', 'Banana')
  // The food is archived directly in the store, past the canvas, so the cached queries must be
  // invalidated for the client to notice.
  store.update(foods, found.Banana!.id, { is_archived: true })
  await queryClient.invalidateQueries()
  await click('Add Food')
  await userEvent.keyboard('banana')
  // The offer to create "banana" shows that the search has answered, while the line added earlier
  // still stands.
  await screen.findByRole('option', { name: '+ Create "banana"' }, { timeout: 5000 })
  expect(await quantityOf('Banana')).toBeTruthy()
})

test('a food of which an import knew only the name says that it counts nothing, until it is picked', async () => {
  const { open, meal, host } = await openCanvas()
  // All figures but calories are zero for both lines. Chicken also has 0 kcal and must be flagged,
  // while Pie has 300 kcal and must not, hence exactly one warning.
  const line = { foodId: '', foodName: 'Chicken', unitId: 'g', unitLabel: 'g', protein: 0, carbs: 0, fats: 0, fiber: 0 }
  const ingredients = [
    { ...line, id: 'chicken', quantity: 200, calories: 0 },
    { ...line, id: 'pie', foodName: 'Pie', quantity: 1, calories: 300 },
  ]
  const options = [
    { id: 'a', label: 'A' as const, ingredients: ingredients.map((one) => ({ ...one, alternatives: [] })) },
  ]
  host.plan = toEditorPlan(
    { days: [{ id: 'day', name: 'Day 1', meals: [{ id: 'meal', name: 'Lunch', options }] }] },
    'Cut',
  )
  await open()
  expect(await screen.findAllByText(/counts 0 kcal/)).toHaveLength(1)
  await userEvent.clear(screen.getByDisplayValue('Chicken'))
  await addFood('chick', 'Chicken breast, grilled')
  await waitFor(() => expect(screen.queryByText(/counts 0 kcal/)).toBeNull())
  // The quantity survives the change of food: 200 g at 151 kcal per 100 g give 302 kcal.
  expect(meal().options[0]!.ingredients[0]).toMatchObject({ quantity: 200, computedTotals: { calories: 302 } })
})

test('a day with meals is deleted only after a question, and never the last one', async () => {
  const { open, host } = await openCanvas()
  await open()
  // Opens the day's menu by its name and picks one entry.
  const act = async (day: string, action: string) => {
    await click(`${day} actions`)
    await userEvent.click(await screen.findByRole('menuitem', { name: action }))
  }
  // The only day offers no "Delete". Waiting for "Duplicate" first makes sure that the menu is
  // open, as otherwise the absence would prove nothing.
  await click('Day 1 actions')
  await screen.findByRole('menuitem', { name: 'Duplicate' })
  expect(screen.queryByRole('menuitem', { name: 'Delete' })).toBeNull()
  await userEvent.keyboard('{Escape}')
  await click('Add Meal')
  await act('Day 1', 'Duplicate')
  const names = () => host.plan.days.map((day) => day.dayName)
  await waitFor(() => expect(names()).toEqual(['Day 1', 'Day 1 (Copy)']))
  // The copy becomes the day shown, though the next step still acts on Day 1 by name.
  expect(screen.getByRole('button', { name: 'Day 1 (Copy)' }).getAttribute('aria-pressed')).toBe('true')

  await act('Day 1', 'Delete')
  const question = await screen.findByRole('alertdialog', { name: 'Delete Day 1?' })
  // Both days are still there while the question is open. The answer is then looked up within the
  // dialog, apart from other buttons called "Delete".
  expect(names()).toHaveLength(2)
  await userEvent.click(within(question).getByRole('button', { name: 'Delete' }))
  await waitFor(() => expect(names()).toEqual(['Day 1 (Copy)']))
})

test('a recipe of the library joins the recipe that is edited, and names the foods that are gone', async () => {
  const { open, found, meal, host, owner, orgId } = await openCanvas({ singleItemMode: true, recipeMode: true })
  // A stored line of 200 gram, whose figures of 1 differ from the library's, so the totals on
  // screen must come from the food itself.
  const line = (id: string, foodId: string, foodName: string) => ({
    id,
    foodId,
    foodName,
    quantity: 200,
    unitId: 'gram',
    unitLabel: 'gram',
    calories: 1,
    protein: 1,
    carbs: 1,
    fats: 1,
    fiber: 1,
  })
  const apple = found.Apple!
  // The recipe has 2 servings, and its second line names a food id that the library doesn't hold.
  await owner.post('/recipes', {
    org_id: orgId,
    name: 'Baked apple',
    category: 'Dessert',
    servings: 2,
    instructions_text: 'Bake it.',
    ingredients_json: [line('1', apple.id, 'Apple'), line('2', '5a1c3fd0-0000-4000-8000-000000000000', 'Ambrosia')],
  })
  await open()
  await click('Add Meal')
  expect(screen.queryByRole('button', { name: 'Meal Notes' })).toBeNull()
  await userEvent.click(await screen.findByRole('tab', { name: 'Recipes' }))
  fireEvent.click(await screen.findByRole('button', { name: 'Add Baked apple to plan' }))
  // The practice counts fibre as carbohydrate, and so does the question.
  const { carbsPerG = 0, fiberPerG = 0 } = apple.nutrients_per_gram_json
  // One serving holds half of the 200 g of apple, so the carbohydrates are those of 100 g.
  await screen.findByText(new RegExp(`1 serving .* ${Math.round(100 * (carbsPerG + fiberPerG))}C`))
  await click('Add recipe')
  await screen.findByText(/Left out: Ambrosia/)
  // The recipe joins the existing meal instead of adding one. Only the apple arrives, as 100 in
  // the unit "g", and the instructions come along.
  expect(host.plan.days[0]!.mealBlocks).toHaveLength(1)
  expect(meal().options[0]!.ingredients).toMatchObject([{ foodId: apple.id, quantity: 100, unitId: 'g' }])
  expect(host.plan.metadata?.instructions).toBe('Bake it.')
})

test('"Save as Recipe" is offered only by a host that can save recipes, and names the day shown', async () => {
  const { open } = await openCanvas()
  const saved: unknown[] = []
  // Waits for "Rename", so that looking for "Save as Recipe" happens in an open menu.
  const openMenu = async () => {
    await click('Add Meal')
    await click('Actions for Option A')
    await screen.findByRole('menuitem', { name: 'Rename' })
  }
  const first = await open()
  await openMenu()
  expect(screen.queryByRole('menuitem', { name: 'Save as Recipe' })).toBeNull()
  // The first canvas must be gone, or its buttons would match as well. Its meal stays in the
  // shared plan.
  first.unmount()

  await open({ onSaveOptionAsRecipe: (...place) => saved.push(place) })
  await click('Add Day')
  await openMenu()
  await userEvent.click(screen.getByRole('menuitem', { name: 'Save as Recipe' }))
  // The new day is the one shown, so the call names meal 0, option A and day 1, all but the letter
  // counted from zero.
  expect(saved).toEqual([[0, 'A', 1]])
})
