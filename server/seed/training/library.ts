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
