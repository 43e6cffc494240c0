/*
 * Builds two workouts whose prescriptions use many notations, from short tuples up to complete
 * sections. Each tuple becomes an exercise row, rows become groups, groups become sections, and
 * the minutes are estimated from the finished sections. The exercises come from the store through
 * snapshot, so the store has to be filled with them first.
 */
import { estimateWorkoutMinutes } from '@/lib/workout/estimate'
import { newExerciseGroup, newSection } from '@/lib/workout/factories'
import { createExerciseRow } from '@/lib/workout/modalityRecipes'
import type { ExerciseRow, WorkoutSection } from '@/lib/workout/records'
import type { Store } from '../../store'
import { type SeedWorkout, snapshot } from './workouts'

/**
 * The first and second values are free text; what they measure follows from the row's metric
 * types. The optional last part sets other row fields, such as a tempo or a third metric.
 */
type Line = [exercise: string, sets: number, first: string, second: string, rest: string, more?: Partial<ExerciseRow>]

/** Each inner list is a group; several lines in one make a superset. */
function sectionOf(store: Store, orderIndex: number, name: string, groups: Line[][]): WorkoutSection {
  // Later spreads win: the recipe supplies a full row, the tuple's values replace its defaults,
  // and the extra fields come last. That is how "75-82.5" on the Bench Press becomes percent_1rm.
  const rowOf = ([exercise, setsCount, metric1Value, metric2Value, restTime, more]: Line, index: number) => ({
    ...createExerciseRow(snapshot(store, exercise), { isCardioWorkout: false, settings: null }, index),
    setsCount,
    metric1Value,
    metric2Value,
    restTime,
    ...more,
  })
  return {
    ...newSection(orderIndex),
    name,
    groups: groups.map((lines, index) => ({
      ...newExerciseGroup(index, lines.length > 1 ? 'superset' : 'single'),
      exercises: lines.map(rowOf),
    })),
  }
}

/** Prescribed the way coaches write: ranges, pyramids, units, words for a rest, a third metric, one-sided work. */
export function mixedWorkouts(store: Store): SeedWorkout[] {
  const workoutOf = (name: string, sections: Record<string, Line[][]>): SeedWorkout => {
    // Sections come out in the order in which their titles are written. A title that is a bare
    // whole number would break this, since JavaScript lists such keys first.
    const made = Object.entries(sections).map(([title, groups], index) => sectionOf(store, index, title, groups))
    return { name, minutes: estimateWorkoutMinutes(made), content: { notes: '', sections: made } }
  }
  // A comma list has one entry for each set: "12,10,8,6" goes with 4 sets. A dash is a range, and
  // units or words may stand inside the value.
  return [
    workoutOf('Pyramids and a Run', {
      'Main lifts': [
        [['Back Squat', 4, '12,10,8,6', '1-2', '2-3 min', { metric3Type: 'load', metric3Value: '82.5-102.5 kg' }]],
        [['Single-Leg Romanian Deadlift', 3, '8-10', '2', '60-90 sec', { tempo: '3-1-1-0' }]],
        [['Bench Press', 5, '5', '75-82.5', '120-180 sec', { metric2Type: 'percent_1rm' }]],
      ],
      Accessories: [
        [
          ['Front-Foot-Elevated Split Squat', 3, '10-12', '2', '15 sec'],
          ['Single-Arm Dumbbell Bench Press', 3, '12,10,8', '1-2', '60-90 sec'],
        ],
        [['Face Pull', 2, '15-20', '1', '45 sec']],
      ],
      Finish: [
        [['Treadmill Run', 1, '20-25 min', '3.5 km', 'as needed']],
        [['Side Plank', 2, '30-45 sec', '', '30 sec', { metric1Type: 'time' }]],
      ],
    }),
    workoutOf('Ενδυνάμωση κάτω άκρων και αερόβια διαλειμματική προπόνηση', {
      'Κυρίως πρόγραμμα': [
        [['Trap Bar Deadlift', 4, '8,6,4,4', '7-8.5', '2.5-3 min', { metric2Type: 'rpe' }]],
        [['Bulgarian Split Squat', 3, '10 ανά πόδι', '2', '60-90 sec']],
      ],
      Διαλειμματική: [
        [['Rowing', 6, '1:45-1:55', '500 m', '90 sec', { metric3Type: 'heart_rate', metric3Value: '155-170 bpm' }]],
      ],
    }),
  ]
}
