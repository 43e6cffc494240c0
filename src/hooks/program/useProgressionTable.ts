/*
 * Joins a workout's rows with the weeks or cycles of its owner and makes the values set there
 * editable. Two versions are kept apart: the values last known from the server, and the edited
 * ones in the undo history. Loaded tables and the answers to a save both go through `take`, which
 * lays the unsaved difference over the newest server values. Saving sends that difference alone.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { useCallback, useEffect, useMemo, useRef, useState } from 'react'
import { useRefusal } from '@/hooks/core/useViewOnly'
import { type Update, useUndoableState } from '@/hooks/editing/useUndoableState'
import { useCurrentOrgSettings } from '@/hooks/settings/useOrgSettings'
import { useLatest } from '@/hooks/useLatest'
import { isSameValue } from '@/lib/base/sameValue'
import { saveClientPlanProgressions } from '@/lib/client-training/api'
import { saveProgramProgressions } from '@/lib/program/api'
import { progressionsChanged, progressionsQuery } from '@/lib/program/cache'
import { type FatigueOwner, normalizeFatigueType } from '@/lib/program/fatigue'
import { buildProgressionRows, isEditable } from '@/lib/program/progressions/rows'
import {
  countProgressionChanges,
  diffProgressionValues,
  overridesFromColumns,
  type ProgressionOverrides,
  withChanges,
} from '@/lib/program/progressions/values'
import type { ProgressionTable } from '@/lib/program/records'
import { currentWorkoutQuery } from '@/lib/workout/cache'

/** A workout's rows, the weeks or cycles beside them, and the values set there, with undo and saving. */
export function useProgressionTable(owner: FatigueOwner, workoutId: string) {
  const settings = useCurrentOrgSettings()
  const workout = useQuery(currentWorkoutQuery(workoutId))
  // What an earlier visit left in the cache may be out of date, and edits would start from it.
  const table = useQuery({ ...progressionsQuery(owner, workoutId), refetchOnMount: 'always' })
  // Cached data is held back until a fetch since mounting has finished. Until then the table
  // counts as loading.
  const loaded = table.isFetchedAfterMount ? table.data : undefined
  const session = workout.isFetchedAfterMount ? workout.data : undefined

  const isCardio = session?.workout_type === 'cardio'
  const rows = useMemo(
    () => buildProgressionRows(session?.content_json?.sections, { settings, isCardioWorkout: isCardio }),
    [session, settings, isCardio],
  )
  const columns = useMemo(
    () =>
      (loaded?.columns ?? []).map(({ index, label, modifier_type, modifier_notes = null }) => {
        const type = normalizeFatigueType(modifier_type)
        return { index, label, fatigue: type && { type, notes: modifier_notes } }
      }),
    [loaded],
  )

  const [saved, setSaved] = useState<ProgressionOverrides>({})
  const [values, change, history] = useUndoableState<ProgressionOverrides>({})
  const refuses = useRefusal('can_edit_training')
  const setValues = useCallback(
    (update: Update<ProgressionOverrides>) => void (refuses() || change(update)),
    [refuses, change],
  )
  // The server's values and their basis, readable at once. The `saved` state has the same values
  // but only changes with a render, which is too late for a save or a load that comes in between.
  const held = useRef<{ saved: ProgressionOverrides; basis?: ProgressionTable['basis'] }>({ saved: {} })
  const latestHistory = useLatest(history)

  /** The server's newest values. What is not saved yet stays on top of them. */
  function take(columnsNow: ProgressionTable['columns'], sent = held.current.saved) {
    const next = overridesFromColumns(columnsNow)
    // A refetch that brings nothing new must leave the undo history alone. After a save `sent` is
    // another object than the saved one, so the work below is done even if the values are the
    // same.
    if (isSameValue(next, held.current.saved) && sent === held.current.saved) return
    // Measured from what was sent, so that edits made during a save survive it. If 8 was sent and
    // the coach has typed 10 since, the difference is 10; it goes on top of the stored 8 and still
    // counts as unsaved.
    const unsaved = diffProgressionValues(sent, latestHistory.current.current())
    held.current.saved = next
    setSaved(next)
    latestHistory.current.reset(withChanges(next, unsaved))
  }
  const latestTake = useLatest(take)

  useEffect(() => {
    if (!loaded) return
    // Values for cycles are no values for weeks.
    const isOtherBasis = held.current.basis !== undefined && held.current.basis !== loaded.basis
    // Resetting first leaves `take` no unsaved difference to carry over to the other basis. On the
    // first load the basis is still undefined, so nothing is reset.
    if (isOtherBasis) latestHistory.current.reset(held.current.saved)
    held.current.basis = loaded.basis
    latestTake.current(loaded.columns)
  }, [loaded, latestTake, latestHistory])

  const saving = useMutation({
    meta: { title: 'Error', failed: 'Failed to save progressions' },
    mutationFn: async (sent: ProgressionOverrides) => {
      // Compared with the ref, not the state, so that the difference starts from the newest server
      // values even before they are rendered.
      const changes = diffProgressionValues(held.current.saved, sent)
      const save = owner.kind === 'program' ? saveProgramProgressions : saveClientPlanProgressions
      return save(owner.id, workoutId, changes)
    },
    onSuccess: ({ columns: stored }, sent) => {
      if (stored) latestTake.current(stored, sent)
      else {
        // An answer without columns means taking what was sent as saved. The history is reset to
        // its current values, not to the sent ones, which keeps edits made in the meantime.
        held.current.saved = sent
        setSaved(sent)
        latestHistory.current.reset(latestHistory.current.current())
      }
      void progressionsChanged()
    },
  })

  return {
    isLoading: !(loaded && session) && !table.isError && !workout.isError,
    error: (!loaded && table.error) || (!session && workout.error) || null,
    // Only the queries that failed are asked again.
    retry: () => Promise.all([table.isError && table.refetch(), workout.isError && workout.refetch()]),
    isCardio,
    isByCycle: loaded?.basis === 'cycle',
    isScheduled: owner.kind === 'client_plan' || loaded?.scheduled !== false,
    keepsOtherBasis: owner.kind === 'program' && loaded?.other_basis_has_values === true,
    rows,
    editable: useMemo(() => rows.filter(isEditable), [rows]),
    columns,
    values,
    setValues,
    history,
    changeCount: useMemo(() => countProgressionChanges(saved, values), [saved, values]),
    /** The same at this moment, also between a change and the next render. */
    countChanges: () => countProgressionChanges(held.current.saved, latestHistory.current.current()),
    // Goes back to the newest values from the server, which may be newer than those the coach
    // started from.
    discard: () => latestHistory.current.reset(held.current.saved),
    // The promise rejects when saving fails, so a caller that waits for it can keep the table
    // open.
    save: () => saving.mutateAsync(latestHistory.current.current()),
    isSaving: saving.isPending,
  }
}

export type ProgressionTableState = ReturnType<typeof useProgressionTable>
export type ProgressionColumnView = ProgressionTableState['columns'][number]
