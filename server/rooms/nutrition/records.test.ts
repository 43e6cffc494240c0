/*
 * Runs the shared record tests against nutrition plans and recipes.
 */
import { ofOrg, testRecords } from '../../testing/records'

testRecords({
  'nutrition plan': ofOrg('/nutrition-plans', { name: 'Cut', plan_type: 'structured' }),
  recipe: ofOrg('/recipes'),
})
