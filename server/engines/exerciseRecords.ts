import { setLoadAndReps } from '@/lib/training-log/bestSets'
import { toLoggedSet } from '@/lib/training-log/history'
import { REAL_RM_KEYS, type SetLog, type TestedRecords } from '@/lib/training-log/records'
import { setKindOf } from '@/lib/training-log/sets'

interface LoggedDay {
  log_date?: string | null
  set_logs: SetLog[]
}

/**
 * The heaviest sets that a client has really lifted, by exercise: with at least 1, 3, 5 and 10 repetitions. Of equal
 * loads the one with more repetitions counts, and of equal sets the first one: a record is not set a second time.
 */
export function testedRecords(logs: LoggedDay[]): Map<string, TestedRecords> {
  const byExercise = new Map<string, TestedRecords>()
  const inTime = logs.toSorted((a, b) => (a.log_date ?? '').localeCompare(b.log_date ?? ''))
  for (const { log_date, set_logs } of inTime) {
    for (const set of set_logs) {
      const lifted = setLoadAndReps(toLoggedSet(set))
      if (!log_date || setKindOf(set) !== 'normal' || !lifted || lifted.reps < 1) continue
      const { kg: load_kg, reps } = lifted
      const records = byExercise.get(set.exercise_id) ?? {}
      byExercise.set(set.exercise_id, records)
      for (const { key, reps: atLeast } of REAL_RM_KEYS) {
        const best = records[key]
        const isBetter = !best || load_kg > best.load_kg || (load_kg === best.load_kg && reps > best.reps)
        if (reps < atLeast || !isBetter) continue
        const is_first = !best || (best.is_first && best.date === log_date)
        records[key] = { date: log_date, load_kg, reps, ...(is_first && { is_first }) }
      }
    }
  }
  return byExercise
}
