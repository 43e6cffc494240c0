import { useEffect, useEffectEvent, useMemo, useState } from 'react'
import { useParams, useSearchParams } from 'react-router'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useOrgOfRecord } from '@/hooks/core/useOrgSwitch'
import { type RecordEditor, useRecordEditor } from '@/hooks/editing/useRecordEditor'
import type { Update } from '@/hooks/editing/useUndoableState'
import { useCurrentOrgSettings } from '@/hooks/settings/useOrgSettings'
import { toast } from '@/hooks/toast'
import { useLeadOn } from '@/hooks/useLeadOn'
import { reportFailure } from '@/lib/core/failures'
import {
  type BuilderDraft,
  type BuilderMode,
  type BuilderPlace,
  backTargetOf,
  isSameDraft,
  newDraft,
  placeOfDraft,
} from '@/lib/workout/builderPage'
import { workoutStats } from '@/lib/workout/counts'
import type { RowContext } from '@/lib/workout/modalityRecipes'
import type { EditorWorkout } from '@/lib/workout/records'
import { templateSource, workoutSource } from './builderSource'
import { useWorkoutActions } from './useWorkoutActions'
import type { WorkoutEditorState } from './useWorkoutEditor'

const EDITABLE_TYPES = ['structured', 'cardio']

export interface BuilderSaveOptions {
  /** Goes back to where the page was opened from, where a save does that. */
  navigateAfter?: boolean
  /** A name asked for on the way out. */
  nameOverride?: string
}

export type WorkoutBuilderPage = ReturnType<typeof useWorkoutBuilderPage>

/**
 * The state of the page on which a workout or a section template is built, for its desk and its phone layout alike.
 * Nothing is stored before the coach saves. Key the component that uses it by route and id.
 */
export function useWorkoutBuilderPage(mode: BuilderMode) {
  const { id: routeId } = useParams()
  const [query] = useSearchParams()
  const navigate = useLeadOn()
  const orgId = useOrgId()
  const settings = useCurrentOrgSettings()
  const isTemplate = mode === 'section-template'
  const [focusedSectionId, setFocusedSectionId] = useState<string | null>(null)
  const [openExerciseDetailsId, setOpenExerciseDetailsId] = useState<string | null>(null)

  const opened: BuilderPlace = {
    mode,
    programId: query.get('programId'),
    phaseId: query.get('phaseId'),
    isCardio: !isTemplate && query.get('type') === 'cardio',
  }
  const noun = isTemplate ? 'template' : 'workout'
  const kind = isTemplate ? 'section template' : 'workout'
  const record = useRecordEditor<BuilderDraft>({
    kind,
    id: routeId ?? null,
    right: 'can_edit_training',
    variant: `builder?${query}`,
    blank: () => newDraft(mode),
    ...(isTemplate ? templateSource(orgId) : workoutSource(orgId, opened)),
    undo: { only: 'workout' },
    isSame: isSameDraft,
    failed: `Could not save the ${noun}`,
  })
  useOrgOfRecord(record.orgId)
  const { workout, tagIds, workoutType } = record.value
  const { setWorkout, setTagIds, workoutHistory } = useDraftParts(record)

  const place = placeOfDraft(record.value, opened)
  const { isCardio } = place
  const backTarget = backTargetOf(place)

  const giveUp = useEffectEvent((error: unknown) => {
    reportFailure(error, { title: 'Error', failed: `Failed to load ${kind}` })
    navigate(backTarget, { replace: true })
  })
  useEffect(() => {
    if (record.loadError) giveUp(record.loadError)
  }, [record.loadError])

  const rowContext = useMemo<RowContext>(() => ({ settings, isCardioWorkout: isCardio }), [settings, isCardio])
  const actions = useWorkoutActions({
    set: setWorkout,
    history: workoutHistory,
    rowContext,
    focusedSectionId,
    setFocusedSectionId,
    firstSectionName: isTemplate ? '' : 'Workout',
  })
  const stats = useMemo(() => workoutStats(workout.sections), [workout.sections])

  function refuse(description: string) {
    toast.error('Error', { description })
    return false
  }

  function reportSaved(name: string, isNew: boolean) {
    const what = isTemplate ? 'Template' : 'Workout'
    const isAdded = isNew && !isTemplate && place.programId && place.phaseId
    if (isAdded) toast.success('Workout Added', { description: `${name} has been added to the program` })
    else if (!isNew)
      toast.success(`${what} Updated`, { description: `${name} has been ${isTemplate ? 'saved' : 'updated'}` })
    else
      toast.success(`${what} Saved`, { description: `${name} has been saved${isTemplate ? '' : ' to your library'}` })
  }

  /** True once everything is stored that stands on the page. */
  async function handleSave(options: BuilderSaveOptions = {}): Promise<boolean> {
    const name = (options.nameOverride ?? workoutHistory.current().name).trim()
    if (!name) return refuse(`Please enter a ${noun} name`)
    if (!orgId) return refuse('No organization selected')
    if (name !== workoutHistory.current().name) workoutHistory.replace((workout) => ({ ...workout, name }))
    // Whoever asks during a save means what was typed since; the first one reports.
    if (record.status === 'saving') return record.flush()

    const isNew = record.id === null
    if (!(await record.save())) return false
    reportSaved(name, isNew)
    const leaves = isNew || (!isTemplate && place.programId !== null)
    // The browser's "Back" must not lead to the page for a new one again.
    if (leaves && options.navigateAfter !== false && !record.isDirty()) navigate(backTarget, { replace: isNew })
    return true
  }

  const editor: WorkoutEditorState = {
    ...actions,
    actions,
    rowContext,
    workout,
    setWorkout,
    workoutHistory,
    stats,
    saveStatus: record.status,
    saveWorkout: () => handleSave(),
    // Also after a failed load, until the page is left.
    isLoading: record.isLoading || record.loadError !== undefined,
    loadFailed: false,
    reload: record.reload,
    dbId: record.id,
    record,
    focusedSectionId,
    setFocusedSectionId,
    openExerciseDetailsId,
    setOpenExerciseDetailsId,
  }

  return {
    isTemplate,
    isCardio,
    /** The kind of a stored workout that this page can't edit: its content would be lost. */
    foreignType: workoutType && !EDITABLE_TYPES.includes(workoutType) ? workoutType : null,
    backTarget,
    /** What the phone and inline editors work on too. */
    editor,
    actions,
    rowContext,
    tagIds,
    setTagIds,
    saveLabel: isTemplate ? 'Save Template' : record.id ? 'Save Changes' : 'Save Workout',
    handleSave,
  }
}

/** The draft's workout as a state of its own, which is what the actions edit, and its tags. */
function useDraftParts({ set, history }: RecordEditor<BuilderDraft>) {
  const setters = useMemo(
    () => ({
      setWorkout: (update: Update<EditorWorkout>) => set(inWorkout(update)),
      setTagIds: (tagIds: string[]) => set((draft) => ({ ...draft, tagIds })),
    }),
    [set],
  )
  const workoutHistory = useMemo(
    () => ({
      ...history,
      current: () => history.current().workout,
      replace: (update: Update<EditorWorkout>) => history.replace(inWorkout(update)),
    }),
    [history],
  )
  return { ...setters, workoutHistory }
}

const inWorkout = (update: Update<EditorWorkout>) => (draft: BuilderDraft) => {
  const workout = update instanceof Function ? update(draft.workout) : update
  return workout === draft.workout ? draft : { ...draft, workout }
}
