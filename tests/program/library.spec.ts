/*
 * Assigns one program to three clients through the dialog, then reads the sessions and activities
 * of these clients back through the API. The names on the dialog's chips link the two halves: they
 * are read before the dialog is sent off, and matched with the client list afterwards.
 */
import { ask, expect, test } from '../support/journey'

test('a program with all kinds of entries reaches the calendars of three clients', async ({ coach: page }) => {
  await page.goto('/master-programs')
  const menu = page.getByRole('button', { name: 'Actions for Eight Weeks, All Planned' })
  await page.getByRole('button', { name: 'Eight Weeks, All Planned', exact: true }).click()
  const preview = page.getByRole('dialog', { name: 'Eight Weeks, All Planned' })
  await expect(preview.getByText('Upper Body').first()).toBeVisible()
  await page.keyboard.press('Escape')

  await menu.click()
  await page.getByRole('menuitem', { name: 'Assign to client(s)' }).click()
  const dialog = page.getByRole('dialog', { name: /^Assign/ })
  await dialog.getByLabel('Date').fill('2040-01-02')
  const boxes = dialog.getByRole('checkbox')
  // Boxes are ticked by position, so who gets the program depends on the order of the list. That
  // is why the names come from the chips.
  for (const at of [0, 1, 2]) await boxes.nth(at).check()
  const names = await dialog
    .getByRole('button', { name: /^Remove / })
    .evaluateAll((chips) => chips.map((chip) => chip.getAttribute('aria-label')!.slice('Remove '.length)))
  await dialog.getByRole('button', { name: 'Assign (3 clients)' }).click()
  await expect(page.getByText('Assigned to 3 clients')).toBeVisible()

  const clients: { id: string; full_name: string }[] = await ask(page, '/clients')
  expect(names).toHaveLength(3)
  for (const name of names) {
    const { id } = clients.find((client) => client.full_name === name)!
    // ISO dates sort correctly as plain text, so this comparison drops whatever a client had
    // before the start date.
    const dated = async (path: string) =>
      (await ask(page, `/clients/${id}/${path}`)).filter(
        (one: { scheduled_date: string }) => one.scheduled_date >= '2040-01-02',
      )
    expect(await dated('client-sessions')).toHaveLength(24)
    const kinds = (await dated('scheduled-activities')).map((one: { activity_type: string }) => one.activity_type)
    // Order, repeats and further kinds do not matter here; one missing kind fails.
    expect(kinds).toEqual(expect.arrayContaining(['checkin', 'auto_message', 'photos', 'body_stats']))
  }
})
