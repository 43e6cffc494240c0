/*
 * Adds, changes, removes and duplicates the phases of the program held by the editor. Adding and
 * changing only rewrite the record's value through `set`, while removing goes through
 * `editor.removePhase`, which hands back the function behind the undo toast. Duplicating has two
 * stages: the mutation copies the workouts on the server under a phase id made here, and only when
 * all copies exist does `onSuccess` append the phase and its calendar entries.
 */
import { useMutation } from '@tanstack/react-query'
import { useUndoToast } from '@/hooks/editing/useUndoToast'
import { toast } from '@/hooks/toast'
import { flushWorkoutSave } from '@/hooks/workout/useWorkoutEditor'
import { newId } from '@/lib/base/ids'
import { queryClient } from '@/lib/core/cache'
import { phaseWorkoutsChanged, programActivitiesQuery } from '@/lib/program/cache'
import {
  type EditorPhase,
  newEditorPhase,
  phaseName,
  phaseWeeks,
  presentSchedule,
  totalWeeks,
} from '@/lib/program/editor'
import type { PhaseWorkoutItem } from '@/lib/program/phaseWorkouts'
import { copyEntries } from '@/lib/program/schedule'
import { deleteWorkoutSession, duplicateWorkoutSession } from '@/lib/workout/api'
import { tellPhaseLeftOut } from '../leftOut'
import type { ProgramEditor } from './useProgramEditor'

/** What a coach does with phases. The program's "Save" stores them; only the workouts of a copy are stored at once. */
export function usePhaseOperations(editor: ProgramEditor, showPhase: (phaseId: string) => void) {
  const { record, id: programId, phaseWorkouts } = editor
  const { set, history } = record
  // Read at the time of the call, not of the render, so code that goes on after an await sees the
  // latest phases.
  const current = () => history.current().phases
  const offerUndo = useUndoToast()

  const copying = useMutation({
    meta: { title: 'Error', failed: 'Failed to duplicate the phase' },
    mutationFn: async ({ phase, workouts }: { phase: EditorPhase; workouts: PhaseWorkoutItem[] }) => {
      // The server copies what it has stored, so pending edits must arrive there first. If one of
      // these saves fails, nothing has been copied yet.
      await Promise.all(workouts.map(({ id }) => flushWorkoutSave(id)))
      const copyId = newId()
      const weeks = phaseWeeks(current()).find(({ id }) => id === phase.id)!
      // The copy goes behind the last phase. With 9 weeks in all and a phase starting in week 5,
      // the shift is 9 + 1 - 5 = 5, so week 5 lands on week 10.
      const week_shift = totalWeeks(current()) + 1 - weeks.firstWeek
      // Waits for every request even if one fails, since the clean-up below needs the ids of all
      // copies that were made.
      const results = await Promise.allSettled(
        workouts.map(({ id, name }) =>
          duplicateWorkoutSession(id, {
            name,
            program_phase_id: copyId,
            ...(programId && { progressions_of_program: programId, week_shift }),
          }),
        ),
      )
      const made = results.flatMap((result) => (result.status === 'fulfilled' ? result.value.id : []))
      const failure = results.find((result) => result.status === 'rejected')
      if (failure) {
        // A copy that can't be deleted is passed over here, so that the coach is told of the first
        // failure.
        await Promise.allSettled(made.map(deleteWorkoutSession))
        throw failure.reason
      }
      // Past the check above no request has failed, so `made` has one id per workout in the same
      // order, and the index pairs each original with its copy.
      return { copyId, weeks, week_shift, copies: new Map(workouts.map(({ id }, at) => [id, made[at]!])) }
    },
    onSuccess: ({ copyId, weeks, week_shift, copies }, { phase, workouts }) => {
      // Edits made while the workouts were being copied are kept, as this is the program of now
      // and not of the click.
      const program = history.current()
      const schedule = presentSchedule(program.schedule, phaseWorkouts.known)
      const copy = { ...phase, id: copyId, name: `${phase.name} (Copy)` }
      // Undo must not take the copy's workouts off the calendar and leave the phase.
      history.reset({
        ...program,
        phases: [...program.phases, copy],
        schedule: [...schedule, ...copyEntries(schedule, phase.id, copyId, copies, week_shift)],
      })
      showPhase(copyId)
      void phaseWorkoutsChanged()
      const [noun, their] = workouts.length === 1 ? ['workout', 'its'] : ['workouts', 'their']
      toast.success('Phase duplicated', {
        description: `${workouts.length} ${noun} copied with ${their} calendar. Save the program to keep the new phase.`,
      })
      // Only workouts and their calendar entries were copied above. The loader passed on here
      // finds the activities that belong to the original phase.
      if (!programId) return
      void tellPhaseLeftOut({ kind: 'program', id: programId }, weeks, async () => {
        const activities = await queryClient.fetchQuery(programActivitiesQuery(programId))
        return activities.filter((one) => one.phase_id === phase.id)
      })
    },
  })

  return {
    add: () => {
      const phase = newEditorPhase(current().length)
      set((program) => ({ ...program, phases: [...program.phases, phase] }))
      return phase
    },
    change: (phaseId: string, changes: Partial<EditorPhase>) =>
      set((program) => ({
        ...program,
        phases: program.phases.map((phase) => (phase.id === phaseId ? { ...phase, ...changes } : phase)),
      })),
    remove: (phaseId: string) => {
      if (current().length <= 1) {
        toast.error('Cannot delete', { description: 'Program must have at least one phase' })
        return
      }
      const position = current().findIndex(({ id }) => id === phaseId)
      // Taken before the removal, while the phase still has its position.
      const name = phaseName(current()[position]!, position)
      const putBack = editor.removePhase(phaseId)
      const undo = async () => {
        if (await putBack()) showPhase(phaseId)
      }
      offerUndo('Phase deleted', undo, name)
    },
    duplicate: (phaseId: string) => {
      const phase = current().find(({ id }) => id === phaseId)
      if (!phase || copying.isPending) return
      // Undefined means not loaded yet. An empty list is fine and gives a copy without workouts.
      const workouts = phaseWorkouts.known.get(phaseId)
      if (!workouts) return void toast.info('The phase is still loading, try again in a moment')
      copying.mutate({ phase, workouts })
    },
    isDuplicating: copying.isPending,
  }
}
