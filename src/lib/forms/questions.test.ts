/*
 * Checks how stored form content is turned into an ordered list of questions, and what is built on
 * that list: parts with titles, a one-line summary and the match between a client's form and a
 * template. Small builders make the content, with one-letter ids so that an expected order reads
 * as a short string. The cases share fixtures but change none of them, so they can run in any
 * order.
 */
import { describe, expect, it } from 'vitest'
import { formSectionsOf, orderedFieldIds } from './fieldOrder'
import {
  findTemplateForFields,
  formQuestions,
  sameFormFields,
  summarizeFormQuestions,
  truncateAtWord,
} from './questions'
import type { FormField, FormStructure } from './structure'

const question = (id: string, more: Partial<FormField> = {}): FormField => ({ id, type: 'text', label: id, ...more })
/**
 * The cast lets a case leave out groups, sections or steps, as partly filled stored content would.
 */
const form = (parts: object) => ({ fields: [], ...parts }) as unknown as FormStructure
const ids = (fields: FormField[]) => fields.map((field) => field.id)

describe('reading order', () => {
  const fields = ['a', 'b', 'c', 'd'].map((id) => question(id))
  const sections = [
    { id: 's1', title: 'One', itemIds: ['g'] },
    { id: 's2', title: 'Two', itemIds: ['a'] },
  ]
  // Lists c before b, against the order of `fields`, so a result shows whether the group's own
  // order was followed.
  const groups = [{ id: 'g', fieldIds: ['c', 'b'] }]

  // In the first case the step puts s2 before s1: a comes first, then group g opens into c and b.
  // No section lists d, so it is missing from the ids.
  it.each([
    ['steps decide about sections', form({ fields, groups, sections, steps: [{ sectionIds: ['s2', 's1'] }] }), 'acb'],
    ['sections as stored when no step lists any', form({ fields, groups, sections, steps: [{ id: 'x' }] }), 'cba'],
    [
      'without sections a group stands among the loose questions by its order',
      form({
        fields: [question('a', { order: 1 }), question('b'), question('c'), question('d', { order: 3 })],
        groups: [{ id: 'g', fieldIds: ['c', 'b'], order: 2 }],
      }),
      'acbd',
    ],
    ['equal orders: loose questions first', form({ fields, groups }), 'adcb'],
    ['a bare list has no order of its own', fields, ''],
  ])('%s', (_rule, content, expected) => {
    expect(orderedFieldIds(content).join('')).toBe(expected)
  })

  it('keeps questions that no section lists, last', () => {
    const content = form({ fields, groups, sections, steps: [] })
    // The order covers only c, b and a; d gets the map's size, 3, as its place and sorts behind
    // them.
    expect(ids(formQuestions(content))).toEqual(['c', 'b', 'a', 'd'])
    expect(formSectionsOf(content).map((part) => [part.title, ids(part.fields)])).toEqual([
      ['One', ['c', 'b']],
      ['Two', ['a']],
      [undefined, ['d']],
    ])
  })

  it('splits a bare list at its section fields', () => {
    const list = [
      question('h', { type: 'section', label: 'Body' }),
      question('a'),
      question('p', { type: 'paragraph' }),
    ]
    expect(formSectionsOf(list).map((part) => [part.title, ids(part.fields)])).toEqual([['Body', ['a']]])
  })
})

// With the limit of 28, the cut keeps 27 characters to leave room for the ellipsis. The first text
// has its last space at 23, past the midpoint of 14, so it ends there; the row of x has no space
// and is cut hard.
it.each([
  ['Rate your energy levels this week please', 'Rate your energy levels…'],
  ['x'.repeat(40), `${'x'.repeat(27)}…`],
  ['  How   are you? ', 'How are you?'],
])('shortens "%s"', (text, expected) => {
  expect(truncateAtWord(text)).toBe(expected)
})

it('sums up the questions', () => {
  expect(summarizeFormQuestions(['a', 'b', 'c', 'd', 'e', 'f'].map((id) => question(id)))).toBe(
    '6 questions · a, b, c, d +2 more',
  )
  expect(summarizeFormQuestions([question('a', { label: '' })])).toBe('1 question · Untitled question')
  expect(summarizeFormQuestions(null)).toBe('No questions yet')
})

it('knows a template again by its questions', () => {
  const yes = { label: 'Yes', value: 'yes' }
  const asked = [question('a', { label: ' Slept well? ', options: [yes] })]
  const same = { id: 't1', fields_json: [question('a', { label: 'Slept well?', options: [yes] })] }
  // The score is part of an option's signature: `yes|Yes|2` differs from `yes|Yes|`, while the
  // spaces around the label of `asked` are trimmed away.
  const rescored = { id: 't2', fields_json: [question('a', { label: 'Slept well?', options: [{ ...yes, score: 2 }] })] }
  expect(sameFormFields(asked, rescored.fields_json)).toBe(false)
  // The preferred t2 fails the comparison, so the search falls back to the first template that
  // matches.
  expect(findTemplateForFields(asked, [rescored, same], 't2')?.id).toBe('t1')
  // Both templates match here, and the preferred id wins over the earlier place in the list.
  expect(findTemplateForFields(asked, [same, { ...same, id: 't3' }], 't3')?.id).toBe('t3')
})
