/*
 * Tests the desktop builder from the first click to the stored workout. What the page shows is
 * compared with what the API returns: storedWorkout reads contents by name and drops the ids, so
 * that two separately built workouts can be equal. Further tests cover a server that dies, two
 * tabs on one workout, leaving an unfinished one, and a format the builder can't edit. The `page`
 * fixture also signs the API requests made through `ask`, so the two see the same library.
 */
import type { Locator, Page } from '@playwright/test'
import { ask, expect, startServer, test } from '../support/journey'

const header = (page: Page) => page.getByLabel('Workout Name')
const card = (page: Page, name: string) => page.getByRole('region', { name, exact: true })
/**
 * The button's label differs between a new and an existing workout, and this fits both.
 */
const save = (page: Page) => page.getByRole('button', { name: /^Save (Workout|Changes)$/ })

type Stored = { id: string; name: string; content_json: unknown }
const libraryWorkouts = (page: Page): Promise<Stored[]> => ask(page, '/workout-sessions?program_phase_id=null')

/** The contents stored under a name, without what differs between two alike: ids. */
async function storedWorkout(page: Page, name: string) {
  // Keeps each match, not just the first, so that a workout stored twice shows up as a longer
  // list.
  const found = (await libraryWorkouts(page)).filter((workout) => workout.name === name)
  const text = JSON.stringify(found.map((workout) => workout.content_json))
  // A reviver that returns undefined removes the property, at any depth: {"id":"x","sets":3}
  // becomes {"sets":3}.
  return JSON.parse(text, (key, value) => (key === 'id' ? undefined : value))
}

/** Presses a key until it has led to the element, as somebody without a mouse would. */
async function walkTo(page: Page, target: Locator, key = 'Tab') {
  // The limit ends a walk that goes in circles. The focus is checked before a key is pressed, so a
  // target that already has it costs no step.
  for (let step = 0; step < 80; step++) {
    if (await target.evaluate((element) => element === document.activeElement)) return
    await page.keyboard.press(key)
  }
  throw new Error(`${target} can't be reached by ${key}`)
}

