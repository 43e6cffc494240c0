import { ofClient, ofOrg, testRecords } from '../../testingRecords'

testRecords({
  client: ofOrg('/clients', { full_name: 'Nina' }, { change: { full_name: 'Nina Ek' }, wrong: { full_name: '' } }),
  'client note': ofClient('notes', { content: 'Sleeps badly' }, { change: { pinned: true }, wrong: { content: ' ' } }),
})
