/*
 * Fills the practice's organisation with three sample programs, each built from the top down: the
 * program row, then its phases, then workouts parsed from short text blocks, and last whatever
 * refers to those workouts by id. That order matters, because phases need the program's id,
 * workouts need the phase's id, and schedules and progressions need the ids of stored workouts.
 * Shared helpers write the program and phase rows, and each builder passes only what differs from
 * the defaults. Everything goes straight into the practice's store, and nothing here looks for
 * templates from an earlier run, so a second run would add them again.
 */
import type { ProgramActivity, ProgramScheduleEntry, ProgressionValues } from '@/lib/program/records'
import { estimateWorkoutMinutes } from '@/lib/workout/estimate'
import { markFatigue } from '../rooms/program/fatigue'
import { programAsOwner } from '../rooms/program/owner'
import { saveProgressions } from '../rooms/program/progressions'
import { type ProgramRow, programActivities, programPhases, programs } from '../rooms/program/records'
import { addTags, tags } from '../rooms/tags/links'
import type { WorkoutRow } from '../rooms/workout/records'
import { blend, type Colour, makePng } from './madeFiles'
import type { Practice } from './practice'
import { CARDIO_TEMPLATES } from './training/library'
import type { SeedProgram } from './training/plans'
import { addWorkout, cardioWorkout } from './training/programs'
import { sectionFrom } from './training/timedSections'
import { workoutsFrom } from './training/workouts'

/** Three programs that show what the builder can do beyond weekly sets. No client of the practice runs them. */
export function seedProgramTemplates(practice: Practice) {
  powerInRounds(practice)
  runReady(practice)
  everythingPlanned(practice)
}

/**
 * The tag is kept apart from the other words because it is not a column of the program:
 * addTemplate takes it out and links it separately.
 */
type Words = Pick<SeedProgram, 'name' | 'description' | 'goal' | 'difficulty'> & { tag: string }

/**
 * Inserts the program with defaults for a weekly calendar plan. Since more is spread last, it wins
 * over both the defaults and the words, which is how powerInRounds turns the same row into one
 * that runs in order and counts by cycle.
 */
function addTemplate({ store, orgId, ownerId }: Practice, { tag, ...words }: Words, more: Partial<ProgramRow>) {
  const program = store.insert(programs, {
    org_id: orgId,
    ...words,
    equipment_json: ['Full gym'],
    image_url: null,
    run_mode: 'calendar',
    sessions_per_week: null,
    progression_basis: 'week',
    created_by: ownerId,
    ...more,
  })
  // Tags are looked up, never created. The tag has to exist in this organisation under the
  // category 'program' beforehand; otherwise the program is still made, just without a tag.
  const known = store.first(tags, { org_id: orgId, category: 'program', name: tag })
  if (known) addTags(store, program, [known.id])
  return program
}

/**
 * Phases last whole weeks, and order_index counts from 0. The notes are placed inside a paragraph
 * element as they are, so a less-than sign or an ampersand in them would be read as markup.
 */
const addPhase = (
  { store, orgId }: Practice,
  program: ProgramRow,
  order_index: number,
  name: string,
  duration_value: number,
  notes: string,
) =>
  store.insert(programPhases, {
    org_id: orgId,
    program_id: program.id,
    name,
    duration_type: 'weeks',
    duration_value,
    order_index,
    notes: `<p>${notes}</p>`,
  })

/**
 * Puts one workout on one day. week_index counts from 1 through the whole program and does not
 * restart with a phase, while day_index runs from 0 to 6. The workout must already be stored with
 * a phase, as its id and program_phase_id are read here. The name is copied, so renaming the
 * workout does not by itself change the entry.
 */
const entry = (workout: WorkoutRow, week_index: number, day_index: number): ProgramScheduleEntry => ({
  id: crypto.randomUUID(),
  workout_id: workout.id,
  workout_name: workout.name,
  phase_id: workout.program_phase_id!,
  week_index,
  day_index,
})

/**
 * The first exercise of a group in the first section. It is read from the stored workout because
 * progressions are keyed by this row's id. A workout without content or without that group makes
 * it throw.
 */
