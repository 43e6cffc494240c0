/*
 * Plans a phase for an existing client, makes it the active one and then writes a note on one of
 * its weeks. What the screen shows is compared with what the server holds. The note goes through
 * three states in order: a save that fails, one that succeeds, and one that is refused because
 * somebody else wrote in between. Each state starts from the value the one before it left behind.
 */
import { ask, breakOnce, expect, test } from '../support/journey'

test('a coach plans a phase, starts it from the roadmap, and a note on a week outlives a failure', async ({
  coach,
}) => {
  const client = (await ask(coach, '/clients')).find((one: { full_name: string }) => one.full_name === 'Jonas Weber')
  // Reads from the server and not from the page, so a change that is merely displayed does not
  // pass.
  const stored = (path: string) => ask(coach, `/clients/${client.id}/${path}`)
  await coach.goto(`/clients/${client.id}?tab=roadmap`)

  await coach.getByRole('button', { name: 'New phase' }).click()
  const editor = coach.getByRole('dialog', { name: 'New phase' })
  await editor.getByLabel('Weeks').fill('6')
  await editor.getByRole('button', { name: /^Targets/ }).click()
  await editor.getByLabel('Steps from').fill('7')
  await editor.getByLabel('Sleep from').fill('7:30')
  await editor.getByLabel('Sleep to').fill('8:30')
  await editor.getByRole('button', { name: /More/ }).click()
  await editor.getByLabel('Phase name').fill('Rest and rebuild')
  await editor.getByRole('button', { name: 'Plan for later' }).click()
  await expect(editor).toBeHidden()

  const card = coach.getByRole('article', { name: 'Rest and rebuild' })
  await expect(card).toContainText('Projected')
  await card.getByRole('button', { name: 'Set as active' }).click()
  const start = coach.getByRole('dialog', { name: 'Set as active' })
  await expect(start).toContainText('what you planned for this phase')
  await start.getByRole('button', { name: 'Set as active' }).click()
  await expect(card).toContainText('Active')
  const phases = await stored('coaching-phases')
  // The lengths of the lists are compared as well, so a second active phase would fail here.
  expect(phases.filter((phase: { status: string }) => phase.status === 'active')).toMatchObject([
    { custom_label: 'Rest and rebuild' },
  ])
  const today = phases.find((phase: { status: string }) => phase.status === 'active').start_date
  const { days } = await stored(`targets?from=${today}&to=${today}`)
  // Times typed as hours and minutes are stored as decimal hours: 7:30 becomes 7.5 and 8:30
  // becomes 8.5.
  expect(days[0].sleep).toMatchObject({ min: 7.5, max: 8.5 })

  await breakOnce(coach, 'PUT', /\/roadmap-week-notes$/)
  const info = card.getByRole('button', { name: /^Week of/ }).first()
  await info.click()
  await coach.getByLabel('Coach note').fill('Sleeps better')
  // Closing the week is what saves the note, as there is no button for it.
  await coach.keyboard.press('Escape')
  await expect(coach.getByText('Out of order')).toBeVisible()
  await info.click()
  await expect(coach.getByLabel('Coach note')).toHaveValue('Sleeps better')
  await coach.getByLabel('Coach note').fill('Sleeps better.')
  await coach.keyboard.press('Escape')
  const noteNow = async () => (await stored('roadmap-week-notes')).at(-1)
  // The save goes on after the week has closed, so the stored value is asked for until it matches.
  await expect.poll(async () => (await noteNow()).value).toBe('Sleeps better.')

  // What a colleague has written meanwhile is replaced only when the coach says so, also after opening the week again.
  await info.click()
  const { org_id, client_id, week_start_date, column_key } = await noteNow()
  const place = { org_id, client_id, week_start_date, column_key }
  // The week is already open, so the page still takes the earlier note for the current one when
  // this write replaces it.
  await ask(coach, '/roadmap-week-notes', 'PUT', { ...place, value: 'Off to Rome', was: null })
  await coach.getByLabel('Coach note').fill('Sleeps well')
  await coach.keyboard.press('Escape')
  await expect(coach.getByText('Changed elsewhere')).toBeVisible()
  // Waiting starts before the click that sends the note again, or a quick refusal could be missed.
  const isRefused = coach.waitForResponse((answer) => answer.status() === 409)
  await info.click()
  await expect(coach.getByLabel('Coach note')).toHaveValue('Sleeps well')
  await isRefused
  // Reopening the week sent the coach's text once more, and the colleague's note must have
  // survived that.
  expect((await noteNow()).value).toBe('Off to Rome')
  await coach.keyboard.press('Escape')
  await coach.getByRole('button', { name: 'Replace with mine' }).click()
  await expect.poll(async () => (await noteNow()).value).toBe('Sleeps well')
})
