/*
 * Gives a few chosen clients a history of targets, along with milestones, goals and notes. A
 * target is a series of dated versions, and where the client's row also holds the current value,
 * both are written from the same object. Clients, phases, nutrition targets and daily log settings
 * are read from the store and must be seeded first. The practice's habits come first of all here,
 * because one client's daily log is built from that list.
 */
import { shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import { withHabits } from '@/lib/daily-data/habits'
import { type ClientGoal, cardioNoteGoal, customGoalKey } from '@/lib/goals/clientGoals'
import type { PhaseChanges } from '@/lib/goals/phaseChanges'
import type { CardioTarget, NutritionTarget, TargetKind, TargetRange } from '@/lib/training-log/statistics'
import { clients } from '../accounts'
import { dailyLogConfigs, type OrgHabitRow, orgHabits } from '../rooms/daily-data/records'
import { overviewGoals } from '../rooms/goals'
import { clientGoals } from '../rooms/goals/clientGoals'
import { milestones } from '../rooms/goals/milestones'
import { coachingPhases } from '../rooms/goals/phases'
import { weekNotes } from '../rooms/goals/roadmap'
import { targetVersions } from '../rooms/goals/targets'
import type { SeededPerson } from './clients'
import type { Practice } from './practice'

/** Targets, milestones and goals beside the phases, for clients of every kind. */
export function seedGoals(practice: Practice) {
  const habits = seedHabits(practice)
  // Takes the first match in the order of the people, or undefined, in which case that part is
  // left out. The four calls below ask for different aims, so they can't land on the same client.
  const find = (aim: string, story: string, weeks: number) =>
    practice.people.find((one) => one.aim === aim && one.story === story && one.weeks >= weeks && !one.programOnly)

  const competitor = find('contest_prep', 'thriving', 26)
  if (competitor) seedWholeStory(practice, competitor, habits)
  const walker = find('health', 'thriving', 26)
  if (walker) seedWalker(practice, walker)
  const lifter = find('fat_loss', 'steady', 26)
  if (lifter) seedLifter(practice, lifter)
  const free = find('maintenance', 'steady', 20)
  if (free) endNutritionGoal(practice, free)
}

/**
 * A negative number of days lies in the past, a positive one in the future.
 */
const dayOf = ({ today }: Practice, days: number) => shiftIsoDate(toIsoDate(today), days)

/** The built-in habits are there; the coach added one. */
function seedHabits({ store, orgId, ownerId }: Practice): OrgHabitRow[] {
  // The habit goes to the end of the list: order_index is the count before the insert, so after
  // twelve habits numbered from 0 it gets 12.
  store.insert(orgHabits, {
    org_id: orgId,
    key: 'custom-evening-walk',
    name: 'Evening walk',
    description: null,
    category: 'recovery',
    emoji: '🌆',
    input_mode: 'numeric',
    goal_value: 15,
    goal_unit: 'min',
    is_system: false,
    order_index: store.count(orgHabits, { org_id: orgId }),
    created_by: ownerId,
  })
  // Read after the insert, so the new habit is included and seedWholeStory can hand it to a
  // client.
  return store.list(orgHabits, { org_id: orgId })
}

interface Change {
  /**
   * Decides which shape values has: a range for steps, a cardio target or a nutrition target. The
   * type doesn't tie the two together, so the caller has to match them.
   */
  kind: TargetKind
  day: string
  /**
   * Null is a version of its own and says that there is no target from that day on.
   */
  values: TargetRange | CardioTarget | NutritionTarget | null
  source?: string
}

function changeTargets({ store, orgId }: Practice, person: SeededPerson, changes: Change[]) {
  // Adds a version for each change and leaves the earlier ones alone. An initial version is dated
  // to the client's first day and names nobody as its author; the others are dated to the day they
  // take effect.
  for (const { kind, day, values, source = 'target_change' } of changes) {
    store.insert(targetVersions, {
      org_id: orgId,
      client_id: person.clientId,
      kind,
      effective_date: day,
      values,
      source,
      created_at: `${source === 'initial' ? person.startDay : day}T09:30:00.000Z`,
      changed_by_name: source === 'initial' ? null : 'Maria Lenk',
    })
  }
}

/**
 * A null maximum makes the minutes a single number in place of a range, and null sessions leave
 * their count open.
 */
const cardio = (min: number, max: number | null, sessions: number | null): CardioTarget => ({
  minutes_per_week: min,
  minutes_max_per_week: max,
  sessions_per_week: sessions,
})

/**
 * The same target under the column names of the client's row.
 */
const cardioFields = (target: CardioTarget) => ({
  cardio_target_minutes_per_week: target.minutes_per_week,
  cardio_target_minutes_max_per_week: target.minutes_max_per_week,
  cardio_target_sessions_per_week: target.sessions_per_week,
})

/**
 * The third element is the note; without one, null is stored.
 */
function addMilestones({ store, orgId }: Practice, person: SeededPerson, dated: [string, string, string?][]) {
  for (const [name, date, note = null] of dated) {
    store.insert(milestones, { org_id: orgId, client_id: person.clientId, name, date, note })
  }
}

/**
 * The kilograms are a signed change and not the weight to reach: -8 for somebody at 90 kg gives a
 * target of 82. The cast switches off the type check for the row, so a misspelled column would not
 * be reported.
 */
function addWeightGoal({ store, orgId, ownerId }: Practice, person: SeededPerson, kilograms: number, deadline: string) {
  store.insert(overviewGoals, {
    org_id: orgId,
    client_id: person.clientId,
    created_by: ownerId,
    goal_type: 'metric',
    title: 'Weight',
    metric_key: 'sys-weight',
    metric_name: 'Weight',
    unit: 'kg',
    start_value: person.weightKg,
    target_value: person.weightKg + kilograms,
    deadline,
  } as never)
}

/** Who has everything: three phases with their changes, notes, and dates that lie close together. */
function seedWholeStory(practice: Practice, person: SeededPerson, habits: OrgHabitRow[]) {
  const { store, orgId, ownerId } = practice
  const { clientId } = person
  const phases = store.list(coachingPhases, { client_id: clientId }, { order: 'start_date' })
  // Taken by start date alone: the second phase is treated as the running one without a look at
  // its status.
  const [before, running, next] = phases
  // With fewer than two phases the client gets nothing at all from here on, as this comes before
  // the first write.
  if (!before || !running) return
  store.update(coachingPhases, before.id, {
    custom_label: 'Off-season',
    goal: 'Add size to back and shoulders',
  })
  store.update(coachingPhases, running.id, {
    custom_label: 'Road to the stage',
    goal: 'From 90 to about 84 kg, without losing the squat',
  })
  // What is to change once the next phase begins. It is kept in that phase's target_json and
  // doesn't become a target version here.
  const planned_changes: PhaseChanges = {
    nutrition_goal: { level: 'full_macros', protein: 180, carbs: 290, fats: 75, fiber: 35 },
    steps: { min: 8000, max: 10_000 },
    cardio: cardio(60, 90, 2),
  }
  if (next)
    store.update(coachingPhases, next.id, {
      goal: 'Back to maintenance in eight weeks',
      target_json: { planned_changes },
    })

  // A day inside a phase, two days after the given number of full weeks: 5 weeks is day 37 from
  // the start.
  const inPhase = (phase: { start_date: string }, weeks: number) => shiftIsoDate(phase.start_date, 7 * weeks + 2)
  // Used twice, for the last version in the history and for the client's row. Changing only one of
  // them would make the two disagree; the same goes for the cardio minutes below.
  const steps = { min: 11_000, max: 14_000 }
  const minutes = cardio(150, 180, 4)
  // Each kind runs from an initial version through changes by the coach. The ones marked
  // phase_activation fall exactly on the first day of the running phase.
  changeTargets(practice, person, [
    { kind: 'steps', day: person.startDay, values: { min: 8000, max: 12_000 }, source: 'initial' },
    { kind: 'steps', day: inPhase(before, 5), values: { min: 7000, max: 9000 } },
    { kind: 'steps', day: running.start_date, values: { min: 9000, max: 12_000 }, source: 'phase_activation' },
    { kind: 'steps', day: inPhase(running, 6), values: steps },
    { kind: 'cardio', day: person.startDay, values: null, source: 'initial' },
    { kind: 'cardio', day: inPhase(before, 3), values: cardio(60, null, 2) },
    { kind: 'cardio', day: running.start_date, values: cardio(90, 120, 3), source: 'phase_activation' },
    { kind: 'cardio', day: inPhase(running, 9), values: minutes },
  ])
  // The latest steps and cardio from the history above, now as the client's current values. Water
  // and sleep have a target only here, without versions.
  store.update(clients, clientId, {
    ...cardioFields(minutes),
    core_vitals_json: {
      enabled: ['sys-steps', 'sys-water', 'sys-sleep'],
      targets: { 'sys-steps': steps, 'sys-water': { min: 2.5, max: 3.5 }, 'sys-sleep': { min: 7.5, max: 9 } },
    },
  })
  const note = 'Incline walk or bike, after the upper-body days.\nKeep it easy enough to talk.'
  store.insert(clientGoals, cardioNoteGoal(clientId, orgId, note))

  // The nutrition target that takes effect last; the one added below is based on it.
  const goal = store
    .list(targetVersions, { client_id: clientId, kind: 'nutrition' }, { order: 'effective_date' })
    .at(-1)
  // The latest version may be one that ended the target. Then there are no values to lower.
  if (goal?.values) {
    const values = goal.values as NutritionTarget
    // Drops the id and the timestamps, so that the copy is stored as a row of its own and not
    // under the id of the version it came from.
    const { id: _, created_at: __, updated_at: ___, ...scheduled } = goal
    // 25 g of carbohydrates at 4 kcal each are the 100 kcal taken off below, so macros and
    // calories still add up.
    const carbs = (values.carbs ?? 0) - 25
    // Takes effect in five days, so the current target stays in force until then. The input counts
    // fiber as part of the carbs and the values don't: from 250 g with 30 g of fiber, the values
    // get 225 and the input 255.
    store.insert(targetVersions, {
      ...scheduled,
      effective_date: dayOf(practice, 5),
      created_at: practice.today.toISOString(),
      values: { ...values, carbs, calories: (values.calories ?? 0) - 100 },
      input: { ...scheduled.input, carbs: carbs + (values.fiber ?? 0) },
    })
  }

  addMilestones(practice, person, [
    ['Squat of 180 kg', dayOf(practice, -93), 'Three clean singles'],
    ['Half marathon with his sister', dayOf(practice, -88)],
    ['Photo shoot', dayOf(practice, 11), 'Studio at ten. Last heavy session five days before.'],
    ['Regional championship', dayOf(practice, 14), 'Registration closes ten days before'],
    ['Wedding in Porto', dayOf(practice, 46)],
  ])
  // Due on the same day as the championship above; the two offsets of 14 belong together.
  addWeightGoal(practice, person, -8, dayOf(practice, 14))
  store.insert(overviewGoals, {
    org_id: orgId,
    client_id: clientId,
    created_by: ownerId,
    goal_type: 'text',
    title: 'Cook at home five days a week',
    deadline: null,
    is_completed: false,
  } as never)

  const log = store.get(dailyLogConfigs, clientId)
  if (log) {
    // Picks from the habits of the practice by key. One that isn't there is skipped without an
    // error.
    const given = habits.filter(({ key }) => ['sys-hit-protein', 'sys-stretching', 'custom-evening-walk'].includes(key))
    store.update(dailyLogConfigs, clientId, { ...withHabits(log, given as never), is_customized: true })
  }

  for (const [weeks, value] of [
    [1, 'Slept badly before the move. Kept the volume, took a set off the squats.'],
    [5, 'First week with the new calories: hungry in the evening, so 30 g of the carbs moved to dinner.'],
  ] as const) {
    // Notes belong to a whole week and are filed under its Monday, here one and five weeks before
    // the current one.
    const week_start_date = shiftIsoDate(mondayOf(practice), -7 * weeks)
    store.insert(weekNotes, { org_id: orgId, client_id: clientId, week_start_date, column_key: 'notes', value })
  }
}

function mondayOf({ today }: Practice) {
  // getDay counts from Sunday as 0, and the shift makes it the number of days since Monday: 0 on a
  // Monday, 2 on a Wednesday and 6 on a Sunday. A Sunday so belongs to the week that is ending.
  return shiftIsoDate(toIsoDate(today), -((today.getDay() + 6) % 7))
}

/** A daily number of her own, and cardio as a single number. */
function seedWalker(practice: Practice, person: SeededPerson) {
  const { store, orgId } = practice
  const target = cardio(150, null, null)
  // Starts without a cardio target and gets one after three weeks. The same object goes into the
  // client's row below.
  changeTargets(practice, person, [
    { kind: 'cardio', day: person.startDay, values: null, source: 'initial' },
    { kind: 'cardio', day: shiftIsoDate(person.startDay, 21), values: target },
  ])
  store.update(clients, person.clientId, cardioFields(target))
  // Two pieces or more: gte makes goal_value a lower limit, and there is no maximum. The key is
  // derived from the name, so both have to say the same.
  const fruit: Omit<ClientGoal, 'id'> = {
    org_id: orgId,
    client_id: person.clientId,
    source_type: 'custom',
    source_key: customGoalKey('Fruit'),
    name: 'Fruit',
    unit: 'pieces',
    goal_value: 2,
    goal_operator: 'gte',
    goal_max_value: null,
    emoji: '🎯',
  }
  store.insert(clientGoals, fruit)
  addMilestones(practice, person, [['Walking week in Tyrol', dayOf(practice, 61)]])
}

/** More steps than the others, and a weight to reach. */
function seedLifter(practice: Practice, person: SeededPerson) {
  const steps = { min: 10_000, max: 13_000 }
  // The second range begins 70 days after the start and is also the one stored as current below.
  changeTargets(practice, person, [
    { kind: 'steps', day: person.startDay, values: { min: 8000, max: 12_000 }, source: 'initial' },
    { kind: 'steps', day: shiftIsoDate(person.startDay, 70), values: steps },
  ])
  // Sleep is switched on without a target of its own; only the steps have a range.
  const core_vitals_json = { enabled: ['sys-steps', 'sys-sleep'], targets: { 'sys-steps': steps } }
  practice.store.update(clients, person.clientId, { core_vitals_json })
  addWeightGoal(practice, person, -10, dayOf(practice, 40))
  addMilestones(practice, person, [['Fortieth birthday', dayOf(practice, 33)]])
}

/** Eats by feel now. */
function endNutritionGoal(practice: Practice, person: SeededPerson) {
  const day = dayOf(practice, -20)
  // The null closes the nutrition target twenty days ago. The versions before it stay, so the time
  // with a target can still be read from the history.
  changeTargets(practice, person, [{ kind: 'nutrition', day, values: null, source: 'goal_removed' }])
}
