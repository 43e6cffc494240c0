/*
 * Checks that settings take effect where they are used: builder defaults in a new workout, the
 * wizard's answers in stored settings and templates, and branding on a visitor's login page.
 * Changes are made through the interface, then observed on another page or read back through the
 * API. The wizard test registers its own account, while the others use the signed-in coach.
 */
import type { Page } from '@playwright/test'
import { ask, expect, signIn, test } from '../support/journey'

/** To another page without loading the application anew. */
async function follow(page: Page, name: string) {
  await page.keyboard.press('Control+k')
  // Typing narrows the list of the command dialog; the option is then matched by its exact name.
  await page.getByRole('dialog').getByRole('combobox').fill(name)
  await page.getByRole('option', { name, exact: true }).first().click()
}

const section = (page: Page, name: string) => page.getByRole('button', { name })

test('how new exercises start and what the builder offers holds from the next workout on', async ({ coach: page }) => {
  await page.goto('/settings?tab=coach-workflow')
  await section(page, 'Workout Builder Defaults').click()
  const strength = page.getByRole('region', { name: 'Strength' })
  await strength.getByLabel('Reps', { exact: true }).fill('8')
  // Switches Tempo off, which the builder must respect further down.
  await page.getByRole('switch', { name: 'Tempo' }).click()
  await page.getByRole('button', { name: 'Add Custom Intensifier' }).click()
  await page.getByPlaceholder('Intensifier name...').fill('Σκάλα')
  await page.keyboard.press('Enter')
  await page.getByLabel('Instructions for Σκάλα').fill('Up and down the rack')

  // Left at once: the last words are saved on the way out.
  await page.getByRole('tab', { name: 'Tags' }).click()
  await follow(page, 'New Workout Template')
  await page.getByRole('button', { name: 'Add Back Squat', exact: true }).click()
  const row = page.locator('[data-exercise-row-id]').filter({ hasText: 'Back Squat' })
  // Reps was set for Strength, so an exercise of that kind starts with 8.
  await expect(row.getByLabel('Reps', { exact: true })).toHaveValue('8')
  await row.getByRole('button', { name: /details/i }).click()
  // Checked after the details are open, as a closed row might lack the field anyway.
  await expect(page.getByLabel('Tempo', { exact: true })).toHaveCount(0)
  await page.getByRole('combobox', { name: 'Intensifier' }).click()
  await page.getByRole('option', { name: 'Σκάλα' }).click()
  // The instructions travel with the intensifier, including the words typed just before leaving.
  await expect(page.getByLabel('Instructions for the intensifier')).toHaveValue('Up and down the rack')
})

test('a new coach sets up the practice with the wizard', async ({ page, request }) => {
  const account = { name: 'Nora', email: 'nora@example.com', password: 'long enough' }
  // A fresh account begins without earlier choices, so what is found at the end comes from the
  // wizard.
  await request.post('/api/register', { data: account })
  await signIn(page, account)
  await page.getByRole('button', { name: 'Account menu' }).click()
  await page.getByRole('menuitem', { name: 'Setup Wizard' }).click()
  const next = () => page.getByRole('button', { name: 'Next' }).click()
  await page.getByText('Full Coaching').click()
  await page.getByText('Imperial').click()
  await next()
  await page.getByLabel('Reps', { exact: true }).fill('6')
  // Turns the pain question off; the last line of the test looks for this.
  await page.getByRole('switch', { name: 'Pain / Discomfort' }).click()
  await next()
  await page.getByRole('button', { name: 'Metrics of Sleep' }).click()
  // Typed and not added: the next step takes it along.
  await page.getByLabel('Add custom metric').fill('Naps')
  await next()
  await page.getByText('Check-in to Check-in').click()
  // Takes up each offer of a template. The form and the daily log looked at below are the result.
  for (const card of await page.getByText('Use a Template').all()) await card.click()
  await next()
  await next()
  await expect(page.getByText('Checkin To Checkin')).toBeVisible()
  await page.getByRole('button', { name: 'Complete Setup' }).click()
  await expect(page.getByText('Setup complete! Your preferences have been saved.')).toBeVisible()

  const [{ id }] = await ask(page, '/organizations')
  const { settings_json: made } = await ask(page, `/org-settings?org_id=${id}`)
  // Further keys in the settings are ignored. The 6 typed for Reps is stored as text, and not as a
  // number.
  expect(made).toMatchObject({
    weekDisplayCoachView: 'checkin_to_checkin',
    modalityDefaults: { Strength: { metric1Value: '6', metric2Type: 'load' } },
    setupWizard: { coachingType: 'full' },
  })
  const metrics: { name: string; category: string }[] = await ask(page, `/org-metrics?org_id=${id}`)
  // The length of the list counts too, so Naps must exist exactly once and under sleep, the group
  // that was open when it was typed.
  expect(metrics.filter(({ name }) => name === 'Naps')).toMatchObject([{ category: 'sleep' }])

  // The promised templates are there to look at, to change and to give.
  await page.goto('/forms')
  await page.getByRole('button', { name: 'Check-in', exact: true }).click()
  await expect(page.getByText('How was your energy?').first()).toBeVisible()
  // Follows from choosing Imperial, as does the unit of the weight in the daily log.
  await expect(page.getByText('lb', { exact: true })).toBeVisible()
  const [log] = await ask(page, `/daily-log-templates?org_id=${id}`)
  expect(log).toMatchObject({ name: 'Daily Log', is_default: true })
  expect(log.fields_json[0]).toMatchObject({ key: 'sys-weight', unit: 'lb' })
  const [checkIn] = await ask(page, `/forms?org_id=${id}&category=check_in`)
  // The settings must point at the very templates that were created, not merely at some.
  expect(made).toMatchObject({ defaultDailyLogTemplateId: log.id, defaultCheckInFormId: checkIn.id })
  const { questions_json } = await ask(page, `/post-workout-feedback-config?org_id=${id}`)
  expect(questions_json.find(({ key }: { key: string }) => key === 'pain_flag').enabled).toBe(false)
})

