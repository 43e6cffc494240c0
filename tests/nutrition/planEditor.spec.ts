/*
 * Three long tests take the plan editor through its whole round: build or open a plan, change it,
 * save it and open it again. The first builds a structured plan by drag, keyboard, product search
 * and recipe; the second covers written, macros and PDF plans with their files; the third breaks
 * the load and the connection and edits in two tabs. Plans are found by name through the API, and
 * that is also where stored results are read, so a check there has to come after the save has
 * finished.
 */
import type { Locator, Page } from '@playwright/test'
import { ask, expect, test } from '../support/journey'

const library = (page: Page) => page.getByRole('complementary', { name: 'Food library' })
/**
 * Several notices can stand on the page at once, so one is picked by its text instead of its
 * place.
 */
const notice = (page: Page, text: string | RegExp) => page.locator('[data-sonner-toast]').filter({ hasText: text })

/**
 * Opens a stored plan by its exact name and returns the id for later API calls. The name must
 * exist at that moment, or the destructuring throws.
 */
async function openTemplate(page: Page, name: string) {
  const plans: { id: string; name: string }[] = await ask(page, '/nutrition-plans')
  const { id } = plans.find((plan) => plan.name === name)!
  await page.goto(`/nutrition/plan/edit/${id}`)
  return id
}

/** In steps, as a hand moves: the place below must hear of it before the drop. */
async function dragTo(page: Page, from: Locator, to: Locator) {
  // The grab point is given from the corner of the dragged element, not its middle.
  await from.hover({ position: { x: 60, y: 12 } })
  await page.mouse.down()
  const place = (await to.boundingBox())!
  const [x, y] = [place.x + place.width / 2, place.y + place.height / 2]
  await page.mouse.move(x, y, { steps: 8 })
  // A last small move of 2 pixels happens over the target itself, so it gets a drag event before
  // the button is let go.
  await page.mouse.move(x, y + 2, { steps: 2 })
  await page.mouse.up()
}

test('a plan takes shape by dragging, typing and importing, and is the same when it is opened again', async ({
  coach: page,
}) => {
  test.slow()
  const foods = library(page)
  await page.goto('/nutrition/plan/new/structured')
  // Saving without a name has to be refused, and the editor must stay open for the steps that
  // follow.
  await page.getByRole('button', { name: 'Save' }).click()
  await expect(notice(page, 'Please give the plan a name before saving')).toBeVisible()
  await page.getByRole('button', { name: 'New Structured Plan' }).click()
  await page.getByLabel('Plan name').fill('Two days')
  await page.keyboard.press('Enter')

  await foods.getByLabel('Search foods').fill('chicken breast, grilled')
  // The count shows that the search has narrowed the list, so the row to be dragged no longer
  // moves.
  await expect(foods.getByText('4 of 4 foods')).toBeVisible()
  await dragTo(page, foods.getByText('Chicken breast, grilled'), page.getByText('Start Building Your Day'))
  await expect(notice(page, 'Created meal with "Chicken breast, grilled"')).toBeVisible()

  // By keyboard: the food, then its quantity.
  await page.getByRole('button', { name: 'Add Food' }).click()
  // Typed into whatever has the focus: a new line must put the cursor in its food field by itself.
  await page.keyboard.type('basmati rice, cooked')
  // Enter takes the offered option, so that option has to be there first. The focus then has to
  // move on to the quantity, where "180" is typed.
  await page.getByRole('option', { name: 'Basmati rice, cooked' }).waitFor()
  await page.keyboard.press('Enter')
  await page.keyboard.type('180')
  await expect(page.getByText('385 kcal')).toBeVisible()
  // As dictated or pasted.
  await page.keyboard.press('ControlOrMeta+A')
  // insertText brings the whole text in as one input without key presses, the way a paste does.
  // The field must keep 200 and drop the unit, and one undo must bring back 180.
  await page.keyboard.insertText('200 g')
  await expect(page.locator(':focus')).toHaveValue('200')
  await page.keyboard.press('ControlOrMeta+Z')
  await expect(page.locator(':focus')).toHaveValue('180')

  // A product whose values must be chosen, as neither set passes the checks, and once more as the library's own food.
  await foods.getByLabel('Search foods').fill('pudding caramel')
  await foods.getByRole('button', { name: 'Search for branded food products' }).click()
  await foods.getByRole('button', { name: 'Add "Protein Pudding Caramel" to the plan' }).click()
  await page.getByRole('dialog', { name: 'Protein Pudding Caramel' }).getByText('Use these values').first().click()
  await expect(foods.getByText('In library')).toBeVisible()
  await expect(page.getByText('595 kcal')).toBeVisible()

  // A serving that comes to what the coach types.
  await foods.getByRole('tab', { name: 'Recipes' }).click()
  await foods.getByLabel('Search recipes').fill('traybake')
  await foods.getByText('Northside chicken traybake').hover()
  await foods.getByRole('button', { name: 'Add Northside chicken traybake to plan' }).click()
  await page.getByText('Adapt to macros I set').click()
  await page.getByLabel('Calories', { exact: true }).fill('700')
  await page.getByLabel('Protein (g)').fill('50')
  await expect(page.getByText('every target you set')).toBeVisible()
  // Without exact, the name would match regardless of case and as a part, so the canvas's own "Add
  // Meal" button could be meant too.
  await page.getByRole('button', { name: 'Add meal', exact: true }).click()

  await page.getByRole('button', { name: 'Add Day' }).click()
  await page.getByRole('button', { name: 'Add Meal' }).click()
  await page.getByRole('button', { name: 'Save' }).click()
  await expect(page).toHaveURL('/nutrition/meal-plan-templates')

  // Looking for the beginning of the name finds the plan both before and after it is renamed.
  const stored = async () => {
    const plans: { name: string; content_json: object }[] = await ask(page, '/nutrition-plans')
    return plans.find((plan) => plan.name.startsWith('Two days'))!
  }
  const before = await stored()
  expect(before).toMatchObject({ status: 'ready', detected_allergens_json: ['dairy'] })
  await openTemplate(page, 'Two days')
  await page.getByRole('button', { name: 'Two days' }).click()
  await page.getByLabel('Plan name').fill('Two days, named again')
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: 'Save' }).click()
  await expect(page).toHaveURL('/nutrition/meal-plan-templates')
  // The second save changes the name alone. The content must come back equal, which shows that
  // opening and saving a plan alters nothing in it.
  expect((await stored()).content_json).toEqual(before.content_json)
})

