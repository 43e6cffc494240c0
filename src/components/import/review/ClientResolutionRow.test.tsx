// @vitest-environment jsdom
import { render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { ClientResolutionRow } from './ClientResolutionRow'

// The client list is empty here and found brings no suggestions, so the value id:anna belongs to
// no ordinary option. Without the hidden placeholder the select would show its first option,
// creating a client.
test('a matched client never reads as a new one while the clients load', () => {
  render(
    <ClientResolutionRow
      found={{ label: 'Anna B.', rows: 3, match_kind: 'fuzzy', suggested_client_id: 'anna' }}
      resolution={{ action: 'match', client_id: 'anna' }}
      clients={[]}
      contacts={new Map()}
      onChange={() => {}}
    />,
  )
  expect(screen.getByRole('combobox')).toHaveProperty('value', 'id:anna')
})
