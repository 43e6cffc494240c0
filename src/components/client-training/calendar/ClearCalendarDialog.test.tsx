// @vitest-environment jsdom
import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { clientLocalDate } from '@/lib/base/clientDates'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import { ClearCalendarDialog } from './ClearCalendarDialog'

test('what a colleague puts on the calendar while the dialog is open goes only once it is counted there', async () => {
  const { owner, anna, orgId } = practice()
  // Taken in the client's time zone, where it may already be another day than on the machine that
  // runs the test.
  const today = clientLocalDate(anna.timezone)
  // At 23:59 today the message is still to be sent at nearly any hour the test runs.
  const plan = (body: string) =>
    owner.post('/scheduled-activities', {
      client_id: anna.id,
      org_id: orgId,
      activity_type: 'auto_message',
      scheduled_date: today,
      config_json: { body, send_time: '23:59' },
    })
  const planned = async () => (await owner.get(`/clients/${anna.id}/scheduled-activities`)).data.length
  await plan('How was the week?')
  const weeks = { month: new Date(), planStartDate: null, weekStartsOn: 1 as const, today }
  await renderWithServer(owner, <ClearCalendarDialog open onOpenChange={vi.fn()} clientId={anna.id} {...weeks} />)
  await userEvent.click(await screen.findByRole('checkbox', { name: /Messages/ }))
  // Bypasses the dialog, whose preview still counts one message, as the next button's label shows.
  await plan('Good luck at the race!')
  await userEvent.click(screen.getByRole('button', { name: 'Clear 1' }))
  await screen.findByText(/Somebody has added to it/)
  // Both are still there: the refusal came before anything was cleared.
  expect(await planned()).toBe(2)
  // The new figure shows that the refused attempt has refreshed the count, so this second one
  // agrees with it.
  await userEvent.click(await screen.findByRole('button', { name: 'Clear 2' }))
  await waitFor(async () => expect(await planned()).toBe(0))
})
