// @vitest-environment jsdom
import { screen, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { clientLocalDate } from '@/lib/base/clientDates'
import { shiftIsoDate } from '@/lib/base/dates'
import { ANNAS_TIME_ZONE, network, practice, renderWithServer } from '@/testing/renderWithServer'
import { targetVersions } from '../../../../server/rooms/goals/targets'
import { foodLogs } from '../../../../server/rooms/nutrition-center'
import { NutritionCenterLoader } from '../NutritionCenterLoader'

/**
 * Taken in the client's time zone, because the diary's days are hers; the machine's own zone could
 * be a day off.
 */
const today = clientLocalDate(ANNAS_TIME_ZONE)
const yesterday = shiftIsoDate(today, -1)

/**
 * Derived from the helper, so the setup functions follow whatever it returns.
 */
type People = ReturnType<typeof practice>

/** A client whose goal is 2,000 kcal with 230 g of carbohydrate, fibre included, and who ate just that yesterday. */
function withFood({ anna, orgId, store }: People) {
  // In force for 30 days already, so it covers yesterday and the whole week around it. Carbs are
  // stored without fibre: 200 + 30 gives the 230 g expected on the basis that counts both.
  store.insert(targetVersions, {
    org_id: orgId,
    client_id: anna.id,
    kind: 'nutrition',
    source: 'goal_set',
    effective_date: shiftIsoDate(today, -30),
    created_at: `${yesterday}T08:00:00Z`,
    values: { calories: 2000, protein: 150, carbs: 200, fats: 66.7, fiber: 30, tolerance_pct: null },
  } as never)
  // The changes are spread last and so override the defaults. By default a food is entered five
  // minutes after it was eaten, and has no library id, so its figures come from the snapshot
  // alone.
  const log = (changes: object) =>
    store.insert(foodLogs, {
      org_id: orgId,
      client_id: anna.id,
      food_id: null,
      quantity_grams: 100,
      source: 'manual',
      logged_date: yesterday,
      logged_time: '08:00',
      created_date: yesterday,
      created_time: '08:05',
      ...changes,
    } as never)
  // Together with the stew this meets the goal exactly: 800 + 1,200 kcal, 50 + 100 g of protein,
  // 100 + 100 g of carbs, 20 + 46.7 g of fat and 20 + 10 g of fibre.
  log({
    food_name: 'Oats',
    meal_slot: 'breakfast',
    nutrients_snapshot_json: { kcal: 800, protein: 50, carbs: 100, fat: 20, fiber: 20, micros: { ironMgPerG: 9 } },
  })
  // Covers several special cases at once: no meal slot, an entry made three hours after the meal,
  // and a photo whose address is no web link but which carries a note.
  log({
    food_name: 'Stew',
    source: 'ai_photo',
    logged_time: '13:00',
    created_time: '16:00',
    photo: { url: 'javascript:alert(1)', note: 'From the canteen', confidence: 0.5 },
    nutrients_snapshot_json: { kcal: 1200, protein: 100, carbs: 100, fat: 46.7, fiber: 10 },
  })
}

async function openDiary(people: People) {
  const { owner, anna, orgId } = people
  // The week of yesterday, which on a Monday is the last one.
  await renderWithServer(owner, <NutritionCenterLoader clientId={anna.id} orgId={orgId} initialDate={yesterday} />)
  const user = userEvent.setup()
  await user.click(await screen.findByRole('tab', { name: 'Food diary' }))
  return user
}

// Each row holds the basis, the day's carbs and the carbs of the oats: 200 + 30 and 100 + 20 with
// fibre, 200 and 100 without.
test.each([
  ['us', 230, 120],
  ['eu', 200, 100],
])(
  'whoever eats just the goal is on target in the day, its meals and its profile, on the basis %s',
  async (carbDisplayBasis, carbs, ofOats) => {
    const people = practice()
    withFood(people)
    // Saved before the page is rendered, so the first load already has the basis under test.
    await people.owner.put('/org-settings', { org_id: people.orgId, settings_json: { carbDisplayBasis } })
    const user = await openDiary(people)
    const day = within(await screen.findByTestId(`nc-diary-day-${yesterday}`))
    expect(day.getByText(`C ${carbs}`).className).toContain('text-success')
    const [oats, stew] = day.getAllByTestId('nc-diary-meal')
    expect(oats?.textContent).toMatch(new RegExp(`Breakfast · 08:00.*C\\s${ofOats}`))
    // The text of neighbouring elements runs together without spaces, hence "13:00PhotoStew".
    // "Meal 2" comes from the position, as no slot was logged.
    expect(stew?.textContent).toMatch(/^Meal 2 · 13:00PhotoStew~1,200 kcal.*logged at 16:00.*~100 g/)

    await user.click(day.getByRole('button', { name: 'Day Profile' }))
    const profile = within(await screen.findByRole('dialog'))
    expect(profile.getByText('2 meals · 2 foods · as the client logged them')).toBeTruthy()
    expect(profile.getByText('Carbs').parentElement?.textContent).toBe(`Carbs${carbs} g / ${carbs}`)
    // The 9 mg come from the oats alone; the stew has no micronutrients and does not blank the
    // sum.
    expect(profile.getByText('Iron').parentElement?.textContent).toBe('Iron9.00mg (50%)')
    // A nutrient that no entry mentions has to read as unknown, not as zero.
    expect(profile.getByText('Selenium').parentElement?.textContent).toBe('SeleniumNo data')
  },
)

test('a photo is shown on a tap, but never loaded from what is no web address', async () => {
  const people = practice()
  withFood(people)
  const user = await openDiary(people)
  await user.click(await screen.findByRole('button', { name: "The meal's photo" }))
  expect(await screen.findByText('“From the canteen”')).toBeTruthy()
  expect(screen.getByText('Estimate confidence: 50%')).toBeTruthy()
  // The note alone keeps the camera button alive, so the card opens; the missing image shows that
  // the address was refused.
  expect(screen.queryByRole('img', { name: "The client's meal photo" })).toBeNull()
})

test('a diary that could not be read is no empty one', async () => {
  const people = practice()
  withFood(people)
  // Set before rendering, so the first read already fails. It stays in force until mend() is
  // called, which has to happen before the retry.
  const mend = network.fail('GET /clients/:id/food-logs')
  const user = await openDiary(people)
  expect(await screen.findByText('The food diary could not be loaded', {}, { timeout: 10_000 })).toBeTruthy()
  // Checked once the error is on screen, so it cannot pass merely because nothing has loaded yet.
  expect(screen.queryByText(/no food log/)).toBeNull()
  mend()
  await user.click(screen.getByRole('button', { name: 'Try again' }))
  expect(await screen.findByTestId(`nc-diary-day-${yesterday}`)).toBeTruthy()
})
