/*
 * Edits to a form's items are checked by sketching the form before and after: moving, deleting,
 * copying, renewing ids, inserting and ungrouping. Besides the order of items, the tests watch
 * what must follow along, such as conditions, metrics and emptied groups. Some compare with toBe,
 * because the edits hand back the same object where nothing changed.
 */
import { expect, test } from 'vitest'
import type { FormField, FormItemPosition } from '@/lib/forms/structure'
import { sketchedForm, sketchOf } from './fixtures'
import {
  copyField,
  dissolveGroup,
  insertQuestions,
  moveFormItem,
  placeItem,
  removeItems,
  renewField,
} from './itemEdits'

/**
 * The index counts the list as it is before the move, with the moved item still in it.
 */
const inSection = (sectionId: string, index: number): FormItemPosition => ({ kind: 'section', sectionId, index })
const inGroup = (groupId: string, index: number): FormItemPosition => ({ kind: 'group', groupId, index })

// Moving b to index 3 of "a b c d" puts it before d, so it ends up third, not fourth. A group
// can't enter another: [c d e] has three questions, half rounded up is 2, so index 1 lands before
// it and index 2 after it.
test.each([
  ['down its own section', 'a b c d', 'b', inSection('s1', 3), 'a c b d'],
  ['up its own section', 'a b c d', 'd', inSection('s1', 1), 'a d b c'],
  ['into a group', 'a [b c]', 'a', inGroup('g1', 1), '[b a c]'],
  ['out of a group that it leaves empty, to where the line was', '[a] b c d', 'a', inSection('s1', 3), 'b c a d'],
  ['a group onto the first half of another', '[a] b [c d e]', 'g1', inGroup('g2', 1), 'b [a] [c d e]'],
  ['a group onto the second half of another', '[a] b [c d e]', 'g1', inGroup('g2', 2), 'b [c d e] [a]'],
  ['the only question of a group within that group', '[a] b', 'a', inGroup('g1', 1), '[a] b'],
  ['to a section that is gone', 'a b', 'a', inSection('s9', 0), 'a b'],
])('an item moves %s', (_, before, item, place, after) => {
  expect(sketchOf(placeItem(sketchedForm(before), item, place))).toBe(after)
})

// At either end of a group a question steps out beside it, while a loose question passes a whole
// group in one move. At the end of a section it goes on into the neighbouring one, across steps
// too. Moving b out of "a [b] c" changes no order, only the group disappears.
test.each([
  ['a b c', 'a', 1, 'b a c'],
  ['a b c', 'c', -1, 'a c b'],
  ['a [b c] d', 'b', -1, 'a b [c] d'],
  ['a [b c] d', 'c', 1, 'a [b] c d'],
  ['a [b] c', 'b', 1, 'a b c'],
  ['a [b c] d', 'a', 1, '[b c] a d'],
  ['a b | c', 'b', 1, 'a | b c'],
  ['a // b c', 'b', -1, 'a b // c'],
  ['a | b', 'b', 1, 'a | b'],
] as const)('in "%s" %s moves by %i', (before, item, delta, after) => {
  expect(sketchOf(moveFormItem(sketchedForm(before), item, delta))).toBe(after)
})

test('what can not move gives back the very structure, and untouched parts stay the same objects', () => {
  const form = sketchedForm('a b | c | d')
  // There is no section before the first one, so the item has nowhere to go.
  expect(moveFormItem(form, 'a', -1)).toBe(form)
  expect(moveFormItem(form, 'd', 1)).toBe(form)
  const moved = moveFormItem(form, 'a', 1)
  expect(moved.fields).toBe(form.fields)
  expect(moved.sections[2]).toBe(form.sections[2])
})

