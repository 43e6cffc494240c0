/*
 * Follows one new account through the operator's hands: opened from the list, entered as its
 * owner, left again, suspended and reactivated. The password and the address gathered on the way
 * are needed later, when the owner signs in on a page of their own to try a write during the
 * suspension.
 */
import { ask, expect, signIn, test } from '../support/journey'
import { COACH } from '../support/server'

const OPERATOR = { ...COACH, email: 'operator@kalvoro.example' }

test('the operator opens an account, works in it as its owner, returns, and suspends it', async ({ page, context }) => {
  await signIn(page, OPERATOR)
  await page.goto('/admin/accounts?page=2&sort=mrr')
  await page.getByPlaceholder('Name, slug or owner email').fill('northside')
  // A new search drops the page number but keeps the sorting: page=2&sort=mrr becomes
  // sort=mrr&q=northside.
  await expect(page).toHaveURL('/admin/accounts?sort=mrr&q=northside')
  await expect(page.getByRole('link', { name: 'Northside Coaching' })).toBeVisible()
  await page.getByRole('button', { name: 'Open account' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Workspace name').fill('Nova Studio')
  await dialog.getByLabel('Owner email').fill('nova@example.com')
  await dialog.getByRole('button', { name: 'Open account' }).click()
  await expect(dialog.getByText('Account opened')).toBeVisible()
  // Has to be read before Escape closes the dialog; the owner signs in with it further down.
  const password = (await dialog.locator('code').textContent())!
  await page.keyboard.press('Escape')
  await expect(page).toHaveURL(/\/admin\/accounts\/[\w-]+$/)
  const accountUrl = page.url()

  await page.getByRole('button', { name: 'Log in as' }).click()
  await page.getByLabel('Reason').fill('Set-up call')
  await page.getByRole('button', { name: 'Log in', exact: true }).click()
  await expect(page.getByText('Viewing as Nova Studio in Nova Studio')).toBeVisible()
  const [{ id: org_id }] = await ask(page, '/organizations')
  await ask(page, '/clients', 'POST', { org_id, full_name: 'First Client' })
  await page.getByRole('button', { name: 'Return to admin (Platform Operator)' }).click()
  await expect(page).toHaveURL(accountUrl)
  await page.getByRole('tab', { name: 'Activity' }).click()
  // The client was created while viewing as the owner, yet the entry must name the operator. The
  // name stands two elements above the action's text.
  await expect(page.getByText('clients.create').locator('..').locator('..')).toContainText('Platform Operator')

  await page.getByRole('button', { name: 'Suspend' }).click()
  await page.getByLabel('Reason (internal)').fill('No payment')
  await page.getByRole('dialog').getByRole('button', { name: 'Suspend' }).click()
  await expect(page.getByText(': No payment. The account can only be read until reactivated.')).toBeVisible()

  // A page opened from the browser gets its own context, so this sign-in leaves the operator's
  // session alone. It does not inherit the base address either, which is why the origin is passed.
  const owner = await context.browser()!.newPage({ baseURL: new URL(accountUrl).origin })
  await signIn(owner, { email: 'nova@example.com', password })
  // The function runs inside the page and cannot see the variables of the test, so the id is
  // handed over as an argument.
  const refused = await owner.evaluate(async (org_id) => {
    const headers = {
      authorization: `Bearer ${localStorage.getItem('laravel_jwt_token')}`,
      'content-type': 'application/json',
    }
    const body = JSON.stringify({ org_id, full_name: 'Second' })
    return (await fetch('/api/clients', { method: 'POST', headers, body })).status
  }, org_id)
  expect(refused).toBe(403)
  await owner.close()
  await page.getByRole('button', { name: 'Reactivate' }).click()
  await expect(page.getByRole('button', { name: 'Suspend' })).toBeVisible()
})
