// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react'
import { expect, test } from 'vitest'
import { sketchedForm, sketchOf } from '@/lib/forms/builder/fixtures'
import { useFormStructureEditor } from './useFormStructureEditor'

/**
 * Loads a form from a sketch, in which brackets enclose a group and `//` begins the next step.
 * `edits` can be taken out once because it never changes, while `sketch()` reads the structure as
 * it is at the moment of the call.
 */
function editing(sketch: string, questions?: Parameters<typeof sketchedForm>[1]) {
  const { result } = renderHook(() => useFormStructureEditor())
  const { edits } = result.current
  act(() => edits.load(sketchedForm(sketch, questions)))
  return { result, edits, sketch: () => sketchOf(edits.current()) }
}

test('a new question goes below the selected one, or to the end of what is shown', () => {
  const { result, edits, sketch } = editing('a [b c] // d')
  act(() => edits.setSelectedFieldId('b'))
  act(() => void edits.addQuestions([{ label: 'x' }]))
  // A single question added without a group becomes the selected one, so this is the id of the new
  // question.
  const first = result.current.selectedFieldId
  expect(sketch()).toBe(`a [b ${first} c] // d`)

  // The selected question stands in a step that isn't shown.
  act(() => edits.setCurrentStepIndex(1))
  // The selection is still in the first step, so its place is passed over and the question goes to
  // the end of the second.
  act(() => void edits.addQuestions([{ label: 'y' }]))
  const second = result.current.selectedFieldId
  expect(sketch()).toBe(`a [b ${first} c] // d ${second}`)
})

test('a form or a step without sections gets one for its first question', () => {
  const { result, edits } = editing('a // b')
  // Deleted together with its contents, which takes `b` along and leaves the second step without a
  // section.
  act(() => edits.deleteSection('s2', true))
  act(() => edits.setCurrentStepIndex(1))
  act(() => void edits.addQuestions([{ label: 'x' }]))
  const [, second] = result.current.steps
  expect(result.current.sections.find(({ id }) => id === second?.sectionIds[0])?.itemIds).toHaveLength(1)

  // Loading also brings the step index back from 1 to 0, as there are no steps left.
  act(() => edits.load({ fields: [], groups: [], sections: [], steps: [] }))
  act(() => void edits.addQuestions([{ label: 'x' }]))
  expect(result.current.sections).toMatchObject([{ title: '', itemIds: [result.current.selectedFieldId] }])
})

test('what is edited while a save runs stays, and stays unsaved', () => {
  // A metric that exists only in the form until a save has stored it.
  const pending = { metricId: 'custom-1', _newMetric: { name: 'Steps', unit: '', input_type: 'number' as const } }
  const { result, edits } = editing('a b', { a: pending })
  act(() => edits.updateField('b', { label: 'First' }))
  // Each edit builds a new structure, so `markSaved` can tell by identity whether anything changed
  // after this one was taken.
  const sent = edits.current()
  act(() => edits.updateField('b', { label: 'Second' }))
  act(() => edits.markSaved(sent))
  expect(result.current.isDirty).toBe(true)
  expect(result.current.fields).toMatchObject([{ metricId: 'custom-1' }, { label: 'Second' }])
  // The metric was part of what was sent, so its pending mark goes even though the form stays
  // unsaved.
  expect(result.current.fields[0]).not.toHaveProperty('_newMetric')

  act(() => edits.markSaved(edits.current()))
  expect(result.current.isDirty).toBe(false)
})

test('an edit that is refused leaves the form as it was, with nothing to save', () => {
  // The refusal comes before any state changes, so neither the section nor the dirty flag is set,
  // although `addSection` still returns a section to its caller.
  const { result } = renderHook(() => useFormStructureEditor(() => true))
  act(() => void result.current.edits.addSection('Words'))
  expect(result.current).toMatchObject({ sections: [], isDirty: false })
})
