/*
 * Checks how stored exercise records turn into what the app works with: overrides laid over
 * platform exercises, alias lists, the snapshot for workouts and the cardio test. The cases start
 * from one complete platform exercise and change just the fields they are about, so the other
 * expected values can be read from that base. The functions run on plain objects, without mocks or
 * a set-up step.
 */
import { describe, expect, it } from 'vitest'
import {
  EXERCISE_PLACEHOLDER_URL,
  type Exercise,
  exerciseAliasList,
  isCardioExercise,
  mergeExerciseOverrides,
  toLibraryExercise,
} from './records'

/**
 * The given fields are spread last, so a case can replace a default with null as well. The id
 * 'bench' has to match platform_exercise_id of the overrides below, or they would not be applied.
 */
const exercise = (fields: Partial<Exercise> = {}): Exercise => ({
  id: 'bench',
  name: 'Bench Press',
  youtube_url: 'https://youtu.be/platform_01',
  youtube_explanation_url: null,
  image_url: null,
  exercise_type: 'Strength',
  mechanics: 'Compound',
  primary_muscle: null,
  primary_muscles_json: ['Chest'],
  secondary_muscles_json: ['Triceps'],
  equipment_json: ['Barbell', 'Bench'],
  movement_pattern: 'Push',
  secondary_patterns_json: null,
  aliases_json: null,
  difficulty: null,
  instructions: null,
  suggested_swaps_json: null,
  volume_allocation_json: null,
  is_platform: true,
  is_archived: false,
  org_id: 'platform',
  ...fields,
})

describe('mergeExerciseOverrides', () => {
  // Holds no detail fields, so by itself it changes no detail of the exercise.
  const override = { id: 'o1', org_id: 'mine', platform_exercise_id: 'bench' }

  it('takes what the override holds, an empty list too, and keeps the rest', () => {
    // The merge falls back with ??, which passes over the null link but keeps [], so Barbell and
    // Bench disappear.
    const [merged] = mergeExerciseOverrides(
      [exercise()],
      [{ ...override, youtube_url: null, equipment_json: [], instructions: 'Pause on the chest' }],
    )
    expect(merged).toMatchObject({
      youtube_url: 'https://youtu.be/platform_01',
      equipment_json: [],
      instructions: 'Pause on the chest',
      has_override: true,
      override_id: 'o1',
      override_youtube_url: null,
    })
  })

  it('never changes who the exercise is, drops unknown fields and lets the later override win', () => {
    // None of these three is a detail field, so the merge reads them from the exercise and not
    // from the override.
    const foreign = { name: 'Other', image_url: 'x.png', is_archived: true }
    const stored = { ...exercise(), created_at: '2026-01-01' }
    const [merged] = mergeExerciseOverrides(
      [stored],
      [
        { ...override, id: 'first', mechanics: 'Isolation' },
        { ...override, ...foreign, id: 'later' },
      ],
    )
    expect(merged).toMatchObject({ name: 'Bench Press', image_url: null, is_archived: false, org_id: 'platform' })
    // The map of overrides keeps the last one for an exercise, and the first is dropped whole. Its
    // 'Isolation' is therefore not mixed in: 'later' has no mechanics, and the platform's
    // 'Compound' comes back.
    expect(merged).toMatchObject({ mechanics: 'Compound', override_id: 'later' })
    // The merge copies named fields instead of spreading the record, which keeps stray columns
    // out.
    expect(merged).not.toHaveProperty('created_at')
  })

  it('tells the platform’s shares of a set unless the muscles were changed', () => {
    const shares = { Chest: 1, Triceps: 0.25 }
    const muscles = { primary_muscles_json: ['Chest'], secondary_muscles_json: ['Triceps'] }
    const platform = exercise({ ...muscles, volume_allocation_json: shares })
    // The override must hold primary_muscles_json itself, otherwise the merge would not set
    // platform_shares whatever the muscles are.
    const sharesWith = (changed: object) =>
      mergeExerciseOverrides(
        [platform],
        [{ ...override, ...muscles, volume_allocation_json: { Chest: 1, Triceps: 0.5 }, ...changed }],
      )[0]!.platform_shares
    // The muscles are the same as the platform's, so its 0.25 for Triceps is reported although the
    // override says 0.5.
    expect(sharesWith({ youtube_url: 'https://youtu.be/own' })).toEqual(shares)
    // With Abs added the muscle lists differ and the property is never set, hence undefined and
    // not null.
    expect(sharesWith({ secondary_muscles_json: ['Triceps', 'Abs'] })).toBeUndefined()
  })

  it('leaves custom exercises alone', () => {
    // The override's id fits, but overrides are looked up for platform exercises only.
    const [merged] = mergeExerciseOverrides(
      [exercise({ is_platform: false })],
      [{ ...override, mechanics: 'Isolation' }],
    )
    expect(merged).toMatchObject({ mechanics: 'Compound', has_override: false, override_id: null })
  })
})

