/*
 * Checks the assembled exercise list as data, so that a slip in one of the text tables shows up as
 * a failing test. The list is compared with the taxonomy in both directions, then each exercise is
 * checked for internal agreement, then the per-side rule and the search ranking are tried on real
 * names. PLATFORM_EXERCISES is the shared input and no test changes it, so the tests can run in
 * any order. Adding, renaming or re-aliasing an exercise can break a test here even when its own
 * row is well formed.
 */
import { expect, it } from 'vitest'
import { searchableList } from '@/lib/exercises/search'
import { type TaxonomyDimension, taxonomyValuesByDimension } from '@/lib/exercises/taxonomy'
import { isUnilateralPattern, UNILATERAL_PATTERNS } from '@/lib/training-log/logEntry'
import type { SeedExercise } from './family'
import { PLATFORM_EXERCISES } from './platform'

/**
 * One reader for each taxonomy dimension. The Record type makes the compiler demand a new entry
 * when a dimension is added. Each reader returns a list, even for single fields, so that flatMap
 * can treat them alike. The non-null assertions vanish at run time, so a null list throws in a
 * reader that spreads or filters it.
 */
const valuesOf: Record<TaxonomyDimension, (exercise: SeedExercise) => (string | null)[]> = {
  muscle: (exercise) => [...exercise.primary_muscles_json!, ...exercise.secondary_muscles_json!],
  equipment: (exercise) => exercise.equipment_json!,
  movementPattern: (exercise) => [exercise.movement_pattern],
  mechanics: (exercise) => [exercise.mechanics],
  modality: (exercise) => [exercise.exercise_type],
  // Secondary patterns hold the one-side-at-a-time markers as well as sub-patterns. Without the
  // filter those markers would count as used values and would have to appear in the taxonomy's
  // sub-patterns too.
  subPattern: (exercise) => exercise.secondary_patterns_json!.filter((one) => !UNILATERAL_PATTERNS.includes(one)),
}

// Object.entries turns the record into pairs, so each dimension runs as its own test and a failure
// names the dimension through %s.
it.each(Object.entries(valuesOf))('the exercises use every %s of the taxonomy and no other', (dimension, read) => {
  // A null movement pattern, mechanics or type means the exercise has no value there, not a value
  // unknown to the taxonomy. The Set folds repeats, since many exercises share a muscle or a piece
  // of equipment.
  const used = new Set(PLATFORM_EXERCISES.flatMap(read).filter((value) => value !== null))
  // Equality works both ways: a misspelt muscle in a row fails as an extra value, and a taxonomy
  // value that no exercise uses fails as a missing one. Sorting both sides makes order irrelevant,
  // and spreading the taxonomy first keeps sort from reordering the shared list in place.
  expect([...used].sort()).toEqual([...taxonomyValuesByDimension[dimension as TaxonomyDimension]].sort())
})

it('every exercise is complete, its shares name its muscles, and its swaps exist', () => {
  // Serves twice: its size reveals duplicate ids, and the swap check below looks ids up in it.
  const ids = new Set(PLATFORM_EXERCISES.map((exercise) => exercise.id))
  expect(ids.size).toBe(PLATFORM_EXERCISES.length)
  // Faults are collected as messages instead of asserted one by one, so a single run names every
  // faulty exercise.
  const faults = PLATFORM_EXERCISES.flatMap((exercise) => {
    const { name, id, primary_muscles_json: primary, secondary_muscles_json: secondary } = exercise
    // Primary muscles come first and secondary ones after; the shares check depends on this order.
    const muscles = [...primary!, ...secondary!]
    const shares = exercise.volume_allocation_json
    // Each entry is a message or something falsy, which the filter drops; null shares therefore
    // skip the three share checks. Missing instructions count as a fault, because the optional
    // call gives undefined. Share keys are compared as joined text, so their order matters: "Chest
    // > Triceps, Front Delts" needs Chest, Triceps, Front Delts. Primary shares must be exactly 1
    // and secondary ones strictly between 0 and 1, so 0.25 passes while 0, 1 or an absent share
    // fails. Empty secondary or swap lists pass.
    return [
      primary!.length === 0 && `${name}: no muscle`,
      new Set(muscles).size < muscles.length && `${name}: a muscle twice`,
      !exercise.instructions?.endsWith('.') && `${name}: instructions`,
      !exercise.aliases_json!.some((alias) => /[α-ω]/i.test(alias)) && `${name}: no Greek name`,
      exercise.suggested_swaps_json!.some((swap) => swap === id || !ids.has(swap)) && `${name}: swaps`,
      shares && Object.keys(shares).join() !== muscles.join() && `${name}: shares`,
      shares && primary!.some((muscle) => shares[muscle] !== 1) && `${name}: primary shares`,
      shares &&
        secondary!.some((muscle) => !(shares[muscle]! > 0 && shares[muscle]! < 1)) &&
        `${name}: secondary shares`,
    ].filter(Boolean)
  })
  // Comparing with an empty list, not a count, prints the messages themselves on failure.
  expect(faults).toEqual([])
})

