import { useEffect, useMemo, useState } from 'react'
import { useLocation, useNavigate, useParams, useSearchParams } from 'react-router'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useCurrentOrgSettings } from '@/hooks/settings/useOrgSettings'
import { toast } from '@/hooks/toast'
import { useLatest } from '@/hooks/useLatest'
import { useSaveChain } from '@/hooks/useSaveChain'
import { useUndoableState } from '@/hooks/useUndoableState'
import { useUnfinishedWork } from '@/hooks/useUnfinishedWork'
import { savesSettled } from '@/lib/base/saveChain'
import { isChangedElsewhere } from '@/lib/workout/api'
import {
  type BuilderDraft,
  type BuilderMode,
  type BuilderPlace,
  backTargetOf,
  isSameDraft,
  newDraft,
} from '@/lib/workout/builderPage'
import { workoutStats } from '@/lib/workout/counts'
import type { RowContext } from '@/lib/workout/modalityRecipes'
import type { EditorWorkout } from '@/lib/workout/records'
import { BuilderRecord, type RecordMemory } from './builderRecord'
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
  const navigate = useNavigate()
  const orgId = useOrgId()
  const settings = useCurrentOrgSettings()
  const isTemplate = mode === 'section-template'

  const [record] = useState(() => new BuilderRecord(mode))
  const [start] = useState(() => newDraft(mode))
  const [workout, setWorkout, workoutHistory] = useUndoableState<EditorWorkout>(start.workout)
  const [tagIds, setTagIds] = useState(start.tagIds)
  const [savedId, setSavedId] = useState(routeId ?? null)
  const [isLoading, setIsLoading] = useState(routeId !== undefined)
  const [loadedType, setLoadedType] = useState<string | null>(null)
  const [focusedSectionId, setFocusedSectionId] = useState<string | null>(null)
  const [openExerciseDetailsId, setOpenExerciseDetailsId] = useState<string | null>(null)
  const [isChangedByOthers, setIsChangedByOthers] = useState(false)

  const isCardio = !isTemplate && (query.get('type') === 'cardio' || loadedType === 'cardio')
  const place: BuilderPlace = { mode, programId: query.get('programId'), phaseId: query.get('phaseId'), isCardio }
  const backTarget = backTargetOf(place)

  const draft = useMemo<BuilderDraft>(() => ({ workout, tagIds }), [workout, tagIds])
  const saving = useSaveChain({
    value: draft,
    recordKey: savedId ? `${mode}:${savedId}` : undefined,
    isSame: isSameDraft,
    save: (newest) => record.save(newest, orgId, place),
    onSaved: (_, id) => setSavedId((known) => known ?? id),
    failed: `Could not save the ${isTemplate ? 'template' : 'workout'}`,
    onFailed: (error) => {
      setIsChangedByOthers(isChangedElsewhere(error))
      return isChangedElsewhere(error)
    },
  })

  function begin(stored: BuilderDraft) {
    workoutHistory.reset(stored.workout)
    saving.loaded(stored)
    setTagIds(stored.tagIds)
  }

  const editing = useLatest({ begin, saving, navigate, backTarget })
  useEffect(() => {
    if (!routeId) editing.current.saving.loaded(start)
  }, [routeId, start, editing])

  useEffect(() => {
    if (!routeId || !orgId) return
    let isWanted = true
    savesSettled(`${mode}:${routeId}`)
      .then(() => record.load(routeId))
      .then(({ draft, workoutType }) => {
        if (!isWanted) return
        editing.current.begin(draft)
        setLoadedType(workoutType)
        setIsLoading(false)
      })
      .catch((error) => {
        if (!isWanted) return
        console.error('Load error:', error)
        const what = mode === 'section-template' ? 'section template' : 'workout'
        toast.error('Error', { description: `Failed to load ${what}` })
        editing.current.navigate(editing.current.backTarget, { replace: true })
      })
    return () => {
      isWanted = false
    }
  }, [routeId, orgId, mode, record, editing])

  // After the effects above: what was left unsaved goes on top of what is stored.
  const { pathname, search } = useLocation()
  useUnfinishedWork<{ draft: BuilderDraft; record: RecordMemory }>({
    name: pathname + search,
    isReady: !isLoading,
    unsaved: () => (saving.isDirty() ? { draft, record: record.memory() } : null),
    isShown: (kept) => isSameDraft(kept.draft, draft),
    restore: (kept) => {
      record.recall(kept.record)
      setSavedId((known) => known ?? kept.record.id)
      workoutHistory.checkpoint()
      setWorkout(kept.draft.workout)
      setTagIds(kept.draft.tagIds)
    },
  })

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
    if (!name) return refuse(`Please enter a ${isTemplate ? 'template' : 'workout'} name`)
    if (!orgId) return refuse('No organization selected')
    if (name !== workoutHistory.current().name) workoutHistory.replace((workout) => ({ ...workout, name }))
    // Whoever asks during a save means what was typed since; the first one reports.
    if (saving.status === 'saving') return saving.flush()

    const isNew = savedId === null
    if (!(await saving.save())) return false
    reportSaved(name, isNew)
    const leaves = isNew || (!isTemplate && place.programId !== null)
    // The browser's "Back" must not lead to the page for a new one again.
    if (leaves && options.navigateAfter !== false && !saving.isDirty()) navigate(backTarget, { replace: isNew })
    return true
  }

  const editor: WorkoutEditorState = {
    ...actions,
    workout,
    setWorkout,
    workoutHistory,
    stats,
    saveStatus: saving.status,
    saveWorkout: () => handleSave(),
    isLoading,
    loadFailed: false,
    reload: () => {},
    dbId: savedId,
    focusedSectionId,
    setFocusedSectionId,
    openExerciseDetailsId,
    setOpenExerciseDetailsId,
  }

  return {
    isTemplate,
    isCardio,
    /** The kind of a stored workout that this page can't edit: its content would be lost. */
    foreignType: loadedType && !EDITABLE_TYPES.includes(loadedType) ? loadedType : null,
    backTarget,
    /** What the phone and inline editors work on too. */
    editor,
    actions,
    rowContext,
    tagIds,
    setTagIds,
    saveLabel: isTemplate ? 'Save Template' : savedId ? 'Save Changes' : 'Save Workout',
    handleSave,
    isDirty: saving.isDirty,
    /** A save was refused because the record has been saved elsewhere since it was opened. */
    isChangedByOthers,
    keepTheirs: () => setIsChangedByOthers(false),
    writeOver: () => {
      record.writeOver()
      setIsChangedByOthers(false)
      return handleSave()
    },
  }
}
