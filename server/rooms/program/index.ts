/*
 * Serves programs with their phases and activities, and keeps what hangs on them in step. Phases
 * carry no week numbers: spansOf derives them from order and duration, while activities,
 * progressions and fatigue marks store theirs. So removing a phase has to renumber what follows,
 * which closeGap does, and a move asked for by request goes through renumberWeeks alone. Deleting
 * works from the phases' contents up to the program; duplicating makes the phases and workouts
 * first, because the rest of the copy refers to their new ids.
 */
import { z } from 'zod'
import { groupBy } from '@/lib/base/objects'
import { weekWithout } from '@/lib/program/deletedPhases'
import { reachable } from '../../access'
import { type Call, Reply, route } from '../../app'
import { phaseSpans, type Weeks } from '../../engines/calendar'
import { invalid } from '../../errors'
import { freeForm, MAX_PROGRAM_WEEKS, programWeek } from '../../fields'
import { isFreeId } from '../../ids'
import { bulkRemove, resource } from '../../resource'
import type { Store } from '../../store'
import { doneAnew } from '../../undo'
import { sessionsPerWeek } from '../client-training/plans'
import { forgetTagsOf, setTags, tagIdsOf, tags } from '../tags/links'
import { tagsOfOne } from '../tags/routes'
import { copyWorkout, removeWorkout, takeUpWaiting, workoutHeadsIn, workoutsIn } from '../workout/records'
import { copyFatigue, forgetFatigue, moveFatigueWeeks } from './fatigue'
import { copyProgressions, forgetProgressions, renumberProgressionWeeks } from './progressions'
import {
  type ProgramActivityRow,
  type ProgramPhaseRow,
  type ProgramRow,
  programActivities,
  programPhases,
  programs,
} from './records'
import './assign'

/**
 * Fields not named here are kept. A workout_name that is missing or no text becomes empty instead
 * of failing the whole calendar.
 */
const scheduleEntry = z.looseObject({
  id: z.string(),
  workout_id: z.string().max(200),
  workout_name: z.string().catch(''),
  phase_id: z.string().max(200),
  week_index: programWeek,
  day_index: z.number().int().min(0).max(6),
})

const words = z.array(z.string().max(200)).max(200)

// Reading and deleting a single program have routes of their own below, so they are missing from
// the list of actions here. A caller may send phases and program_tags back as it got them; they
// are accepted and not stored.
resource<ProgramRow>({
  path: '/programs',
  of: programs,
  fields: z.object({
    name: z.string().trim().min(1, 'Please give the program a name.').max(300),
    description: z.string().max(20_000).nullable().default(null),
    goal: z.string().max(2000).nullable().default(null),
    difficulty: z.string().max(100).nullable().default(null),
    equipment_json: words.default([]),
    image_url: z.string().max(2000).nullable().default(null),
    run_mode: z.enum(['calendar', 'in_order']).nullish(),
    sessions_per_week: sessionsPerWeek.nullish(),
    progression_basis: z.enum(['week', 'cycle']).nullish(),
    schedule_json: freeForm(1000, z.array(scheduleEntry).max(5000)).nullish(),
    tags_json: words.nullish(),
  }),
  only: ['list', 'create', 'update'],
  keepsList: true,
  order: '-created_at',
  write: 'can_edit_training',
  present: (found, call) => presentPrograms(call.store, found),
  notStored: ['phases', 'program_tags'],
  // What two builders would overwrite of each other. Phases are records of their own.
  revisions: ({ schedule_json, run_mode, sessions_per_week, progression_basis }) => [
    schedule_json ?? [],
    run_mode,
    sessions_per_week,
    progression_basis,
  ],
})

/**
 * Phases, tag links and tags are each fetched once for all programs found, then handed out by id,
 * so a long list costs no more lookups than a single program.
 */
function presentPrograms(store: Store, found: ProgramRow[]) {
  const ids = found.map((program) => program.id)
  const phases = groupBy(
    store.list(programPhases, { program_id: ids }, { order: 'order_index' }),
    (phase) => phase.program_id,
  )
  const links = tagIdsOf(store, ids)
  const named = new Map(store.list(tags, { id: [...links.values()].flat() }).map((tag) => [tag.id, tag]))
  return found.map((program) => ({
    ...program,
    phases: phases.get(program.id) ?? [],
    program_tags: links.get(program.id)!.flatMap((id) => {
      // A link whose tag has no record is dropped from the answer.
      const tag = named.get(id)
      return tag ? { id, name: tag.name, color: tag.color } : []
    }),
  }))
}

/**
 * The phases appear twice in the answer: within the program, and beside it at the top of the body.
 */
function withPhases(store: Store, program: ProgramRow) {
  const presented = presentPrograms(store, [program])[0]!
  return new Reply(presented, { phases: presented.phases })
}

route('GET', '/programs/:id', (call) =>
  withPhases(call.store, reachable(call, programs, call.params.id!, undefined, true)),
)

/**
 * The type leaves out the calendar because the bulk deletion asks for rows without it; nothing
 * here may read schedule_json. The image comes last, when the row that names it is gone.
 */
