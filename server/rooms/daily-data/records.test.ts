/*
 * Enters four kinds of organisation record in the shared record tests, each with its path and
 * mostly a sample body.
 */
import { ofOrg, testRecords } from '../../testing/records'

testRecords({
  'metric definition': ofOrg('/org-metrics', { key: 'custom-grip', name: 'Grip' }),
  'library item': ofOrg('/coach-library', { kind: 'metric', name: 'Grip' }, { one: '/coach-library/$id?org_id=$org' }),
  'daily log template': ofOrg('/daily-log-templates'),
  'saved layout': ofOrg('/spreadsheet-view-templates', { name: 'First', layout_json: { groups: [] } }),
})
