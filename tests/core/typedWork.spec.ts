import type { Page } from '@playwright/test'
import { COACH, expect, test } from '../support/journey'

const question = (page: Page) => page.getByRole('alertdialog', { name: 'Discard your changes?' })

async function keepEditing(page: Page) {
  await question(page).getByRole('button', { name: 'Keep editing' }).click()
  await expect(question(page)).toBeHidden()
}

/** A step back inside the application: `goBack` would wait for a page that must not come. */
const pressBack = (page: Page) => page.evaluate(() => history.back())

test('an exercise form survives Escape, a click beside it, Back and a reload, and saves a tag that was only typed', async ({
  coach: page,
}) => {
  await page.getByRole('button', { name: 'Open command palette' }).click()
  await page.getByRole('combobox').fill('Exercise')
  await page
    .getByRole('option', { name: /^Exercise/ })
    .first()
    .click()
  const create = page.getByRole('button', { name: 'Create Exercise' })
  await create.click()
  const editor = page.getByRole('dialog', { name: 'Create Exercise' })
  const name = editor.getByLabel('Exercise Name')
  await expect(name).toBeFocused()
  await page.keyboard.type('Garage Row')

  await page.keyboard.press('Escape')
  await keepEditing(page)
  await expect(name).toBeFocused()
  await page.mouse.click(5, 300)
  await keepEditing(page)
  await pressBack(page)
  await keepEditing(page)
  const unloadPrompt = page.waitForEvent('dialog').then((prompt) => prompt.dismiss())
  await page.evaluate(() => void setTimeout(() => location.reload()))
  await unloadPrompt
  await expect(name).toHaveValue('Garage Row')

  // The alias becomes a chip above the section, and the click still meets the section.
  await editor.getByLabel('Also Known As').fill('Towel pull')
  await editor.getByRole('button', { name: 'Classification' }).click({ delay: 100 })
  await editor.getByRole('checkbox', { name: 'Strength' }).click()
  await expect(editor.getByRole('button', { name: 'Remove Towel pull' })).toBeVisible()
  await editor.getByPlaceholder('Add tags...').fill('Travel kit')
  await editor.getByRole('button', { name: 'Create Exercise' }).click()
  await expect(editor).toBeHidden()
  await expect(create).toBeFocused()

  await page.reload()
  await page.getByPlaceholder('Search exercises or aliases...').fill('towel pull')
  await page.getByRole('button', { name: 'Actions for Garage Row' }).click()
  await page.getByRole('menuitem', { name: 'Edit' }).click()
  await expect(page.getByRole('button', { name: 'Remove Travel kit' })).toBeVisible()
})

test('a tag typed into a workout and never entered is saved with it, also when the server is slow', async ({
  coach: page,
}) => {
  await page.goto('/workout/new/structured')
  await page.getByLabel('Workout Name').fill('Hotel day')
  await page.getByPlaceholder(/Search exercises/).fill('Plank')
  await page.getByRole('button', { name: 'Add Plank', exact: true }).click()
  await page.route(/\/api\/tags$/, (route) => void setTimeout(() => route.fallback(), 400))
  await page.getByRole('button', { name: 'Notes & Tags' }).click()
  await page.getByPlaceholder('Add tags...').fill('On the road')
  await page.getByRole('button', { name: 'Save Workout' }).click()

  await expect(page).toHaveURL('/master-workouts')
  await expect(page.getByText('On the road')).toBeVisible()
})

test('a reminder being written is asked about on Back and when its view is closed', async ({ coach: page }) => {
  await page.getByRole('link', { name: 'Clients', exact: true }).click()
  await page.getByRole('link', { name: 'Dashboard', exact: true }).click()
  await page
    .getByRole('button', { name: /missed/i })
    .first()
    .click()
  await page.getByRole('button', { name: 'Remind', exact: true }).first().click()
  const reminder = page.getByRole('textbox', { name: 'Reminder' })
  await reminder.fill('How was the wedding?')

  await pressBack(page)
  await keepEditing(page)
  await page.keyboard.press('Escape')
  await keepEditing(page)
  await page.getByRole('button', { name: 'Remind all' }).click()
  await keepEditing(page)
  await expect(reminder).toHaveValue('How was the wedding?')

  await pressBack(page)
  await question(page).getByRole('button', { name: 'Discard' }).click()
  await expect(page).toHaveURL('/clients')
  // No closed dialog is left to hold the page.
  await page.getByRole('link', { name: 'Dashboard', exact: true }).click()
})

