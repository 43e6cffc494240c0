/*
 * Follows sections through loading, timing, templates and counting. `load` sends one stored
 * section through `normalizeSections`, and `legacy` marks it as timed without a schema version,
 * which makes the migration run. `shapeOf` turns groups into a short text, with brackets around a
 * superset, so that structure can be compared without ids.
 */
import { expect, test } from 'vitest'
import { sectionTemplateBody } from './builderPage'
import { workoutStats } from './counts'
import { defaultTimedSettings, newWorkout } from './factories'
import { rest, row, section, shapeOf, single, superset } from './fixtures'
import type { ExerciseGroup, WorkoutSection } from './records'
import { applySectionTimedJson, normalizeSections, sectionFromTemplate, sectionTimedJson } from './sections'

const load = (stored: WorkoutSection) => normalizeSections([stored])[0]!
/** A timed section as the first schema stored it. */
const legacy = (groups: ExerciseGroup[], more: Record<string, unknown>) =>
  load(section('s', groups, { isTimed: true, ...more } as Partial<WorkoutSection>))

test('loading brings groups into form without renewing the ids of rows', () => {
  // A single group with three rows is out of form: it is split into three, and the empty superset
  // behind it disappears. The first part keeps the group id, so references to it still hold.
  const crowded = { ...single('a'), exercises: [row('a'), row('b'), row('c')] }
  const loaded = load(section('s', [crowded, superset('empty', [])]))
  expect(shapeOf(loaded.groups)).toBe('a | b | c')
  expect(loaded.groups[0]!.id).toBe('g-a')
  // A section without groups gets one blank group to edit, whereas a rest alone is enough content.
  expect(shapeOf(load(section('s', [])).groups)).toBe('-')
  expect(shapeOf(load(section('s', [rest('r')])).groups)).toBe('rest')
  expect(normalizeSections(null)).toEqual([])
})

test('a rest that was stored without a list of rows can be counted like any group', () => {
  // The cast allows a rest without `exercises`, as storage may hold it; counting would fail on the
  // missing list if loading did not supply one.
  const bare = { id: 'r', type: 'rest', orderIndex: 1, restSeconds: 30 } as ExerciseGroup
  expect(workoutStats(normalizeSections([section('s', [single('a'), bare])])).totalExercises).toBe(1)
})

test('a sequential Tabata of the first schema keeps its rounds on each row', () => {
  // Without a preset or flow the section is read as a sequential Tabata. The 45 sec of "a" become
  // its work time, while "b" gets the usual 20.
  const old = legacy([single(row('a', { metric1Value: '45 sec' })), single('b')], {})
  expect(old).toMatchObject({
    timedSchemaVersion: 2,
    timedProtocol: 'tabata',
    timedSettings: { tabata: { work: 20, rest: 10 } },
  })
  expect(old.groups.map((group) => group.exercises[0]!.timed)).toEqual([
    { workSec: 45, restSec: 10, rounds: 8 },
    { workSec: 20, restSec: 10, rounds: 8 },
  ])
})

test('a circuit Tabata and a complex EMOM become one superset', () => {
  const tabata = legacy([single('a'), rest('r'), single('b'), single('c')], {
    timedPreset: 'tabata',
    flowMode: 'circuit',
    timedRounds: 6,
  })
  // The rest between the stations is dropped, and the rounds are counted per station: 3 exercises
  // × 6 rounds = 18.
  expect([shapeOf(tabata.groups), tabata.groups[0]!.timedRounds]).toEqual(['[a b c]', 18])

  // The old EMOM held its repetitions in the second metric. They have to move to the first before
  // the migration, which then reads "12" as the reps of the timed row.
  const emom = legacy([single(row('a', { metric2Value: '12' })), single('b')], {
    timedPreset: 'emom',
    emomStyle: 'complex',
  })
  expect(emom.groups[0]!.exercises[0]).toMatchObject({ metric1Value: '12', metric2Value: '', timed: { reps: '12' } })
  expect(emom.timedSettings?.emom).toEqual({ interval: 60, total: 10 })
  expect(Object.keys(emom)).not.toContain('emomStyle')
})

