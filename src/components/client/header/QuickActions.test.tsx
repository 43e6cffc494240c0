// @vitest-environment jsdom
import { useQuery } from '@tanstack/react-query'
import { screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { changeStatus } from '@/hooks/home/clients/useClientChanges'
import { clientQuery } from '@/lib/client/cache'
import { clientSessionsQuery } from '@/lib/client-training/cache'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import { QuickActions } from './QuickActions'

/** The header of a client's page above the calendar. */
function Page({ clientId }: { clientId: string }) {
  // Both queries are live, so the page renders again when either cache entry changes.
  const client = useQuery(clientQuery(clientId)).data
  // One word stands for each session. With the single session of this test the paragraph reads
  // exactly "planned" or "not asked".
  const sessions = useQuery(clientSessionsQuery(clientId, 'calendar')).data
  return (
    <>
      {client && <QuickActions client={client} onQuickAction={() => {}} />}
      <p>{sessions?.map((session) => (session.not_asked ? 'not asked' : 'planned')).join()}</p>
    </>
  )
}

test('the open calendar follows a pause, from the header and from the list', async () => {
  const { owner, orgId, anna } = practice()
  const workout = (await owner.post('/workout-sessions', { org_id: orgId, name: 'Legs' })).data
  // Far enough ahead that the session is still to come whenever the test runs.
  const scheduled_date = '2099-01-05'
  await owner.post('/client-sessions', { client_id: anna.id, source_workout_session_id: workout.id, scheduled_date })
  await renderWithServer(owner, <Page clientId={anna.id} />)
  await screen.findByText('planned')
  await userEvent.click(await screen.findByRole('button', { name: 'Quick Actions' }))
  await userEvent.click(await screen.findByRole('menuitem', { name: 'Pause client' }))
  await screen.findByText('not asked')
  // Resumes without touching the page, through the function that is called for a list of clients.
  // The open calendar must follow although no component of this page asked for the change.
  expect(await changeStatus('resume', [anna.id])).toEqual([])
  await screen.findByText('planned')
})
