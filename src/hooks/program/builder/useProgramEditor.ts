import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useOrgOfRecord } from '@/hooks/core/useOrgSwitch'
import { sendUndo, undoDeletions } from '@/hooks/editing/toastDeleted'
import { useRecordEditor } from '@/hooks/editing/useRecordEditor'
import { toast } from '@/hooks/toast'
import { useLeadOn } from '@/hooks/useLeadOn'
import { deleteEditedWorkout } from '@/hooks/workout/useWorkoutEditor'
import { pluralize } from '@/lib/base/text'
import { reportFailure } from '@/lib/core/failures'
import { deleteProgram, deleteProgramActivity, fetchProgram } from '@/lib/program/api'
import { knownActivities, phaseWorkoutsChanged, programActivitiesChanged, programsChanged } from '@/lib/program/cache'
import {
  type EditorPhase,
  type EditorProgram,
  newEditorProgram,
  phaseName,
  type WorkoutsByPhase,
} from '@/lib/program/editor'
import type { ProgramScheduleEntry } from '@/lib/program/records'
import type { WorkoutSession } from '@/lib/workout/records'
import { copyProgram, isFreshCopy, takeDraft } from './copies'
import { programSource } from './programSource'
import { removePhase } from './removePhase'
import { usePhaseWorkouts } from './usePhaseWorkouts'

const LIBRARY = '/master-programs'
const SAVED_AT_ONCE =
  'Changes inside workouts, their names and order, Fatigue and other items of the calendar are saved already and stay.'
const programPath = (id: string) => `/program/edit/${encodeURIComponent(id)}`

/** What the coach looks at. It comes along when a new program gets a page of its own. */
export interface BuilderPlace {
  /** "calendar" or the id of a phase; at first the first phase. */
  view: string | null
  workoutId: string | null
}

