/*
 * Checks the edits that move, remove and add sections and steps, mostly by comparing sketches: a
 * form is built from a line of text, edited, and written back as text. In a sketch "|" parts
 * sections and "//" parts steps, and the ids s1, s2 and step1, step2 count from the left of the
 * sketch as first written.
 */
import { expect, test } from 'vitest'
import { sketchedForm, sketchOf } from './fixtures'
import { appendSection, dropStep, nudgeSection, placeSection, removeSection, splitIntoSteps } from './sectionEdits'

// Without a section to go before, the moved one goes last, in the named step if there is one.
test.each([
  ['a | b | c', 's3', 's1', null, 'c | a | b'],
  ['a | b | c', 's1', null, null, 'b | c | a'],
  ['a | b // c | d', 's2', 's4', null, 'a // c | b | d'],
  ['a | b // c | d', 's3', 's2', null, 'a | c | b // d'],
  ['a | b // c', 's1', null, 'step2', 'b // c | a'],
])('in "%s" section %s moves before %s', (before, section, beforeId, stepId, after) => {
  expect(sketchOf(placeSection(sketchedForm(before), section, beforeId, stepId))).toBe(after)
})

// A move past the edge of a step swaps places with the nearest section of the next one, and the
// last section stays put.
test.each([
  ['a | b // c | d', 's1', 1, 'b | a // c | d'],
  ['a | b // c | d', 's2', 1, 'a // c | b | d'],
  ['a | b // c | d', 's3', -1, 'a | c | b // d'],
  ['a | b // c | d', 's3', 1, 'a | b // d | c'],
  ['a | b | c', 's2', 1, 'a | c | b'],
  ['a | b | c', 's3', 1, 'a | b | c'],
] as const)('in "%s" section %s moves by %i', (before, section, delta, after) => {
  expect(sketchOf(nudgeSection(sketchedForm(before), section, delta))).toBe(after)
})

test('a removed step hands its sections to its neighbour, and the last one leaves them in the order given', () => {
  const form = sketchedForm('a // b // c')
  expect(sketchOf(dropStep(form, 'step2'))).toBe('a | b // c')
  expect(sketchOf(dropStep(form, 'step1'))).toBe('a | b // c')
  // With s3 moved to the front, the order in the steps differs from that of the first sketch, and
  // must survive when only one step is left.
  const reordered = placeSection(sketchedForm('a | b // c'), 's3', 's1')
  expect(sketchOf(dropStep(reordered, 'step2'))).toBe('c | a | b')
})

test('a deleted section takes its questions along or hands them over', () => {
  const form = sketchedForm('a | b [c] | d')
  expect(sketchOf(removeSection(form, 's2', false))).toBe('a b [c] | d')
  // The first section has none before it, so its questions go to the one after, still ahead of
  // that section's own.
  expect(sketchOf(removeSection(form, 's1', false))).toBe('a b [c] | d')
  const without = removeSection(form, 's2', true)
  expect(sketchOf(without)).toBe('a | d')
  expect(without.fields.map((field) => field.id)).toEqual(['a', 'd'])
  expect(without.groups).toEqual([])
})

test('new sections and steps', () => {
  const form = sketchedForm('a // b')
  const { structure, section } = appendSection(form, 'More', 0)
  expect(structure.steps[0]?.sectionIds).toEqual(['s1', section.id])
  const paged = splitIntoSteps(sketchedForm('a | b'))
  expect(paged.steps).toMatchObject([{ title: 'Step 1', sectionIds: ['s1', 's2'] }])
})
