import { expect, test } from 'vitest'
import { clientLabel, emailsOfNamesakes } from './labels'

test('clients who share a name are told apart by their email, and others are called by their name', () => {
  const clients = [
    { id: '1', full_name: 'Anna Berg', email: 'anna@mail.example' },
    { id: '2', full_name: 'anna berg ', email: 'berg@mail.example' },
    { id: '3', full_name: 'Anna Berg' },
    { id: '4', full_name: 'Boris Dahl', email: 'boris@mail.example' },
  ]
  const emails = emailsOfNamesakes(clients)
  expect(clients.map((client) => clientLabel(client, emails))).toEqual([
    'Anna Berg · anna@mail.example',
    'anna berg  · berg@mail.example',
    'Anna Berg',
    'Boris Dahl',
  ])
})
