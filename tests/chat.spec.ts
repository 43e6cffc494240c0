/*
 * Writes to a client while the browser is offline, closes the chat with a draft in it and comes
 * back after a reload. The failed message and the draft are followed separately: one is sent again
 * by hand, the other has to wait in the field. The same thread is then opened beside the client's
 * page, which must show both.
 */
import { expect, test } from './support/journey'

test('a message written without a connection is kept, sent later, and stands beside the client’s page', async ({
  coach,
  context,
}) => {
  await coach.getByRole('region', { name: 'Who needs you today' }).getByRole('button', { name: 'See all' }).click()
  await coach.getByRole('button', { name: 'Message' }).first().click()
  const chat = coach.getByRole('region', { name: 'Conversation' })
  const field = chat.getByRole('textbox', { name: 'Message' })
  // The typing below goes to whatever has the focus, so it has to be in the field first.
  await expect(field).toBeFocused()

  await context.setOffline(true)
  await coach.keyboard.type('How did the week go?')
  await coach.keyboard.press('Enter')
  await expect(chat.getByText('Not sent')).toBeVisible()
  await coach.keyboard.type('And your kn')
  // The first Escape leaves the field, the second the chat.
  await coach.keyboard.press('Escape')
  await expect(field).not.toBeFocused()
  await coach.keyboard.press('Escape')
  await expect(chat).toBeHidden()
  // The connection must be back before the reload, or the page itself could not load.
  await context.setOffline(false)

  await coach.reload()
  await coach.getByRole('region', { name: 'Who needs you today' }).getByRole('button', { name: 'See all' }).click()
  await coach.getByRole('button', { name: 'Message' }).first().click()
  await expect(field).toHaveValue('And your kn')
  await chat.getByRole('button', { name: 'Try again' }).click()
  await expect(chat.getByText('Not sent')).toBeHidden()
  // Exactly one: the new attempt must replace the failed message, not stand next to it.
  await expect(chat.getByText('How did the week go?')).toHaveCount(1)

  await chat.getByRole('button', { name: 'Open Profile' }).click()
  await expect(coach).toHaveURL(/\/clients\/[\w-]+$/)
  await coach.goto(`${coach.url()}?chat=1`)
  const beside = coach.getByRole('region', { name: 'Chat', exact: true })
  await expect(beside.getByText('How did the week go?')).toBeInViewport()
  await expect(beside.getByRole('textbox', { name: 'Message' })).toHaveValue('And your kn')
  await coach.reload()
  // Being in view, not merely present, means that the thread is scrolled to this message after
  // loading too.
  await expect(beside.getByText('How did the week go?')).toBeInViewport()
})
