// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react'
import { expect, test } from 'vitest'
import type { LinkableMetric } from '@/lib/forms/builder/metricLink'
import type { SmartFieldDefinition } from '@/lib/forms/library/smartFields'
import type { FormField } from '@/lib/forms/structure'
import { type QuestionSettingsSource, useQuestionSettings } from './useQuestionSettings'

/**
 * The range and the unit matter here: the tests below set questions with another range or unit
 * against these metrics.
 */
const MOOD: LinkableMetric = {
  key: 'sys-mood',
  name: 'Mood',
  input_type: 'scale',
  unit: '/10',
  min_value: 1,
  max_value: 10,
}
const WEIGHT: LinkableMetric = { key: 'sys-weight', name: 'Weight', input_type: 'number', unit: 'kg' }
/**
 * Stands in both metric lists of `settingsOf`, while the other two are in `orgMetrics` alone.
 */
const CRAVINGS: LinkableMetric = { key: 'own-cravings', name: 'Cravings', input_type: 'number' }
/**
 * These start without scores, so a score found later was given by the settings.
 */
const options = ['Low', 'High'].map((label) => ({ label, value: label }))

/** The settings of one question, with `field()` as they leave it. */
function settingsOf(start: Partial<FormField>, more: Partial<QuestionSettingsSource> = {}) {
  // Stands in for the editor's state. Unless `start` says otherwise, the question is a scale
  // without a label.
  let field: FormField = { id: 'a', type: 'scale', label: '', ...start }
  const edits = {
    // Ignores the id, as there is only one question, and merges the changes one level deep: a new
    // `validation` or `options` replaces the old one whole.
    updateField: (_id: string, changes: Partial<FormField>) => (field = { ...field, ...changes }),
    // The cast hides that only these two functions exist; a hook that called another edit would
    // fail here.
    current: () => ({ fields: [field] }),
  } as unknown as QuestionSettingsSource['edits']
  const metrics = { orgMetrics: [MOOD, WEIGHT, CRAVINGS], ownMetrics: [CRAVINGS] }
  // `field` comes after `more`, so every render gets the question as the last edit left it.
  const { result, rerender } = renderHook(() =>
    useQuestionSettings({
      edits,
      definition: undefined,
      isAnswered: false,
      onNewColumn: () => {},
      ...metrics,
      ...more,
      field,
    }),
  )
  // Assigning `field` makes React render nothing, so each change is followed by a rerender. Steps
  // that build on each other need a `run` of their own, or the second would use functions from
  // before the first.
  const run = (change: () => void) => {
    act(change)
    rerender()
  }
  // `field` is a function because the variable is reassigned with each edit; the value itself
  // would stay at the start.
  return { settings: result, run, field: () => field }
}

test('a question called like a metric that takes its answers feeds that one, any other gets its own', () => {
  // The space after the name doesn't keep it from matching.
  const namesake = settingsOf({ label: 'Mood ' })
  namesake.run(() => namesake.settings.current.link())
  expect(namesake.field()).toMatchObject({ metricId: 'sys-mood', _newMetric: undefined })

  // The same name, but a number where the metric takes a scale, so the question gets a pending
  // metric of its own.
  const own = settingsOf({ label: 'Mood', type: 'number' })
  own.run(() => own.settings.current.link())
  expect(own.field()).toMatchObject({ metricId: expect.stringMatching(/^custom-/), _newMetric: { name: 'Mood' } })
})

// In both rows the kind of answer fits and only one detail differs: a range of 1 to 5 against 1 to
// 10, or stones against kg.
test.each([
  ['on another scale', { label: 'Mood', validation: { min: 1, max: 5 } }, 'sys-mood'],
  ['in another unit', { label: 'Weight', type: 'number', unit: 'stones' }, 'sys-weight'],
])('a question %s is offered the metric of its name, and only the coach makes a second one', (_, question, key) => {
  const { settings, run, field } = settingsOf(question as Partial<FormField>)
  run(() => settings.current.link())
  expect(settings.current.suggestion?.key).toBe(key)
  // The offer alone links nothing: the question stays without a metric until the coach decides.
  expect(field().metricId).toBeUndefined()
  run(() => settings.current.linkToNewMetric())
  // The plain name is taken by the suggested metric, so 'Mood' becomes 'Mood (2)'.
  expect(settings.current.newName).toBe(`${question.label} (2)`)
})

