import { useMemo, useState } from 'react'
import { type EditorPrompts, useRecordEditor } from '@/hooks/editing/useRecordEditor'
import type { UndoControls } from '@/hooks/editing/useUndoableState'
import { useCurrentOrgSettings } from '@/hooks/settings/useOrgSettings'
import type { NextRevision } from '@/lib/base/revisions'
import { flushRecord, type SaveStatus } from '@/lib/base/saveChain'
import { deleteWorkoutSession, fetchWorkoutSession, updateWorkoutSession } from '@/lib/workout/api'
import { type WorkoutStats, workoutStats } from '@/lib/workout/counts'
import { estimateWorkoutMinutes } from '@/lib/workout/estimate'
import { newWorkout } from '@/lib/workout/factories'
import type { RowContext } from '@/lib/workout/modalityRecipes'
import type { EditorWorkout } from '@/lib/workout/records'
import { editorWorkoutOf } from '@/lib/workout/sections'
import { useWorkoutActions, type WorkoutActions } from './useWorkoutActions'

interface WorkoutEditorOptions {
  workoutId: string
  isCardio?: boolean
  autoSave?: boolean
  autoSaveDelay?: number
  onSaveComplete?: () => void
}

export interface WorkoutEditorState extends WorkoutActions {
  /** The same functions as one object, which stays the same between renders. */
  actions: WorkoutActions
  /** What new rows are made with; it too stays the same. */
  rowContext: RowContext
  workout: EditorWorkout
  workoutHistory: Omit<UndoControls<EditorWorkout>, 'reset'>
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
  /** For the host's `RecordEditorDialogs`. */
  record: EditorPrompts
  focusedSectionId: string | null
  setFocusedSectionId: (sectionId: string | null) => void
  openExerciseDetailsId: string | null
  setOpenExerciseDetailsId: (rowId: string | null) => void
}

/** Waits until the latest edits of a workout are stored, whoever edits it. Never rejects. */
export const flushWorkoutSave = (workoutId: string) => flushRecord(`workout:${workoutId}`)

/** Deletes a workout that may be open in an editor: its last edits go first, or they would come too late and fail. */
export async function deleteEditedWorkout(workoutId: string): Promise<void> {
  await flushWorkoutSave(workoutId)
  await deleteWorkoutSession(workoutId)
}

/** Sends only what this editor knows; the server keeps the rest of the document, such as a cardio schedule. */
export const persistWorkoutContent = (workoutId: string, { notes, sections }: EditorWorkout, about: NextRevision) =>
  updateWorkoutSession(workoutId, {
    estimated_minutes: estimateWorkoutMinutes(sections),
    content_json: { notes, sections },
    ...about,
  })

async function loadWorkout(workoutId: string) {
  const { session } = await fetchWorkoutSession(workoutId)
  return { value: editorWorkoutOf(session), revision: session.revision }
}

/** One stored workout being edited, saved by itself after a pause. The phone and inline editors run on it. */
export function useWorkoutEditor({
  workoutId,
  isCardio = false,
  autoSave = false,
  autoSaveDelay = 1500,
  onSaveComplete,
}: WorkoutEditorOptions): WorkoutEditorState {
  const settings = useCurrentOrgSettings()
  const [focusedSectionId, setFocusedSectionId] = useState<string | null>(null)
  const [openExerciseDetailsId, setOpenExerciseDetailsId] = useState<string | null>(null)
  const record = useRecordEditor({
    kind: 'workout',
    id: workoutId,
    right: 'can_edit_training',
    blank: newWorkout,
    load: loadWorkout,
    update: persistWorkoutContent,
    changed: () => onSaveComplete?.(),
    autoSaveDelay: autoSave ? autoSaveDelay : undefined,
    nameOf: (workout) => workout.name,
    title: 'Error',
    failed: 'Failed to save workout',
    failedAfterClosing: 'The last change to the workout did not save',
  })
  const { value: workout, set: setWorkout, history: workoutHistory } = record

  const rowContext = useMemo<RowContext>(() => ({ settings, isCardioWorkout: isCardio }), [settings, isCardio])
  const actions = useWorkoutActions({
    set: setWorkout,
    history: workoutHistory,
    rowContext,
    focusedSectionId,
    setFocusedSectionId,
  })
  const stats = useMemo(() => workoutStats(workout.sections), [workout.sections])

  return {
    ...actions,
    actions,
    rowContext,
    workout,
    setWorkout,
    workoutHistory,
    stats,
    saveStatus: record.status,
    saveWorkout: record.save,
    isLoading: record.isLoading,
    loadFailed: record.loadError !== undefined,
    reload: record.reload,
    dbId: record.id,
    record,
    focusedSectionId,
    setFocusedSectionId,
    openExerciseDetailsId,
    setOpenExerciseDetailsId,
  }
}
