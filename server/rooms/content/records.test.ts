import { ofOrg, testRecords } from '../../testingRecords'

testRecords({
  'content folder': ofOrg('/content-folders'),
})
