/*
 * Keeps the weeks or cycles marked as recovery for a program or a client's plan, and serves them
 * below the paths of both. targetsOf turns a request into targets, which the preview returns as
 * they are and markFatigue writes. A mark's id is made from its owner and its place, so one place
 * holds one mark, and whatever copies or moves marks has to make the id anew. Reads for display go
 * through marksOf, which hides marks of the other basis and parked ones; copying, moving and
 * deleting read the collection itself.
 */
import { randomUUID } from 'node:crypto'
import { z } from 'zod'
import { groupBy } from '@/lib/base/objects'
import { capitalize } from '@/lib/base/text'
import { programWeekNumber, programWeekRange } from '@/lib/client-training/planWeeks'
import type { ProgressionBasis } from '@/lib/program/records'
import { route } from '../../app'
import type { PhaseSpan, Place } from '../../engines/calendar'
import { invalid, notFound } from '../../errors'
import { idList, isoDay, programWeek } from '../../fields'
import { collection, ifGiven, type Row, type Store } from '../../store'
import { deleteUndoably } from '../../undo'
import { TRAINING_OWNERS, type TrainingOwner } from './owner'

const FATIGUE_TYPES = ['deload', 'devolume', 'taper'] as const
type FatigueType = (typeof FATIGUE_TYPES)[number]

/** One week or cycle that a coach has marked as recovery. */
interface FatigueMark extends Row {
  org_id: string
  /**
   * Stays empty on the marks of a program, whose owner has no client.
   */
  client_id?: string | null
  owner_id: string
  /**
   * The count that the number is in. Marks of the other basis stay stored when the owner switches,
   * and show again when it switches back.
   */
  basis: ProgressionBasis
  /** Program week, or cycle within the phase. A week before the first one belongs to a past that counts no more. */
  number: number
  /** Where a week was marked that its phase has become too short for. It comes back with the week. */
  off?: Place | null
  /**
   * Null for a marked week. For a cycle it names the phase in which the number counts.
   */
  phase_id?: string | null
  type: FatigueType
  notes: string | null
  /** Marks made together are listed together. */
  group_id: string
}

const marks = collection<FatigueMark>('fatigue_marks', {
  org: 'org_id',
  client: 'client_id',
  parent: 'owner_id',
  label: 'Fatigue',
})

/**
 * Week 4 of owner p becomes p:w4, and cycle 2 of its phase b becomes p:b:c2. The two forms can't
 * meet, so marks of both bases are stored side by side.
 */
const markId = (ownerId: string, { number, phase_id }: Pick<FatigueMark, 'number' | 'phase_id'>) =>
  `${ownerId}:${phase_id ? `${phase_id}:c` : 'w'}${number}`

/**
 * Labels list the numbers in this order. It looks at the number alone, so cycle 1 of a later phase
 * comes before cycle 2 of an earlier one.
 */
const marksOf = (store: Store, { id, basis }: Pick<TrainingOwner, 'id' | 'basis'>) =>
  store
    .list(marks, { owner_id: id })
    .filter((mark) => mark.basis === basis && mark.number > 0 && !mark.off)
    .sort((a, b) => a.number - b.number)

/**
 * A cycle belongs to its phase by id, a week by lying between the first and last week, both
 * included. So a marked week can change its phase when the spans shift, though the mark itself
 * stays as it is.
 */
const isIn = (
  { id, firstWeek, lastWeek }: PhaseSpan,
  { phase_id, number }: Pick<FatigueMark, 'phase_id' | 'number'>,
) => (phase_id ? phase_id === id : firstWeek <= number && number <= lastWeek)

/** Whether weeks or cycles are marked that a change of the basis would leave behind, in all phases or a single one. */
export const hasFatigue = (store: Store, id: string, basis: ProgressionBasis, phase?: PhaseSpan) =>
  marksOf(store, { id, basis }).some((mark) => !phase || isIn(phase, mark))

