import { changesOfOwn } from '@/lib/base/objects'
import { isSameValue } from '@/lib/base/sameValue'
import { isNotFound, isTakenId } from '@/lib/core/apiError'
import { Refusal } from '@/lib/core/failures'
import type { Loaded, RecordWrites } from '@/lib/core/storedRecord'
import {
  createProgram,
  createProgramPhase,
  deleteProgramPhase,
  fetchProgram,
  fetchProgramActivities,
  fetchProgramPhases,
  fetchProgramTags,
  saveProgramTags,
  updateProgram,
  updateProgramPhase,
} from '@/lib/program/api'
import { programSaved } from '@/lib/program/cache'
import { deletedPhases } from '@/lib/program/deletedPhases'
import {
  type EditorPhase,
  type EditorProgram,
  editorProgramOf,
  phaseBody,
  presentSchedule,
  programBody,
  type WorkoutsByPhase,
} from '@/lib/program/editor'
import { fetchWorkoutSessions } from '@/lib/workout/api'

/**
 * How the builder reads and stores a program. A save that broke off half way is completed by the next one. `leftOut` hears
 * of phases that are no longer stored, since somebody else has deleted them.
 */
export function programSource(
  orgId: string,
  workouts: () => WorkoutsByPhase,
  leftOut: (phases: EditorPhase[]) => void,
): RecordWrites<EditorProgram> & { load: (id: string) => Promise<Loaded<EditorProgram>> } {
  const bodyOf = (program: EditorProgram) => ({
    ...programBody(program),
    schedule_json: presentSchedule(program.schedule, workouts()),
  })
  return {
    nameOf: (program) => program.name,
    load: async (id) => {
      const [{ program, phases }, tagIds] = await Promise.all([fetchProgram(id), fetchProgramTags(id)])
      return { value: editorProgramOf(program, phases, tagIds), revision: program.revision, org_id: program.org_id }
    },
    create: (program, fields) =>
      createProgram({ org_id: orgId, equipment_json: ['Full gym'], ...bodyOf(program), ...fields }),
    update: (id, program, fields, before) => {
      const { name, description, image_url, ...body } = bodyOf(program)
      const seen = before && programBody(before)
      // The revision doesn't follow these: what wasn't changed here may have been changed elsewhere.
      const own = changesOfOwn(seen && { name: seen.name, description: seen.description, image_url: seen.image_url }, {
        name,
        description,
        image_url,
      })
      return updateProgram(id, { ...body, ...own, ...fields }).catch((error) => {
        // Made anew, it would be a program of empty phases.
        throw isNotFound(error) ? new Refusal('It has been deleted meanwhile, with its workouts.') : error
      })
    },
    saveRelated: async (id, program, before) => {
      leftOut(await savePhases(orgId, id, program, before))
      const hasSameTags = isSameValue(program.tagIds.toSorted(), before?.tagIds.toSorted() ?? [])
      if (!hasSameTags) await saveProgramTags(id, program.tagIds, before?.tagIds)
    },
    changed: () => programSaved(),
  }
}

/**
 * Removes only what was removed here: somebody else may have added a phase meanwhile. One that they have deleted comes back
 * only for what was written or built in it here. Returns the others.
 */
async function savePhases(orgId: string, id: string, { phases }: EditorProgram, before?: EditorProgram) {
  const stored = new Set((await fetchProgramPhases(id)).map((phase) => phase.id))
  const leftOut: EditorPhase[] = []
  for (const phase of deletedPhases(before, phases)) {
    if (stored.has(phase.id)) await deleteProgramPhase(id, phase.id, phase)
  }
  for (const [position, phase] of phases.entries()) {
    const body = phaseBody(phase, position)
    const old = before?.phases.find(({ id }) => id === phase.id)
    if (stored.has(phase.id)) {
      // What wasn't changed here, such as its length, may have been changed elsewhere.
      const changes = changesOfOwn(old && phaseBody(old, position), body)
      await updateProgramPhase(id, phase.id, { ...changes, order_index: position })
    } else if (stored.size > 0 && isSameValue(old, phase) && !(await isBuiltIn(orgId, id, phase))) {
      leftOut.push(phase)
    } else {
      const made = { org_id: orgId, duration_type: 'weeks' as const, ...body }
      await createProgramPhase(id, { id: phase.id, ...made }).catch((error) => {
        // It is in the program whose name was typed over after a reload.
        if (isTakenId(error)) return createProgramPhase(id, made)
        throw error
      })
    }
  }
  return leftOut
}

async function isBuiltIn(orgId: string, programId: string, phase: EditorPhase) {
  const workouts = await fetchWorkoutSessions(orgId, { programPhaseId: phase.id })
  return workouts.length > 0 || (await fetchProgramActivities(programId)).some(({ phase_id }) => phase_id === phase.id)
}
