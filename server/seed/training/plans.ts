/*
 * What the practice trains, as a coach would note it: a workout a paragraph, below its name and minutes one line for
 * each exercise with sets, repetitions, repetitions in reserve and rest in seconds. A "+" joins a line to the one
 * above as a superset.
 */

export interface SeedProgram {
  name: string
  description: string
  goal: string
  difficulty: string
  tags: string[]
  /** Monday 0 to Sunday 6; none for a program that is run in order. */
  days: number[]
  /** Name and what the sets turn to in that phase: added sets, and repetitions taken off the main lifts. */
  phases: [name: string, sets: number, reps: number, notes: string][]
  workouts: string
}

const BASE_PHASES: SeedProgram['phases'] = [
  ['Learn', 0, 0, 'Find the positions. Stop two repetitions before form breaks.'],
  ['Build', 1, 0, 'One set more on the first lifts. Add weight when all sets reach the top of the range.'],
  ['Strengthen', 0, 2, 'Fewer repetitions, heavier. Rest as long as it says.'],
]

const STRENGTH_PHASES: SeedProgram['phases'] = [
  ['Accumulation', 1, 0, 'Collect volume. Leave the last repetition in the tank.'],
  ['Intensification', 0, 2, 'Heavier and shorter. The accessories stay as they are.'],
  ['Peak', 0, 3, 'Singles feel fast, nothing grinds. Sleep comes first.'],
]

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

/** Workouts of the library that belong to no program. */
export const LIBRARY_WORKOUTS = `
Hotel Gym Full Body | 40 | Travel
Goblet Squat 4x10-12 @2 75
Dumbbell Bench Press 4x10-12 @2 75
Dumbbell Row 4x10-12 @2 60
Dumbbell Romanian Deadlift 3x10-12 @2 75
Plank 3x45-60 @2 45

Home Session, No Equipment | 30 | Travel
Bodyweight Squat 4x15-20 @2 45
Push-Up 4x8-12 @2 60
Reverse Lunge 3x10-12 @2 45
Glute Bridge 3x15-20 @2 45
Side Plank 3x30-45 @2 30

Arms and Shoulders | 45 | Short
Seated Dumbbell Shoulder Press 4x8-10 @2 90
Lateral Raise 4x12-15 @1 45
Barbell Curl 4x8-10 @1 60
+ Skull Crusher 4x8-10 @1 60
Face Pull 3x12-15 @1 45

Lower Body Express | 35 | Short
Leg Press 4x10-12 @1 90
Romanian Deadlift 3x8-10 @2 90
Walking Lunge 3x10-12 @2 60
Standing Calf Raise 3x12-15 @1 45

Deload Full Body | 40 | Recovery
Goblet Squat 2x10-12 @4 90
Machine Chest Press 2x10-12 @4 90
Seated Cable Row 2x10-12 @4 90
Dead Bug 2x8-10 @3 45`

/** Name, minutes, exercise, and intervals of minutes with a pause. */
export const CARDIO_TEMPLATES: [name: string, minutes: number, exercise: string, intervals: number, time: string][] = [
  ['Easy Run 30', 30, 'Outdoor Run', 1, '30 min'],
  ['Zone 2 Bike 45', 45, 'Stationary Bike Ride', 1, '45 min'],
  ['Rowing Intervals 6 x 2', 28, 'Rowing', 6, '2 min'],
  ['Incline Walk 40', 40, 'Incline Treadmill Walk', 1, '40 min'],
]

/** What one could lift ten times, as a share of the body weight of a trained man. No entry: without weight. */
export const TEN_REP_LOADS: Record<string, number> = {
  'Back Squat': 0.95,
  'Front Squat': 0.75,
  'Goblet Squat': 0.3,
  'Leg Press': 1.7,
  'Split Squat': 0.2,
  'Bulgarian Split Squat': 0.2,
  'Walking Lunge': 0.2,
  'Step-Up': 0.14,
  Deadlift: 1.25,
  'Romanian Deadlift': 0.9,
  'Dumbbell Romanian Deadlift': 0.32,
  'Hip Thrust': 1.1,
  'Leg Extension': 0.55,
  'Lying Leg Curl': 0.42,
  'Seated Leg Curl': 0.46,
  'Standing Calf Raise': 0.8,
  'Hip Abduction Machine': 0.7,
  'Bench Press': 0.78,
  'Incline Bench Press': 0.64,
  'Dumbbell Bench Press': 0.3,
  'Incline Dumbbell Press': 0.27,
  'Machine Chest Press': 0.62,
  'Cable Fly': 0.14,
  'Overhead Press': 0.46,
  'Seated Dumbbell Shoulder Press': 0.21,
  'Machine Shoulder Press': 0.42,
  'Lateral Raise': 0.1,
  'Cable Lateral Raise': 0.07,
  'Rear Delt Fly': 0.1,
  'Face Pull': 0.25,
  'Barbell Row': 0.68,
  'Dumbbell Row': 0.34,
  'Seated Cable Row': 0.66,
  'Chest-Supported Row': 0.55,
  'Machine Row': 0.58,
  'Lat Pulldown': 0.68,
  'Weighted Pull-Up': 0.08,
  'Triceps Pushdown': 0.32,
  'Rope Pushdown': 0.28,
  'Overhead Cable Extension': 0.26,
  'Skull Crusher': 0.3,
  'Dumbbell Curl': 0.14,
  'Barbell Curl': 0.32,
  'EZ-Bar Curl': 0.32,
  'Hammer Curl': 0.16,
  'Cable Curl': 0.28,
  'Cable Crunch': 0.5,
  'Pallof Press': 0.15,
  "Farmer's Carry": 0.3,
}