function removeProgram({ store, files }: Pick<Call, 'store' | 'files'>, program: Omit<ProgramRow, 'schedule_json'>) {
  for (const phase of store.list(programPhases, { program_id: program.id })) removePhase(store, phase)
  store.removeWhere(programActivities, { program_id: program.id })
  forgetProgressions(store, program.id)
  forgetFatigue(store, program.id)
  forgetTagsOf(store, program.id)
  store.remove(programs, program.id)
  if (program.image_url) files.removeUnused(store, program.org_id, [program.image_url])
}

/**
 * Takes the workouts and the marks on the phase's cycles. Marked weeks and activities aren't
 * handled here: they are left to the caller, which either clears the whole program or closes the
 * gap.
 */
function removePhase(store: Store, phase: ProgramPhaseRow) {
  for (const workout of workoutHeadsIn(store, phase.org_id, phase.id)) removeWorkout(store, workout)
  forgetFatigue(store, phase.program_id, phase.id)
  store.remove(programPhases, phase.id)
}

route('DELETE', '/programs/:id', 'can_edit_training', (call) => {
  removeProgram(call, reachable(call, programs, call.params.id!))
  return null
})

route('POST', '/programs/bulk-delete', 'can_edit_training', (call) =>
  bulkRemove(call, programs, ['schedule_json'], (program) => removeProgram(call, program)),
)

/** A copy with its phases, workouts, activities, tags, progressions and fatigue weeks. */
route('POST', '/programs/:id/duplicate', 'can_edit_training', (call) => {
  const { store } = call
  const source = reachable(call, programs, call.params.id!)
  const { id, created_at: _, updated_at: __, ...content } = source
  // The copy starts with the source's calendar, which still names the old workouts and phases. The
  // update at the end puts the translated one in its place.
  const copy = store.insert(programs, {
    ...content,
    name: `${source.name} (Copy)`,
    created_by: call.user?.id,
  } as ProgramRow)
  // Old id to new id, filled while phases and workouts are copied. Activities, calendar,
  // progressions and fatigue marks are translated through these maps, so they have to come
  // afterwards.
  const phases = new Map<string, string>()
  const workouts = new Map<string, string>()
  for (const { id: phaseId, created_at, updated_at, ...phase } of store.list(programPhases, { program_id: id })) {
    const copied = store.insert(programPhases, { ...phase, program_id: copy.id })
    phases.set(phaseId, copied.id)
    for (const workout of workoutsIn(store, source.org_id, phaseId)) {
      workouts.set(workout.id, copyWorkout(store, workout, { program_phase_id: copied.id }).id)
    }
  }
  for (const { id: _id, created_at, updated_at, ...activity } of store.list(programActivities, { program_id: id })) {
    store.insert(programActivities, {
      ...activity,
      program_id: copy.id,
      phase_id: phases.get(activity.phase_id) ?? activity.phase_id,
    })
  }
  // An entry is copied only if both its workout and its phase were. It gets a new id, so the two
  // calendars share no entries.
  const schedule_json = source.schedule_json?.flatMap((entry) => {
    const [workout_id, phase_id] = [workouts.get(entry.workout_id), phases.get(entry.phase_id)]
    return workout_id && phase_id ? { ...entry, id: crypto.randomUUID(), workout_id, phase_id } : []
  })
  setTags(store, copy, tagIdsOf(store, [id]).get(id)!)
  copyProgressions(store, { from: source, to: copy, workouts })
  copyFatigue(store, { from: id, to: copy, phases })
  return withPhases(store, store.update(programs, copy.id, { schedule_json }))
})

tagsOfOne('/programs', programs)

/**
 * Weeks follow from order and duration: two phases of 2 weeks each span weeks 1 to 2 and 3 to 4.
 */
const spansOf = (store: Store, programId: string) =>
  phaseSpans(store.list(programPhases, { program_id: programId }, { order: 'order_index' }))

/** The phase in whose weeks something lies. */
const phaseInWeek = (store: Store, programId: string, week: number) =>
  spansOf(store, programId).find(({ firstWeek, lastWeek }) => firstWeek <= week && week <= lastWeek)?.id

/** The builder says which weeks a phase takes along: its calendar has moved by then. */
const takenWeeks = z.object({
  first_week: z.coerce.number().pipe(programWeek).optional(),
  weeks: z.coerce.number().int().min(0).max(MAX_PROGRAM_WEEKS).optional(),
})

