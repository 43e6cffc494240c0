/*
 * What the practice trains, as a coach would note it: a workout a paragraph, below its name and minutes one line for
 * each exercise with sets, repetitions, repetitions in reserve and rest in seconds. A "+" joins a line to the one
 * above as a superset.
 */

export interface SeedProgram {
  /**
   * Also serves as a lookup key: PATHS in history.ts lists programs by these exact names and
   * asserts that each is found. Renaming a program here without changing it there makes the
   * history fail for clients on that path.
   */
  name: string
  description: string
  /**
   * Free text and not unique; "Get stronger" and "Build muscle" each belong to two programs, so it
   * cannot identify one.
   */
  goal: string
  /**
   * One of "Beginner", "Intermediate" or "Advanced" in the programs below. The type is a plain
   * string, so the compiler will not catch a misspelt level.
   */
  difficulty: string
  /**
   * Plain words kept on the program itself. They are separate from the tag rows that settings.ts
   * inserts, and none of the names is shared.
   */
  tags: string[]
  /** Monday 0 to Sunday 6; none for a program that is run in order. */
  days: number[]
  /** Name and what the sets turn to in that phase: added sets, and repetitions taken off the main lifts. */
  phases: [name: string, sets: number, reps: number, notes: string][]
  workouts: string
}

/**
 * The changes count from the written workout, not from the phase before. A main lift noted as
 * 3x8-10 stays so in "Learn", has four sets in "Build", and goes back to three sets in
 * "Strengthen", now with 6-8 repetitions. Three programs hold this same array, so an edit here
 * changes Full Body Foundations, Upper Lower Build and Strong for Life together.
 */
const BASE_PHASES: SeedProgram['phases'] = [
  ['Learn', 0, 0, 'Find the positions. Stop two repetitions before form breaks.'],
  ['Build', 1, 0, 'One set more on the first lifts. Add weight when all sets reach the top of the range.'],
  ['Strengthen', 0, 2, 'Fewer repetitions, heavier. Rest as long as it says.'],
]

/**
 * Shared by Full Body Strength, Upper Lower Strength and Push Pull Legs Plus. "Peak" takes three
 * repetitions off, so 6-8 turns into 3-5 and 5-6 into 2-3. A main lift in these programs therefore
 * needs a range that starts above three, or its lower end would reach zero.
 */
const STRENGTH_PHASES: SeedProgram['phases'] = [
  ['Accumulation', 1, 0, 'Collect volume. Leave the last repetition in the tank.'],
  ['Intensification', 0, 2, 'Heavier and shorter. The accessories stay as they are.'],
  ['Peak', 0, 3, 'Singles feel fast, nothing grinds. Sleep comes first.'],
]

/**
 * The number of days ties a program to the clients who get it. Those with three or four sessions a
 * week go through two programs with that many days, the second one harder. Those with five begin
 * with the four days of Upper Lower Strength and then move on to Push Pull Legs Plus. Strong for
 * Life has no days and serves clients with two sessions, its workouts taking turns. A program that
 * is added here reaches no client's history until PATHS names it.
 */
