import { toast } from '@/hooks/toast'
import { type ProgramAssignmentResult, requestProgramAssignment } from '@/lib/program/api'
import type { ProgramRun } from '@/lib/program/run'

/** Gives clients a program and says when its progressions could not come along. Callers report the results. */
export async function assignProgram(
  programId: string,
  clientIds: string[],
  options?: { startDate?: string; run?: Partial<ProgramRun> },
): Promise<ProgramAssignmentResult[]> {
  const results = await requestProgramAssignment(programId, clientIds, options)
  const note = results.find((result) => result.progressions_note)?.progressions_note
  if (note) toast.info('Progressions not copied', { description: note })
  return results
}
