import { type Need, named, renamed, testRecords } from '../../testing/records'

const workout: Need = ['workout', '/workout-sessions', { org_id: '$org', name: 'Legs' }]
const plan: Need = ['plan', '/client-plans', { client_id: '$client', start_date: '2026-03-02' }]

testRecords({
  activity: {
    list: '/clients/$client/scheduled-activities',
    create: '/scheduled-activities',
    one: '/scheduled-activities/$id',
    body: { client_id: '$client', activity_type: 'photos', scheduled_date: '2026-03-04' },
    change: { status: 'completed' },
    wrong: { scheduled_date: 'soon' },
    ofClient: true,
  },
  "client's program": {
    list: '/client-plans?client_id=$client&org_id=$org',
    create: '/client-plans',
    one: '/client-plans/$id',
    body: { client_id: '$client', start_date: '2026-03-02' },
    change: { template_name: 'Base' },
    wrong: { start_date: 'soon' },
    ofClient: true,
  },
  "phase of a client's program": {
    needs: [plan, ['firstPhase', '/client-plans/$plan/phases', { name: 'Stays' }]],
    list: '',
    create: '/client-plans/$plan/phases',
    one: '/client-plans/$plan/phases/$id',
    body: named,
    ...renamed,
    ofClient: true,
  },
  'workout on a day': {
    needs: [workout],
    list: '/clients/$client/client-sessions',
    create: '/client-sessions',
    one: '/client-sessions/$id',
    body: { client_id: '$client', source_workout_session_id: '$workout', scheduled_date: '2026-03-04' },
    change: { scheduled_date: '2026-03-05' },
    wrong: { scheduled_date: 'soon' },
    ofClient: true,
  },
  'rest day': {
    needs: [plan],
    list: '/client-rest-days?client_id=$client',
    create: '/client-rest-days',
    one: '',
    body: { client_id: '$client', client_plan_id: '$plan', date: '2026-03-04' },
    wrong: { date: 'soon' },
    ofClient: true,
  },
})
