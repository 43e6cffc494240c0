import { sendClick } from '@/hooks/editing/sendClick'
import { newId } from '@/lib/base/ids'
import { flushEverything } from '@/lib/base/saveChain'
import { deleteProgram, duplicateProgram, fetchProgramPhases } from '@/lib/program/api'
import { programsQuery } from '@/lib/program/cache'
import type { EditorProgram, WorkoutsByPhase } from '@/lib/program/editor'
import { duplicateWorkoutSession, fetchWorkoutSessions } from '@/lib/workout/api'

/** What a program just duplicated is to open with: the edits that its source had and did not save. */
const drafts = new Map<string, EditorProgram>()

export const isFreshCopy = (programId: string | null | undefined) => Boolean(programId && drafts.has(programId))

export function takeDraft(programId: string): EditorProgram | undefined {
  const draft = drafts.get(programId)
  drafts.delete(programId)
  return draft
}

/**
 * Duplicates a program together with the edits on the page. The copy has phases, workouts and all else of its own before
 * anything of it can be edited, so nothing done to it reaches its source.
 */
export async function copyProgram(
  orgId: string,
  programId: string,
  edited: EditorProgram,
  workouts: WorkoutsByPhase,
): Promise<string> {
  // Also the edits of workouts whose autosave is yet to come.
  await flushEverything()
  const sourcePhases = await fetchProgramPhases(programId)
  const { program: copy, phases: copiedPhases } = await sendClick(programsQuery(orgId), () =>
    duplicateProgram(programId),
  )
  const phaseIds = new Map(sourcePhases.map(({ id }, at) => [id, copiedPhases[at]?.id ?? newId()]))
  try {
    drafts.set(copy.id, await draftOfCopy(orgId, edited, workouts, phaseIds))
  } catch (error) {
    // Half a copy would stay in the library, beside that of the next try.
    await deleteProgram(copy.id).catch(() => {})
    throw error
  }
  return copy.id
}

/** The edits on the page, with the copy's phases and workouts in place of the source's. */
async function draftOfCopy(
  orgId: string,
  edited: EditorProgram,
  workouts: WorkoutsByPhase,
  phaseIds: Map<string, string>,
): Promise<EditorProgram> {
  const workoutIds = new Map<string, string>()
  for (const { id } of edited.phases) {
    const source = workouts.get(id) ?? (await fetchWorkoutSessions(orgId, { programPhaseId: id }))
    const copied = phaseIds.get(id)
    if (copied) {
      const copies = await fetchWorkoutSessions(orgId, { programPhaseId: copied })
      // Both lists are in the order of their phase.
      source.forEach((workout, at) => copies[at] && workoutIds.set(workout.id, copies[at].id))
      continue
    }
    // A phase that its source has not saved yet.
    phaseIds.set(id, newId())
    for (const { id: workoutId, name } of source) {
      const made = await duplicateWorkoutSession(workoutId, { name, program_phase_id: phaseIds.get(id) })
      workoutIds.set(workoutId, made.id)
    }
  }
  return {
    ...edited,
    name: `${edited.name.trim() || 'Untitled'} (Copy)`,
    phases: edited.phases.map((phase) => ({ ...phase, id: phaseIds.get(phase.id)! })),
    schedule: edited.schedule.flatMap((entry) => {
      const [workout_id, phase_id] = [workoutIds.get(entry.workout_id), phaseIds.get(entry.phase_id)]
      return workout_id && phase_id ? { ...entry, id: newId(), workout_id, phase_id } : []
    }),
    workoutChanges: 0,
  }
}