it('aliases are trimmed and listed once, whatever their capitals', () => {
  // 'Bench Press' comes first and claims the key 'bench press'. The spelling with a trailing space
  // and the one in capitals meet the same key and are skipped, and ' ' trims to nothing.
  const aliases = new Map([['bench', ['BENCH PRESS', ' ', 'Flat bench']]])
  expect(exerciseAliasList(exercise({ aliases_json: ['Bench Press', 'bench press '] }), aliases)).toEqual([
    'Bench Press',
    'Flat bench',
  ])
})

describe('toLibraryExercise', () => {
  it('writes the snapshot that workouts store', () => {
    // The whole object is compared, because workouts store it: a renamed key, or "" in place of
    // null, has to fail here.
    expect(toLibraryExercise(exercise(), new Map())).toEqual({
      id: 'bench',
      name: 'Bench Press',
      aliases: [],
      primaryMuscle: 'Chest',
      primaryMuscles: ['Chest'],
      secondaryMuscles: ['Triceps'],
      equipment: ['Barbell', 'Bench'],
      movementPattern: 'Push',
      secondaryPatterns: [],
      mechanics: 'Compound',
      modality: 'Strength',
      videoUrl: 'https://youtu.be/platform_01',
      youtubeExplanationUrl: null,
      thumbnailUrl: 'https://img.youtube.com/vi/platform_01/mqdefault.jpg',
      instructions: '',
      version: 1,
      deprecated: false,
      suggestedSwaps: [],
    })
  })

  it('reads older single-muscle records and falls back to the placeholder picture', () => {
    // The two results prefer different fields: primaryMuscle takes the single text first,
    // primaryMuscles the filled list. So 'Chest' can be the primary muscle without being in the
    // list.
    const both = exercise({ primary_muscle: 'Chest', primary_muscles_json: ['Triceps', 'Front Delts'] })
    expect(toLibraryExercise(both, new Map())).toMatchObject({
      primaryMuscle: 'Chest',
      primaryMuscles: ['Triceps', 'Front Delts'],
    })
    // An empty list counts as not filled, so the single muscle is used.
    const old = exercise({ primary_muscle: 'Quads', primary_muscles_json: [], youtube_url: null })
    expect(toLibraryExercise(old, new Map())).toMatchObject({
      primaryMuscles: ['Quads'],
      videoUrl: '',
      thumbnailUrl: EXERCISE_PLACEHOLDER_URL,
    })
  })
})

it.each([
  ['endurance', true],
  ['metcon', true],
  ['Strength', false],
  ['Aqua', false],
  [null, false],
])('modality %s is cardio: %s', (modality, expected) => {
  // 'endurance' and 'metcon' are not in CARDIO_MODALITIES; they pass because they are made
  // canonical before the lookup.
  expect(isCardioExercise({ modality })).toBe(expected)
})
