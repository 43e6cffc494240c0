/*
 * Enters the exercise alias in the shared record tests, with the exercise it needs and a blank
 * text as wrong input.
 */
import { ofOrg, testRecords } from '../../testing/records'

testRecords({
  'exercise alias': ofOrg(
    '/exercise-aliases',
    { exercise_id: '$exercise', alias_text: 'Lift' },
    {
      needs: [['exercise', '/exercises', { org_id: '$org', name: 'Press' }]],
      change: undefined,
      wrong: { alias_text: ' ' },
    },
  ),
})
