/*
 * Describes forms, form assignments and poses to the shared record tests; an assignment lists the
 * form among its needs because its body refers to `$form`, and 'soon' serves as a due date to be
 * refused.
 */
import { type Need, ofOrg, testRecords } from '../../testing/records'

const form: Need = ['form', '/forms', { org_id: '$org', name: 'Goals', category: 'intake' }]

testRecords({
  form: ofOrg('/forms', { name: 'Goals', category: 'intake' }),
  'form assignment': {
    needs: [form],
    list: '/form-assignments?client_id=$client',
    create: '/form-assignments',
    one: '/form-assignments/$id',
    body: { form_id: '$form', client_id: '$client', one_off: true, scheduled_date: '2026-03-04' },
    change: { due_date: '2026-03-05' },
    wrong: { due_date: 'soon' },
    ofClient: true,
  },
  pose: ofOrg('/pose-library'),
})