/** The marks of an owner, found by week or by cycle. */
export function fatigueOn(store: Store, owner: TrainingOwner) {
  const own = marksOf(store, owner)
  return {
    // A cycle answers for each week it touches: one that runs from week 1 into week 2 is found by
    // either. If several marks cover a week, the one with the lowest number wins.
    ofWeek: (week: number) => own.find((mark) => weeksOf(owner, mark).includes(week)),
    ofCycle: (phaseId: string | null | undefined, cycle: number) =>
      own.find((mark) => mark.phase_id === phaseId && mark.number === cycle),
  }
}

/**
 * Cycles count from 1 and the list from 0, so cycle 2 reads index 1. If the phase is gone or has
 * fewer cycles now, the list is empty: the mark covers no week, but fatigueWeeks still returns it.
 */
function weeksOf(owner: TrainingOwner, mark: Pick<FatigueMark, 'number' | 'phase_id'>): number[] {
  if (!mark.phase_id) return [mark.number]
  const phase = owner.phases.find((one) => one.id === mark.phase_id)
  return phase?.cycles[mark.number - 1] ?? []
}

/** The marked weeks of an owner, each with its kind. */
export const fatigueWeeks = (store: Store, owner: TrainingOwner) =>
  marksOf(store, owner).map((mark) => ({
    id: mark.id,
    type: mark.type,
    notes: mark.notes,
    weeks: weeksOf(owner, mark),
  }))

/**
 * Which start counts depends on the owner: block_id with start_cycle for cycles, start_date for a
 * plan with dates, start_week otherwise. All are optional here, and targetsOf refuses a request
 * that lacks the one it needs.
 */
const request = z.object({
  type: z.enum(FATIGUE_TYPES),
  duration: z.number().int().min(1).max(3),
  repeat_every: z.number().int().min(1).max(52).nullish(),
  start_week: programWeek.optional(),
  start_date: isoDay.optional(),
  block_id: z.string().optional(),
  start_cycle: z.number().int().min(1).optional(),
  notes: z.string().trim().max(10_000).nullish(),
  replace: idList.default([]),
})
type FatigueRequest = z.infer<typeof request>

interface Target {
  /**
   * The id under which the mark is stored. A caller sends it back in replace to have an existing
   * mark overwritten.
   */
  key: string
  number: number
  label: string
  phase_id: string | null
  from?: string
  to?: string
  existing?: { type: FatigueType }
}

/** The weeks or cycles that a request would mark. */
function targetsOf(store: Store, owner: TrainingOwner, asked: FatigueRequest): Target[] {
  const { duration, repeat_every } = asked
  // Shorter repeats would overlap and list a week twice: three weeks repeated every two from week
  // 1 would give 1, 2, 3 and then 3, 4, 5.
  if (repeat_every && repeat_every < duration) {
    throw invalid('repeat_every', 'Repeat every must be at least the duration.')
  }
  const phase = owner.basis === 'cycle' ? owner.phases.find((one) => one.id === asked.block_id) : undefined
  // An unknown phase leaves this undefined, which is refused below like a missing start.
  const first = owner.basis === 'cycle' ? phase && asked.start_cycle : startWeek(owner, asked)
  // Repeats end with the phase for cycles, and with the whole program for weeks. Without phases
  // this is 0, so even week 1 lies outside.
  const last = phase ? phase.cycles.length : (owner.phases.at(-1)?.lastWeek ?? 0)
  if (!first || first > last) throw invalid('start_week', 'Outside this program')

  const existing = new Map(marksOf(store, owner).map((mark) => [mark.id, mark]))
  const targets: Target[] = []
  // Without a repeat the step is last itself, which leads past the end from a start of 1 or more
  // and leaves a single run. With 4 weeks, a start at 2 and a repeat of 2, runs begin at 2 and 4.
  for (let start = first; start <= last; start += repeat_every || last) {
    // A run is cut off at the end: three weeks from week 3 of 4 mark only 3 and 4.
    for (let number = start; number < start + duration && number <= last; number++) {
      const place = { number, phase_id: phase?.id ?? null }
      const key = markId(owner.id, place)
      const before = existing.get(key)
      const weeks = weeksOf(owner, place)
      // datesOf reads the first and last week unchecked, so a cycle without weeks must not reach
      // it.
      const [from, to] = owner.dates && weeks.length ? datesOf(owner.dates, weeks) : []
      targets.push({
        key,
        ...place,
        label: phase ? `Cycle ${number}` : `Week ${number}`,
        ...(from && { from, to }),
        ...(before && { existing: { type: before.type } }),
      })
    }
  }
  return targets
}

