import { ofClient, testRecords } from '../../testingRecords'

testRecords({
  'overview goal': ofClient(
    'overview-goals',
    { goal_type: 'text', title: 'Run 10 km' },
    { change: { is_completed: true }, wrong: { goal_type: 'wish' } },
  ),
})