test('the owner’s team and brand: rights, an uploaded logo and the address that shows it', async ({
  coach: page,
  server,
}) => {
  await page.goto('/settings?tab=team')
  await page.getByRole('button', { name: 'Actions for Tom Brandt' }).click()
  await page.getByRole('menuitem', { name: 'Edit Permissions' }).click()
  const dialog = page.getByRole('dialog')
  // The long list of clients scrolls by itself, and the dialog ends with it.
  await expect(dialog.getByText('Anna Keller')).toBeVisible()
  // Scrolls the first scrollable area inside the dialog to its end. The browser limits the
  // distance, so the full height is a fitting target.
  await dialog
    .locator('.overflow-y-auto')
    .first()
    .evaluate((body) => body.scrollTo(0, body.scrollHeight))
  // Being visible is not enough here: an element scrolled out of sight still counts as visible, so
  // its place in the viewport is checked.
  await expect(dialog.getByText('Anna Keller')).toBeInViewport()
  await dialog.getByRole('switch', { name: 'Manage Clients' }).click()
  // Marks a right that now differs from what the role gives.
  await expect(dialog.getByText('override', { exact: true })).toBeVisible()
  await dialog.getByRole('button', { name: 'Save Changes' }).click()
  await expect(page.getByText('Permissions updated')).toBeVisible()

  await page.goto('/settings?tab=branding')
  const name = page.getByLabel('Brand name')
  await name.fill('Southside')
  // Waiting begins before the click that opens the file chooser and is completed when the file is
  // handed over.
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: 'Upload logo' }).click()
  // An untouched canvas already yields a valid PNG. The data URL has a prefix up to the comma and
  // the base64 text after it, which is the part needed.
  const canvas = await page.evaluate(() => {
    const made = document.createElement('canvas')
    return made.toDataURL('image/png').split(',')[1]!
  })
  const file = { name: 'logo.png', mimeType: 'image/png', buffer: Buffer.from(canvas, 'base64') }
  await (await chooser).setFiles(file)
  await expect(page.getByText('Logo uploaded. Save to apply.')).toBeVisible()
  // Typed with a capital letter; the answer and the field below show it in lower case.
  await page.getByLabel('Subdomain').fill('Southside')
  await page.getByRole('button', { name: 'Check availability' }).click()
  await expect(page.getByText('southside.localhost is available')).toBeVisible()
  // The brand is saved while the address is still unsaved, so its answer must not reset that
  // field.
  await page.getByRole('button', { name: 'Save branding' }).click()
  await expect(page.getByText('Branding saved.')).toBeVisible()
  // A half-typed address outlasts the answer about the brand.
  await expect(page.getByLabel('Subdomain')).toHaveValue('southside')
  await page.getByRole('button', { name: 'Save address' }).click()
  await expect(page.getByText(/Your address is southside/)).toBeVisible()

  // A page opened from the browser itself gets its own context, without the coach's cookies, so it
  // sees what a stranger sees.
  const visitor = await page.context().browser()!.newPage()
  // Swaps the host and keeps the port, so the same server is reached under the new name and has to
  // tell the brand from it.
  await visitor.goto(`${server.url.replace('127.0.0.1', 'southside.localhost')}/login`)
  await expect(visitor.getByText('Southside')).toBeVisible()
  await expect(visitor.getByRole('img', { name: 'Southside' })).toBeVisible()
  await visitor.close()
})