test('a section that is timed again after the change of schema keeps its second metric', () => {
  // The old preset is still there, but schema version 2 shows that the migration has run. Moving
  // the metrics again would overwrite the 8 with the 2.
  const again = load(
    section('s', [single(row('a', { metric1Value: '8', metric2Value: '2' }))], {
      isTimed: true,
      timedSchemaVersion: 2,
      timedPreset: 'emom',
    } as Partial<WorkoutSection>),
  )
  expect(again.groups[0]!.exercises[0]).toMatchObject({ metric1Value: '8', metric2Value: '2' })
})

test('a template gives a section of its own each time, timed as it was saved', () => {
  // No settings are given, so saving the template fills in the default ones.
  const amrap = section('s', [single('a')], { isTimed: true, timedProtocol: 'amrap' })
  const template = { name: 'Finisher', groups_json: amrap.groups, timed_json: sectionTimedJson(amrap) }
  const [first, second] = [sectionFromTemplate(template, 2), sectionFromTemplate(template, 3)]
  expect(first).toMatchObject({
    orderIndex: 2,
    isTimed: true,
    timedProtocol: 'amrap',
    timedSettings: defaultTimedSettings(),
  })
  expect(first.groups[0]!.exercises[0]!.id).not.toBe(second.groups[0]!.exercises[0]!.id)
  expect(sectionTimedJson(section('p', []))).toBeNull()
  // `toBe` demands the same object: without timed content nothing is copied.
  expect(applySectionTimedJson(second, null)).toBe(second)
})

/** Without ids, and without what only the view remembers. */
const contentOf = (saved: WorkoutSection) =>
  JSON.parse(JSON.stringify(saved, (key, value) => (['id', 'isCollapsedUI'].includes(key) ? undefined : value)))

test('as a template a section keeps all that was set, also whether it counts as volume', () => {
  const groups = [superset('sup', [row('a', { tempo: '3010' }), 'b']), rest('r')]
  const timed = { isTimed: true, timedSchemaVersion: 2, timedProtocol: 'emom', timedSettings: defaultTimedSettings() }
  // A plain section and a timed one go the same way, with `countOnVolume` once false and once
  // true, so neither value can be lost to a default.
  for (const more of [{ countOnVolume: false }, { countOnVolume: true, ...timed }] as Partial<WorkoutSection>[]) {
    // Loaded first, because the way back from a template normalises the groups too; otherwise the
    // comparison would show differences of form.
    const saved = load(section('Warm-up', groups, { instructionsText: 'Slowly', ...more }))
    const template = sectionTemplateBody({ ...newWorkout(), name: saved.name, sections: [saved] }, 'org')
    const added = sectionFromTemplate(template, saved.orderIndex)
    expect(contentOf(added)).toEqual(contentOf(saved))
  }
})

test('sets are counted as the coach sees them', () => {
  // The superset counts its 4 sets for both exercises, which makes 8; the slot without an exercise
  // adds nothing.
  const plain = section('s', [
    superset('sup', [row('a', { setsCount: 4 }), 'b']),
    single(row('slot', { exerciseId: '' })),
  ])
  // The stations add 8 sets: 3 for "c" and 1 for "d", whose rounds are unreadable, times the
  // section's 2 rounds. Together with the plain section that is 16.
  const stations = [
    single(row('c', { timed: { rounds: 3 } })),
    single(row('d', { timed: { rounds: 'x' as unknown as number } })),
  ]
  const general = section('t', stations, {
    isTimed: true,
    timedProtocol: 'general',
    timedSettings: { ...defaultTimedSettings(), general: { rounds: 2 } },
  })
  expect(workoutStats([plain])).toEqual({ totalExercises: 2, totalSets: 8 })
  expect(workoutStats([plain, general])).toEqual({ totalExercises: 4, totalSets: 16 })
  // An AMRAP has no fixed number of rounds, so no sets can be counted.
  expect(workoutStats([{ ...general, timedProtocol: 'amrap' }]).totalSets).toBe(0)
})
