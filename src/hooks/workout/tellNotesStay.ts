import { toast } from '@/hooks/toast'
import type { ExerciseRow } from '@/lib/workout/records'

/** Notes lie behind a button: a load that is meant for another exercise would reach the client unseen. */
export function tellNotesStay(row: ExerciseRow, change: Partial<ExerciseRow>) {
  const notes = (change.coachNotesClientVisible ?? row.coachNotesClientVisible).trim()
  if (!notes || !row.exercise || !change.exercise || change.exerciseId === row.exerciseId) return
  toast.info(`${change.exercise.name} keeps the notes of ${row.exercise.name}`, { description: notes })
}
