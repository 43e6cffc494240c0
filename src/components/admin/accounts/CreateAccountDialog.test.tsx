// @vitest-environment jsdom
import { screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { memberships, organizations, users } from '../../../../server/accounts'
import { CreateAccountDialog } from './CreateAccountDialog'

// A retry after a lost answer must reach the account that the first try opened, and the name typed
// last must win.
test('an account whose answer was lost is opened once, as typed last, and its password is told', async () => {
  const { server, store } = practice()
  // Reads the three tables that opening an account writes to, always in the same order, so that
  // two readings can be compared position by position.
  const count = () => [store.count(organizations), store.count(users), store.count(memberships)]
  const user = userEvent.setup()
  const nothing = () => {}
  await renderWithServer(server.operator(), <CreateAccountDialog open onOpenChange={nothing} onCreated={nothing} />)
  // Taken before the first submit, so rows that the practice data already holds don't affect the
  // result.
  const before = count()
  await user.type(await screen.findByLabelText('Workspace name'), 'Studio')
  await user.type(screen.getByLabelText('Owner email'), 'eva@test.example')
  const open = () => user.click(screen.getByRole('button', { name: 'Open account' }))

  // The first submit ends in an alert. The name then grows from "Studio" to "Studio Eva", and the
  // second submit has to succeed under the longer name.
  const heardAgain = network.loseAnswer('POST /admin/accounts')
  await open()
  await screen.findByRole('alert')
  heardAgain()
  await user.type(screen.getByLabelText('Workspace name'), ' Eva')
  await open()
  await screen.findByText(/Studio Eva opened/)
  screen.getByText('Temporary password')
  // Two submits may add only one row per table: counts of [2, 3, 3] must become [3, 4, 4]. A retry
  // that opened a second account would give [4, 5, 5].
  expect(count()).toEqual(before.map((one) => one + 1))
})
