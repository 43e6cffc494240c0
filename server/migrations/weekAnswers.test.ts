/*
 * Stores a week's answer of 40 for hips in inches, weight in pounds and steps without a unit,
 * converts them in one run and reads them back.
 */
import { expect, test } from 'vitest'
import { formSubmissions } from '../rooms/forms/records'
import { weekAnswers } from '../rooms/metrics/weekAnswers'
import { practice } from '../testing'
import { convertWeekAnswers } from './weekAnswers'

test('inches that were answered for a week become centimetres; weights and other numbers stay', () => {
  const { store, orgId: org_id, anna } = practice()
  const own = { org_id, client_id: anna.id }
  const units = { 'sys-hips': 'in', 'sys-weight': 'lb', 'sys-steps': null }
  const form_fields_json = Object.entries(units).map(([metricId, unit]) => ({ id: metricId, metricId, unit }))
  const { id: submission_id } = store.insert(formSubmissions, { ...own, form_fields_json } as never)
  const answers = Object.keys(units).map((metric_key) =>
    store.insert(weekAnswers, { ...own, metric_key, submission_id, day: '2026-03-02', value: 40 }),
  )
  convertWeekAnswers(store)
  // 40 in times 2.54 is 101.6 cm. The weight is skipped by its key, whatever its unit says.
  expect(answers.map(({ id }) => store.must(weekAnswers, id).value)).toEqual([101.6, 40, 40])
})
