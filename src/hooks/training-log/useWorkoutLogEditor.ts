import { useEffect, useState } from 'react'
import { useRecordEditor } from '@/hooks/editing/useRecordEditor'
import { toast } from '@/hooks/toast'
import { newId } from '@/lib/base/ids'
import { LAST_WINS } from '@/lib/base/objects'
import { isSameValue } from '@/lib/base/sameValue'
import { savesSettled } from '@/lib/base/saveChain'
import { ApiError } from '@/lib/core/apiError'
import { isChangedElsewhere } from '@/lib/core/changedElsewhere'
import { Refusal } from '@/lib/core/failures'
import {
  completeWorkoutLog,
  createWorkoutLog,
  deleteWorkoutSetLogs,
  fetchClientWorkoutLogs,
  saveWorkoutSetLogs,
} from '@/lib/training-log/api'
import {
  findWorkout,
  knownWorkoutLogs,
  readLoadUnit,
  readWorkoutLogs,
  workoutLogsChanged,
} from '@/lib/training-log/cache'
import {
  EMPTY_LOG_FORM,
  filledSetCount,
  findTargetLog,
  isCardioTarget,
  type LogForm,
  LogMemory,
  type LogSessionRef,
  type LogTarget,
  type LogWrite,
  logFormOf,
  notesOf,
  sessionLogInput,
  storedPartsOf,
} from '@/lib/training-log/logForm'
import type { SetLog, WorkoutLog } from '@/lib/training-log/records'

const KIND = 'workout log'
const AUTOSAVE_MS = 900

const isSameForm = (one: LogForm, other: LogForm) => isSameValue(storedPartsOf(one), storedPartsOf(other))

/** The form of the log-workout dialog for one opening: a calendar session saves by itself, a stored log on request. */
export function useWorkoutLogEditor(target: LogTarget, clientId: string, orgId?: string) {
  const [writer] = useState(() => new LogWriter(target, clientId, orgId))
  const [hasFailed, setHasFailed] = useState(false)
  const isSession = target.kind === 'session'

  const noting = async (saving: Promise<unknown>) => {
    try {
      await saving
      setHasFailed(false)
    } catch (error) {
      setHasFailed(true)
      throw error
    }
  }

  const editor = useRecordEditor<LogForm>({
    kind: KIND,
    right: 'can_edit_training',
    id: isSession ? target.session.id : target.logId,
    blank: () => EMPTY_LOG_FORM,
    load: writer.load,
    update: async (id, form, { follows }, before = EMPTY_LOG_FORM) => {
      if (follows === undefined) writer.replaceNotes()
      await noting(writer.save(form, before))
      return { id }
    },
    // By themselves, so that the sets count as stored while the client's notes are in question.
    saveRelated: (_, form, before = EMPTY_LOG_FORM) => noting(writer.saveNotes(form, before)),
    isSame: isSameForm,
    autoSaveDelay: isSession ? AUTOSAVE_MS : undefined,
    nameOf: () => writer.log?.workout_name || (isSession ? target.session.name : 'Workout'),
    failed: 'Could not save',
    failedAfterClosing: 'The last entries of the workout were not saved',
  })

  // Declared after the editor: when both go away, its last save is already under way.
  useEffect(() => writer.open(), [writer])

  return {
    ...editor,
    log: writer.log,
    isCardio: isCardioTarget(target, writer.log),
    hasSaved: writer.hasSaved,
    hasFailed,
  }
}

/** The server's side of one opening. */
class LogWriter {
  log: WorkoutLog | undefined
  hasSaved = false
  #logId = newId()
  #memory = new LogMemory(EMPTY_LOG_FORM)
  #isOpen = false
  #hasTold = false
  /** Notes whose save failed: they may have arrived all the same. */
  readonly #triedNotes = new Set<string | null>()
  #isReplacingNotes = false
  readonly #target: LogTarget
  readonly #clientId: string
  readonly #orgId: string | undefined

  constructor(target: LogTarget, clientId: string, orgId: string | undefined) {
    this.#target = target
    this.#clientId = clientId
    this.#orgId = orgId
  }

