// @vitest-environment jsdom
import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { format } from 'date-fns'
import { expect, test } from 'vitest'
import { clientLocalDate } from '@/lib/base/clientDates'
import { fromIsoDate, type IsoDay, shiftIsoDate, subtractMonths, toIsoDate } from '@/lib/base/dates'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { CycleWidget } from './CycleWidget'

/**
 * A name given as text must match in full, so this doesn't find a day whose label ends in ',
 * expected'.
 */
const dayButton = (day: IsoDay) => screen.getByRole('button', { name: format(fromIsoDate(day), 'MMMM d, yyyy') })
const isMarked = (day: IsoDay) => dayButton(day).getAttribute('aria-pressed') === 'true'

test('a coach marks the days of a period, also those of a year ago, and hears when that failed', async () => {
  const { owner, anna, orgId } = practice()
  await renderWithServer(owner, <CycleWidget clientId={anna.id} orgId={orgId} />)
  const user = userEvent.setup()
  await screen.findByText(/No period logged yet/)
  const today = clientLocalDate(anna.timezone)
  // Clicks on days are swallowed while the month loads, so the test has to wait for the lock to
  // open.
  await waitFor(() => expect(dayButton(today).getAttribute('aria-disabled')).toBe('false'))

  // The function that comes back ends the failure; until it is called, saving an entry fails.
  const works = network.fail('POST /clients/:id/metric-entries/upsert')
  await user.click(dayButton(today))
  await screen.findByText('Could not save the entry')
  expect(isMarked(today)).toBe(false)
  works()
  // The failed save holds the lock until it has settled. A click before that would do nothing.
  await waitFor(() => expect(dayButton(today).getAttribute('aria-disabled')).toBe('false'))
  await user.click(dayButton(today))
  await screen.findByText('Day 1 · Menstrual')
  expect(isMarked(today)).toBe(true)
  // The second tap takes the mark away again, which leaves no period and brings the first text
  // back.
  await user.click(dayButton(today))
  await screen.findByText(/No period logged yet/)

  for (let month = 0; month < 14; month++) await user.click(screen.getByRole('button', { name: 'Previous month' }))
  // Keeps the year and month and sets the day: '2023-04-27' gives '2023-04-' and then
  // '2023-04-10'. The tenth exists in each month, and the day after it is in the same month, so
  // both have a button.
  const old = `${toIsoDate(subtractMonths(fromIsoDate(today), 14)).slice(0, 8)}10`
  await waitFor(() => expect(dayButton(old).getAttribute('aria-disabled')).toBe('false'))
  await user.click(dayButton(old))
  await waitFor(() => expect(isMarked(old)).toBe(true))
  expect(isMarked(shiftIsoDate(old, 1))).toBe(false)
  // Too long ago to say anything about the next one.
  expect(screen.getByText(/No period logged yet/)).toBeTruthy()
})
