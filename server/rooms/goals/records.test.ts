/*
 * Feeds four kinds of client record to `testRecords`, which takes for each a path, a body and, as
 * options, a valid change and a wrong value.
 */
import { ofClient, testRecords } from '../../testing/records'

/**
 * Its goal_value of 2 is also the lower end of the wrong case below: a range up to goal_max_value
 * 2 has no width.
 */
const goal = { source_type: 'custom', source_key: 'custom-fruit', name: 'Fruit', goal_value: 2, goal_operator: 'gte' }

testRecords({
  'overview goal': ofClient(
    'overview-goals',
    { goal_type: 'text', title: 'Run 10 km' },
    { change: { is_completed: true }, wrong: { goal_type: 'wish' } },
  ),
  phase: ofClient(
    'coaching-phases',
    { phase_type: 'fat_loss', status: 'active', start_date: '2026-03-02' },
    { one: '/coaching-phases/$id', change: { goal: 'Lean by summer' }, wrong: { planned_weeks: 521 } },
  ),
  milestone: ofClient(
    'milestones',
    { name: 'Holiday', date: '2026-07-01', note: null },
    { one: '/milestones/$id', change: undefined, wrong: { name: ' ' } },
  ),
  'client goal': ofClient(
    'goals',
    { client_id: '$client', ...goal },
    {
      create: '/client-goals',
      one: '/client-goals/$id',
      change: undefined,
      wrong: { goal_operator: 'range', goal_max_value: 2 },
    },
  ),
})
