/*
 * Seeds a small exercise catalogue together with a review that is partly decided. Sample entries
 * carry steps and clips, and further names carry nothing but an id; both go into one list of
 * names. Seeding stores that list, then the entries with their clips read from disk, and last the
 * decisions. The decisions have to come last because they take name, steps and videos from the
 * stored entries. An approval also writes a reference that ties the exercise to that material,
 * while a rejection leaves just the decision.
 */
import { readFileSync } from 'node:fs'
import { exerciseReferences } from '../../rooms/exercises/references'
import type { NewClip } from '../../rooms/exercises/review/pull'
import { storeEntry } from '../../rooms/exercises/review/pull'
import { catalogueDecisions, catalogueNames, NAMES_ID, pairId } from '../../rooms/exercises/review/records'
import type { Practice } from '../practice'
import { seededExerciseId } from './family'

/** Four entries with clips of our own, and names without material: a small catalogue to try the review with. */
export const SAMPLE_ENTRIES = [
  {
    id: 'K1',
    name: 'Barbell Back Squat',
    muscles: ['Quads', 'Glutes'],
    category: 'Barbell',
    clips: 'squat',
    steps: [
      'Stand with the bar on the upper back and the feet a little wider than the hips.',
      'Breathe in, brace, and sit down between the knees.',
      'Push the floor away and stand up without letting the chest drop.',
    ],
  },
  {
    id: 'K2',
    name: 'Barbell Overhead Press',
    muscles: ['Shoulders', 'Triceps'],
    category: 'Barbell',
    clips: 'press',
    steps: [
      'Hold the bar at the collarbones with the elbows just in front of it.',
      'Press it up close to the face and move the head through when it has passed.',
      'Lower it the same way.',
    ],
  },
  {
    id: 'K3',
    name: 'Dumbbell Biceps Curl',
    muscles: ['Biceps'],
    category: 'Dumbbells',
    clips: 'curl',
    steps: ['Stand tall with the arms long.', 'Bend the elbows without moving them forward.', 'Lower slowly.'],
  },
  {
    id: 'K4',
    name: 'Barbell Romanian Deadlift',
    muscles: ['Hamstrings', 'Glutes'],
    category: 'Barbell',
    clips: 'hinge',
    steps: [
      'Stand with the bar at the thighs and soft knees.',
      'Push the hips back and let the bar slide down the legs.',
      'Turn round when the hamstrings are long, and stand up.',
    ],
  },
]

/**
 * The position in this list decides the id, so new names belong at the end; one put in the middle
 * shifts the ids of all that follow.
 */
const OTHER_NAMES = [
  'Barbell Front Squat',
  'Dumbbell Goblet Squat',
  'Barbell Bench Press',
  'Dumbbell Incline Press',
  'Push Ups',
  'Chin Ups',
  'Cable Lat Pulldown',
  'Cable Seated Row',
  'Dumbbell Single Arm Row',
  'Barbell Bent Over Row',
  'Barbell Hip Thrust',
  'Bodyweight Glute Bridge',
  'Dumbbell Walking Lunge',
  'Dumbbell Bulgarian Split Squat',
  'Machine Leg Press',
  'Machine Seated Leg Curl',
  'Machine Leg Extension',
  'Dumbbell Lateral Raise',
  'Cable Face Pull',
  'Cable Rope Pushdown',
  'Barbell Curl',
  'Forearm Plank',
  'Hanging Knee Raises',
  'Kettlebell Swing',
  'Standing Calf Raises',
  'Cat Cow Stretch',
]

/**
 * Numbering goes on where the entries stop: with four entries the first other name has `at` 0 and
 * becomes K5, and the last of the 26 becomes K30. A fifth entry would have to be K5 itself, and
 * the other names would then start at K6.
 */
export const SAMPLE_NAMES = [
  ...SAMPLE_ENTRIES.map(({ id, name }) => ({ id, name })),
  ...OTHER_NAMES.map((name, at) => ({ id: `K${SAMPLE_ENTRIES.length + 1 + at}`, name })),
]

/**
 * Resolved against this module and not the working directory, so the seed can be started from
 * anywhere. The read is synchronous and throws when the clip is missing.
 */
export const sampleFile = (name: string) => readFileSync(new URL(`./clips/${name}`, import.meta.url))

/**
 * Movement and angle make up the file name, and video and poster share it: "squat" and "side" need
 * both squat-side.mp4 and squat-side.webp.
 */
const clipOf = (movement: string, angle: string): NewClip => ({
  gender: 'male',
  angle,
  bytes: sampleFile(`${movement}-${angle}.mp4`),
  poster: { type: 'image/webp', bytes: sampleFile(`${movement}-${angle}.webp`) },
})

/** The review as the operator finds it: begun, with most of it still to do. */
export function seedCatalogue(practice: Practice) {
  const { store, today } = practice
  // One row under a fixed id holds the whole list of names. The reading time comes from the
  // practice's own today, so it agrees with the rest of the seeded data.
  store.insert(catalogueNames, {
    id: NAMES_ID,
    address: null,
    read_at: today.toISOString(),
    names: SAMPLE_NAMES,
  })
  // `clips` is taken off because it just names the files to load and is no part of the entry
  // handed on. Each entry gets two clips, side before front, and the results are kept for the
  // decisions below.
  const entries = SAMPLE_ENTRIES.map(({ clips, ...entry }) =>
    storeEntry(practice, entry, [clipOf(clips, 'side'), clipOf(clips, 'front')]),
  )
  // The row id is made from exercise and entry together, since one entry can be judged for several
  // exercises: K4 is approved for one and rejected for another below.
  const decide = (exercise: string, entryId: string, status: 'approved' | 'rejected') => {
    // Works for entries that have clips. An id such as K5, which is just a name, is not among them
    // and would throw here.
    const { name, steps, videos } = entries.find(({ id }) => id === entryId)!
    const exercise_id = seededExerciseId(exercise)
    const id = pairId(exercise_id, entryId)
    // Written for both outcomes, before the early return, so that a rejected pair counts as
    // decided as well.
    store.insert(catalogueDecisions, { id, exercise_id, mw_id: entryId, mw_name: name, status })
    if (status === 'rejected') return
    // Shares its id with the decision, so the two rows of an approved pair can be matched
    // directly.
    store.insert(exerciseReferences, { id, exercise_id, source_id: entryId, source_name: name, steps, videos })
  }
  // The first argument is the name of our own exercise, which may differ from the catalogue's:
  // "Back Squat" is paired with "Barbell Back Squat". K2 and K3 are left undecided, which gives
  // the review something to do.
  decide('Back Squat', 'K1', 'approved')
  decide('Romanian Deadlift', 'K4', 'approved')
  decide('Dumbbell Romanian Deadlift', 'K4', 'rejected')
}
