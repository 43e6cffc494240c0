import { ofOrg, testRecords } from '../../testingRecords'

testRecords({
  'nutrition plan': ofOrg('/nutrition-plans', { name: 'Cut', plan_type: 'structured' }),
  recipe: ofOrg('/recipes'),
})
