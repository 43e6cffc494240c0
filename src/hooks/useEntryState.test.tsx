// @vitest-environment jsdom
import { cleanup, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { createMemoryRouter, Link, RouterProvider, useNavigate } from 'react-router'
import { afterEach, test } from 'vitest'
import { useEntryState } from './useEntryState'

// Walks through a small router with two pages to show that state belongs to the history entry and
// not to the path. Leaving unmounts the calendar, so its month can only come back from what the
// hook stored outside the component.
afterEach(cleanup)

function Calendar() {
  const [month, setMonth] = useEntryState('month', () => 1)
  return (
    <>
      <button type="button" onClick={() => setMonth((before) => before + 1)}>
        Month {month}
      </button>
      <Link to="/client">Client</Link>
    </>
  )
}

function Client() {
  const navigate = useNavigate()
  // The button returns to an existing entry, while the link adds a new one, though both lead to
  // the calendar.
  return (
    <>
      <button type="button" onClick={() => navigate(-1)}>
        Back
      </button>
      <Link to="/">Calendar</Link>
    </>
  )
}

test('a page comes back as it was left, and opens afresh from a link', async () => {
  const routes = [
    { path: '/', element: <Calendar /> },
    { path: '/client', element: <Client /> },
  ]
  render(<RouterProvider router={createMemoryRouter(routes)} />)
  await userEvent.click(screen.getByText('Month 1'))
  await userEvent.click(screen.getByText('Client'))
  await userEvent.click(screen.getByText('Back'))
  await screen.findByText('Month 2')
  await userEvent.click(screen.getByText('Client'))
  // The new entry has a key of its own, under which nothing is stored, so `initial` gives 1 again
  // although 2 is still kept for the first entry.
  await userEvent.click(screen.getByText('Calendar'))
  await screen.findByText('Month 1')
})