export const PROGRAMS: SeedProgram[] = [
  {
    name: 'Full Body Foundations',
    description: 'Three full-body sessions for everybody who starts again or starts at all.',
    goal: 'Build a base',
    difficulty: 'Beginner',
    tags: ['Beginner', 'Gym'],
    days: [0, 2, 4],
    phases: BASE_PHASES,
    workouts: `
Full Body A | 55
Goblet Squat 3x8-10 @3 120
Dumbbell Bench Press 3x8-10 @3 120
Seated Cable Row 3x10-12 @2 90
Romanian Deadlift 3x8-10 @3 120
Plank 3x30-45 @2 45

Full Body B | 55
Leg Press 3x10-12 @3 120
Lat Pulldown 3x8-10 @2 90
Seated Dumbbell Shoulder Press 3x8-10 @3 90
Hip Thrust 3x10-12 @2 90
Dead Bug 3x8-10 @2 45

Full Body C | 50
Split Squat 3x8-10 @3 90
Machine Chest Press 3x10-12 @2 90
Dumbbell Row 3x10-12 @2 75
Lying Leg Curl 3x10-12 @2 75
+ Dumbbell Curl 3x10-12 @2 60
Pallof Press 3x10-12 @2 45`,
  },
  {
    name: 'Full Body Strength',
    description: 'Three days around squat, bench press and deadlift, with short accessories.',
    goal: 'Get stronger',
    difficulty: 'Intermediate',
    tags: ['Strength', 'Gym'],
    days: [0, 2, 4],
    phases: STRENGTH_PHASES,
    workouts: `
Squat Day | 65
Back Squat 4x6-8 @2 180
Incline Dumbbell Press 3x8-10 @2 120
Chest-Supported Row 3x8-10 @2 90
Leg Extension 3x10-12 @1 75
+ Lateral Raise 3x12-15 @1 60

Bench Day | 65
Bench Press 4x6-8 @2 180
Barbell Row 4x6-8 @2 120
Bulgarian Split Squat 3x8-10 @2 90
Triceps Pushdown 3x10-12 @1 60
+ Face Pull 3x12-15 @1 60

Deadlift Day | 65
Deadlift 3x5-6 @2 210
Overhead Press 4x6-8 @2 150
Lat Pulldown 3x8-10 @2 90
Seated Leg Curl 3x10-12 @1 75
Hanging Knee Raise 3x10-12 @2 60`,
  },
  {
    name: 'Upper Lower Build',
    description: 'Four sessions a week, each muscle twice. The workhorse of the practice.',
    goal: 'Build muscle',
    difficulty: 'Intermediate',
    tags: ['Muscle', 'Gym'],
    days: [0, 1, 3, 4],
    phases: BASE_PHASES,
    workouts: `
Upper A | 60
Bench Press 4x6-8 @2 150
Barbell Row 4x6-8 @2 120
Seated Dumbbell Shoulder Press 3x8-10 @2 90
Lat Pulldown 3x10-12 @1 90
Lateral Raise 3x12-15 @1 60
+ Triceps Pushdown 3x10-12 @1 60

Lower A | 60
Back Squat 4x6-8 @2 180
Romanian Deadlift 3x8-10 @2 120
Leg Press 3x10-12 @1 120
Lying Leg Curl 3x10-12 @1 75
Standing Calf Raise 4x10-12 @1 60

Upper B | 60
Incline Dumbbell Press 4x8-10 @2 120
Seated Cable Row 4x8-10 @2 90
Machine Chest Press 3x10-12 @1 90
Face Pull 3x12-15 @1 60
Dumbbell Curl 3x10-12 @1 60
+ Overhead Cable Extension 3x10-12 @1 60

Lower B | 60
Hip Thrust 4x8-10 @2 120
Bulgarian Split Squat 3x8-10 @2 90
Leg Extension 3x12-15 @1 75
Seated Leg Curl 3x10-12 @1 75
Cable Crunch 3x12-15 @1 60`,
  },
  {
    name: 'Upper Lower Strength',
    description: 'The same four days with heavier first lifts, for those who have built the base.',
    goal: 'Get stronger',
    difficulty: 'Advanced',
    tags: ['Strength', 'Gym'],
    days: [0, 1, 3, 4],
    phases: STRENGTH_PHASES,
    workouts: `
Upper Heavy | 70
Bench Press 5x5-6 @2 180
Weighted Pull-Up 4x5-6 @2 150
Overhead Press 3x6-8 @2 120
Chest-Supported Row 3x8-10 @2 90
Rear Delt Fly 3x12-15 @1 60

Lower Heavy | 70
Back Squat 5x5-6 @2 210
Deadlift 3x5-6 @2 210
Walking Lunge 3x8-10 @2 90
Standing Calf Raise 4x10-12 @1 60

Upper Volume | 60
Incline Bench Press 4x6-8 @2 120
Dumbbell Row 4x8-10 @2 90
Lateral Raise 4x12-15 @1 60
Barbell Curl 3x8-10 @1 60
+ Skull Crusher 3x8-10 @1 60

Lower Volume | 60
Front Squat 4x6-8 @2 150
Romanian Deadlift 3x8-10 @2 120
Leg Extension 3x12-15 @1 75
+ Seated Leg Curl 3x12-15 @1 75
Hanging Leg Raise 3x8-10 @2 60`,
  },
  {
    name: 'Push Pull Legs Plus',
    description: 'Five days for athletes who recover well. Two of them are short.',
    goal: 'Build muscle',
    difficulty: 'Advanced',
    tags: ['Muscle', 'Gym'],
    days: [0, 1, 2, 4, 5],
    phases: STRENGTH_PHASES,
    workouts: `
Push | 65
Bench Press 4x6-8 @2 150
Seated Dumbbell Shoulder Press 3x8-10 @2 90
Cable Fly 3x12-15 @1 60
Lateral Raise 4x12-15 @1 60
Rope Pushdown 3x10-12 @1 60

Pull | 65
Barbell Row 4x6-8 @2 120
Lat Pulldown 4x8-10 @2 90
Face Pull 3x12-15 @1 60
EZ-Bar Curl 3x8-10 @1 60
Hammer Curl 3x10-12 @1 60

Legs | 70
Back Squat 4x6-8 @2 180
Romanian Deadlift 4x8-10 @2 120
Leg Press 3x10-12 @1 120
Seated Leg Curl 3x10-12 @1 75
Standing Calf Raise 4x10-12 @1 60

Upper Pump | 50
Incline Dumbbell Press 3x10-12 @1 90
Seated Cable Row 3x10-12 @1 90
Cable Lateral Raise 3x12-15 @1 45
+ Cable Curl 3x12-15 @1 45

Glutes and Core | 50
Hip Thrust 4x8-10 @2 120
Bulgarian Split Squat 3x8-10 @2 90
Hip Abduction Machine 3x12-15 @1 60
Cable Crunch 3x12-15 @1 60`,
  },
  {
    name: 'Strong for Life',
    description: 'Two workouts in turns, no fixed days. Balance, grip and legs that climb stairs.',
    goal: 'Stay strong',
    difficulty: 'Beginner',
    tags: ['Beginner', 'Health'],
    days: [],
    phases: BASE_PHASES,
    workouts: `
Strong A | 45
Leg Press 3x10-12 @3 120
Machine Chest Press 3x10-12 @3 90
Machine Row 3x10-12 @3 90
Farmer's Carry 3x30-40 @3 90
Single-Leg Balance 2x30-45 @3 30

Strong B | 45
Goblet Squat 3x8-10 @3 90
Lat Pulldown 3x10-12 @3 90
Step-Up 3x8-10 @3 75
Machine Shoulder Press 3x10-12 @3 90
Bird Dog 3x8-10 @3 45`,
  },
]
