/*
 * Checks how habits enter and leave a client's daily log, how keys for new habits are formed, and
 * which library habits are offered. The functions are called directly on small partial records,
 * cast to the full types.
 */
import { expect, test } from 'vitest'
import type { DailyLogConfig } from './dailyLogRecords'
import { habitCandidates } from './habitGroups'
import { customHabitKey, type OrgHabit, withHabits, withoutHabit } from './habits'

const habit = (key: string, category?: string) =>
  ({ key, name: key, category, input_mode: 'boolean', order_index: 0 }) as OrgHabit
/**
 * The highest order_index, 4, is on a question, so new habits must start at 5. "stretch" has a
 * column but no habit yet.
 */
const log = {
  fields_json: [{ key: 'mood', order_index: 4 }],
  habits_json: [{ key: 'water', order_index: 2 }],
  columns_json: [{ key: 'mood' }, { key: 'stretch' }],
} as unknown as DailyLogConfig

test('habits go to the end of the daily log, once each, with a column where the log has its own', () => {
  // "water" is held already and keeps index 2; it uses up no number, so the others get 5 and 6.
  const added = withHabits(log, [habit('water'), habit('stretch'), habit('walk', 'activity')])
  expect(added.habits_json?.map(({ key, order_index, category }) => [key, order_index, category])).toEqual([
    ['water', 2, undefined],
    ['stretch', 5, 'custom'],
    ['walk', 6, 'activity'],
  ])
  expect(added.columns_json?.map(({ key }) => key)).toEqual(['mood', 'stretch', 'walk'])
  // Without a log numbering starts at 0, and the empty column list stays empty.
  expect(withHabits(null, [habit('walk')])).toMatchObject({
    habits_json: [{ key: 'walk', order_index: 0 }],
    columns_json: [],
  })
  expect(withoutHabit(log, 'water')).toEqual({ habits_json: [], columns_json: log.columns_json })
})

// The Greek name leaves an empty slug, so "custom-" loses its hyphen before the ending is joined
// on.
test.each([
  ['Read a book!', [], 'custom-read-a-book'],
  ['Read a book', ['custom-read-a-book'], 'custom-read-a-book-7f'],
  ['Διάβασμα', [], 'custom-7f'],
])('a habit named "%s" beside %o gets the key %s', (name, taken, key) => {
  expect(customHabitKey(name, taken, '7f')).toBe(key)
})

test('only what the library offers and the client lacks can be added', () => {
  const library = [habit('water', 'nutrition'), habit('walk', 'own'), habit('nap'), habit('read')]
  const offered = { mine: [{ kind: 'habit', key: 'walk' }], shared: [{ kind: 'habit', key: 'nap' }] }
  const names = (coachLibrary: Parameters<typeof habitCandidates>[2]) =>
    habitCandidates(library, ['water'], coachLibrary).map(({ category, habits }) => [category, habits.length])
  expect(names(offered as never)).toEqual([
    ['own', 1],
    ['custom', 1],
  ])
  // While the coach library is null only held habits are left out, so "read" joins "nap" under
  // "custom".
  expect(names(null)).toEqual([
    ['own', 1],
    ['custom', 2],
  ])
})