/**
 * A plan with dates is asked by day and ignores start_week.
 */
function startWeek({ dates }: TrainingOwner, asked: FatigueRequest) {
  if (!dates) return asked.start_week
  return asked.start_date && programWeekNumber(dates.start, asked.start_date, dates.weekStartsOn)
}

const datesOf = ({ start, weekStartsOn }: NonNullable<TrainingOwner['dates']>, weeks: number[]) => [
  programWeekRange(start, weeks[0]!, weekStartsOn)[0],
  programWeekRange(start, weeks.at(-1)!, weekStartsOn)[1],
]

const groupBody = z.object({ items: idList.min(1) })

for (const [path, ownerAsked] of TRAINING_OWNERS) {
  route('GET', `${path}/:id/fatigue`, (call) => {
    const owner = ownerAsked(call, call.params.id!)
    // Type and notes belong to the key because a group edit may cover only some of the marks made
    // together. Those are then listed apart, though they keep their group_id.
    const groups = groupBy(marksOf(call.store, owner), ({ group_id, type, notes }) => `${group_id}:${type}:${notes}`)
    return {
      basis: owner.basis,
      total_weeks: owner.phases.at(-1)?.lastWeek ?? 0,
      blocks: owner.phases.map((phase) => ({
        id: phase.id,
        name: phase.name,
        start_week: phase.firstWeek,
        end_week: phase.lastWeek,
        cycles: phase.cycles.length,
      })),
      entries: fatigueWeeks(call.store, owner),
      groups: [...groups.values()].map((group) => ({
        label: groupLabel(owner, group),
        type: group[0]!.type,
        notes: group[0]!.notes,
        items: group.map((mark) => mark.id),
      })),
    }
  })

  route('POST', `${path}/:id/fatigue/preview`, 'member', (call) => {
    const owner = ownerAsked(call, call.params.id!)
    return { targets: targetsOf(call.store, owner, request.parse(call.body)) }
  })

  route('POST', `${path}/:id/fatigue`, 'can_edit_training', (call) =>
    markFatigue(call.store, ownerAsked(call, call.params.id!), request.parse(call.body)),
  )

  route('PUT', `${path}/:id/fatigue/group`, 'can_edit_training', (call) => {
    // Type and notes follow the same rules as when marking. Notes that are blank or left out
    // become null, which clears earlier ones.
    const { items, type, notes } = groupBody.extend(request.pick({ type: true, notes: true }).shape).parse(call.body)
    for (const mark of ownMarks(call.store, ownerAsked(call, call.params.id!).id, items)) {
      call.store.update(marks, mark.id, { type, notes: notes || null })
    }
    return null
  })

  route('POST', `${path}/:id/fatigue/group/delete`, 'can_edit_training', (call) => {
    const { items } = groupBody.parse(call.body)
    const owner = ownerAsked(call, call.params.id!)
    // Looked up before the deletion begins, so a request without a single mark of this owner ends
    // as not found.
    const found = ownMarks(call.store, owner.id, items)
    deleteUndoably(call, { ...owner, id: items[0]! }, () => {
      for (const mark of found) call.store.remove(marks, mark.id)
    })
    return null
  })
}

/** Marks what a request covers. What carries a mark already is left alone unless its replacement was asked for. */
export function markFatigue(store: Store, owner: TrainingOwner, asked: FatigueRequest) {
  const targets = targetsOf(store, owner, asked)
  // With a taper on week 4, a deload asked for weeks 2 and 4 writes 2 and skips 4. Asked again
  // with the key of week 4 in replace, it writes 4 and skips 2, which has its mark by now.
  const written = targets.filter((target) => !target.existing || asked.replace.includes(target.key))
  // New for each request, so a replaced mark leaves its old group and joins this one.
  const group_id = randomUUID()
  for (const { key, number, phase_id } of written) {
    store.put(marks, {
      id: key,
      org_id: owner.org_id,
      client_id: owner.client_id,
      owner_id: owner.id,
      basis: owner.basis,
      number,
      phase_id,
      type: asked.type,
      notes: asked.notes || null,
      group_id,
    })
  }
  return { written: written.length, skipped: targets.length - written.length }
}

