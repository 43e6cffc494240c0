/*
 * Checks that fresh server values don't overwrite typed ones, and what choosing a tax form sets.
 */
import { expect, test } from 'vitest'
import { refreshedValues } from '@/lib/base/refreshedValues'
import { formChosen } from './profileForm'

// The city differs from `before`, so Fargo stays although the fresh value is empty; notes and
// status were untouched and take the fresh values.
test('fresh values come in where nobody has typed since', () => {
  const before = { city: '', notes: 'Old', status: 'unverified' }
  const typed = { city: 'Fargo', notes: 'Old', status: 'unverified' }
  const fresh = { city: '', notes: 'New', status: 'pending' }
  expect(refreshedValues(typed, before, fresh)).toEqual({ city: 'Fargo', notes: 'New', status: 'pending' })
})

test('the form says whether the payee is a US person; without one nothing changes', () => {
  expect([formChosen('w9'), formChosen('w8ben'), formChosen(null)]).toEqual([
    { form_type: 'w9', is_us_person: true },
    { form_type: 'w8ben', is_us_person: false },
    { form_type: null },
  ])
})