test('a workout built by mouse and one built by keyboard are the same, and so is one undone and redone', async ({
  coach: page,
}) => {
  test.slow()
  const search = page.getByPlaceholder(/Search exercises/)
  const tick = (section: string, row: number) =>
    card(page, section)
      .getByRole('checkbox', { name: /^Select/ })
      .nth(row)
  // One plan for both ways of building. The names are those the builder gives by itself: "Workout"
  // is there from the start, and the others appear as sections are added.
  const parts: [section: string, exercises: string[], protocol?: string][] = [
    ['Workout', ['Bench Press', 'Lat Pulldown']],
    ['Section 2', ['Goblet Squat'], 'EMOM'],
    ['Section 3', ['Push-Up'], 'AMRAP'],
    ['Section 4', ['Barbell Curl', 'Skull Crusher']],
    ['Section 5', ['Plank']],
    ['Section 6', ['Face Pull']],
  ]

  await page.goto('/workout/new/structured')
  await header(page).fill('By mouse')
  for (const [section, exercises, protocol] of parts) {
    if (section !== 'Workout') await page.getByRole('button', { name: 'Add Section', exact: true }).click()
    for (const name of exercises) {
      await search.fill(name)
      await page.getByRole('button', { name: `Add ${name}`, exact: true }).click()
      // Waits for the exercise to land in its section before the next search replaces the list.
      await expect(card(page, section)).toContainText(name)
    }
    if (exercises.length > 1) {
      for (const row of [0, 1]) await tick(section, row).click()
      await page.getByRole('button', { name: 'Group as Superset' }).click()
      await expect(card(page, section)).toContainText('Superset A')
    }
    if (!protocol) continue
    await card(page, section).getByRole('checkbox', { name: 'Timed' }).click()
    await card(page, section).getByRole('button', { name: protocol, exact: true }).click()
  }
  await save(page).click()
  await expect(page).toHaveURL('/master-workouts')

  await page.goto('/workout/new/structured')
  await walkTo(page, header(page))
  await page.keyboard.type('By keyboard')
  for (const [section, exercises, protocol] of parts) {
    if (section === 'Workout') {
      await walkTo(page, search)
    } else {
      // After adding exercises the focus is in the search field and the button lies before it, so
      // the walk goes backwards. After other steps it goes forwards.
      const isInLibrary = await search.evaluate((field) => field === document.activeElement)
      await walkTo(
        page,
        page.getByRole('button', { name: 'Add Section', exact: true }),
        isInLibrary ? 'Shift+Tab' : 'Tab',
      )
      await page.keyboard.press('Enter')
      // From the name of the new section to the exercises.
      await page.keyboard.press('Enter')
    }
    for (const name of exercises) {
      // No field is clicked or emptied here. A second name works only if Enter leaves the search
      // field empty and in focus.
      await page.keyboard.type(name)
      await page.keyboard.press('Enter')
      await expect(card(page, section)).toContainText(name)
    }
    if (exercises.length > 1) {
      // The walk comes from the search field, behind the rows, and goes backwards, so the lower
      // row is met first.
      for (const row of [1, 0]) {
        await walkTo(page, tick(section, row), 'Shift+Tab')
        await page.keyboard.press('Space')
      }
      await walkTo(page, page.getByRole('button', { name: 'Group as Superset' }))
      await page.keyboard.press('Enter')
      await expect(card(page, section)).toContainText('Superset A')
    }
    if (!protocol) continue
    await walkTo(page, card(page, section).getByRole('checkbox', { name: 'Timed' }), 'Shift+Tab')
    await page.keyboard.press('Space')
    await walkTo(page, card(page, section).getByRole('button', { name: protocol, exact: true }))
    await page.keyboard.press('Enter')
  }

  // All the way back, and all the way forward again.
  const undo = page.getByRole('button', { name: 'Undo', exact: true })
  // The button tells when there is nothing left to undo. The empty canvas checked below shows that
  // the whole way back was covered.
  while (await undo.isEnabled()) await page.keyboard.press('Control+z')
  await expect(page.getByText('Start Building Your Workout')).toBeVisible()
  const redo = page.getByRole('button', { name: 'Redo', exact: true })
  while (await redo.isEnabled()) await page.keyboard.press('Control+Shift+z')
  await page.keyboard.press('Control+s')
  await expect(page).toHaveURL('/master-workouts')

  const [byMouse] = await storedWorkout(page, 'By mouse')
  // Protocols are stored in lower case, so EMOM has to appear as "emom", and sections without one
  // as undefined. This also fixes the order of the six sections.
  expect(byMouse.sections.map((section: { timedProtocol?: string }) => section.timedProtocol)).toEqual(
    parts.map(([, , protocol]) => protocol?.toLowerCase()),
  )
  // Equal to a list of one: the contents match, and the workout was stored once.
  expect(await storedWorkout(page, 'By keyboard')).toEqual([byMouse])
})

test('what a dead server or a lost answer kept from being saved stays on the page, and is saved once', async ({
  coach: page,
  server,
}) => {
  await page.goto('/workout/new/structured')
  await header(page).fill('Storm')
  await page.getByRole('button', { name: 'Add Bench Press', exact: true }).click()

  // The workout arrives, its response doesn't.
  await page.route('**/api/workout-sessions', async (route) => {
    // The server gets and stores the workout, but the page is told that the connection broke.
    await route.fetch()
    await route.abort('connectionreset')
  })
  await save(page).click()
  await expect(page.getByText('Could not save the workout')).toBeVisible()
  await page.unroute('**/api/workout-sessions')

  // From here nothing answers. The exercise added next exists on the page alone, and the save that
  // follows has to leave it there.
  await server.kill()
  await page.getByRole('button', { name: 'Add Back Squat', exact: true }).click()
  await page.keyboard.press('Control+s')
  await expect(page.getByRole('status').filter({ hasText: 'Unsaved changes' })).toBeVisible()
  await expect(page.locator('[data-exercise-row-id]')).toHaveCount(2)

  // The same data and the same port: the open page finds the server at its old address, with the
  // workout from the lost answer still in it.
  const again = await startServer(server.dataDir, { PORT: new URL(server.url).port })
  // Leaving asks, and saves on the way.
  await page.getByRole('button', { name: 'Back', exact: true }).click()
  await page.getByTestId('unsaved-save-leave').click()
  await expect(page).toHaveURL('/master-workouts')
  const stored = await storedWorkout(page, 'Storm')
  // One workout and not two, though a version was stored before. Its two groups show that it also
  // holds the exercise added while the server was down.
  expect(stored).toHaveLength(1)
  expect(stored[0].sections[0].groups).toHaveLength(2)
  await again.stop()
})