const rowOf = (workout: WorkoutRow, group: number) => workout.content_json!.sections[0]!.groups[group]!.exercises[0]!

/** Counted by cycle, with values on both bases, and with all three kinds of recovery. */
function powerInRounds(practice: Practice) {
  const { store, files, orgId, ownerId } = practice
  // The cover is saved before the program is inserted, because the program's row takes its public
  // URL.
  const cover = files.save(
    store,
    { name: 'power-in-rounds.png', type: 'image/png', bytes: drawCover() },
    { org_id: orgId, uploaded_by: ownerId, folder: 'content' },
  )
  const words = {
    name: 'Power in Rounds',
    description: 'Three workouts in turn, whatever the week looks like. Loads change with each round.',
    goal: 'Get stronger',
    difficulty: 'Advanced',
    tag: 'Strength',
  }
  // Three sessions a week over three workouts make one round a week, so the four weeks of the
  // first phase hold 12 sessions, or four rounds, and the two weeks of the second hold two.
  const program = addTemplate(practice, words, {
    image_url: files.publicUrl(cover),
    run_mode: 'in_order',
    sessions_per_week: 3,
    progression_basis: 'cycle',
  })
  const phases = [
    addPhase(practice, program, 0, 'Volume', 4, 'Rounds of three workouts. Add a repetition before you add weight.'),
    addPhase(practice, program, 1, 'Test', 2, 'Fewer sets, then test the three lifts.'),
  ]
  // The text is parsed once per phase, so each phase owns its workouts and they can differ. The
  // first phase passes no adjustment; the second passes -1 for sets and 3 for reps. The results
  // keep the order of the text, which also becomes order_index.
  const inPhases = phases.map((phase, at) =>
    workoutsFrom(store, POWER_WORKOUTS, { sets: at === 0 ? 0 : -1, reps: at * 3 }).map((workout, order_index) =>
      addWorkout(practice, workout, { program_phase_id: phase.id, order_index }),
    ),
  )
  for (const workout of inPhases[0]!) {
    const lift = rowOf(workout, 0).id
    // Keyed by cycle, then by exercise row, then by field. Cycle 1 has no entry, so the 4x6-8 from
    // the text stands there; cycle 3 asks for five sets of 5. Values are strings, even for plain
    // numbers.
    const cycles: ProgressionValues = {
      2: { [lift]: { 'metric1:reps': '5-6' } },
      3: { [lift]: { sets: '5', 'metric1:reps': '5', progression: 'Last set until one repetition is left.' } },
      4: { [lift]: { sets: '3', 'metric2:rir': '4' } },
    }
    // Both calls address the same workout but different bases, so the week values stand beside the
    // cycle values. The program itself counts by 'cycle'.
    saveProgressions(store, program, workout.id, 'cycle', cycles)
    saveProgressions(store, program, workout.id, 'week', { 3: { [lift]: { sets: '5' } } })
  }
  const owner = programAsOwner(store, program)
  // Takes the phase by its position in phases and turns it into the id that markFatigue wants, so
  // the phases have to exist first. Each mark lasts one cycle.
  const mark = (type: 'deload' | 'devolume' | 'taper', block: number, start_cycle: number, notes: string) =>
    markFatigue(store, owner, { type, duration: 1, block_id: phases[block]!.id, start_cycle, notes, replace: [] })
  mark('devolume', 0, 4, 'Half the sets of the accessories.')
  mark('taper', 1, 2, 'Only the first lift. Two days of rest before the test.')
}

/**
 * Blank lines separate the workouts, and the first line of each block is its name. Three blocks
 * give the three workouts of a round, so adding a block would also change the arithmetic of
 * sessions and rounds above.
 */
const POWER_WORKOUTS = `
Squat and Press | 60
Back Squat 4x6-8 @2 180
Overhead Press 4x6-8 @2 150
Leg Extension 3x10-12 @1 75

Bench and Row | 60
Bench Press 4x6-8 @2 180
Barbell Row 4x6-8 @2 120
Face Pull 3x12-15 @1 60

Deadlift and Pull | 60
Deadlift 4x6-8 @2 210
Lat Pulldown 4x8-10 @2 90
Hanging Knee Raise 3x10-12 @2 60`

