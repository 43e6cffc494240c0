import { undoDeletions } from '@/hooks/editing/toastDeleted'
import type { RecordEditor } from '@/hooks/editing/useRecordEditor'
import { reportFailure } from '@/lib/core/failures'
import { moveProgramWeeks } from '@/lib/program/api'
import { programActivitiesChanged } from '@/lib/program/cache'
import { storedWeeks, weeksTaken, withoutPhase, withPhaseAgain } from '@/lib/program/deletedPhases'
import type { EditorProgram } from '@/lib/program/editor'

interface Editor {
  record: RecordEditor<EditorProgram>
  isSavedPhase: (phaseId: string) => boolean
  /** Deletes what was built in phases that were never saved, and returns what can be put back. */
  forgetUnsaved: (phaseIds: string[]) => Promise<string[]>
  store: () => Promise<boolean>
}

/** Takes a phase out of the program, with its weeks. Returns what puts it back, with its workouts and days. */
export function removePhase(editor: Editor, phaseId: string): () => Promise<boolean> {
  const { record, isSavedPhase, forgetUnsaved, store } = editor
  const program = record.history.current()
  const { phases, schedule } = program
  const at = phases.findIndex((phase) => phase.id === phaseId)
  const weeks = weeksTaken(phaseId, program)
  const length = weeks.lastWeek - weeks.firstWeek + 1
  const wasSaved = isSavedPhase(phaseId)
  const later = phases.slice(at + 1)

  /** The save that deletes a phase moves what is stored for later ones. One that was never saved is never deleted so. */
  const { storedAs } = storedWeeks(record.saved(), phases)
  async function moveLater(from: number, by: number) {
    if (!record.id || wasSaved || later.length === 0) return
    try {
      await moveProgramWeeks(record.id, storedAs(from), by)
    } catch (error) {
      reportFailure(error, { title: 'Error', failed: 'Failed to move what lies in later phases' })
    }
    void programActivitiesChanged(record.id)
  }
  const closeGap = () => moveLater(weeks.lastWeek + 1, -length)

  const forgetting = forgetUnsaved([phaseId]).then(async (deleted) => {
    await closeGap()
    return deleted
  })
  changeWeeks(record, (program) => ({
    ...program,
    phases: program.phases.toSpliced(at, 1),
    schedule: withoutPhase(program.schedule, weeks),
  }))

  return async () => {
    // A save since then has deleted it on the server, too.
    const isDeleted = wasSaved && !isSavedPhase(phaseId)
    const deleted = [...(await forgetting), ...(isDeleted ? [phaseId] : [])]
    await moveLater(weeks.firstWeek, length)
    if (deleted.length > 0 && !(await undoDeletions(deleted))) {
      await closeGap()
      return false
    }
    const position = positionOf(phaseId, record) ?? at
    changeWeeks(record, (program) => ({
      ...program,
      phases: program.phases.toSpliced(position, 0, phases[at]!),
      schedule: withPhaseAgain(program.schedule, weeks, schedule),
    }))
    // The server has put its weeks back: the calendar that is stored must not stay behind.
    if (isDeleted || (!wasSaved && later.some((phase) => isSavedPhase(phase.id)))) await store()
    return true
  }
}

/** A calendar with other week numbers: its undo would bring the old ones back. */
function changeWeeks({ set, history }: Editor['record'], update: (program: EditorProgram) => EditorProgram) {
  set(update)
  history.reset(history.current())
}

/** Behind the phases that it followed when saved, also when one of them has gone and come back meanwhile. */
function positionOf(phaseId: string, { saved, history }: Editor['record']): number | undefined {
  const order = saved()?.phases.map((phase) => phase.id) ?? []
  const at = order.indexOf(phaseId)
  return at < 0 ? undefined : history.current().phases.findLastIndex(({ id }) => order.slice(0, at).includes(id)) + 1
}
