import { expect, test } from 'vitest'
import { paletteMatch, paletteMatches } from './search'

test('a search finds words in any order, whatever their accents and case', () => {
  const cases: [string, string, boolean][] = [
    ['Πελάτης', 'πελατησ', true],
    ['πελατησ', 'Πελάτης', true],
    ['πελάτης', 'ΠΕΛΆΤΗΣ', true],
    ['Tomás Rivas', 'rivas tom', true],
    ['Client', 'cli ent', true],
    ['Clients', 'clients now', false],
    ['Clients', '  ', true],
  ]
  for (const [text, query, found] of cases) expect([query, paletteMatches(text, query)]).toEqual([query, found])
  expect(paletteMatch('page:/master-workouts', 'library', ['Workout library'])).toBe(1)
})
