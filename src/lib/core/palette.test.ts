/*
 * Runs the palette's real entries and a made-up client list through the search.
 */
import { expect, it } from 'vitest'
import { paletteMatch } from '@/lib/base/search'
import { findPaletteClients, PALETTE_ITEMS } from './palette'

const found = (search: string) =>
  PALETTE_ITEMS.filter(({ id, label, keywords }) => paletteMatch(id, search, [label, ...keywords])).map(
    ({ label }) => label,
  )

// Accents, case and the final sigma make no difference, every typed word has to match, and
// "business/lea" is found through the id.
it.each([
  ['πελάτης', ['Add Client']],
  ['ΠΕΛΆΤΕΣ', ['Clients']],
  ['rec new', ['Add New Recipe']],
  ['new xyz', []],
  ['business/lea', ['Leads']],
  ['  ', PALETTE_ITEMS.map(({ label }) => label)],
])('searching "%s"', (search, labels) => {
  expect(found(search)).toEqual(labels)
})

it('offers at most eight clients, in their order, without the archived ones', () => {
  // Clients 1 (archived) and 3 (Ivo) drop out before the limit counts, so the eight reach up to 9.
  const clients = Array.from({ length: 12 }, (_, at) => ({
    id: String(at),
    full_name: at === 3 ? 'Ivo' : `Ána ${at}`,
    status: at === 1 ? 'archived' : 'active',
  }))
  expect(findPaletteClients(clients, 'a')).toEqual([])
  expect(findPaletteClients(clients, 'an').map(({ id }) => id)).toEqual(['0', '2', '4', '5', '6', '7', '8', '9'])
})
