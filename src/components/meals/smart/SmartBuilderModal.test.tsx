// @vitest-environment jsdom
import { fireEvent, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { beforeAll, expect, test, vi } from 'vitest'
import { normalizeFood } from '@/lib/foods/normalizeFood'
import { type BuilderFood, toBuilderFood } from '@/lib/nutrition/builderFoods'
import type { EditorPlan } from '@/lib/nutrition/editorPlan'
import type { Recipe } from '@/lib/nutrition/recipes'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import { migrate } from '../../../../server/migrations'
import { SmartBuilderModal, type SmartBuilderModalProps } from './SmartBuilderModal'

/**
 * Loaded once and shared by the tests below, which pass both lists to the builder without changing
 * them.
 */
let foods: BuilderFood[]
let recipes: Recipe[]

beforeAll(async () => {
  const { server, owner, orgId } = practice()
  // Must run before the two requests, so that they read the store in its migrated state.
  migrate(server.store, server.files)
  // Goes through the same two conversions as the library's foods, so the builder gets real
  // `BuilderFood` objects and not hand-made ones.
  foods = (await owner.get(`/food-library?org_id=${orgId}`)).data.foods.map(normalizeFood).map(toBuilderFood)
  recipes = (await owner.get(`/recipes?org_id=${orgId}`)).data
})

/**
 * The props come last in the spread, so a test can replace any default, such as `onSave`.
 */
const open = (props: Partial<SmartBuilderModalProps>) =>
  renderWithServer(
    practice().owner,
    <SmartBuilderModal
      open
      onOpenChange={() => {}}
      recipes={recipes}
      foods={foods}
      isLoadingLibrary={false}
      onSave={() => {}}
      {...props}
    />,
  )

/**
 * Looks inside the named group, because a label like 'Recipes' need not be unique on the whole
 * screen.
 */
const choose = (group: string, option: string) =>
  userEvent.click(within(screen.getByRole('radiogroup', { name: group })).getByLabelText(option))
/**
 * A function, so the button is looked up anew each time and its `disabled` is the current one.
 */
const createPlan = () => screen.getByRole<HTMLButtonElement>('button', { name: 'Create plan' })

test('a template is built from typed macros, and a save that fails keeps the plan', async () => {
  const saved: EditorPlan[] = []
  // The first save is rejected once; later calls fall through to the implementation set on the
  // next line, which records the plan. This one mock covers both the failure and the retry.
  const onSave = vi.fn().mockRejectedValueOnce(new TypeError('offline'))
  onSave.mockImplementation(async (plan: EditorPlan) => void saved.push(plan))
  await open({ onSave })
  for (const [macro, grams] of [
    ['Protein', '150'],
    ['Carbs', '200'],
    ['Fat', '67'],
  ] as const) {
    // Waits for the field, as the modal may not have drawn its inputs yet when the loop begins.
    await userEvent.type(await screen.findByRole('spinbutton', { name: macro }), grams)
  }
  // 150 × 4 + 200 × 4 + 67 × 9 = 600 + 800 + 603 = 2,003.
  await screen.findByText('2,003 kcal')
  await userEvent.type(screen.getByLabelText('Plan title'), 'Me')
  // Two letters are too short for a title. The next line types "nu" after them, which makes the
  // "Menu" expected in the saved plan.
  expect(createPlan().disabled).toBe(true)
  await userEvent.type(screen.getByLabelText('Plan title'), 'nu')

  await choose('Meals from', 'Recipes')
  await userEvent.click(screen.getByRole('button', { name: /^Allergies/ }))
  // Together these leave no breakfast recipe, so building from recipes alone has to end in a
  // message that names them.
  for (const name of ['Gluten', 'Dairy', 'Eggs', 'Tree Nuts', 'Peanuts', 'Soy', 'Sesame']) {
    await userEvent.click(screen.getByRole('button', { name }))
  }
  await userEvent.click(createPlan())
  await screen.findByText(/^No breakfast recipes without Gluten, Dairy, .* and Sesame\.$/)
  await choose('Meals from', 'Both')
  // The chips are toggles, so the same clicks take the allergens off again. The fold is still open
  // from before and must not be clicked a second time.
  for (const name of ['Gluten', 'Dairy', 'Eggs', 'Tree Nuts', 'Peanuts', 'Soy', 'Sesame']) {
    await userEvent.click(screen.getByRole('button', { name }))
  }
  await userEvent.click(createPlan())

  await screen.findByText('Smart plan · 1 day · 4 meals · 2 options')
  // The first Swap button belongs to breakfast. Skipping it gives the second meal, which is
  // `mealBlocks[1]` in the saved plan.
  const [lunch] = screen.getAllByRole('button', { name: 'Swap' }).slice(1)
  await userEvent.click(lunch!)
  // The entry after the current one is a real alternative. Its name is read before the click,
  // since the list closes with the pick.
  const other = screen.getByText('Current').closest('li')!.nextElementSibling as HTMLElement
  const name = other.querySelector('.font-medium')!.textContent!
  await userEvent.click(within(other).getByRole('button'))
  await userEvent.click(screen.getByRole('button', { name: 'Save plan' }))
  await screen.findByText('Could not save the plan. Please try again.')
  // Saving again without building again shows that the failure left the plan, with its swap, in
  // place.
  await userEvent.click(screen.getByRole('button', { name: 'Save plan' }))
  await waitFor(() => expect(saved).toHaveLength(1))
  expect(saved[0]).toMatchObject({ title: 'Menu', type: 'STRUCTURED' })
  const { mealBlocks } = saved[0]!.days[0]!
  // Option A has to carry the name of the swapped-in meal, so the swap reached what is saved and
  // not just the screen.
  expect(mealBlocks[1]!.optionNames?.A).toBe(name)
  // Typed with the fibre, as this practice shows carbohydrate everywhere, and so it reads in the plan.
  const shown = mealBlocks
    .flatMap(({ options }) => options[0]!.ingredients)
    .reduce((sum, { computedTotals: { carbs, fiber } }) => sum + carbs + fiber, 0)
  // Allows 12 g either way, 6% of the 200 g typed. Carbs and fiber are added up over the first
  // option of each meal.
  expect(Math.abs(shown - 200)).toBeLessThan(200 * 0.06)
})

/** A client's page, as far as the builder needs it. */
function Host() {
  // Held as state so that `setTolerance` leads to a render with the new percentage, which the last
  // message about the tolerance depends on.
  const [tolerancePct, setTolerancePct] = useState(5)
  const client = {
    name: 'Anna Berg',
    firstName: 'Anna',
    goal: { kcal: 2000, p: 150, c: 200, f: 67 },
    fiber: 30,
    tolerancePct,
    setTolerance: async (percent: number) => setTolerancePct(percent),
  }
  const library = { recipes, foods, isLoadingLibrary: false }
  return <SmartBuilderModal open onOpenChange={() => {}} onSave={() => {}} client={client} {...library} />
}

test.each([
  ['150', '200', '67', 'Every day on its target, within ±5%'],
  // So much protein with so little else is in no recipe.
  ['250', '40', '30', 'Off target on 1 day'],
])('the review of %s g protein, %s g carbs and %s g fat: %s', async (protein, carbs, fat, verdict) => {
  await open({})
  // No client is passed, so there is no goal to start from and the macros have to be typed before
  // a plan can be created.
  for (const [name, grams] of Object.entries({ Protein: protein, Carbs: carbs, Fat: fat }))
    await userEvent.type(await screen.findByRole('spinbutton', { name }), grams)
  await userEvent.type(screen.getByLabelText('Plan title'), 'Week')
  await choose('Meals from', 'Recipes')
  await userEvent.click(createPlan())
  expect(await screen.findByText(verdict)).toBeTruthy()
})

test('a client’s plan starts from the goal, and training days can widen its tolerance', async () => {
  await renderWithServer(practice().owner, <Host />)
  await screen.findByText('Daily target · from the nutrition goal')
  // The goal has 200 g of carbs and 30 g of fiber, and the two are shown together as 230 g.
  expect(screen.getByTitle('Carbs').textContent).toBe('C 230 g')
  await choose('Days are', 'Training & rest')
  await screen.findByText(/In Progress these days are \+6.4% and −8.6% from Anna's goal/)
  // The larger of the two deviations is 8.6%, so ±9% is the smallest whole percentage that covers
  // both days.
  await userEvent.click(screen.getByRole('button', { name: "Set Anna's tolerance to ±9%" }))
  await screen.findByText("Anna's tolerance is ±9%: both days count as on target in Progress.")

  // The line between two meals by keyboard, and a meal's own numbers.
  const line = screen.getByRole('slider', { name: 'Line between Breakfast and Lunch' })
  // The arrow key asks for a place one percent further right. The button awaited next appears once
  // the sizes differ from the usual ones.
  fireEvent.keyDown(line, { key: 'ArrowRight' })
  await screen.findByRole('button', { name: 'Usual sizes' })
  expect(line.getAttribute('aria-valuenow')).toBe('23')
  await choose('How the meals are set', 'Adjust macros in each meal')
  const protein = screen.getByRole('spinbutton', { name: 'Breakfast protein' })
  // Typing appends to what is there, so the old number has to go first or the 60 would be added to
  // its digits.
  await userEvent.clear(protein)
  await userEvent.type(protein, '60')
  await userEvent.click(createPlan())
  await screen.findByText('Anna Berg · Training & rest · 4 meals · 2 options')
  // The protein set for breakfast comes back in the review as the coach's own number, so it went
  // through the build with its meal.
  await screen.findByText(/^Your numbers: P 60/)
})
