import { daysBetween } from '@/lib/base/dates'
import type { BestSet } from './bestSets'
import { SAME_LOAD_KG } from './bestSets'
import { type ExerciseRecords, REAL_RM_KEYS, type RecordSet } from './records'

/** A tested record set of late. */
export interface RecentRecord {
  exerciseId: string
  exerciseName: string
  set: BestSet
  /** The most repetitions for which the set is the client's best. */
  n: number
  date: string
}

/** Several records may be one and the same set. */
export const isSameRecordSet = (one: RecordSet, other: RecordSet): boolean =>
  one.date === other.date && one.reps === other.reps && Math.abs(one.load_kg - other.load_kg) < SAME_LOAD_KG

/** At most one for each exercise, newest first. */
export function recentRecords(
  records: ExerciseRecords[],
  exerciseName: (exerciseId: string) => string,
  today: string,
  withinDays: number,
): RecentRecord[] {
  const recent = records.flatMap((record) => {
    let latest: { record: RecordSet; n: number } | null = null
    for (const { key, reps: n } of REAL_RM_KEYS) {
      const candidate = record[key]
      if (!candidate?.date) continue
      const age = daysBetween(candidate.date, today)
      if (age < 0 || age > withinDays) continue
      const isSame = latest !== null && isSameRecordSet(candidate, latest.record)
      if (!latest || isSame || candidate.date > latest.record.date) latest = { record: candidate, n }
    }
    if (!latest) return []
    const { load_kg: kg, reps, date } = latest.record
    const exerciseId = record.exercise_id
    return { exerciseId, exerciseName: exerciseName(exerciseId), set: { kg, reps }, n: latest.n, date }
  })
  return recent.sort((a, b) => b.date.localeCompare(a.date) || a.exerciseName.localeCompare(b.exerciseName))
}
