/*
 * Walks through a coach's day in two halves. The first works on the task list with keys: it adds
 * two tasks, moves one down and ticks one off. The second sends a reminder to a late client, loses
 * the answer to the first try and sends again, then reads the conversation through the API to see
 * what really arrived.
 */
import { ask, expect, loseAnswerOnce, test } from '../support/journey'

test('a coach goes through the day with the keyboard and reminds a client who is late', async ({ coach }) => {
  const day = coach.getByRole('region', { name: 'Your day' })
  await day.getByRole('button', { name: /^Tasks/ }).press('Enter')
  const view = coach.getByRole('dialog', { name: 'Tasks' })
  // It opens on what is due; the new task has no date.
  await view.getByRole('button', { name: 'Clear' }).press('Enter')
  for (const title of ['Order bands', 'Clean the rack']) {
    await view.getByRole('button', { name: 'Add Task' }).press('Enter')
    await coach.keyboard.type(title)
    await coach.keyboard.press('Enter')
    await expect(view.getByRole('checkbox', { name: title })).toBeVisible()
  }

  // Matches just the two new tasks, so others in the list don't disturb first() and last(). The
  // task added last stands on top, which leaves ArrowDown a place to move it to.
  const titles = view.getByRole('checkbox', { name: /Order bands|Clean the rack/ })
  await expect(titles.first()).toHaveAccessibleName('Clean the rack')
  const handle = view.getByRole('listitem').filter({ hasText: 'Clean the rack' }).getByLabel('Drag to reorder')
  const place = coach.getByText('"Clean the rack" is over place')
  const pickUp = async () => {
    await handle.press('Space')
    await expect(place).toBeAttached()
    // The list begins to listen for further keys with a timer, which a busy browser runs after them.
    await coach.evaluate(() => new Promise((done) => setTimeout(done)))
  }
  // Escape puts it back, and the view stays.
  await pickUp()
  await coach.keyboard.press('Escape')
  await expect(coach.getByText('"Clean the rack" is back in its place.')).toBeAttached()
  await pickUp()
  // The announcement names the place, so a changed text proves that the key has moved the task.
  // Dropping it sooner could leave the old order.
  const before = (await place.textContent()) as string
  await coach.keyboard.press('ArrowDown')
  await expect(place).not.toHaveText(before)
  const reordered = coach.waitForResponse('**/api/coach-tasks/reorder')
  await coach.keyboard.press('Space')
  await reordered
  await expect(titles.first()).toHaveAccessibleName('Order bands')
  // Ticking sends the task down: Order bands goes from first of the two to last, which is why the
  // next checks use last().
  await titles.first().press('Space')
  await expect(titles.last()).toHaveAccessibleName('Order bands')
  await expect(titles.last()).toBeChecked()
  await coach.keyboard.press('Escape')

  await day.getByRole('button', { name: /^Check-ins/ }).click()
  const row = coach.getByRole('row').filter({ hasText: 'late' }).first()
  const name = (await row.locator('.font-medium').first().textContent()) as string
  await row.getByRole('button', { name: 'Remind' }).click()
  const text = coach.getByRole('textbox', { name: 'Reminder' })
  // The greeting takes the part before the first space: for a client called Nora Whelan the text
  // has to begin with "Hi Nora, your check-in was due on ".
  await expect(text).toHaveValue(new RegExp(`^Hi ${name.split(' ')[0]}, your check-in was due on `))
  await text.fill('Are you all right?')
  // A slip of the hand takes nothing away.
  await coach.mouse.click(20, 20)
  await coach.getByRole('button', { name: 'Keep editing' }).click()
  // The coach is shown a failure and presses the button again with the same text, and the two
  // presses have to end in one message.
  await loseAnswerOnce(coach, '**/your-day/remind')
  await coach.getByRole('button', { name: 'Send reminder' }).click()
  await expect(coach.getByText('Could not send the reminder').first()).toBeVisible()
  await coach.getByRole('button', { name: 'Send reminder' }).click()
  await expect(row).toContainText('Sent just now')

  const conversations: { id: string; last_message_at: string | null; last_message: unknown; client: unknown }[] =
    await ask(coach, '/conversations')
  // Sorts by time as text, newest first. A null time counts as an empty string and goes last, so a
  // conversation without one isn't picked while another has a time.
  const [newest] = conversations.toSorted((a, b) => (b.last_message_at ?? '').localeCompare(a.last_message_at ?? ''))
  expect(newest).toMatchObject({ client: { full_name: name }, last_message: { body: 'Are you all right?' } })
  // The first try had arrived.
  const messages: { body: string }[] = await ask(coach, `/conversations/${newest!.id}/messages`)
  expect(messages.filter(({ body }) => body === 'Are you all right?')).toHaveLength(1)
})
