import { expect, it } from 'vitest'
import type { Form } from '@/lib/forms/records'
import { type ClientFormKind, clientFormSave, type LoadedChoice } from './clientForms'

const questions = { fields: [], groups: [], sections: [], steps: [] }
const own = { id: 'own', name: 'Weekly', client_id: 'anna' } as Form
const template = { id: 'template', name: 'Weekly', client_id: null } as unknown as Form

it.each<[string, ClientFormKind, Form | null, LoadedChoice, string, object]>([
  ['the client’s own form is updated in place', 'check_in', own, null, 'Weekly', { update: 'own' }],
  ['with its name only when that changed', 'check_in', own, null, ' New ', { update: 'own', changes: { name: 'New' } }],
  ['a template becomes a copy', 'check_in', template, null, 'Weekly', { create: { source_form_id: 'template' } }],
  ['a rebuilt check-in is a new form', 'check_in', own, 'other', 'Weekly', { create: { source_form_id: 'other' } }],
  ['also one begun from blank', 'check_in', own, 'blank', 'Weekly', { create: { source_form_id: null } }],
  ['an intake form is rebuilt in place', 'intake', own, 'other', 'Weekly', { update: 'own' }],
  [
    'a new form is named after its kind',
    'feedback',
    null,
    'blank',
    ' ',
    { create: { name: 'Feedback', replace: true } },
  ],
])('%s', (_title, kind, form, choice, name, expected) => {
  const save = clientFormSave('anna', { kind, form, name, choice }, questions)
  expect(save).toMatchObject(expected)
  if ('update' in save && name === 'Weekly') expect(save.changes).not.toHaveProperty('name')
})
