/*
 * Fills a store with exercises in two layers. One function inserts the shared platform exercises
 * under the platform's organisation; the other adds what a single practice has of its own:
 * exercises, tags, overrides, aliases and favourites. The practice layer refers to exercises by
 * name and turns the name into an id with `seededExerciseId`, the same function that `family` used
 * when it built the records. The id is computed and not looked up, so a name written here has to
 * match the one in its exercise table, or the row points at an id that the table never produced.
 */
import { PLATFORM_ORG_ID } from '../../accounts'
import { musclePictureUrl } from '../../rooms/exercises/muscleMap'
import { exerciseAliases, exerciseFavourites, exerciseOverrides, exercises } from '../../rooms/exercises/records'
import { addTags, tags } from '../../rooms/tags/links'
import type { Store } from '../../store'
import type { Practice } from '../practice'
import { seedCatalogue } from './catalogue'
import { family, seededExerciseId } from './family'
import { PLATFORM_EXERCISES } from './platform'

/**
 * Passed on so that other seed code can work out the id of an exercise from its name, exactly as
 * the tables do: "Back Squat" gives "back-squat".
 */
export { seededExerciseId }

/**
 * Columns that a `SeedExercise` doesn't carry. Both inserts spread this first, so a value that an
 * exercise does bring wins over the default here.
 */
const NO_DETAILS = {
  youtube_url: null,
  youtube_explanation_url: null,
  primary_muscle: null,
  difficulty: null,
  is_archived: false,
}

/** What the coach of the practice added to the platform's exercises. */
const OWN_EXERCISES = [
  ...family(
    { type: 'Strength', mechanics: 'Compound', pattern: 'Squat', subPatterns: ['Knee Extension'] },
    `
Tempo Goblet Squat 3-1-1 | Dumbbell | Quads, Glutes > Adductors | slow goblet squat
  Three seconds down, one second at the bottom, one second up. Same weight for all sets.
Heels-Up Cyclist Leg Press | Machine | Quads | narrow leg press
  Feet low and close together, heels off the plate, short pause at the deepest point.
`,
  ),
  ...family(
    { type: 'Mobility' },
    `
Northside Hip Warm-Up | Bodyweight, Miniband | Glutes, Hip Flexors | hip flow, warm up
  90/90 switches, lunge with rotation, lateral band walk. One minute each, two rounds.
Desk Break Shoulders | Resistance Band | Upper Back, Rear Delts | office shoulders
  Ten pull-aparts, ten wall slides, ten slow neck turns. Twice a day at the desk.
`,
  ),
  ...family(
    { type: 'Cardio' },
    `
Zone 2 Bike, Nose Breathing | Stationary Bike | Quads | zone 2, easy bike
  Keep a pace at which breathing through the nose stays comfortable.
`,
  ),
]

/**
 * Exercises are listed by their names in `OWN_EXERCISES`, punctuation included, because the id is
 * derived from them: "Zone 2 Bike, Nose Breathing" becomes "zone-2-bike-nose-breathing". Renaming
 * an exercise there means renaming it here too.
 */
const TAGS: { name: string; color: string; exercises: string[] }[] = [
  { name: 'At home', color: 'bg-emerald-500', exercises: ['Desk Break Shoulders', 'Northside Hip Warm-Up'] },
  {
    name: 'Knee friendly',
    color: 'bg-cyan-500',
    exercises: ['Tempo Goblet Squat 3-1-1', 'Zone 2 Bike, Nose Breathing'],
  },
]

/**
 * Names of platform exercises, each listed once: the key of a favourite is made of the
 * organisation and the exercise, so a repeated name would produce the same key twice.
 */
const FAVOURITES = [
  'Back Squat',
  'Bench Press',
  'Romanian Deadlift',
  'Lat Pulldown',
  'Hip Thrust',
  'Bulgarian Split Squat',
  'Dumbbell Row',
  'Plank',
]