/** Runs by the calendar but has no places on it: whoever assigns it is asked for the days. */
function runReady(practice: Practice) {
  const words = {
    name: 'Legs for Runners',
    description: 'Two short sessions beside your runs. Put them on the days that suit the client.',
    goal: 'Run without pain',
    difficulty: 'Beginner',
    tag: 'Health',
  }
  // The schedule is given as an explicit empty list, while run_mode stays at the default
  // 'calendar'.
  const program = addTemplate(practice, words, { schedule_json: [] })
  const phase = addPhase(practice, program, 0, 'Base', 6, 'Never on the day before a long run.')
  const workouts = workoutsFrom(
    practice.store,
    `
Calves and Hips | 30
Standing Calf Raise 3x12-15 @2 60
Single-Leg Balance 3x30-45 @2 30
Glute Bridge 3x12-15 @2 60

Knees and Core | 30
Split Squat 3x8-10 @3 90
Lying Leg Curl 3x10-12 @2 75
Side Plank 3x30-45 @2 30`,
  )
  // The stored workouts are not kept, as no schedule entry has to point to them.
  for (const [order_index, workout] of workouts.entries()) {
    addWorkout(practice, workout, { program_phase_id: phase.id, order_index })
  }
}

/** Every kind of activity, an optional and a cardio workout, a timed section, and a scheme of repetitions. */
function everythingPlanned(practice: Practice) {
  const { store } = practice
  const words = {
    name: 'Eight Weeks, All Planned',
    description: 'Lifting, cardio, photos, weigh-ins and messages: everything the client does stands on a day.',
    goal: 'Lose fat',
    difficulty: 'Intermediate',
    tag: 'Gym',
  }
  // The schedule cannot be given yet: its entries need workout ids, and those workouts need this
  // program's phases. It is added by the update further down.
  const program = addTemplate(practice, words, {})
  const phase = addPhase(practice, program, 0, 'Start', 4, 'Find a rhythm. Steps count as much as sets.')
  const second = addPhase(practice, program, 1, 'Finish', 4, 'Same days, a little more of everything.')
  // Runs once per phase, with part 0 and then 1. The second phase therefore gets one set more from
  // the text, and the lists of entries are joined into one schedule.
  const schedule_json = [phase, second].flatMap(({ id }, part) => {
    const [upper, lower] = workoutsFrom(store, PLANNED_WORKOUTS, { sets: part, reps: 0 })
    // "3x8 | 2x10": three sets of eight, then two of ten.
    const main = upper!.content.sections[0]!.groups[0]!.exercises[0]!
    // The count has to match the scheme: 3 + 2 = 5 sets. It replaces what the parser set, so this
    // lift has five sets in both phases.
    Object.assign(main, { setsCount: 5, metric1Value: '3x8 | 2x10' })
    const clock = sectionFrom(store, PLANNED_FINISHER, ['amrap', { amrap: { cap: 8, cycles: 1 } }])
    // Goes behind the section that the text produced, which has index 0.
    lower!.content.sections.push({ ...clock, orderIndex: 1 })
    // The estimate comes after both changes, as it is worked out from the sections, and before
    // addWorkout stores the workouts.
    for (const workout of [upper!, lower!]) workout.minutes = estimateWorkoutMinutes(workout.content.sections)
    const place = (order_index: number, more = {}) => ({ program_phase_id: id, order_index, ...more })
    const a = addWorkout(practice, upper!, place(0))
    const b = addWorkout(practice, lower!, place(1))
    const cardio = cardioWorkout(practice, CARDIO_TEMPLATES[part]!)
    const c = addWorkout(practice, cardio, place(2, { workout_type: 'cardio' }))
    const extra = workoutsFrom(store, PLANNED_EXTRA)[0]!
    // Stored in the phase but given no variable, because the optional workout gets no day in the
    // schedule.
    addWorkout(practice, extra, place(3, { is_optional: true }))
    // Part 0 gives weeks 1 to 4 and part 1 gives weeks 5 to 8. With three entries a week, each
    // phase adds 12 and the schedule ends up with 24.
    const weeks = [1, 2, 3, 4].map((week) => week + 4 * part)
    return weeks.flatMap((week) => [entry(a, week, 0), entry(b, week, 3), entry(c, week, 5)])
  })
  store.update(programs, program.id, { schedule_json })

  type Activity = [ProgramActivity['activity_type'], week: number, day: number, title?: string, notes?: string]
  const activities: Activity[] = [
    ['body_stats', 1, 0, 'Starting point'],
    ['photos', 1, 0, 'Front, side and back'],
    ['auto_message', 1, 1, 'Welcome', 'Welcome to week one! Send me a message after your first workout.'],
    ['cardio', 1, 2, '30 min walk', 'Easy enough to talk.'],
    ['rest_day', 1, 6],
    ['checkin', 2, 6, 'How is the rhythm?'],
    ['rest_day', 2, 6],
    ['body_stats', 4, 6, 'Halfway'],
    ['auto_message', 5, 0, 'Second half', 'Halfway there. This week everything gets one set more.'],
    ['photos', 8, 6, 'Front, side and back'],
    ['checkin', 8, 6],
  ]
  // A missing title becomes null, and missing notes leave the config empty. The phase follows from
  // the week: week 4 still belongs to the first phase, week 5 to the second. Moving that boundary
  // means changing the week numbers of the schedule too.
  for (const [activity_type, week_index, day_index, title = null, notes] of activities) {
    store.insert(programActivities, {
      program_id: program.id,
      phase_id: week_index <= 4 ? phase.id : second.id,
      org_id: program.org_id,
      activity_type,
      title,
      week_index,
      day_index,
      config_json: notes ? { notes } : {},
    })
  }
  const deload = { type: 'deload' as const, duration: 1, start_week: 4, notes: 'Everything one set less.', replace: [] }
  // The program is read again because the variable was filled before the schedule was added.
  markFatigue(store, programAsOwner(store, store.must(programs, program.id)), deload)
}