  /** While the dialog is open other views need not follow every letter; they do when it closes. */
  open() {
    this.#isOpen = true
    return () => {
      this.#isOpen = false
      if (this.hasSaved) void workoutLogsChanged(this.#clientId)
    }
  }

  load = async () => {
    const target = this.#target
    if (target.kind === 'log') {
      // The dialog of its calendar session may have closed a moment ago.
      const sessionId = findTargetLog(knownWorkoutLogs(this.#clientId), target)?.client_session_id
      if (sessionId) await savesSettled(`${KIND}:${sessionId}`)
    }
    this.log = findTargetLog(await readWorkoutLogs(this.#clientId), target)
    if (target.kind === 'log' && !this.log) throw new Refusal('Log not found')
    if (this.log) this.#logId = this.log.id
    const workoutId = target.kind === 'session' ? target.session.workoutSessionId : this.log?.source_workout_session_id
    const workout = workoutId && !isCardioTarget(target, this.log) ? await findWorkout(workoutId) : null
    const value = logFormOf(target, this.log, workout?.content_json, await readLoadUnit(this.#clientId))
    this.#memory = new LogMemory(value, this.log?.set_logs)
    return { value }
  }

  save = async (form: LogForm, before: LogForm) => {
    const write = this.#memory.writeOf(form, before, isCardioTarget(this.#target, this.log))
    const isStored = Boolean(this.log) || this.hasSaved
    // A log that loses its last set is no workout done any more; one that is finished without any is.
    const isFinishedLast = isStored && filledSetCount(form) === 0
    if (isFinishedLast) await this.#deleteSets(write)
    if (this.#target.kind === 'session') await this.#saveSession(this.#target.session, form, write)
    else if (write.sets.length > 0) this.#tellOfOthers(await saveWorkoutSetLogs(this.#logId, write.sets))
    if (!isFinishedLast) await this.#deleteSets(write)
    if (this.#target.kind === 'log') await completeWorkoutLog(this.#logId, write.figures)
    this.#memory.saved()
    this.hasSaved = true
    if (!this.#isOpen) void workoutLogsChanged(this.#clientId)
  }

  /** The person has been asked about the notes that somebody else has written meanwhile. */
  replaceNotes = () => {
    this.#isReplacingNotes = true
  }

  saveNotes = async (form: LogForm, before: LogForm) => {
    const notes = notesOf(form)
    const seen = [notesOf(before), ...this.#triedNotes]
    const was = this.#isReplacingNotes ? LAST_WINS : seen.map((one) => ({ notes: one }))
    if (seen.some((one) => one !== notes)) {
      try {
        if (this.#target.kind === 'log') await completeWorkoutLog(this.#logId, { notes }, was)
        else await createWorkoutLog({ ...this.#idsOf(this.#target.session), status: 'in_progress', notes }, was)
      } catch (error) {
        if (!isChangedElsewhere(error)) this.#triedNotes.add(notes)
        throw error
      }
    }
    this.#triedNotes.clear()
    this.#isReplacingNotes = false
  }

  async #deleteSets({ setIdsToDelete }: LogWrite) {
    if (setIdsToDelete.length > 0) await deleteWorkoutSetLogs(this.#logId, setIdsToDelete)
    this.#memory.deleted(setIdsToDelete)
  }

  #idsOf = ({ id }: LogSessionRef) => ({
    id: this.#logId,
    org_id: this.#orgId || this.log?.org_id || '',
    client_id: this.#clientId,
    client_session_id: id,
  })

  async #saveSession(session: LogSessionRef, form: LogForm, write: LogWrite) {
    const send = () => createWorkoutLog(sessionLogInput(session, this.log, form, write, this.#idsOf(session)))
    const stored = await send().catch(async (error) => {
      await this.#takeOther(error)
      return send()
    })
    // What the client has finished or recorded meanwhile keeps its times.
    this.log = { ...stored, set_logs: stored.set_logs ?? [] }
    this.#tellOfOthers(this.log.set_logs)
  }

  /** The client logs on their phone while the coach does: the same set would count twice. */
  #tellOfOthers(stored: SetLog[]) {
    if (this.#hasTold || !this.#memory.lacks(stored)) return
    this.#hasTold = true
    toast.warning('This workout is being logged elsewhere, too', {
      description: 'Those sets are stored beside yours. Close the log and open it again to see them.',
    })
  }

  /** The client has begun a log of the same session meanwhile: it becomes the one to write to. */
  async #takeOther(error: unknown) {
    const otherId =
      error instanceof ApiError && (error.response as { existing_workout_log_id?: string }).existing_workout_log_id
    if (!otherId) throw error
    this.log = (await fetchClientWorkoutLogs(this.#clientId)).find(({ id }) => id === otherId)
    this.#logId = otherId
  }
}
