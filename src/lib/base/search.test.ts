/*
 * Checks the word search and its palette form: a table of text, query and expected result, then
 * cases with several texts or a missing one.
 */
import { expect, test } from 'vitest'
import { matchesSearch, paletteMatch } from './search'

test('a search finds words in any order, whatever their accents and case', () => {
  const cases: [string, string, boolean][] = [
    ['Πελάτης', 'πελατησ', true],
    ['πελατησ', 'Πελάτης', true],
    ['πελάτης', 'ΠΕΛΆΤΗΣ', true],
    ['Tomás Rivas', 'rivas tom', true],
    ['Οδυσσέας', 'ΟΔΥΣ', true],
    ['Jose', 'josé', true],
    ['Łukasz Đorđević', 'lukasz dordevic', true],
    ['Søren Jørgensen', 'soren jorgensen', true],
    ['Ayşe Yıldız', 'ayse yildiz', true],
    ['Anna Strauß', 'strauss', true],
    ['Anna Strauss', 'strauß', true],
    ['Siobhán O’Neil', "o'neil", true],
    ["Farmer's carry", 'farmer’s', true],
    ['Client', 'cli ent', true],
    ['Clients', 'clients now', false],
    ['Clients', '  ', true],
  ]
  // The query stands on both sides so that a failing row shows which search it was.
  for (const [text, query, found] of cases) expect([query, matchesSearch(query, text)]).toEqual([query, found])
  expect(matchesSearch('bo 0171', 'Bo Dahl', null, '0171 55')).toBe(true)
  // Joining the texts turns null into nothing, so the word "null" isn't found in a missing one.
  expect(matchesSearch('null', 'Bo Dahl', null)).toBe(false)
  expect(paletteMatch('page:/master-workouts', 'library', ['Workout library'])).toBe(1)
})
