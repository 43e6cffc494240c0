/*
 * Checks that incomplete stored content is filled up to a full structure, and that question kinds
 * and stored types map to each other. The structure cases pass partial content to
 * `normalizeFormStructure` and look at where loose questions and unlisted sections end up. The
 * rest are direct calls with fixed inputs.
 */
import { expect, test } from 'vitest'
import { fieldHelperText, fieldKindOfQuestion, questionTypeOfKind, uniqueKey } from './questionKinds'
import { type FormField, type FormGroup, normalizeFormStructure } from './structure'

const field = (id: string, order?: number): FormField => ({ id, type: 'text', label: id, order })
const section = (id: string, itemIds: string[]) => ({ id, type: 'section' as const, title: id, itemIds })
const group: FormGroup = { id: 'g', type: 'group', categorySlug: 'g', categoryName: 'G', fieldIds: ['x'] }

test('whatever is stored becomes a structure in which everything has a place', () => {
  const empty = { fields: [], groups: [], sections: [], steps: [] }
  // The last entry has a step but no fields, groups or sections, which counts as empty, so its
  // step is dropped too.
  for (const stored of [null, undefined, [], { steps: [{ id: 's', title: '', sectionIds: [] }] }]) {
    expect(normalizeFormStructure(stored)).toEqual(empty)
  }
  const list = normalizeFormStructure([field('b', 1), field('a', 0)])
  expect(list.sections).toEqual([{ id: 'section_main', type: 'section', title: '', itemIds: ['a', 'b'] }])
  // A group has no order and sorts as 0. It ties with a, and loose questions go first in a tie, so
  // g lands between a and b. The 9 of x plays no part because x sits inside the group.
  const grouped = normalizeFormStructure({ fields: [field('a', 0), field('b', 1), field('x', 9)], groups: [group] })
  expect(grouped.sections[0]?.itemIds).toEqual(['a', 'g', 'b'])

  const paged = normalizeFormStructure({
    fields: [field('a'), field('stray')],
    sections: [section('s1', []), section('s2', ['a']), section('s3', [])],
    steps: [
      { id: 'one', title: 'One', sectionIds: ['gone', 's2'] },
      { id: 'two', title: 'Two', sectionIds: ['s1'] },
    ],
  })
  // The steps name `gone` first, which matches no section, so s2 is the first real one and takes
  // the stray question ahead of its own.
  expect(paged.sections[1]?.itemIds).toEqual(['stray', 'a'])
  // No step lists s3, so it joins the last step.
  expect(paged.steps[1]?.sectionIds).toEqual(['s1', 's3'])
})

test('question kinds and stored types', () => {
  const choice = (type: string, ...values: string[]) =>
    fieldKindOfQuestion({ type, options: values.map((value) => ({ value, label: value })) })
  expect(choice('select', 'yes', 'no')).toBe('yes_no')
  // A third option makes it a single choice, even though yes and no are both among the values.
  expect(choice('radio', 'no', 'yes', 'maybe')).toBe('single_choice')
  expect(fieldKindOfQuestion({ type: 'heading' })).toBeUndefined()
  expect(questionTypeOfKind('scale', 'slider')).toBe('slider')
  expect(questionTypeOfKind('yes_no', 'select')).toBe('radio')
  // The suffix counts on past `option-1-2`, which is also taken.
  expect(uniqueKey('option-1', ['option-1', 'option-1-2'])).toBe('option-1-3')
})

// The label stands in for missing helper text, except for `Text Block`, which yields an empty
// content.
test.each([
  [{ label: 'Text Block', helperText: '' }, ''],
  [{ label: 'Text Block' }, ''],
  [{ label: 'Welcome' }, 'Welcome'],
  [{ label: 'Welcome', helperText: '<p>Hi</p>' }, '<p>Hi</p>'],
])('the content of a text block %j', (block, content) => expect(fieldHelperText(block)).toBe(content))