it('what is done on one side at a time is logged per side', () => {
  // The decision rests on the pattern fields alone; the name plays no part, which lets the next
  // step use names as an independent check.
  const perSide = PLATFORM_EXERCISES.filter(({ movement_pattern, secondary_patterns_json }) =>
    isUnilateralPattern({ movementPattern: movement_pattern, secondaryPatterns: secondary_patterns_json }),
  ).map(({ name }) => name)
  // Names that give one-sided work away. A new exercise called "Single-Arm ..." is covered without
  // touching this test.
  const oneSidedByName = PLATFORM_EXERCISES.map(({ name }) => name).filter((name) => /Single-|Split Squat/.test(name))

  // The three added names say nothing about sides, so they prove that the marking comes from the
  // data. arrayContaining checks one direction only: further per-side exercises, such as
  // Kettlebell Row, are allowed.
  expect(perSide).toEqual(expect.arrayContaining([...oneSidedByName, 'Dumbbell Row', 'Side Plank', 'Cable Woodchop']))
  // Guards against a rule that matches too much. Array toContain compares whole names, so "Side
  // Plank" in the list does not count as "Plank".
  for (const name of ['Back Squat', 'Barbell Row', 'Plank']) expect(perSide).not.toContain(name)
})

// Pairs of what someone types and the exercise that must come first; later hits are not checked.
// The queries mix short forms, plurals, muscle names and Greek. Some are aliases word for word,
// such as "press" on Bench Press. Others are not: "DB press" must reach Dumbbell Bench Press,
// whose alias is "dumbbell press". Many exercises compete for the broad words, so a new row or
// alias elsewhere can push the expected one off first place.
it.each([
  ['bench', 'Bench Press'],
  ['πιέσεις πάγκου', 'Bench Press'],
  ['DB press', 'Dumbbell Bench Press'],
  ['squat', 'Back Squat'],
  ['καθίσματα', 'Back Squat'],
  ['deadlift', 'Deadlift'],
  ['rdl', 'Romanian Deadlift'],
  ['row', 'Barbell Row'],
  ['curl', 'Dumbbell Curl'],
  ['pull ups', 'Pull-Up'],
  ['pullups', 'Pull-Up'],
  ['έλξεις', 'Pull-Up'],
  ['push ups', 'Push-Up'],
  ['ohp', 'Overhead Press'],
  ['lunges', 'Walking Lunge'],
  ['hip thrust', 'Hip Thrust'],
  ['plank', 'Plank'],
  ['calves', 'Standing Calf Raise'],
  ['run', 'Treadmill Run'],
  ['bike', 'Stationary Bike Ride'],
  ['kb swing', 'Kettlebell Swing'],
  ['lat pulldown', 'Lat Pulldown'],
  ['leg curl', 'Lying Leg Curl'],
  ['fly', 'Dumbbell Fly'],
  ['dips', 'Chest Dip'],
  ['press', 'Bench Press'],
  ['trap bar', 'Trap Bar Deadlift'],
  ['ham curl', 'Lying Leg Curl'],
  ['swings', 'Kettlebell Swing'],
  ['chest', 'Bench Press'],
  ['shoulders', 'Overhead Press'],
  ['triceps', 'Triceps Pushdown'],
  ['hamstrings', 'Lying Leg Curl'],
  ['core', 'Dead Bug'],
  ['πιέσεις', 'Bench Press'],
  ['δικέφαλοι', 'Dumbbell Curl'],
  ['βαθύ κάθισμα', 'Back Squat'],
])('"%s" finds %s first', (query, name) => {
  // The whole list is searched, not a sample, so every exercise competes for first place.
  const search = searchableList(PLATFORM_EXERCISES, (exercise) => ({ aliases: exercise.aliases_json! }))
  // With no hits the optional access gives undefined, and the failure reads as a wrong name
  // instead of a thrown error.
  expect(search(query)[0]?.name).toBe(name)
})

// Covers breadth where the table above covers rank: variants may come in any order and other
// exercises may appear among them.
it('"push ups" finds every push-up', () => {
  const search = searchableList(PLATFORM_EXERCISES, (exercise) => ({ aliases: exercise.aliases_json! }))
  // The expected names are taken from the data, so a new variant is included as soon as its name
  // ends in "Push-Up". Several of them, such as Decline Push-Up, list only the singular "push up"
  // as an alias, so the plural query has to reach them as well.
  const named = PLATFORM_EXERCISES.filter(({ name }) => name.endsWith('Push-Up')).map(({ name }) => name)
  expect(search('push ups').map(({ name }) => name)).toEqual(expect.arrayContaining(named))
})