/**
 * Ids of other owners drop out through the filter. It fails only if none is left; a partly valid
 * list goes on with what was found.
 */
function ownMarks(store: Store, ownerId: string, ids: string[]): FatigueMark[] {
  const found = store.list(marks, { id: ids, owner_id: ownerId })
  if (found.length === 0) throw notFound('Fatigue')
  return found
}

/** "Weeks 4, 8", "Strength · cycle 2" */
function groupLabel(owner: TrainingOwner, group: FatigueMark[]): string {
  // The first mark speaks for the group, as one request marks either weeks or the cycles of a
  // single phase. If that phase is gone, the label is just "Cycle 2".
  const [word, phase] = group[0]!.phase_id
    ? ['cycle', owner.phases.find((one) => one.id === group[0]!.phase_id)]
    : ['week', undefined]
  const numbers = `${word}${group.length === 1 ? '' : 's'} ${group.map((mark) => mark.number).join(', ')}`
  return phase ? `${phase.name} · ${numbers}` : capitalize(numbers)
}

interface FatigueCopy {
  from: string
  to: Pick<TrainingOwner, 'id' | 'org_id' | 'client_id'>
  /** The copy of each phase. */
  phases: Map<string, string>
  /** Only of this phase. */
  only?: PhaseSpan
  /** By how many program weeks the copies lie later. */
  week_shift?: number
}

/**
 * Copies the marks of both bases, so the new owner can switch its basis and find them too. Marks
 * that are parked or lie before the first week stay behind.
 */
export function copyFatigue(store: Store, { from, to, phases, only, week_shift = 0 }: FatigueCopy) {
  const groups = new Map<string, string>()
  const shown = store
    .list(marks, { owner_id: from })
    .filter((mark) => mark.number > 0 && !mark.off && (!only || isIn(only, mark)))
  for (const { created_at: _, updated_at: __, ...mark } of shown) {
    const phase_id = mark.phase_id ? phases.get(mark.phase_id) : null
    // Null means a week and goes on; undefined means a cycle whose phase has no copy, which is
    // left out.
    if (phase_id === undefined) continue
    // Each old group gets one new id, so marks listed together stay together in the copy without
    // sharing a group with the source.
    const group_id = groups.get(mark.group_id) ?? randomUUID()
    groups.set(mark.group_id, group_id)
    const { id, org_id, client_id } = to
    // Only weeks shift: with a shift of 4, week 2 becomes week 6, while cycle 2 counts within its
    // phase and stays cycle 2.
    const place = { number: mark.number + (phase_id ? 0 : week_shift), phase_id }
    store.put(marks, { ...mark, ...place, id: markId(id, place), org_id, client_id, owner_id: id, group_id })
  }
}

/** All marks of a program or plan, or those on the cycles of one phase. */
export const forgetFatigue = (store: Store, ownerId: string, phaseId?: string) =>
  store.removeWhere(marks, { owner_id: ownerId, phase_id: ifGiven(phaseId) })

/** Weeks of a plan moved, as when a phase before them became longer: its marks go along, or away with their phase. */
export function moveFatigueWeeks(
  store: Store,
  ownerId: string,
  move: (mark: Pick<FatigueMark, 'number' | 'off'>) => Pick<FatigueMark, 'number' | 'off'> | null,
) {
  // Cycles count within their phase, so moving weeks doesn't concern them.
  const own = store.list(marks, { owner_id: ownerId }).filter((mark) => mark.basis === 'week')
  // All go before the first is written again. If weeks 3 and 4 moved to 4 and 5 one at a time, the
  // old week 3 would land on the id of week 4 before that one had left it.
  for (const mark of own) store.remove(marks, mark.id)
  for (const mark of own) {
    const moved = move(mark)
    if (!moved) continue
    // A parked mark gets an id of its own kind, so it doesn't occupy the place of a week that
    // still counts.
    const id = moved.off ? `${ownerId}:${moved.off.phase_id}:off${moved.off.week}` : markId(ownerId, moved)
    store.put(marks, { ...mark, ...moved, id })
  }
}
