import { toast } from '@/hooks/toast'
import { newId } from '@/lib/base/ids'
import { type ProgramAssignmentResult, requestProgramAssignment } from '@/lib/program/api'
import type { ProgramRun } from '@/lib/program/run'

/** The ids of plans whose answer is still to come or was lost: the next try with the same wishes makes no second plan. */
const idsUnderWay = new Map<string, string>()

function idFor(wish: string) {
  const id = idsUnderWay.get(wish) ?? newId()
  idsUnderWay.set(wish, id)
  return id
}

/** Gives clients a program and says when its progressions could not come along. Callers report the results. */
export async function assignProgram(
  programId: string,
  clientIds: string[],
  options?: { startDate?: string; run?: Partial<ProgramRun> },
): Promise<ProgramAssignmentResult[]> {
  const wishes = clientIds.map((clientId) => JSON.stringify([programId, clientId, options]))
  const results = await requestProgramAssignment(programId, clientIds, { ...options, planIds: wishes.map(idFor) })
  for (const wish of wishes) idsUnderWay.delete(wish)
  const note = results.find((result) => result.progressions_note)?.progressions_note
  if (note) toast.info('Progressions not copied', { description: note })
  return results
}