test('a form that only the desk layout has outlasts a narrow window, and the layout follows when it closes', async ({
  coach: page,
}) => {
  await page.getByRole('button', { name: 'Add', exact: true }).click()
  await page.getByRole('menuitem', { name: 'Add Coach Task' }).click()
  await page.getByLabel('Title').fill('Call Eleni')
  await page.setViewportSize({ width: 600, height: 900 })
  await page.getByRole('button', { name: 'Add Task' }).click()
  await expect(page.getByText('Task created')).toBeVisible()
  await expect(page.getByRole('button', { name: 'More', exact: true })).toBeVisible()

  await page.setViewportSize({ width: 1280, height: 720 })
  await page.goto('/settings?tab=profile')
  const lastName = page.getByLabel('Last Name')
  await lastName.fill('Λαμπροπούλου')
  await page.setViewportSize({ width: 600, height: 900 })
  // The navigation doesn't wait for the form.
  await expect(page.getByRole('button', { name: 'More', exact: true })).toBeVisible()
  await page.getByRole('button', { name: 'Save Changes' }).click()
  await expect(page.getByText('Profile saved')).toBeVisible()
  await expect(lastName).toHaveValue('Λαμπροπούλου')
})

test('a half-written client and task outlast their page and its layout, but not discarding or logging out', async ({
  coach: page,
}) => {
  const quickAdd = async (name: string) => {
    await page.getByRole('button', { name: /^(Quick add|Add)$/i }).click()
    await page.getByRole('menuitem', { name }).click()
  }
  const close = async () => {
    await page.keyboard.press('Escape')
    await expect(page.getByRole('dialog')).toBeHidden()
  }
  const fullName = page.getByLabel('Full Name')
  const title = page.getByRole('dialog').getByLabel('Title')

  await quickAdd('Add Coach Task')
  await title.fill('Call Eleni')
  await close()
  await page.getByRole('link', { name: 'Clients', exact: true }).click()
  await page.getByRole('button', { name: 'Add Client' }).click()
  await fullName.fill('Kouri')
  await page.keyboard.press('Home')
  await page.keyboard.type('Eleni ')
  await close()
  await page.getByRole('link', { name: 'Dashboard', exact: true }).click()

  await page.setViewportSize({ width: 600, height: 900 })
  await expect(page.getByRole('button', { name: 'More', exact: true })).toBeVisible()
  await quickAdd('Add Client')
  await expect(fullName).toHaveValue('Eleni Kouri')
  await close()
  await quickAdd('Add Coach Task')
  await expect(title).toHaveValue('Call Eleni')
  await pressBack(page)
  await question(page).getByRole('button', { name: 'Discard' }).click()
  await expect(page).toHaveURL('/clients')
  await page.setViewportSize({ width: 1280, height: 720 })
  await quickAdd('Add Coach Task')
  await expect(title).toHaveValue('')
  await close()

  // Without a reload, which would empty it anyway.
  await page.getByRole('button', { name: 'Account menu' }).click()
  await page.getByRole('menuitem', { name: 'Log out' }).click()
  await page.getByLabel('Email').fill(COACH.email)
  await page.getByLabel('Password').fill(COACH.password)
  await page.getByRole('button', { name: 'Sign in' }).click()
  await quickAdd('Add Client')
  await expect(fullName).toHaveValue('')
})

test('a double Enter does not skip the question before a message to many; a tag typed in a menu is kept', async ({
  coach: page,
}) => {
  await page.goto('/clients')
  const row = page.getByRole('row', { name: /Hanna Lind/ })
  await row.getByRole('button', { name: 'Client actions' }).click()
  await page.getByRole('menuitem', { name: 'Tags' }).click()
  await page.getByLabel('New tag').click()
  await page.keyboard.type('Mara')
  await page.getByRole('menuitem', { name: 'Archive Client' }).hover()
  await page.getByRole('menuitem', { name: 'Message' }).hover()
  await page.keyboard.type('thon')
  await page.getByRole('heading', { name: 'Clients' }).click()
  await expect(row.getByText('Marathon')).toBeVisible()

  await page.getByRole('checkbox', { name: 'Select all clients' }).click()
  await page.getByRole('button', { name: /^Message \d+ clients$/ }).click()
  await page.getByRole('textbox', { name: 'Message' }).fill('Closed on Monday')
  await page.getByRole('button', { name: /^Send to/ }).press('Enter')
  await expect(page.getByRole('button', { name: 'Send', exact: true })).toBeVisible()
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: 'Back' }).click()
  await expect(page.getByRole('textbox', { name: 'Message' })).toHaveValue('Closed on Monday')
})