/** The program being built and its record: loading, saving, reverting and duplicating. */
export function useProgramEditor(routeId: string | undefined, place: BuilderPlace) {
  const navigate = useLeadOn()
  const orgId = useOrgId()
  /** A copy counts as unsaved until its first "Save": discarding it removes it. */
  const [isUnsavedCopy, setIsUnsavedCopy] = useState(() => isFreshCopy(routeId))
  const [isDuplicating, setIsDuplicating] = useState(false)
  const [nameError, setNameError] = useState<string | null>(null)
  /** A new program starts with its name. */
  const [isDetailsOpen, setIsDetailsOpen] = useState(!routeId)
  const knownWorkouts = useRef<WorkoutsByPhase>(new Map())
  /** By this page, since the last save. Those of a phase that isn't saved yet go with it. */
  const deletedWorkouts = useRef<string[]>([])
  const addedWorkouts = useRef<string[]>([])
  const leftOut = useRef<EditorPhase[]>([])

  const record = useRecordEditor<EditorProgram>({
    kind: 'program',
    id: routeId ?? null,
    right: 'can_edit_training',
    blank: newEditorProgram,
    ...programSource(
      orgId,
      () => knownWorkouts.current,
      (phases) => {
        leftOut.current = phases
      },
    ),
    undo: { only: 'schedule', limit: 50, coalesceMs: 0 },
    title: 'Error',
    failed: !routeId && isDetailsOpen ? 'Failed to create program' : 'Failed to save program',
  })
  useOrgOfRecord(record.orgId)
  const { value: program, set, history, id } = record
  const phaseWorkouts = usePhaseWorkouts(record.value.phases, place.view)
  const workouts = phaseWorkouts.known
  useLayoutEffect(() => {
    knownWorkouts.current = workouts
  })

  const begin = useEffectEvent(() => {
    const draft = id && takeDraft(id)
    if (draft) history.replace(draft)
  })
  const isReady = id !== null
  useEffect(() => {
    if (isReady) begin()
  }, [isReady])

  const giveUp = useEffectEvent((error: unknown) => {
    reportFailure(error, { title: 'Error', failed: 'Failed to load program' })
    navigate(LIBRARY, { replace: true })
  })
  useEffect(() => {
    if (record.loadError) giveUp(record.loadError)
  }, [record.loadError])

  const change = (changes: Partial<EditorProgram>) => {
    if (changes.name?.trim()) setNameError(null)
    set((program) => ({ ...program, ...changes }))
  }

  /** True once everything is stored that stands on the page. */
  async function store(givenName?: string): Promise<boolean> {
    const name = (givenName ?? history.current().name).trim()
    if (!name) {
      setNameError('Program name is required')
      setIsDetailsOpen(true)
      return false
    }
    if (!orgId) {
      toast.error('Error', { description: 'No organization selected' })
      return false
    }
    setNameError(null)
    if (name !== history.current().name) change({ name })
    // Whoever asks during a save means what was changed since; the first one reports.
    if (record.status === 'saving') return record.flush()
    const settled = [...deletedWorkouts.current, ...addedWorkouts.current]
    if (!(await record.save())) return false
    for (const workouts of [deletedWorkouts, addedWorkouts]) {
      workouts.current = workouts.current.filter((one) => !settled.includes(one))
    }
    setIsUnsavedCopy(false)
    followDeletions()
    return true
  }

  /** What is typed on after the save stays, and the phase with it until the next one. */
  function followDeletions() {
    const names = leftOut.current.map((phase) => `"${phase.name}"`).join(', ')
    if (!names || record.isDirty()) return
    toast.info(`${names} is no longer there`, { description: 'It was deleted in another tab or by somebody else.' })
    record.reload()
  }

  async function save(givenName?: string): Promise<boolean> {
    const isSaved = await store(givenName)
    if (isSaved) toast.success('Saved', { description: `${history.current().name} has been saved` })
    return isSaved
  }

  /** The page of a new program becomes that of the stored one, so that a reload finds it. */
  function goOnAtItsOwnPath() {
    const savedId = record.currentId()
    if (!routeId && savedId && !record.isDirty()) navigate(programPath(savedId), { replace: true, state: place })
  }

  /** False when it is not stored: then its form stays open. */
  async function create(): Promise<boolean> {
    if (!(await store())) return false
    setIsDetailsOpen(false)
    toast.success('Program created', { description: 'Now add workouts to Phase 1' })
    goOnAtItsOwnPath()
    return true
  }

  const isSavedPhase = (phaseId: string) => record.saved()?.phases.some((phase) => phase.id === phaseId) ?? false

  /**
   * Phases that were never saved leave nothing behind. The server clears away what could not be deleted. Returns what was,
   * for `undoDeletions`.
   */
  async function forgetUnsaved(phaseIds: string[]): Promise<string[]> {
    const unsaved = phaseIds.filter((phaseId) => !isSavedPhase(phaseId))
    const workoutIds = unsaved.flatMap((phaseId) => workouts.get(phaseId) ?? []).map((workout) => workout.id)
    const activities = knownActivities(id).filter((activity) => unsaved.includes(activity.phase_id))
    const ids = [...workoutIds, ...activities.map((activity) => activity.id)]
    if (ids.length === 0) return []
    const results = await Promise.allSettled([
      ...workoutIds.map(deleteEditedWorkout),
      ...activities.map((activity) => deleteProgramActivity(id!, activity.id)),
    ])
    const failed = results.filter((result) => result.status === 'rejected')
    if (failed.length > 0) console.error('Failed to remove a workout of an unsaved phase:', failed)
    if (id) void programActivitiesChanged(id)
    return ids.filter((_, at) => results[at]!.status === 'fulfilled')
  }

  /** Days that a later edit of the calendar has left out, since their workout was gone, come back too. */
  const withDays = (schedule: ProgramScheduleEntry[], days: ProgramScheduleEntry[]) => [
    ...schedule,
    ...days.filter((day) => !schedule.some((entry) => entry.id === day.id)),
  ]

  const phaseOf = (workoutId: string) => [...workouts].find(([, list]) => list?.some(({ id }) => id === workoutId))?.[0]

  function workoutRemoved(workoutId: string): () => void {
    const days = history.current().schedule.filter((entry) => entry.workout_id === workoutId)
    const wasAdded = addedWorkouts.current.includes(workoutId)
    const forget = () => {
      for (const list of [addedWorkouts, deletedWorkouts])
        list.current = list.current.filter((one) => one !== workoutId)
    }
    forget()
    if (!wasAdded && isSavedPhase(phaseOf(workoutId) ?? '')) deletedWorkouts.current.push(workoutId)
    return () => {
      forget()
      if (wasAdded) addedWorkouts.current.push(workoutId)
      set((program) => ({
        ...program,
        schedule: withDays(program.schedule, days),
        workoutChanges: program.workoutChanges - 1,
      }))
    }
  }

  /**
   * Back to the last saved version: what was deleted since comes back, and what was added or never saved goes. False when
   * that failed: the next try goes on from there.
   */
  async function dropChanges(): Promise<boolean> {
    const deleted = deletedWorkouts.current.splice(0)
    if (deleted.length > 0 && !(await undoDeletions(deleted))) {
      deletedWorkouts.current.push(...deleted)
      return false
    }
    const added = addedWorkouts.current.splice(0)
    const results = await Promise.allSettled(added.map(deleteEditedWorkout))
    const failure = results.find((result) => result.status === 'rejected')
    if (added.length > 0) void phaseWorkoutsChanged()
    if (failure) {
      addedWorkouts.current.push(...added.filter((_, at) => results[at]!.status === 'rejected'))
      reportFailure(failure.reason, { title: 'Error', failed: 'Failed to remove a workout' })
      return false
    }
    void forgetUnsaved(history.current().phases.map((phase) => phase.id))
    return true
  }

  // Closing the tab discards, too.
  useEffect(() => {
    const bringBack = () => {
      const deleted = deletedWorkouts.current.splice(0)
      if (deleted.length > 0) sendUndo(deleted).catch(() => {})
    }
    window.addEventListener('pagehide', bringBack)
    return () => window.removeEventListener('pagehide', bringBack)
  }, [])

  /** What "Revert" and "Discard" delete for good, and what they can't take back, in words. */
  function revertNotes(): string {
    const all = [...workouts.values()].flatMap((list) => list ?? [])
    const unsaved = program.phases.filter((phase) => !isSavedPhase(phase.id))
    const added = all.filter(({ id }) => addedWorkouts.current.includes(id)).map(({ name }) => `"${name}"`)
    return [
      ...unsaved.flatMap((phase) => {
        const count = workouts.get(phase.id)?.length ?? 0
        const name = phaseName(phase, program.phases.indexOf(phase))
        return count > 0 ? `"${name}" isn't saved yet: it goes with its ${pluralize(count, 'workout')}.` : []
      }),
      ...(added.length > 0 ? [`What was added since the last save is deleted: ${added.join(', ')}.`] : []),
      ...(all.length > 0 ? [SAVED_AT_ONCE] : []),
    ].join(' ')
  }

  async function revert() {
    const saved = record.saved()
    if (!saved) return
    // Each single "Undo" still on offer would put back a second time what comes back now.
    toast.dismiss()
    const deleted = new Set(deletedWorkouts.current)
    if (!(await dropChanges())) return
    history.reset(saved)
    toast.info('Reverted', { description: 'Changes discarded' })
    const days = saved.schedule.filter((entry) => deleted.has(entry.workout_id))
    if (days.length > 0 && !(await areStored(days))) change({ workoutChanges: saved.workoutChanges + 1 })
  }

  /** Another tab may have saved the program while a workout was gone, and so without its days. */
  async function areStored(days: ProgramScheduleEntry[]): Promise<boolean> {
    const stored = await fetchProgram(id!).catch(() => null)
    const ids = new Set(stored?.program.schedule_json?.map((entry) => entry.id))
    return !stored || days.every((day) => ids.has(day.id))
  }

  /** When the page is left without saving. */
  function discard() {
    if (isUnsavedCopy && id) void deleteProgram(id).then(programsChanged, () => {})
    else void dropChanges()
  }

  async function duplicate() {
    setIsDuplicating(true)
    try {
      if (!id) {
        // Nothing of it is stored yet: the program on the page becomes the copy.
        change({ name: `${history.current().name.trim() || 'Untitled'} (Copy)` })
      } else {
        const copyId = await copyProgram(orgId, id, history.current(), workouts)
        const saved = record.saved()
        // The edits go on in the copy, so nothing is left here to ask about.
        if (saved) flushSync(() => history.reset(saved))
        navigate(programPath(copyId))
      }
      toast.success('Program duplicated', { description: 'You are now editing the copy' })
    } catch (error) {
      reportFailure(error, { title: 'Error', failed: 'Failed to duplicate the program' })
    } finally {
      setIsDuplicating(false)
    }
  }

  const isDirty = () => record.isDirty() || isUnsavedCopy
  const discardNotes = isUnsavedCopy
    ? "This copy isn't saved yet. Discard deletes it with its workouts."
    : revertNotes()
  return {
    record,
    /** What `RecordEditorDialogs` asks about. */
    prompts: { prompts: record.prompts, flush: record.flush, isDirty },
    question: discardNotes && `You have unsaved changes. ${discardNotes} What would you like to do?`,
    revertNotes,
    program,
    id,
    isLoading: record.isLoading || record.loadError !== undefined,
    status: record.status === 'saved' && isUnsavedCopy ? ('unsaved' as const) : record.status,
    isDirty,
    change,
    /** For leaving: nobody is led elsewhere. */
    save,
    handleSave: async () => {
      if (await save()) goOnAtItsOwnPath()
    },
    create,
    revert,
    discard,
    removePhase: (phaseId: string) => removePhase({ record, isSavedPhase, forgetUnsaved, store }, phaseId),
    /** To a phase, by this page. */
    workoutAdded: ({ id, program_phase_id }: WorkoutSession) => {
      if (isSavedPhase(program_phase_id ?? '')) addedWorkouts.current.push(id)
    },
    workoutRemoved,
    duplicate,
    isDuplicating,
    details: { open: isDetailsOpen && (record.canEdit || id !== null), onOpenChange: setIsDetailsOpen },
    nameError,
    phaseWorkouts,
  }
}

export type ProgramEditor = ReturnType<typeof useProgramEditor>
