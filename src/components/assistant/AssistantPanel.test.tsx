// @vitest-environment jsdom
import { screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { network, renderWithServer } from '@/testing/renderWithServer'
import { practice } from '../../../server/testing'
import { AssistantLauncher } from './AssistantLauncher'

/**
 * Asks the server itself rather than reading the screen, so the counts below are of stored
 * threads, whatever the panel shows.
 */
const threadsOf = async (owner: ReturnType<typeof practice>['owner']) => (await owner.get('/ai/assistant/threads')).data

test('opening makes one thread, also when it is opened twice; a list that fails makes none', async () => {
  const { owner } = practice()
  await renderWithServer(owner, <AssistantLauncher />)
  // The failure must be in place before the panel opens, as opening is what asks for the list.
  const recover = network.fail('GET /ai/assistant/threads')
  await userEvent.keyboard('{Control>}j{/Control}')
  await screen.findByRole('alert')
  expect(await threadsOf(owner)).toEqual([])
  recover()
  await userEvent.click(screen.getByRole('button', { name: 'Try again' }))
  // The panel is already open here, so the first j closes it and the second opens it again,
  // perhaps while a thread is still being started.
  await userEvent.keyboard('{Control>}jj{/Control}')
  await screen.findByRole('textbox', { name: 'Question' })
  expect(await threadsOf(owner)).toHaveLength(1)
})

test('an answer belongs to the thread that was asked, and a failure gives the words back', async () => {
  const { owner } = practice()
  await renderWithServer(owner, <AssistantLauncher />)
  await userEvent.click(screen.getByRole('button', { name: /^Assistant/ }))
  const panel = within(await screen.findByRole('dialog', { name: 'Assistant' }))
  const question = () => panel.findByRole('textbox', { name: 'Question' })

  // Asked and answered before, it is no less lost when it fails.
  await userEvent.type(await question(), 'What works for my clients?{Enter}')
  await panel.findByText(/nothing to compare/)
  // Stays in force until it is called below, so the first question is answered and only the repeat
  // fails.
  const fail = network.fail('POST /ai/assistant/threads/:id/send')
  await userEvent.type(await question(), 'What works for my clients?{Enter}')
  await waitFor(async () => expect(await question()).toHaveProperty('value', 'What works for my clients?'))
  // The answered question keeps its one list item and the failed repeat leaves none. The selector
  // passes over the composer, where the same words now stand again.
  expect(panel.getAllByText('What works for my clients?', { selector: 'li *' })).toHaveLength(1)
  fail()

  const release = network.hold('POST /ai/assistant/threads/:id/send')
  // Enter alone is enough, because the failed question is back in the field.
  await userEvent.type(await question(), '{Enter}')
  await panel.findByText('looking it up')
  await userEvent.click(panel.getByRole('button', { name: 'New conversation' }))
  await waitFor(() => expect(panel.queryByText('looking it up')).toBeNull())
  // The held answer arrives only now, with the new conversation on screen, where it must not show
  // up.
  release()
  await waitFor(async () => expect(await threadsOf(owner)).toHaveLength(2))
  expect(panel.queryByText(/nothing to compare/)).toBeNull()
})