/**
 * Takes a store and not a practice, since these rows belong to no single practice. The ids are
 * fixed by the names, so a second run on the same store would insert the same ids again.
 */
export function seedPlatformExercises(store: Store) {
  for (const exercise of PLATFORM_EXERCISES) {
    // The muscle names arrive without their shares: `family` has already cut "Lower Back 0.25"
    // down to "Lower Back". The column types allow null, hence the empty lists as a fallback.
    const image_url = musclePictureUrl(exercise.primary_muscles_json ?? [], exercise.secondary_muscles_json ?? [])
    // `is_platform` and `org_id` come after the spreads, so nothing in an exercise record can
    // change who owns the row.
    store.insert(exercises, { ...NO_DETAILS, ...exercise, image_url, is_platform: true, org_id: PLATFORM_ORG_ID })
  }
}

/** How the practice uses the platform's exercises, and its own. */
export function seedExercises(practice: Practice) {
  // The practice's own exercises got their swaps inside their own `family` calls, so they suggest
  // each other and not platform exercises. The two squat variations both train Quads and name one
  // another; the hip warm-up and the shoulder routine share no primary muscle, so their lists stay
  // empty.
  const { store, orgId } = practice
  for (const exercise of OWN_EXERCISES) {
    store.insert(exercises, { ...NO_DETAILS, ...exercise, image_url: null, is_platform: false, org_id: orgId })
  }

  // The tag has to be inserted before the loop over its exercises, because `addTags` needs the id
  // that the insert returns. The list is renamed to `tagged` so that it doesn't hide the imported
  // `exercises` table.
  for (const { name, color, exercises: tagged } of TAGS) {
    const tag = store.insert(tags, { org_id: orgId, name, color, category: 'exercise', is_system: false })
    for (const exercise of tagged) addTags(store, { id: seededExerciseId(exercise), org_id: orgId }, [tag.id])
  }

  // Writes a practice's changes to a row of their own and leaves the platform's exercise as it is.
  // The key joins both ids, as in `<orgId>:back-squat`, so one practice has one override per
  // exercise: put all changes to an exercise into a single call.
  const customize = (name: string, changes: object) => {
    const id = seededExerciseId(name)
    store.insert(exerciseOverrides, { id: `${orgId}:${id}`, org_id: orgId, platform_exercise_id: id, ...changes })
  }
  customize('Back Squat', {
    instructions:
      'Feet as on the photo from your first session. Brace, knees out, and stop one repetition before form breaks.',
  })
  // Swaps are stored as ids and not names, so they are written here in the form `seededExerciseId`
  // produces: "Lat Pulldown" is "lat-pulldown". Three is also the most that `family` picks by
  // itself.
  customize('Pull-Up', { suggested_swaps_json: ['band-assisted-pull-up', 'lat-pulldown', 'ring-row'] })

  // `as const` keeps each pair a tuple of exactly two strings, which is what the destructuring
  // into `name` and `alias` relies on.
  for (const [name, alias] of [
    ['Dumbbell Romanian Deadlift', 'Hip hinge with dumbbells'],
    ['Seated Cable Row', 'Rudern'],
  ] as const) {
    // An alias of the practice is a separate row that carries its organisation; the `aliases_json`
    // list of the platform's exercise isn't touched.
    store.insert(exerciseAliases, { org_id: orgId, exercise_id: seededExerciseId(name), alias_text: alias })
  }
  for (const name of FAVOURITES) {
    const id = seededExerciseId(name)
    // With the organisation in the key, two practices can both mark the same platform exercise
    // without their rows colliding.
    store.insert(exerciseFavourites, { id: `${orgId}:${id}`, org_id: orgId, exercise_id: id })
  }

  // Comes last, so the practice's exercises, tags, overrides, aliases and favourites have been
  // inserted by the time the catalogue is seeded.
  seedCatalogue(practice)
}
