/*
 * Checks the plain functions behind the builder page: which edits make a draft differ, where the
 * back link leads, what a saved workout names and how a stored template is opened. The cases start
 * from the shared `place` and from `draft`, and state only what differs.
 */
import { expect, test } from 'vitest'
import { type BuilderDraft, backTargetOf, draftOfTemplate, isSameDraft, workoutBody } from './builderPage'
import { row, section, single, workout } from './fixtures'
import type { SectionTemplate } from './records'

const place = { mode: 'workout' as const, programId: null, phaseId: null, isCardio: false }
const draft = (more: Partial<BuilderDraft> = {}): BuilderDraft => ({
  workout: workout(section('s', [single('a')])),
  tagIds: ['x', 'y'],
  ...more,
})

test('only what is stored counts as a change', () => {
  const stored = draft()
  // Edits a deep copy, so `stored` stays the same for every case, and tells whether the two then
  // differ.
  const changed = (change: (copy: BuilderDraft) => void) => {
    const copy = structuredClone(stored)
    change(copy)
    return !isSameDraft(copy, stored)
  }
  expect(changed((copy) => (copy.workout.sections[0]!.isCollapsedUI = true))).toBe(false)
  // Tags are compared sorted, so ['y', 'x'] equals ['x', 'y'].
  expect(changed((copy) => copy.tagIds.reverse())).toBe(false)
  expect(changed((copy) => (copy.workout.volumeTrackingEnabled = undefined))).toBe(false)
  expect(changed((copy) => copy.tagIds.pop())).toBe(true)
  expect(changed((copy) => (copy.workout.notes = 'Slow'))).toBe(true)
  expect(changed((copy) => (copy.workout.sections[0]!.groups[0]!.exercises[0]!.setsCount = 9))).toBe(true)
  expect(changed((copy) => copy.workout.sections[0]!.groups.pop())).toBe(true)
})

// The first rows pin the precedence: template mode wins over a program, and a program over cardio.
// The slash in 'p/1' must be encoded, or it would split the path.
test.each([
  [{ mode: 'section-template' as const, programId: 'p' }, '/section-templates'],
  [{ programId: 'p/1', isCardio: true }, '/program/edit/p%2F1'],
  [{ isCardio: true }, '/cardio-templates'],
  [{}, '/master-workouts'],
])('leads back to where it was opened from: %o', (more, target) => {
  expect(backTargetOf({ ...place, ...more })).toBe(target)
})

test('a phase is named only together with its program', () => {
  expect(workoutBody(draft().workout, 'org', { ...place, programId: 'p', phaseId: 'ph' })).toMatchObject({
    program_phase_id: 'ph',
  })
  // The key has to be absent, not merely null.
  expect(workoutBody(draft().workout, 'org', { ...place, phaseId: 'ph' })).not.toHaveProperty('program_phase_id')
})

test('an opened template keeps the ids of its groups and rows and the settings of its clock', () => {
  const template = {
    id: 't',
    name: 'Finisher',
    groups_json: [{ ...single(row('a')), orderIndex: 4 }],
    timed_json: { isTimed: true, timedProtocol: 'amrap' },
  } as unknown as SectionTemplate
  const [opened] = draftOfTemplate(template, []).workout.sections
  // The template's name goes to the workout, so the section's stays empty. The schema version
  // isn't in `timed_json`; opening adds it.
  expect(opened).toMatchObject({ name: '', isTimed: true, timedProtocol: 'amrap', timedSchemaVersion: 2 })
  // Position 4 becomes 0, as groups are numbered anew while ids stay.
  expect(opened!.groups).toMatchObject([{ id: 'g-a', orderIndex: 0, exercises: [{ id: 'a' }] }])
})
