/*
 * Reads single sections from the notation of the plans and can set them to a clock. sectionFrom
 * lets workoutsFrom do the parsing, then adds the protocol, its settings and a timing for each
 * row. Two library workouts are built on it: one that runs through the kinds of clock, and one
 * that keeps an older shape of the data.
 */
import { estimateWorkoutMinutes } from '@/lib/workout/estimate'
import { defaultTimedSettings, newRestGroup } from '@/lib/workout/factories'
import type { ExerciseRow, TimedProtocol, TimedSettings, WorkoutSection } from '@/lib/workout/records'
import type { Store } from '../../store'
import { type SeedWorkout, workoutsFrom } from './workouts'

export type Clock = [protocol: TimedProtocol, settings: Partial<TimedSettings>]

/** A section as it stands in plans.ts, below its name. With a clock its rows are done by time. */
export function sectionFrom(store: Store, text: string, clock?: Clock): WorkoutSection {
  // Only the first paragraph counts. The parser calls its section Main work, so the title of the
  // text takes that place.
  const { name, content } = workoutsFrom(store, text)[0]!
  const section = { ...content.sections[0]!, name }
  if (!clock) return section
  const [timedProtocol, settings] = clock
  // Settings are merged one level deep: an amrap object given by the caller replaces the default
  // one as a whole, and its missing fields are not filled in.
  return {
    ...section,
    isTimed: true,
    timedSchemaVersion: 2,
    timedProtocol,
    timedSettings: { ...defaultTimedSettings(), ...settings },
    groups: section.groups.map((group) => ({
      ...group,
      exercises: group.exercises.map((row) => ({ ...row, timed: timedOf(row, timedProtocol) })),
    })),
  }
}

/** By a clock of their own the noted repetitions are seconds of work, with the noted rest. */
function timedOf(row: ExerciseRow, protocol: TimedProtocol): ExerciseRow['timed'] {
  // Takes the lower end of the range, as parseInt stops at the hyphen: 40-40 gives 40.
  const count = String(Number.parseInt(row.metric1Value, 10))
  if (protocol !== 'general') return protocol === 'tabata' ? {} : { reps: count }
  // In the circuit below, 1x40-40 with a rest of 20 becomes 40 seconds of work and 20 of rest.
  return { workSec: Number(count), restSec: Number.parseInt(row.restTime, 10) }
}

/** One section for each way in which a clock can run. */
export function conditioningWorkout(store: Store): SeedWorkout {
  const sections = [
    sectionFrom(
      store,
      `
Circuit
Goblet Squat 1x40-40 @3 20
Push-Up 1x40-40 @3 20
Dumbbell Row 1x40-40 @3 20`,
      ['general', { general: { rounds: 3 } }],
    ),
    sectionFrom(
      store,
      `
Every Minute
Dumbbell Romanian Deadlift 1x12-12 @3 0
Seated Dumbbell Shoulder Press 1x10-10 @3 0`,
      ['emom', { emom: { interval: 60, total: 8 } }],
    ),
    sectionFrom(
      store,
      `
As Many Rounds as Possible
Reverse Lunge 1x12-12 @2 0
+ Push-Up 1x10-10 @2 0
+ Dead Bug 1x8-8 @2 0`,
      ['amrap', { amrap: { cap: 6, cycles: 2, restAfter: 60 } }],
    ),
    sectionFrom(
      store,
      `
Against the Clock
Bodyweight Squat 1x50-50 @2 0
Glute Bridge 1x40-40 @2 0`,
      ['fortime', { fortime: { rounds: 2, cap: 10 } }],
    ),
    sectionFrom(
      store,
      `
Last Four Minutes
Rowing 1x20-20 @0 10`,
      ['tabata', {}],
    ),
  ]
  const circuit = sections[0]!
  // The three rows form three groups, so the rest becomes the fourth, at index 3. It has to be
  // added before the minutes are estimated from these sections.
  circuit.groups = [...circuit.groups, newRestGroup(circuit.groups.length)]
  const notes = '<p>Warm up for five minutes. Take a minute between the blocks.</p>'
  return {
    name: 'Five Clocks Conditioning',
    minutes: estimateWorkoutMinutes(sections),
    tag: 'Conditioning',
    content: { notes, sections: sections.map((section, orderIndex) => ({ ...section, orderIndex })) },
  }
}

/** A workout as editors stored it years ago: the first kind of clock, and rows without what came later. */
export function olderWorkout(store: Store): SeedWorkout {
  const lifts = sectionFrom(
    store,
    `
Main work
Bench Press 4x6-8 @2 120
Lat Pulldown 4x8-10 @2 90`,
  )
  const finisher = sectionFrom(
    store,
    `
Finisher
Push-Up 1x10-10 @2 0
Goblet Squat 1x12-12 @2 0`,
  )
  // Changes the rows in place, which harms nothing else because sectionFrom has just made them for
  // this workout.
  for (const group of [...lifts.groups, ...finisher.groups]) {
    for (const row of group.exercises) delete row.rowKind
  }
  // This clock lies in flat fields on the section itself, without the protocol, settings and
  // schema version that sectionFrom writes. That is why the finisher is read without a clock
  // first.
  const clock = { isTimed: true, timedPreset: 'emom', emomIntervalSeconds: 90, timedTotalTime: 9 }
  return {
    name: 'Old School Push and Pull',
    minutes: null,
    content: { notes: '', sections: [lifts, { ...finisher, ...clock, orderIndex: 1 }] },
  }
}
