/*
 * Gives the shared record tests the workout log routes, a small body and a wrong one.
 */
import { testRecords } from '../../testing/records'

testRecords({
  'workout log': {
    list: '/clients/$client/workout-logs',
    create: '/workout-logs',
    one: '',
    body: { client_id: '$client', status: 'completed' },
    wrong: { duration_minutes: 'long' },
    ofClient: true,
  },
})
