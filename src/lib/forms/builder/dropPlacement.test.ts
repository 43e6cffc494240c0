/*
 * Drags are played out on sketched forms to check where the line is drawn and what the form looks
 * like after the release. Targets are written as keys and turned back into objects. One table
 * resolves a known target and applies the result with the real edit functions; the other picks the
 * target among several under the pointer.
 */
import { expect, test } from 'vitest'
import {
  type BuilderDragData,
  type BuilderDropTarget,
  type DraggedKind,
  dropTargetOfKey,
  pickDropTarget,
  resolveDropPlacement,
} from './dropPlacement'
import { sketchedForm, sketchOf } from './fixtures'
import { placeItem } from './itemEdits'
import { placeSection } from './sectionEdits'

const targetOf = (key: string) => dropTargetOfKey(key) as BuilderDropTarget

/** Drops something of the form on a half of a target, as the builder does. */
function dropped(sketch: string, id: string, drag: DraggedKind, target: string, half: 'top' | 'bottom') {
  const form = sketchedForm(sketch)
  // The dragged id goes along so that a drop which would change nothing can be refused.
  const drop = resolveDropPlacement(form, drag, targetOf(target), half, id)
  if (!drop) return 'nothing'
  if (drop.type === 'place') return `${drop.lineOn} ${drop.side}: ${sketchOf(placeItem(form, id, drop.placement))}`
  // A step drop carries only the step's index and no placement, so there is no resulting form to
  // sketch.
  if (drop.type === 'step') return `${drop.lineOn} ${drop.side}`
  return `${drop.lineOn} ${drop.side}: ${sketchOf(placeSection(form, id, drop.beforeSectionId, drop.stepId))}`
}

// For a question, the lower half of a group means inside at its end, the upper half before it. A
// group over question b is lined up with b's whole group g2 instead. Step keys count from 0, so
// step:1 is the second step. An emptied section or step stays, which explains results such as " |
// b a" and "a | b | c // ".
test.each([
  ['a b c', 'a', 'question', 'item:c', 'top', 'item:c before: b a c'],
  ['a b c', 'a', 'question', 'item:c', 'bottom', 'item:c after: b c a'],
  ['a [b c]', 'a', 'question', 'item:b', 'bottom', 'item:b after: [b a c]'],
  ['a [b c]', 'a', 'question', 'item:g1', 'bottom', 'item:g1 inside: [b c a]'],
  ['[b c] a', 'a', 'question', 'item:g1', 'top', 'item:g1 before: a [b c]'],
  ['[a] b', 'a', 'question', 'item:g1', 'bottom', 'nothing'],
  ['a | b', 'a', 'question', 'section:s2', 'top', 'section:s2 inside:  | b a'],
  ['a // b', 'a', 'question', 'step:1', 'top', 'step:1 inside'],
  ['[a] x [b c]', 'g1', 'group', 'item:b', 'bottom', 'item:g2 after: x [b c] [a]'],
  ['a | b | c', 's1', 'section', 'item:c', 'top', 'section:s3 before: b | a | c'],
  ['a | b | c', 's1', 'section', 'section:s3', 'bottom', 'section:s3 after: b | c | a'],
  ['a | b | c', 's2', 'section', 'section:s1', 'bottom', 'nothing'],
  ['a | b // c', 's1', 'section', 'step:1', 'top', 'step:1 inside: b // c | a'],
  ['a | b // c', 's3', 'section', 'section:s2', 'bottom', 'section:s2 after: a | b | c // '],
] as const)('in "%s" %s (a %s) on %s, %s half: %s', (sketch, id, drag, target, half, result) => {
  expect(dropped(sketch, id, drag, target, half)).toBe(result)
})

// Keys run from the innermost outwards, and the first that suits the dragged kind wins. One key of
// the dragged thing itself anywhere in the list cancels the drop, even when others would suit.
test.each<[string, BuilderDragData, string[], string | undefined]>([
  [
    'a group passes over questions in groups',
    { source: 'palette', drag: 'group', label: '', items: [] },
    ['item:b', 'item:g1', 'section:s1'],
    'item:g1',
  ],
  [
    'a section counts only sections and steps',
    { source: 'form', drag: 'section', label: '', id: 's2' },
    ['item:b', 'item:g1', 'section:s1'],
    'section:s1',
  ],
  [
    'a question takes the innermost',
    { source: 'form', drag: 'question', label: '', id: 'c' },
    ['item:b', 'item:g1', 'section:s1'],
    'item:b',
  ],
  [
    'over its own place nothing moves',
    { source: 'form', drag: 'question', label: '', id: 'b' },
    ['item:b', 'item:g1', 'section:s1'],
    undefined,
  ],
  [
    'nor over its own questions',
    { source: 'form', drag: 'group', label: '', id: 'g1' },
    ['item:b', 'item:g1', 'section:s1'],
    undefined,
  ],
])('%s', (_, dragged, keys, chosen) => {
  const target = pickDropTarget(sketchedForm('a [b] | c'), dragged, keys.map(targetOf))
  expect(target).toEqual(chosen && targetOf(chosen))
})