test('written, macros and PDF plans are stored whole, and a file taken out of a template stays with a client', async ({
  coach: page,
}) => {
  test.slow()
  // The change of address marks the end of the save; the checks by API and the next opening rely
  // on it.
  const save = async () => {
    await page.getByRole('button', { name: 'Save' }).click()
    await expect(page).toHaveURL('/nutrition/meal-plan-templates')
  }

  const id = await openTemplate(page, 'Lean week')
  await page.getByRole('button', { name: 'Assign' }).click()
  await page.getByRole('dialog').getByRole('checkbox').first().click()
  await page.getByRole('button', { name: 'Assign (1 client)' }).click()
  await expect(notice(page, 'Assigned to 1 client')).toBeVisible()
  // The link is read while the file is still attached, since it is gone from the page after the
  // next click.
  const file = await page.getByRole('link', { name: 'Open Shopping list.pdf' }).getAttribute('href')
  await page.getByRole('button', { name: 'Remove Shopping list.pdf' }).click()
  // One file of a wrong type comes together with a good one: the text file must be refused without
  // taking the PDF with it.
  await page.getByLabel('Files to attach').setInputFiles([
    { name: 'menu.txt', mimeType: 'text/plain', buffer: Buffer.from('no') },
    { name: 'menu.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') },
  ])
  await expect(notice(page, 'File type not supported: menu.txt')).toBeVisible()
  await page.getByRole('textbox', { name: 'Notes and instructions' }).click()
  // The click may put the cursor anywhere in the notes; this moves it to the end, so the sentence
  // is added behind the text.
  await page.keyboard.press('Control+End')
  await page.keyboard.type(' Enjoy it.')
  await save()
  const { content_json } = await ask(page, `/nutrition-plans/${id}`)
  expect(content_json.notes).toContain('Enjoy it.')
  expect(content_json.attachments.map((one: { name: string }) => one.name)).toEqual(['Plate.png', 'menu.pdf'])
  // The template no longer lists the file, but the client who was assigned the plan still has it,
  // so its address must go on answering.
  expect((await page.request.get(file!)).status()).toBe(200)

  await openTemplate(page, 'Flexible Dieting - 2500 kcal')
  await page.getByLabel('Fiber, Breakfast').fill('10')
  // Entering fiber must leave the carbs as they were.
  await expect(page.getByLabel('Carbs, Breakfast')).toHaveValue('50')
  await save()
  await openTemplate(page, 'Flexible Dieting - 2500 kcal')
  await expect(page.getByLabel('Fiber, Breakfast')).toHaveValue('10')

  await openTemplate(page, 'Performance Athlete Plan')
  // One byte more than 3 MiB, 3,145,729 bytes in all, has to be turned down. The small file after
  // it must still be accepted in the same field.
  await page.getByLabel('PDF file').setInputFiles({
    name: 'huge.pdf',
    mimeType: 'application/pdf',
    buffer: Buffer.alloc(3 * 1024 * 1024 + 1),
  })
  await expect(notice(page, 'huge.pdf is too large')).toBeVisible()
  await page.getByLabel('PDF file').setInputFiles({
    name: 'new.pdf',
    mimeType: 'application/pdf',
    buffer: Buffer.from('%PDF-1.4'),
  })
  await page.getByText('Convert PDF to structured plan').click()
  await page.getByRole('button', { name: 'Generate Preview' }).click()
  // Two hashes begin a day, three a meal, and the lines below belong to that meal. The content of
  // Lunch is then edited by hand, and that edit has to survive saving and opening again.
  await page.getByLabel('Text of the document').fill('## Day 1\n### Breakfast\n- Oats\n### Lunch\n- Rice')
  await page.getByRole('button', { name: 'Parse Text' }).click()
  await page.getByLabel('Content of Lunch').fill('- Rice and beans')
  await save()
  await openTemplate(page, 'Performance Athlete Plan')
  await expect(page.getByText('new.pdf')).toBeVisible()
  await page.getByText('Convert PDF to structured plan').click()
  await page.getByRole('button', { name: 'Structured Preview' }).click()
  await expect(page.getByLabel('Content of Lunch')).toHaveValue('- Rice and beans')
})