// order_index decides which weeks a phase covers, so changing it or the duration shifts the spans
// of the phases behind it. An update leaves stored week numbers alone.
resource<ProgramPhaseRow>({
  path: '/programs/:program_id/phases',
  of: programPhases,
  fields: z.object({
    name: z.string().trim().min(1, 'Please give the phase a name.').max(300),
    duration_type: z.literal('weeks').default('weeks'),
    duration_value: z.number().int().min(1, 'At least 1 week.').max(52, 'At most 52 weeks.').default(4),
    order_index: z.number().int().min(0).max(10_000).default(0),
    notes: z.string().max(20_000).nullable().default(null),
  }),
  order: 'order_index',
  only: ['list', 'create', 'update', 'remove'],
  write: 'can_edit_training',
  // Only a new phase does this: workouts may have been made for its id before the phase itself was
  // saved.
  afterWrite: (phase, { store }, before) => {
    if (!before) takeUpWaiting(store, phase)
  },
  beforeRemove: (phase, { store, query }) => {
    const { id, program_id } = phase
    // Has to be read while the phase is still stored, as afterwards it has no span.
    const { firstWeek, lastWeek } = spansOf(store, program_id).find((span) => span.id === id)!
    // Without a word from the builder, the phase takes the weeks of its own span. If it was
    // stretched from 2 to 4 weeks and the later weeks stayed put, first_week=1 and weeks=2 keep
    // weeks 3 and 4 from being taken too.
    const { first_week = firstWeek, weeks = lastWeek - firstWeek + 1 } = takenWeeks.parse(query)
    removePhase(store, phase)
    // Activities go by phase, not by week, and before the gap is closed, so only those of other
    // phases are renumbered.
    store.removeWhere(programActivities, { program_id, phase_id: id })
    closeGap(store, program_id, { firstWeek: first_week, lastWeek: first_week + weeks - 1 })
  },
  undoable: true,
})

/** A deleted phase takes its weeks along. The calendar of workouts belongs to the program, which the builder saves with it. */
function closeGap(store: Store, programId: string, deleted: Weeks) {
  // With weeks 1 to 2 deleted, week 4 becomes week 2.
  const weekAfter = (week: number) => weekWithout(deleted, week)
  renumberWeeks(store, programId, weekAfter)
  // A mark inside the deleted weeks goes away, as null tells moveFatigueWeeks to drop it. Those
  // behind it get the same new number as progressions and activities.
  moveFatigueWeeks(store, programId, ({ number }) =>
    deleted.firstWeek <= number && number <= deleted.lastWeek ? null : { number: weekAfter(number) },
  )
}

/**
 * Shared by closeGap and the move-weeks route. Fatigue marks aren't touched here; closeGap moves
 * them itself. weekAfter is called more than once for an activity, so it must give the same answer
 * each time.
 */
function renumberWeeks(store: Store, programId: string, weekAfter: (week: number) => number) {
  renumberProgressionWeeks(store, programId, weekAfter)
  for (const { id, week_index } of store.list(programActivities, { program_id: programId })) {
    if (weekAfter(week_index) !== week_index) store.update(programActivities, id, { week_index: weekAfter(week_index) })
  }
}

/**
 * A negative number of weeks closes the gap of a phase taken out, a positive one makes room again.
 */
const moved = z.object({
  from_week: programWeek,
  weeks: z.int().min(-MAX_PROGRAM_WEEKS).max(MAX_PROGRAM_WEEKS),
})

/** For phases that the program has not saved yet: one before them was taken out, or put back. */
route('POST', '/programs/:id/move-weeks', 'can_edit_training', (call) => {
  const program = reachable(call, programs, call.params.id!)
  const { from_week, weeks } = moved.parse(call.body)
  return doneAnew(call, program, () => {
    // With from_week 3 and weeks -2, week 2 stays, 3 becomes 1 and 4 becomes 2. Nothing falls
    // below week 1, so a larger step back puts several weeks on 1.
    renumberWeeks(call.store, program.id, (week) => (week < from_week ? week : Math.max(1, week + weeks)))
    return null
  })
})

resource<ProgramActivityRow>({
  path: '/programs/:program_id/activities',
  of: programActivities,
  fields: z.object({
    phase_id: z.string().max(200),
    activity_type: z.enum(['cardio', 'body_stats', 'photos', 'auto_message', 'checkin', 'rest_day']),
    title: z.string().max(300).nullable().default(null),
    week_index: programWeek,
    day_index: z.number().int().min(0).max(6),
    config_json: freeForm(100, z.looseObject({ notes: z.string().nullish() })).default({}),
  }),
  order: ['week_index', 'day_index', 'created_at'],
  only: ['list', 'create', 'update', 'remove'],
  write: 'can_edit_training',
  // Runs before creating and updating, and settles which phase the activity is stored under.
  beforeWrite: (changes, { store }, before) => {
    const activity = { ...before, ...changes }
    // Only a new week without a phase lets the week decide. A phase that the caller names is kept,
    // even if the week lies outside it.
    const isMoved = before && changes.week_index !== undefined && changes.phase_id === undefined
    // In a program with phases over weeks 1 to 2 and 3 to 4, a move from week 1 to 3 passes to the
    // second phase. A week behind the last phase finds none, and the activity keeps the phase it
    // had.
    const phase_id = (isMoved && phaseInWeek(store, activity.program_id!, activity.week_index!)) || activity.phase_id!
    const phase = store.get(programPhases, phase_id)
    // A phase that the program has not saved yet has no record.
    const isKnown = phase ? phase.program_id === activity.program_id : isFreeId(store, phase_id)
    if (!isKnown) throw invalid('phase_id', 'This phase does not exist any more.')
    // The phase is written each time, since it may differ from what the caller sent.
    return { ...changes, phase_id }
  },
  undoable: true,
})