test('a number without a unit takes the metric of its name with its unit', () => {
  // Without a unit the question takes over kg. With 'lb' it keeps its own unit and is linked all
  // the same, unlike 'stones' above.
  for (const [unit, taken] of [
    [undefined, 'kg'],
    ['lb', 'lb'],
  ]) {
    const { settings, run, field } = settingsOf({ label: 'Weight', type: 'number', unit })
    run(() => settings.current.link())
    expect(field()).toMatchObject({ metricId: 'sys-weight', unit: taken, _newMetric: undefined })
  }
})

test('a question that names a metric among other words is offered it, where that takes its answers', () => {
  // Builds a fresh question for each call, so that one offer can't carry over into the next.
  const offered = (label: string, type: string) => {
    const { settings, run } = settingsOf({ label, type })
    run(() => settings.current.link())
    return settings.current.suggestion?.key
  }
  expect(offered('Body weight this morning', 'number')).toBe('sys-weight')
  // 'Mood' is found in the words here too, but that metric takes a scale and this question gives a
  // number.
  expect(offered('Mood on most mornings', 'number')).toBeUndefined()
})

test('a name typed after the switch finds its metric too, and the coach may still want a new one', () => {
  const { settings, run, field } = settingsOf({ label: '', type: 'number' })
  run(() => settings.current.link())
  // An empty label matches no metric, so linking leaves nothing to suggest yet.
  expect(settings.current.suggestion).toBeUndefined()
  run(() => settings.current.renameQuestion('Weight'))
  // `toBe` asks for the very object from the metric list, not for a copy of it.
  expect(settings.current.suggestion).toBe(WEIGHT)
  run(() => settings.current.linkToNewMetric())
  expect(settings.current).toMatchObject({ suggestion: undefined, newName: 'Weight (2)' })
  // The pending metric keeps the plain name, while `newName` gives the numbered one.
  expect(field()._newMetric).toMatchObject({ name: 'Weight' })
})

test('"Use it" gives the options of a choice their scores', () => {
  const { settings, run, field } = settingsOf({ label: 'Cravings', type: 'radio', options })
  run(() => settings.current.link())
  // Depends on the suggestion from the step before. Scores follow the order of the options: 'Low'
  // gets 1 and 'High' gets 2.
  run(() => settings.current.linkTo(settings.current.suggestion!))
  expect(field()).toMatchObject({ metricId: 'own-cravings', options: [{ score: 1 }, { score: 2 }] })
})

test('the scores of a library scale that became a choice can be edited until somebody has answered', () => {
  // The library has this question as a scale without options, so any options it gets later are not
  // the library's.
  const definition = { metricId: 'sys-mood', fieldType: 'scale', configJson: {} } as SmartFieldDefinition
  const start = { label: 'Mood', metricId: 'sys-mood', validation: { min: 1, max: 10 } }
  const { settings, run } = settingsOf(start, { definition })
  run(() => settings.current.changeKind('single_choice'))
  expect(settings.current).toMatchObject({ kind: 'single_choice', isScored: true, hasFixedScores: false })

  // The same definition, with the question already a choice: here `isAnswered` is what fixes the
  // scores.
  const answered = settingsOf({ ...start, type: 'radio', options }, { definition, isAnswered: true })
  expect(answered.settings.current.hasFixedScores).toBe(true)
  // Now the options come from the library's own definition, and the scores are fixed although
  // nobody has answered.
  const ownOptions = { ...definition, fieldType: 'radio', configJson: { options } } as SmartFieldDefinition
  const library = settingsOf({ ...start, type: 'radio', options }, { definition: ownOptions })
  expect(library.settings.current.hasFixedScores).toBe(true)
})
