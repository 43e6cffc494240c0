import { expect, test } from 'vitest'
import { clientsQuery } from './client/cache'
import { orgActivitiesQuery } from './client-training/activities/cache'
import { clientSessionsChanged } from './client-training/cache'
import { queryClient } from './core/cache'
import { invalidateFormQueries, submissionDeleted } from './forms/cache'
import { metricHistoryQuery } from './metrics/cache'

// A page of another room that stays as it was is not missed by whoever works on the one that changes it.
test.each([
  [
    'workouts of a client',
    'the coach calendar',
    () => clientSessionsChanged('anna'),
    orgActivitiesQuery('org', '2026-03-01', '2026-03-31'),
  ],
  [
    'a deleted check-in',
    'the values that came with it',
    () => submissionDeleted('anna'),
    metricHistoryQuery('anna', 'weight'),
  ],
  ['a form that was given', 'the list of clients', () => invalidateFormQueries(), clientsQuery('org')],
])('after %s: %s, read again', async (_event, _view, change, { queryKey }) => {
  queryClient.setQueryData<unknown>(queryKey, [])
  await change()
  expect(queryClient.getQueryState(queryKey)?.isInvalidated).toBe(true)
})
