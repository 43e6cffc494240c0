import { expect, test } from 'vitest'
import { clientLabel, contactsOfNamesakes } from './labels'

test('clients who share a name are told apart by their email or phone, and others are called by their name', () => {
  const clients = [
    { id: '1', full_name: 'Anna Berg', email: 'anna@mail.example', phone: null },
    { id: '2', full_name: 'anna berg ', email: 'berg@mail.example', phone: null },
    { id: '3', full_name: 'Anna Berg', email: null, phone: '0171 5550101' },
    { id: '4', full_name: 'Boris Dahl', email: 'boris@mail.example', phone: null },
  ]
  const contacts = contactsOfNamesakes(clients)
  expect(clients.map((client) => clientLabel(client, contacts))).toEqual([
    'Anna Berg · anna@mail.example',
    'anna berg  · berg@mail.example',
    'Anna Berg · 0171 5550101',
    'Boris Dahl',
  ])
})
