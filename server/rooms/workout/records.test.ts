/*
 * Runs the shared record checks on workouts and section templates.
 */
import { ofOrg, testRecords } from '../../testing/records'

testRecords({
  workout: ofOrg('/workout-sessions'),
  'section template': ofOrg('/section-templates'),
})
