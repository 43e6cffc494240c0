/*
 * Describes programs, phases and activities as data for the shared record tests. The program comes
 * before the phase in `needs` because the phase's path already uses `$program`; an activity is
 * addressed under its program and names its phase in the body.
 */
import { type Need, named, ofOrg, renamed, testRecords } from '../../testing/records'

const program: Need = ['program', '/programs', { org_id: '$org', name: 'Base' }]
const programPhase: Need = ['phase', '/programs/$program/phases', { name: 'Block' }]

testRecords({
  program: ofOrg('/programs'),
  'program phase': {
    needs: [program],
    list: '/programs/$program/phases',
    one: '/programs/$program/phases/$id',
    body: named,
    ...renamed,
  },
  'program activity': {
    needs: [program, programPhase],
    list: '/programs/$program/activities',
    one: '/programs/$program/activities/$id',
    body: { phase_id: '$phase', activity_type: 'photos', week_index: 1, day_index: 2 },
    change: { day_index: 3 },
    wrong: { day_index: 9 },
  },
})
