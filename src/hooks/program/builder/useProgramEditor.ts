import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { useNavigate } from 'react-router'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useOrgOfRecord } from '@/hooks/core/useOrgSwitch'
import { useRecordEditor } from '@/hooks/editing/useRecordEditor'
import { toast } from '@/hooks/toast'
import { deleteEditedWorkout } from '@/hooks/workout/useWorkoutEditor'
import { reportFailure } from '@/lib/core/failures'
import { deleteProgram, deleteProgramActivity } from '@/lib/program/api'
import { knownActivities, programActivitiesChanged, programsChanged } from '@/lib/program/cache'
import { type EditorProgram, newEditorProgram, type WorkoutsByPhase } from '@/lib/program/editor'
import { copyProgram, isFreshCopy, takeDraft } from './copies'
import { programSource } from './programSource'
import { usePhaseWorkouts } from './usePhaseWorkouts'

const LIBRARY = '/master-programs'
const programPath = (id: string) => `/program/edit/${encodeURIComponent(id)}`

/** What the coach looks at. It comes along when a new program gets a page of its own. */
export interface BuilderPlace {
  /** "calendar" or the id of a phase; at first the first phase. */
  view: string | null
  workoutId: string | null
}

/** The program being built and its record: loading, saving, reverting and duplicating. */
export function useProgramEditor(routeId: string | undefined, place: BuilderPlace) {
  const navigate = useNavigate()
  const orgId = useOrgId()
  /** A copy counts as unsaved until its first "Save": discarding it removes it. */
  const [isUnsavedCopy, setIsUnsavedCopy] = useState(() => isFreshCopy(routeId))
  const [isDuplicating, setIsDuplicating] = useState(false)
  const [nameError, setNameError] = useState<string | null>(null)
  /** A new program starts with its name. */
  const [isDetailsOpen, setIsDetailsOpen] = useState(!routeId)
  const knownWorkouts = useRef<WorkoutsByPhase>(new Map())

  const record = useRecordEditor<EditorProgram>({
    kind: 'program',
    id: routeId ?? null,
    right: 'can_edit_training',
    blank: newEditorProgram,
    ...programSource(orgId, () => knownWorkouts.current),
    undo: { only: 'schedule', limit: 50, coalesceMs: 0 },
    nameOf: (program) => program.name,
    title: 'Error',
    failed: !routeId && isDetailsOpen ? 'Failed to create program' : 'Failed to save program',
  })
  useOrgOfRecord(record.orgId)
  const { set, history, id } = record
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
    if (!(await record.save())) return false
    setIsUnsavedCopy(false)
    return true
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

  /** Phases that were never saved leave nothing behind. Nobody waits for it; the server clears away what stays. */
  function forgetUnsaved(phaseIds: string[]) {
    const saved = new Set(record.saved()?.phases.map((phase) => phase.id))
    const unsaved = phaseIds.filter((phaseId) => !saved.has(phaseId))
    const removals = [
      ...unsaved.flatMap((phaseId) => workouts.get(phaseId) ?? []).map((workout) => deleteEditedWorkout(workout.id)),
      ...knownActivities(id)
        .filter((activity) => unsaved.includes(activity.phase_id))
        .map((activity) => deleteProgramActivity(id!, activity.id)),
    ]
    if (removals.length === 0) return
    void Promise.allSettled(removals).then((results) => {
      const failed = results.filter((result) => result.status === 'rejected')
      if (failed.length > 0) console.error('Failed to remove a workout of an unsaved phase:', failed)
      if (id) void programActivitiesChanged(id)
    })
  }

  const discardUnsavedPhases = () => forgetUnsaved(history.current().phases.map((phase) => phase.id))

  function revert() {
    const saved = record.saved()
    if (!saved) return
    discardUnsavedPhases()
    history.reset(saved)
    toast.info('Reverted', { description: 'Changes discarded' })
  }

  /** When the page is left without saving. */
  function discard() {
    discardUnsavedPhases()
    if (isUnsavedCopy && id) void deleteProgram(id).then(programsChanged, () => {})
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
  return {
    record,
    /** What `RecordEditorDialogs` asks about. */
    prompts: { prompts: record.prompts, flush: record.flush, isDirty },
    program: record.value,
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
    forgetUnsaved,
    duplicate,
    isDuplicating,
    details: { open: isDetailsOpen && (record.canEdit || id !== null), onOpenChange: setIsDetailsOpen },
    nameError,
    phaseWorkouts,
  }
}

export type ProgramEditor = ReturnType<typeof useProgramEditor>
