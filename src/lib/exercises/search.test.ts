/*
 * Checks which texts a query finds and how the hits are ordered, first on single exercises, then
 * through a prepared list. Lower ranks win, and a rank's tier is twice the kind of hit plus a
 * weight for the text it was found in, so the expected numbers follow from both.
 */
import { describe, expect, it } from 'vitest'
import { compareSearchRank, matchesExerciseSearch, rankExerciseMatch, searchableList } from './search'

describe('rankExerciseMatch', () => {
  // Tier 0 is the whole text, 2 the start of a word, 4 inside one, 6 not in one piece. "db press"
  // also searches as "dumbbell press", which "dumbbell bench press" splits: tier 6, the text's
  // length 20 as position, 3 - 2 = 1 extra word.
  it.each([
    ['db press', 'Dumbbell Press', { tier: 0, position: 0 }],
    ['db press', 'Dumbbell Bench Press', { tier: 6, position: 20, extraWords: 1 }],
    ['benchpress', 'Bench Press', { tier: 0 }],
    ['ench', 'Bench Press', { tier: 4, position: 1 }],
    ['squats', 'Back Squat', { tier: 2, position: 5 }],
    ['banded', 'Resistance Band Row', { tier: 2, position: 11 }],
    ['press bench', 'Bench Press', { tier: 6 }],
    ['flyes', 'Cable Fly', { tier: 2, position: 6 }],
    ['push-up', 'Push Up', { tier: 0 }],
    ['πιέσεις', 'Πιέσεις πάγκου', { tier: 2, position: 0 }],
    ['ΠΙΕΣ', 'Πιέσεις πάγκου', { tier: 2, position: 0 }],
  ])('"%s" in "%s"', (query, name, expected) => {
    expect(rankExerciseMatch(query, name)).toMatchObject(expected)
  })

  // A plural "s" is dropped only from words of four letters or more, so "ups" stays "ups". An
  // abbreviation must stand between blanks or text ends.
  it.each([
    ['pull ups', 'Pull Up'],
    ['db', 'Chest Press (DB)'],
    ['db', 'Goodbye'],
    ['bench row', 'Bench Press'],
  ])('"%s" does not find "%s"', (query, name) => {
    expect(rankExerciseMatch(query, name)).toBeNull()
  })

  it('wants all words in one text', () => {
    expect(rankExerciseMatch('bench chest', 'Bench Press', ['Flat Press'], ['Chest'])).toBeNull()
  })

  // The alias gets 0 * 2 + 1 = 1, the name's first word 1 * 2 = 2. Extra texts start at 8, behind
  // the 6 of the weakest name hit.
  it('puts an exact alias before a name that only starts so, and any name before muscles and equipment', () => {
    const exactAlias = rankExerciseMatch('rdl', 'Romanian Deadlift', ['RDL'])!
    const nameStart = rankExerciseMatch('rdl', 'RDL to Row')!
    const exactMuscle = rankExerciseMatch('chest', 'Bench Press', [], ['Chest'])!
    const nameWord = rankExerciseMatch('chest', 'Machine Chest Press')!
    expect(compareSearchRank(exactAlias, nameStart)).toBeLessThan(0)
    expect(compareSearchRank(nameWord, exactMuscle)).toBeLessThan(0)
  })

  it('finds everything for a blank query', () => {
    expect(matchesExerciseSearch('  ', 'Anything')).toBe(true)
  })
})

it('searchableList drops what does not match and sorts equal matches by name', () => {
  const items = [{ name: 'Row B' }, { name: 'Squat' }, { name: 'Row A' }, { name: 'Row' }]
  const search = searchableList(items, () => ({ extras: ['Barbell'] }))
  expect(search('row').map((item) => item.name)).toEqual(['Row', 'Row A', 'Row B'])
  // All four tie at tier 8 through their extra text, which leaves the order by name.
  expect(search('barbell').map((item) => item.name)).toEqual(['Row', 'Row A', 'Row B', 'Squat'])
  // A blank query returns the very array passed in, in its own order.
  expect(search(' ')).toBe(items)
})