test('deleting questions also removes the groups left empty and the rules that waited for their answers', () => {
  const rule = (fieldId: string) => ({ fieldId, operator: 'equals' as const, value: 'yes' })
  const form = sketchedForm('a [b] c d', {
    c: { conditions: { show_if: [rule('b')], logic: 'and' } },
    d: { conditions: { show_if: [rule('a'), rule('b')], logic: 'and' } },
  })
  const left = removeItems(form, new Set(['b']))
  expect(sketchOf(left)).toBe('a c d')
  expect(left.groups).toEqual([])
  const [, c, d] = left.fields
  // Its only rule waited for b, so the whole property goes instead of leaving an empty list of
  // rules; d keeps the rule on a.
  expect(c).not.toHaveProperty('conditions')
  expect(d?.conditions?.show_if).toEqual([rule('a')])
})

test('a question with a new id keeps its place, and conditions follow it', () => {
  const form = sketchedForm('[a b] c', {
    c: { conditions: { show_if: [{ fieldId: 'a', operator: 'equals', value: 'x' }], logic: 'and' } },
  })
  const { structure, id } = renewField(form, 'a', { type: 'number' })
  expect(sketchOf(structure)).toBe(`[${id} b] c`)
  expect(structure.fields[0]).toMatchObject({ id, type: 'number', label: 'a' })
  // The rule on a must name the new id, or c would wait for a question that no longer exists.
  expect(structure.fields[2]?.conditions?.show_if[0]?.fieldId).toBe(id)
})

test('a copy stands right after its question and keeps its settings, but feeds no metric that the question feeds', () => {
  const settings: Partial<FormField> = { type: 'scale', unit: '/10', metricPeriod: 'week', helperText: 'This week' }
  const form = sketchedForm('[a b]', {
    a: { ...settings, metricId: 'sys-energy' },
    b: { type: 'paragraph', label: 'Text Block' },
  })
  const { structure, copy } = copyField(form, 'a')!
  expect(sketchOf(structure)).toBe(`[a ${copy.id} b]`)
  const { metricId: _, ...others } = form.fields[0]!
  // Two questions existed before, with orders 0 and 1, so the copy gets 2, although it stands
  // second in the group.
  expect(copy).toEqual({ ...others, id: copy.id, order: 2, label: 'a (Copy)' })
  // The client would read the label of a text block without content.
  expect(copyField(form, 'b')?.copy).toMatchObject({ label: 'Text Block', helperText: '' })
})

test('a copy has a new metric of its own', () => {
  const _newMetric = { name: 'a', unit: 'cm', input_type: 'number' as const }
  const form = sketchedForm('a', { a: { type: 'number', unit: 'cm', metricId: 'custom-1', _newMetric } })
  const { copy } = copyField(form, 'a')!
  // The new metric is named after the copy, so the label has to get its "(Copy)" before the metric
  // is made from it.
  expect(copy._newMetric).toEqual({ ..._newMetric, name: 'a (Copy)' })
  expect(copy.metricId).not.toBe('custom-1')
})

test('questions are inserted in order, and a group never lands inside another', () => {
  const form = sketchedForm('a [b c] d')
  const loose = insertQuestions(form, [{ label: 'x' }, {}], inSection('s1', 1))
  const [x, y] = loose.added
  expect(sketchOf(loose.structure)).toBe(`a ${x!.id} ${y!.id} [b c] d`)
  // The form had four questions, so x gets order 4 and y order 5; the empty question falls back to
  // the default label and type.
  expect(y).toMatchObject({ label: 'New Field', type: 'text', required: false, order: 5 })
  // The target lies inside g1, but with group info the questions form a group of their own, which
  // goes right after g1 in the section.
  const grouped = insertQuestions(form, [{ label: 'x' }], inGroup('g1', 1), { categorySlug: 'sleep', name: 'Sleep' })
  expect(sketchOf(grouped.structure)).toBe(`a [b c] [${grouped.added[0]!.id}] d`)
})

test('an ungrouped group leaves its questions where it stood', () => {
  // The questions take the group's single place in the section, in their own order, and nothing
  // around them moves.
  expect(sketchOf(dissolveGroup(sketchedForm('a [b c] d'), 'g1'))).toBe('a b c d')
})
