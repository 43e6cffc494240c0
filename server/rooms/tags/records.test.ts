import { ofOrg, testRecords } from '../../testing/records'

testRecords({
  tag: ofOrg('/tags', { name: 'VIP', category: 'client' }),
})
