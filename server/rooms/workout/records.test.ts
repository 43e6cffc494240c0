import { ofOrg, testRecords } from '../../testingRecords'

testRecords({
  workout: ofOrg('/workout-sessions'),
  'section template': ofOrg('/section-templates'),
})
