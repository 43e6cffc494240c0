/*
 * Describes this room's records as data and hands them to testRecords, which gets for each one its
 * paths, a valid body and often a wrong one. Records that hang on a plan name it as a need first.
 */
import { type Need, ofClient, testRecords } from '../../testing/records'

/**
 * The first entry is the name under which the paths and bodies below refer to this plan, as $diet.
 */
const diet: Need = ['diet', '/clients/$client/nutrition-plans', { name: 'Cut', plan_type: 'structured' }]

/**
 * The figures fit together: 1989 × 1.55 = 3082.95, rounded to 3083, and maintaining adds nothing
 * to it.
 */
const estimate = {
  formula: 'ten_haaf',
  inputs_json: { weight: 80 },
  bmr: 1989,
  activity_level: 'moderate',
  activity_multiplier: 1.55,
  tdee: 3083,
  goal_type: 'maintain',
  adjusted_tdee: 3083,
}

testRecords({
  "client's nutrition plan": ofClient(
    'nutrition-plans',
    { name: 'Cut', plan_type: 'structured' },
    { one: '/client-nutrition-plans/$id' },
  ),
  'nutrition plan version': {
    needs: [diet],
    list: '/client-nutrition-plans/$diet/snapshots',
    create: '/nutrition-plan-snapshots',
    one: '/nutrition-plan-snapshots/$id',
    body: { plan_id: '$diet', content_json: { days: [] } },
    wrong: { content_json: 'none' },
    ofClient: true,
  },
  'diet strategy': {
    list: '/diet-strategies?client_id=$client',
    create: '/diet-strategies',
    one: '/diet-strategies/$id',
    body: { client_id: '$client', strategy_type: 'refeed', name: 'Refeed', calories: 2500 },
    change: { name: 'Weekend' },
    wrong: { calories: -1 },
    ofClient: true,
  },
  'estimate of energy needs': ofClient('bmr-calculations', estimate, { one: '', wrong: { bmr: -1 } }),
})
