import { type Need, ofClient, testRecords } from '../../testingRecords'

const diet: Need = ['diet', '/clients/$client/nutrition-plans', { name: 'Cut', plan_type: 'structured' }]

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
})
