import { randomUUID } from 'node:crypto'
import { estimateOneRepMax } from '@/lib/training-log/bestSets'
import type { SetLog } from '@/lib/training-log/records'
import type { ExerciseRow } from '@/lib/workout/records'
import type { WorkoutRow } from '../../rooms/workout/records'
import type { SeededPerson } from '../clients'
import type { Random } from '../random'
import { TEN_REP_LOADS } from './loads'

/** How much stronger clients get in the long run, as a share of where they began. */
const GAIN = {
  thriving: 0.45,
  steady: 0.28,
  slipping: 0.16,
  quiet: 0.2,
  new: 0.3,
  paused: 0.2,
  archived: 0.18,
  lead: 0,
}

/** What a client can lift ten times after so many weeks; quick progress at first, less and less later. */
function tenRepLoad(person: SeededPerson, name: string, weeks: number): number | null {
  const share = TEN_REP_LOADS[name]
  if (!share) return null
  const level = (person.gender === 'male' ? 0.85 : 0.55) * (person.age > 50 ? 0.75 : 1)
  return share * person.weightKg * level * (1 + GAIN[person.story] * (1 - Math.exp(-weeks / 16)))
}

/** The steps in which plates and dumbbells come. */
const liftable = (kg: number) => {
  const step = kg >= 40 ? 2.5 : kg >= 10 ? 2 : 1
  return Math.max(step, Math.round(kg / step) * step)
}

/** The sets that a client did of a workout: the prescribed number, in the prescribed range. */
export function setsFor(person: SeededPerson, workout: WorkoutRow, weeks: number, random: Random): SetLog[] {
  const rows = (workout.content_json?.sections ?? [])
    .flatMap((section) => section.groups)
    .flatMap((group) => group.exercises)
  const form = random.between(0.96, 1.03, 3)
  return rows.flatMap((row, index) => setsOfRow(person, row, weeks, form, index === 0, random))
}

function setsOfRow(
  person: SeededPerson,
  row: ExerciseRow,
  weeks: number,
  form: number,
  withWarmUp: boolean,
  random: Random,
): SetLog[] {
  const name = row.exercise?.name ?? ''
  const [low = 8, high = low] = (row.metric1Value.match(/\d+/g) ?? []).map(Number)
  const inReserve = Number(row.metric2Value) || 0
  const isHeld = row.metric1Type === 'time'
  const ten = tenRepLoad(person, name, weeks)
  const load = ten && liftable((estimateOneRepMax(ten, 10) / (1 + (high + inReserve) / 30)) * form)
  // Written out in full: there are tens of thousands of them, and putting objects together costs ten times as much.
  const set = (
    set_index: number,
    load_numeric: number | null,
    done: number,
    set_type: SetLog['set_type'],
    rir_numeric: number | null,
  ): SetLog => ({
    id: randomUUID(),
    exercise_id: row.exerciseId,
    exercise_name: name,
    set_index,
    reps_numeric: isHeld ? null : done,
    duration_sec: isHeld ? done : null,
    load_numeric,
    load_unit: 'kg',
    rir_numeric,
    rpe_numeric: null,
    reps_left: null,
    reps_right: null,
    load_left: null,
    load_right: null,
    notes: null,
    set_type,
    program_row_id: row.id,
  })
  const warmUps = withWarmUp && load ? [set(1, liftable(load / 2), 8, 'warmup', null)] : []
  const working = Array.from({ length: row.setsCount ?? 3 }, (_, index) => {
    // The first sets reach the top of the range, the later ones less often.
    const reps = Math.max(low, high - Math.floor(index * random.between(0, 1)))
    return set(warmUps.length + index + 1, load, reps, 'normal', Math.max(0, inReserve - (index > 1 ? 1 : 0)))
  })
  return [...warmUps, ...working]
}
