/* The sample content of the page that shows what a program workspace can do. Nothing of it is stored. */

export const PROGRAM_CATEGORIES = ['Hypertrophy', 'Strength', 'Lifestyle', 'Rehab'] as const
/**
 * Derived from the array, so a category added there widens this type by itself. It depends on the
 * const assertion: without it the type would be plain string and a misspelt category would
 * compile.
 */
export type ProgramCategory = (typeof PROGRAM_CATEGORIES)[number]

/**
 * The type is written out so that category is checked against the list above. The readonly covers
 * the array alone: entries cannot be added or removed through it, but their fields are not locked.
 */
export const DEMO_PROGRAMS: readonly {
  /**
   * Text here, while the sample exercises have numbers as ids, so the two cannot be compared
   * directly.
   */
  id: string
  name: string
  category: ProgramCategory
  /**
   * Free text, because one program is Ongoing and has no number of weeks; do not calculate with
   * it.
   */
  duration: string
  daysPerWeek: number
  goal: string
  equipment: string
  /**
   * A count written by hand. Nothing derives it from DEMO_CLIENTS, so a change to one does not
   * reach the other.
   */
  assignedClients: number
}[] = [
  {
    id: '1',
    name: 'Size in Four Days',
    category: 'Hypertrophy',
    duration: '12 weeks',
    daysPerWeek: 4,
    goal: 'Build muscle with an upper and lower split',
    equipment: 'Full gym',
    assignedClients: 4,
  },
  {
    id: '2',
    name: 'First Heavy Triple',
    category: 'Strength',
    duration: '8 weeks',
    daysPerWeek: 3,
    goal: 'Lift more in squat, bench press and deadlift',
    equipment: 'Full gym',
    assignedClients: 2,
  },
  {
    id: '3',
    name: 'Strong at Home',
    category: 'Lifestyle',
    duration: 'Ongoing',
    daysPerWeek: 3,
    goal: 'Stay fit with a pair of dumbbells',
    equipment: 'Minimal',
    assignedClients: 3,
  },
  {
    id: '4',
    name: 'Move Every Weekday',
    category: 'Lifestyle',
    duration: '6 weeks',
    daysPerWeek: 5,
    goal: 'Make short sessions a habit',
    equipment: 'Minimal',
    assignedClients: 1,
  },
  {
    id: '5',
    name: 'Back to Running',
    category: 'Rehab',
    duration: '6 weeks',
    daysPerWeek: 3,
    goal: 'Load the knee again step by step',
    equipment: 'Minimal',
    assignedClients: 1,
  },
]

/**
 * DEMO_WORKOUT_ROWS repeats these names in the same order and holds no ids, so an exercise that is
 * renamed here must be renamed there too.
 */
export const DEMO_EXERCISES = [
  { id: 1, name: 'Barbell Bench Press', muscle: 'Chest', equipment: 'Barbell' },
  { id: 2, name: 'Incline Dumbbell Press', muscle: 'Chest', equipment: 'Dumbbells' },
  { id: 3, name: 'Overhead Press', muscle: 'Shoulders', equipment: 'Barbell' },
  { id: 4, name: 'Cable Lateral Raise', muscle: 'Shoulders', equipment: 'Cable' },
  { id: 5, name: 'Rope Pushdown', muscle: 'Triceps', equipment: 'Cable' },
  { id: 6, name: 'Overhead Triceps Extension', muscle: 'Triceps', equipment: 'Dumbbells' },
]

/** The sample workout "Push Day A". */
export const DEMO_WORKOUT_ROWS = [
  { exercise: 'Barbell Bench Press', sets: 4, reps: '6-8', rir: 2, rest: '3 min' },
  { exercise: 'Incline Dumbbell Press', sets: 3, reps: '8-10', rir: 2, rest: '2 min' },
  { exercise: 'Overhead Press', sets: 3, reps: '8-10', rir: 2, rest: '2 min' },
  { exercise: 'Cable Lateral Raise', sets: 4, reps: '12-15', rir: 1, rest: '60s' },
  { exercise: 'Rope Pushdown', sets: 3, reps: '10-12', rir: 1, rest: '90s' },
  { exercise: 'Overhead Triceps Extension', sets: 3, reps: '12-15', rir: 1, rest: '60s' },
]

/**
 * The const assertion makes each entry a pair of day and label. Without it the entries would be
 * string arrays of unknown length, and taking them apart would lose that certainty. The week
 * starts on Monday.
 */
export const DEMO_DAYS = [
  ['Mon', 'Push A'],
  ['Tue', 'Pull A'],
  ['Wed', 'Rest'],
  ['Thu', 'Legs'],
  ['Fri', ''],
  ['Sat', ''],
  ['Sun', ''],
] as const

export const DEMO_CLIENTS = ['Alex Moreau', 'Sofia Lindqvist', 'Daniel Okafor']
/**
 * Labels for display, not zone identifiers: Intl would reject a text such as Eastern (EST) as a
 * time zone.
 */
export const DEMO_TIME_ZONES = ['Eastern (EST)', 'Pacific (PST)', 'Central (CST)']

/**
 * Each rule has its own flag, and nothing here limits the active ones to one. Double progression
 * on the bench press row, with its range of 6-8, means adding reps up to 8 and only then weight.
 */
export const PROGRESSION_RULES = [
  {
    name: 'Double Progression',
    description: 'Increase reps until top of range, then add weight',
    isActive: true,
  },
  { name: 'Top Set + Backoff', description: 'Heavy top set followed by lighter backoff sets', isActive: false },
  { name: 'Linear Periodization', description: 'Gradually increase load week over week', isActive: false },
]

/**
 * The values are finished text, a percentage beside a switch state, so that one column can show
 * both. Nothing calculates with them here.
 */
export const SAFETY_CONSTRAINTS = [
  { label: 'Max weekly load increase', value: '10%' },
  { label: 'Stop progression if pain flagged', value: 'Enabled' },
  { label: 'Auto-deload after 4 weeks', value: 'Enabled' },
]