/**
 * The order of the two blocks matters: the first is taken as the upper-body workout, the second as
 * the one that receives the finisher.
 */
const PLANNED_WORKOUTS = `
Upper Body | 50
Dumbbell Bench Press 3x8-10 @2 90
Seated Cable Row 3x10-12 @2 90
Lateral Raise 3x12-15 @1 60
+ Dumbbell Curl 3x10-12 @1 60

Lower Body and Finisher | 50
Leg Press 3x10-12 @2 120
Romanian Deadlift 3x8-10 @2 120`

/**
 * One section rather than a whole workout, so it goes through sectionFrom.
 */
const PLANNED_FINISHER = `
Finisher
Push-Up 1x10-10 @2 0
Bodyweight Squat 1x15-15 @2 0`

const PLANNED_EXTRA = `
If You Feel Like It | 20
Plank 3x30-45 @2 45
Face Pull 3x12-15 @1 60`

/** Three bars that grow over a warm ground: the rounds of the program. */
function drawCover(): Uint8Array {
  const [width, height] = [640, 320]
  const [light, dark, bar]: Colour[] = [
    [244, 214, 208],
    [181, 72, 58],
    [59, 58, 66],
  ]
  return makePng(width, height, (x, y) => {
    // A column is 110 pixels wide: 78 of bar and 32 of gap. Column 1 thus paints x from 280 to 357
    // and starts below y = 160, while column 0 starts below 220; both end above 262. The check for
    // column >= 0 is needed because left of 170 the remainder is negative and would pass as less
    // than 78.
    const column = Math.floor((x - 170) / 110)
    const isBar = column >= 0 && column < 3 && (x - 170) % 110 < 78 && y > 220 - column * 60 && y < 262
    return isBar ? blend(bar!, dark!, column * 0.25) : blend(light!, dark!, (x / width + y / height) * 0.35)
  })
}
