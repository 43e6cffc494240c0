/*
 * Covers the chat from both ends: a single thread that loses its connection or its page, and the
 * inbox around it. Messages are made to fail by going offline or to hang by catching requests, and
 * after a reload each must be there exactly once. Drafts are followed along the same way, from the
 * thread to the client's page and back. The inbox test changes its list step by step, so each part
 * starts from the order the one before has left.
 */
import { breakOnce, expect, test } from '../support/journey'

test('a message written without a connection is kept, sent later, and stands beside the client’s page', async ({
  coach,
  context,
}) => {
  await coach.getByRole('region', { name: 'Who needs you today' }).getByRole('button', { name: 'See all' }).click()
  await coach.getByRole('button', { name: 'Message' }).first().click()
  const chat = coach.getByRole('region', { name: 'Conversation' })
  const field = chat.getByRole('textbox', { name: 'Message' })
  await expect(field).toBeFocused()

  await context.setOffline(true)
  await coach.keyboard.type('How did the week go?')
  await coach.keyboard.press('Enter')
  await expect(chat.getByText('Not sent', { exact: true })).toBeVisible()
  await coach.keyboard.type('And your kn')
  // The first Escape leaves the field, the second the chat.
  await coach.keyboard.press('Escape')
  await expect(field).not.toBeFocused()
  await coach.keyboard.press('Escape')
  await expect(chat).toBeHidden()
  await context.setOffline(false)

  // A reload discards what the page holds in memory, so whatever appears afterwards was stored or
  // came from the server. The locators above stay usable, since they are looked up anew.
  const reopen = async () => {
    await coach.reload()
    await coach.getByRole('region', { name: 'Who needs you today' }).getByRole('button', { name: 'See all' }).click()
    await coach.getByRole('button', { name: 'Message' }).first().click()
  }
  await reopen()
  await expect(field).toHaveValue('And your kn')
  // Nobody pressed a button to send it again: opening the application with a connection is enough.
  await expect(chat.getByText('How did the week go?')).toHaveCount(1)
  await expect(chat.getByText('Not sent', { exact: true })).toBeHidden()

  // Closed while it hangs, it goes out when the page opens again.
  await context.route('**/api/chat-messages*', () => {})
  // Selects the restored draft, so that the new message replaces it and is not added to its end.
  await field.press('ControlOrMeta+a')
  await coach.keyboard.type('Thursday at 7:30, please!')
  await coach.keyboard.press('Enter')
  await expect(chat.getByText('Sending…')).toBeVisible()
  await coach.keyboard.type('And your kn')
  // Confirms that the draft has reached the field while the message still hangs, before the reload
  // puts both to the test.
  await expect(field).toHaveValue('And your kn')
  // Without this the attempt after the reload would hang as well.
  await context.unroute('**/api/chat-messages*')
  await reopen()
  await expect(chat.getByText('Thursday at 7:30, please!')).toHaveCount(1)
  // The anchors limit the match to the two states themselves, so a message that contains such
  // words does not count.
  await expect(chat.getByText(/^(Not sent|Sending…)$/)).toBeHidden()

  await chat.getByRole('button', { name: 'Open Profile' }).click()
  await expect(coach).toHaveURL(/\/clients\/[\w-]+$/)
  await coach.goto(`${coach.url()}?chat=1`)
  const beside = coach.getByRole('region', { name: 'Chat', exact: true })
  await expect(beside.getByText('How did the week go?')).toBeInViewport()
  await expect(beside.getByRole('textbox', { name: 'Message' })).toHaveValue('And your kn')
  await coach.reload()
  await expect(beside.getByText('How did the week go?')).toBeInViewport()
})

test('the inbox: a message is read, its client looked up and the thread found again; new chats and groups stand on top', async ({
  coach,
}) => {
  await coach.getByRole('link', { name: /^Inbox/ }).click()
  const list = coach.getByRole('region', { name: 'Conversations' })
  const rows = list.getByRole('listitem')
  const unread = coach.getByText(/^[1-9]\d* unread$/)
  // Taken before the row is opened; the later check only asks that the count differs, as its value
  // depends on the data.
  const unreadBefore = await unread.innerText()
  const name = await rows.filter({ hasText: 'Unread' }).nth(1).locator('span[title]').first().innerText()
  // By its title: a group's preview may name the same client.
  const row = rows.filter({ has: coach.getByTitle(name, { exact: true }) })
  // Opening the thread is what marks it as read. The row is found by name, because a filter on
  // "Unread" would no longer match it afterwards.
  await row.getByRole('button').first().click()
  await expect(row.getByText('Unread')).toBeHidden()
  await expect(unread).not.toHaveText(unreadBefore)

  // The client's page takes the thread along, and leads back to it with what was typed.
  const field = coach.getByRole('textbox', { name: 'Message' })
  await field.fill('Let me look at')
  // Kept to prove that the way back leads to this very thread and not just to the inbox.
  const thread = coach.url()
  await coach.getByRole('button', { name: 'Open Profile' }).click()
  await expect(coach.getByRole('heading', { name })).toBeVisible()
  const beside = coach.getByRole('region', { name: 'Chat', exact: true })
  await expect(beside.getByRole('textbox', { name: 'Message' })).toHaveValue('Let me look at')
  await coach.getByRole('navigation', { name: 'Back' }).getByRole('link', { name: 'Messages' }).click()
  await expect(coach).toHaveURL(thread)
  // The list has to mark the open conversation again, not only the address.
  await expect(row.getByRole('button').first()).toHaveAttribute('aria-current', 'true')
  await expect(field).toHaveValue('Let me look at')

  await row.hover()
  await row.getByTitle('Pin to top').click()
  await coach.goto('/messages?new=1')
  const dialog = coach.getByRole('dialog')
  const newcomer = dialog.getByRole('option').first()
  const newName = await newcomer.locator('.block.font-medium').first().innerText()
  await newcomer.click()
  await expect(coach.getByRole('region', { name: `Conversation with ${newName}` })).toBeVisible()
  // Indexes start at zero, so these are the second and the fourth item: the pinned conversation
  // stays above the one just started.
  await expect(rows.nth(1)).toContainText(name)
  await expect(rows.nth(3)).toContainText(newName)

  // A group whose members did not arrive is finished by the second try, not made twice.
  await breakOnce(coach, 'POST', /conversation-members/)
  // The failure is aimed at the request for the members, so the group itself can already exist
  // when the error appears.
  await list.getByRole('button', { name: 'New Conversation' }).click()
  await coach.getByRole('menuitem', { name: 'Group Chat' }).click()
  await dialog.getByLabel('Group name').fill('Early birds')
  const create = dialog.getByRole('button', { name: /^Create Group/ })
  await dialog.getByRole('option').nth(0).click()
  // One member is not enough for a group; the button opens up with the second.
  await expect(create).toBeDisabled()
  await dialog.getByRole('option').nth(1).click()
  await create.click()
  await expect(coach.getByText('Out of order')).toBeVisible()
  // Pressed in the same dialog, with name and members still chosen. The search afterwards must
  // find one group with both members, where a fresh start would leave two.
  await create.click()
  await expect(dialog).toBeHidden()
  await list.getByRole('searchbox').fill('early')
  await expect(rows).toHaveCount(1)
  await expect(rows).toContainText('2 members')
})