test('of two tabs on one workout, neither writes over the other unseen', async ({ coach: page, context }) => {
  await page.goto('/master-workouts')
  const { id } = (await libraryWorkouts(page)).find((workout) => workout.name === 'Arms and Shoulders')!
  const other = await context.newPage()
  // Both tabs load the workout before either saves, so the second one works on a version that is
  // soon out of date.
  for (const tab of [page, other]) await tab.goto(`/workout/edit/${id}`)
  for (const [tab, name] of [
    [page, 'First'],
    [other, 'Second'],
  ] as const) {
    await tab.bringToFront()
    await header(tab).fill(name)
    await tab.getByLabel('Section instructions').first().fill(name)
  }

  await page.bringToFront()
  await save(page).click()
  await expect(page.getByRole('status').filter({ hasText: 'Saved' })).toBeVisible()
  await other.bringToFront()
  await save(other).click()
  const question = other.getByRole('alertdialog', { name: 'Changed elsewhere' })
  // Declining changes nothing on either side: the server keeps "First" and this tab keeps
  // "Second".
  await question.getByRole('button', { name: 'Not now' }).click()
  expect(await storedWorkout(page, 'First')).toHaveLength(1)
  await expect(header(other)).toHaveValue('Second')

  await save(other).click()
  // The same question comes again, since the conflict is still there. This answer lets the second
  // tab's version win.
  await question.getByRole('button', { name: 'Replace with mine' }).click()
  await expect(other.getByRole('status').filter({ hasText: 'Saved' })).toBeVisible()
  expect(await storedWorkout(page, 'Second')).toHaveLength(1)
})

test('a new cardio template asked for in the middle of a new workout starts empty, after a question', async ({
  coach: page,
}) => {
  await page.goto('/workout/new/structured')
  await header(page).fill('Half done')
  await page.keyboard.press('Control+k')
  await page.getByRole('dialog').getByRole('combobox').fill('New Cardio')
  await page.getByRole('option', { name: 'New Cardio Template' }).click()
  // Leaving through the command menu raises the same question as the Back button. The old workout
  // is saved first, and the new one must not inherit its name.
  await page.getByTestId('unsaved-save-leave').click()
  await expect(page).toHaveURL('/workout/new/structured?type=cardio')
  await expect(header(page)).toHaveValue('')
  // The workout left behind keeps its own type, although the address has already changed to
  // cardio.
  expect(await libraryWorkouts(page)).toContainEqual(
    expect.objectContaining({ name: 'Half done', workout_type: 'structured' }),
  )
})

test('the keys of the builder leave a PDF workout as it is', async ({ coach: page }) => {
  const [{ org_id }] = await ask(page, '/workout-sessions?program_phase_id=null')
  // Stored without any `content_json`, so the builder has no sections to show.
  const { id } = await ask(page, '/workout-sessions', 'POST', { org_id, name: 'On paper', workout_type: 'pdf' })
  await page.goto(`/workout/edit/${id}`)
  await expect(page.getByText('This workout uses pdf format.')).toBeVisible()
  await page.keyboard.press('Control+s')
  // Back leads straight to the list, with no question about unsaved changes in between.
  await page.getByRole('button', { name: 'Back', exact: true }).click()
  await expect(page.getByText('On paper')).toBeVisible()
  // Ctrl+S must not have stored it as a structured workout.
  expect(await ask(page, `/workout-sessions/${id}`)).toMatchObject({ workout_type: 'pdf' })
})
