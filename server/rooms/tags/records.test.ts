import { ofOrg, testRecords } from '../../testingRecords'

testRecords({
  tag: ofOrg('/tags', { name: 'VIP', category: 'client' }),
})
