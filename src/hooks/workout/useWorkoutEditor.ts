import { useEffect, useMemo, useState } from 'react'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useCurrentOrgSettings } from '@/hooks/settings/useOrgSettings'
import { toast } from '@/hooks/toast'
import { useLatest } from '@/hooks/useLatest'
import { type SaveStatus, useSaveChain } from '@/hooks/useSaveChain'
import { type UndoControls, useUndoableState } from '@/hooks/useUndoableState'
import { useUnfinishedWork } from '@/hooks/useUnfinishedWork'
import { isSameValue } from '@/lib/base/sameValue'
import { flushRecord, savesSettled } from '@/lib/base/saveChain'
import { fetchWorkoutSession, isChangedElsewhere, updateWorkoutSession } from '@/lib/workout/api'
import { type WorkoutStats, workoutStats } from '@/lib/workout/counts'
import { newWorkout } from '@/lib/workout/factories'
import type { ContentRevision, EditorWorkout, Following, WorkoutSession } from '@/lib/workout/records'
import { RevisionTrail } from '@/lib/workout/revisionTrail'
import { editorWorkoutOf } from '@/lib/workout/sections'
import { useWorkoutActions, type WorkoutActions } from './useWorkoutActions'

interface WorkoutEditorOptions {
  workoutId: string | null | undefined
  isCardio?: boolean
  autoSave?: boolean
  autoSaveDelay?: number
  onSaveComplete?: () => void
}

export interface WorkoutEditorState extends WorkoutActions {
  workout: EditorWorkout
  workoutHistory: UndoControls<EditorWorkout>
  setWorkout: (update: EditorWorkout | ((workout: EditorWorkout) => EditorWorkout)) => void
  stats: WorkoutStats
  saveStatus: SaveStatus
  saveWorkout: () => Promise<boolean>
  isLoading: boolean
  /** Nothing can be edited or saved until a load has succeeded. */
  loadFailed: boolean
  reload: () => void
  /** Id of the stored record once it is loaded. */
  dbId: string | null
  focusedSectionId: string | null
  setFocusedSectionId: (sectionId: string | null) => void
  openExerciseDetailsId: string | null
  setOpenExerciseDetailsId: (rowId: string | null) => void
}

const recordKeyOf = (workoutId: string) => `workout:${workoutId}`

/** Waits until the latest edits of a workout are stored, whoever edits it. Never rejects. */
export const flushWorkoutSave = (workoutId: string) => flushRecord(recordKeyOf(workoutId))

/** Sends only what this editor knows; the server keeps the rest of the document, such as a cardio schedule. */
export const persistWorkoutContent = (
  workoutId: string,
  { notes, sections }: EditorWorkout,
  about: ContentRevision & Following = {},
) =>
  updateWorkoutSession(workoutId, {
    estimated_minutes: 2 * workoutStats(sections).totalSets,
    content_json: { notes, sections },
    ...about,
  })

/** With a trail once it has succeeded. */
interface Load {
  workoutId: string
  trail?: RevisionTrail
}

/** One stored workout being edited, saved by itself after a pause. The phone and inline editors run on it. */
export function useWorkoutEditor({
  workoutId,
  isCardio = false,
  autoSave = false,
  autoSaveDelay = 1500,
  onSaveComplete,
}: WorkoutEditorOptions): WorkoutEditorState {
  const orgId = useOrgId()
  const settings = useCurrentOrgSettings()
  const [workout, setWorkout, workoutHistory] = useUndoableState<EditorWorkout>(newWorkout)
  const [load, setLoad] = useState<Load | null>(null)
  const [attempt, setAttempt] = useState(0)
  const [focusedSectionId, setFocusedSectionId] = useState<string | null>(null)
  const [openExerciseDetailsId, setOpenExerciseDetailsId] = useState<string | null>(null)

  const current = load?.workoutId === workoutId ? load : null
  const trail = current?.trail
  const dbId = trail && workoutId ? workoutId : null
  const changedToastId = `changed:${workoutId}`

  const saving = useSaveChain({
    value: workout,
    recordKey: workoutId ? recordKeyOf(workoutId) : undefined,
    save: (value) => trail!.write((about) => persistWorkoutContent(value.id, value, about)),
    autoSaveDelay: autoSave ? autoSaveDelay : undefined,
    onSaved: () => {
      toast.dismiss(changedToastId)
      onSaveComplete?.()
    },
    onFailed: (error) => {
      if (!isChangedElsewhere(error)) return false
      // A message and no question: it comes by itself, and must not take the keys of somebody who is typing.
      toast.error('Changed elsewhere', {
        id: changedToastId,
        description:
          'This workout was saved in another tab or by somebody else since you opened it. Your changes are still here, but not saved.',
        duration: Number.POSITIVE_INFINITY,
        action: { label: 'Replace with mine', onClick: () => replaceTheirs() },
      })
      return true
    },
    title: 'Error',
    failed: 'Failed to save workout',
    failedAfterClosing: 'The last change to the workout did not save',
  })

  function replaceTheirs() {
    trail?.writeOver()
    void saving.save()
  }
  useEffect(() => () => void toast.dismiss(changedToastId), [changedToastId])

  useUnfinishedWork<Following & { workout: EditorWorkout }>({
    name: recordKeyOf(workoutId ?? ''),
    isReady: dbId !== null,
    unsaved: () => (saving.isDirty() ? { workout, follows: trail?.follows } : null),
    isShown: (kept) => isSameValue(kept.workout, workoutHistory.current()),
    restore: (kept) => {
      trail!.follows = kept.follows
      workoutHistory.checkpoint()
      setWorkout(kept.workout)
    },
  })

  function begin(session: WorkoutSession) {
    const stored = editorWorkoutOf(session)
    workoutHistory.reset(stored)
    saving.loaded(stored)
    setLoad({ workoutId: session.id, trail: new RevisionTrail(session) })
  }

  const editing = useLatest({ begin })
  // biome-ignore lint/correctness/useExhaustiveDependencies: another attempt loads again
  useEffect(() => {
    if (!workoutId || !orgId) return
    let isWanted = true
    savesSettled(recordKeyOf(workoutId))
      .then(() => fetchWorkoutSession(workoutId))
      .then(({ session }) => isWanted && editing.current.begin(session))
      .catch((error) => {
        console.error('Load error:', error)
        if (isWanted) setLoad({ workoutId })
      })
    return () => {
      isWanted = false
    }
  }, [workoutId, orgId, attempt, editing])

  const actions = useWorkoutActions({
    set: setWorkout,
    history: workoutHistory,
    rowContext: { isCardioWorkout: isCardio, settings },
    focusedSectionId,
    setFocusedSectionId,
  })
  const stats = useMemo(() => workoutStats(workout.sections), [workout.sections])

  return {
    ...actions,
    workout,
    setWorkout,
    workoutHistory,
    stats,
    saveStatus: saving.status,
    saveWorkout: saving.save,
    isLoading: Boolean(workoutId) && !current,
    loadFailed: current !== null && !trail,
    reload: () => {
      setLoad(null)
      setAttempt((count) => count + 1)
    },
    dbId,
    focusedSectionId,
    setFocusedSectionId,
    openExerciseDetailsId,
    setOpenExerciseDetailsId,
  }
}
