// @vitest-environment jsdom
import { screen, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { clientLocalDate } from '@/lib/base/clientDates'
import { shiftIsoDate } from '@/lib/base/dates'
import { ANNAS_TIME_ZONE, practice, renderWithServer } from '@/testing/renderWithServer'
import { MetricsTab } from './MetricsTab'

test('steps of a day and week that still run are no fall', async () => {
  const { owner, anna, orgId } = practice()
  const today = clientLocalDate(ANNAS_TIME_ZONE)
  // The keys are days back from today: 1,000 steps so far today, 8,000 yesterday, 9,000 a week
  // ago. Object.entries makes them text, hence the Number below.
  const walked = Object.entries({ 0: 1000, 1: 8000, 7: 9000 })
  const entries = walked.map(([days, value]) => ({
    metric_key: 'sys-steps',
    recorded_date: shiftIsoDate(today, -Number(days)),
    value,
  }))
  await owner.post(`/clients/${anna.id}/metric-entries/upsert`, { entries })
  await renderWithServer(owner, <MetricsTab clientId={anna.id} orgId={orgId} />)
  const user = userEvent.setup()
  await user.click(await screen.findByRole('button', { name: 'Activity' }))
  await user.click(await screen.findByRole('button', { name: /^Steps/ }))
  // Reads the first colour word out of the class names; undefined when there is none, which fails
  // the comparison as well.
  const colourOf = (text: Element) => /success|destructive|muted/.exec(text.className)?.[0]
  const change = (await screen.findByText('vs week before')).nextElementSibling!
  expect([change.textContent!.slice(0, 1), colourOf(change)]).toEqual(['−', 'muted'])
  await user.click(screen.getByRole('button', { name: 'Data' }))
  const table = within(await screen.findByRole('grid', { name: 'Steps progress data' }))
  // The table writes its minus as a hyphen, unlike the summary above. getByText throws unless
  // exactly one text matches, so only one period may show a negative percentage.
  expect(colourOf(table.getByText(/^-\d.*%$/).closest('td')!)).toBe('muted')
})