test('a failed load, a cut connection and a second tab lose nothing', async ({ coach: page, context }) => {
  test.slow()
  // Takes the tab as an argument, because this test has two pages open.
  const rename = async (tab: Page, from: string, to: string) => {
    await tab.getByRole('button', { name: from }).click()
    await tab.getByLabel('Plan name').fill(to)
    await tab.keyboard.press('Enter')
  }
  // The pattern needs one more segment after nutrition-plans, so it hits the single plan and not
  // the list from which openTemplate takes the id.
  await page.route('**/api/nutrition-plans/*', (route) => route.fulfill({ status: 500, body: '{}' }))
  const id = await openTemplate(page, 'Training and rest days')
  await expect(page.getByText('This plan could not be loaded')).toBeVisible({ timeout: 30_000 })
  await page.unroute('**/api/nutrition-plans/*')
  await page.getByRole('button', { name: 'Try again' }).click()
  await expect(page.getByRole('button', { name: 'Training and rest days' })).toBeVisible()

  // The second tab loads the plan before the first one saves, so its unsaved day rests on a state
  // that is about to become old.
  const other = await context.newPage()
  await other.goto(`/nutrition/plan/edit/${id}`)
  await other.getByRole('button', { name: 'Add Day' }).click()
  await page.bringToFront()

  await rename(page, 'Training and rest days', 'Three days')
  await page.getByRole('button', { name: 'Add Day' }).click()
  // Offline holds for the whole context, both tabs alike. The save must fail with a notice and
  // keep the work in the editor.
  await context.setOffline(true)
  await page.getByRole('button', { name: 'Save' }).click()
  await expect(notice(page, 'Failed to update nutrition plan')).toBeVisible()
  await context.setOffline(false)
  // A closed tab is told of by the browser; a reloaded one has its work back.
  page.on('dialog', (dialog) => dialog.accept())
  // Accepting the browser's question lets the reload go ahead, which is why the listener is set
  // first. The name and the new day were never stored on the server, so they can come back only
  // from what the browser kept.
  await page.reload()
  await expect(notice(page, 'Your unsaved changes are back')).toBeVisible()
  await page.getByRole('button', { name: 'Save' }).click()
  await expect(page).toHaveURL('/nutrition/meal-plan-templates')

  await other.bringToFront()
  await other.getByRole('button', { name: 'Save' }).click()
  // This save comes from the older state. It must ask instead of writing over the first tab's
  // work, so the stored name is still the one given there.
  await expect(other.getByRole('alertdialog', { name: 'Changed elsewhere' })).toBeVisible()
  expect(await ask(page, `/nutrition-plans/${id}`)).toMatchObject({ name: 'Three days' })
})
