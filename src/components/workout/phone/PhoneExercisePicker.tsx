/*
 * Opens the exercise library on the phone and turns the pick into an edit of the workout. The
 * target decides the route: "add" appends through the editor, while the two row modes look the row
 * up in the current workout and patch it. Every edit goes out through the editor that is passed
 * in, and no copy of the workout is kept here. Picking does not call onClose; the parent closes
 * the sheet by setting the target to null.
 */
import { useMemo } from 'react'
import { ExercisePickerSheet } from '@/components/exercises/ExercisePickerSheet'
import { useLastGiven } from '@/hooks/useLastGiven'
import { say } from '@/hooks/workout/briefMessage'
import { tellNotesStay } from '@/hooks/workout/tellNotesStay'
import type { LibraryExercise } from '@/lib/exercises/records'
import { type RowContext, replaceExerciseOnly, replaceRowExercise } from '@/lib/workout/modalityRecipes'
import { mobileGroupLabel, recentExerciseIds, shortGroupLabel } from '@/lib/workout/phoneTexts'
import { supersetLetters } from '@/lib/workout/prescription'
import { findExerciseLocation, findSection } from '@/lib/workout/structure'
import { addSwap, swapsOf } from '@/lib/workout/swaps'
import type { PhoneEditorState } from './phoneEditor'

/** Where a chosen exercise goes: to the end of a section or superset, or into a row. */
export type PickerTarget =
  | { mode: 'add'; sectionId: string; groupId: string | null }
  | { mode: 'replace' | 'alternative'; sectionId: string; rowId: string }

interface PhoneExercisePickerProps {
  target: PickerTarget | null
  onClose: () => void
  editor: PhoneEditorState
  context: RowContext
}

export function PhoneExercisePicker({ target, onClose, editor, context }: PhoneExercisePickerProps) {
  const { sections } = editor.workout
  const recentIds = useMemo(() => recentExerciseIds(sections), [sections])
  // The sheet's content follows `shown` while its open state follows `target`, so the sheet can
  // stay mounted with its texts after the target has become null.
  const shown = useLastGiven(target)
  if (!shown) return null

  const section = findSection(editor.workout, shown.sectionId)
  // Null when adding, and also when the row is no longer in the workout; a pick for a missing row
  // then changes nothing.
  const place = 'rowId' in shown ? findExerciseLocation(editor.workout, shown.rowId) : null
  const groupId = 'groupId' in shown ? shown.groupId : null

  function excludedIds(): string[] {
    // For a row with exercise a and alternatives b and c, replacing excludes [a], and adding an
    // alternative excludes [a, b, c]. The filter drops the empty id of a row that has no exercise
    // yet.
    if (!place || shown?.mode === 'add') return []
    const { exerciseId, swaps } = place.exercise
    return [exerciseId, ...(shown?.mode === 'alternative' ? swapsOf({ swaps }).effectiveList : [])].filter(Boolean)
  }

  function handlePick(exercise: LibraryExercise) {
    if (!shown) return
    if (shown.mode === 'add') {
      editor.addExerciseToSection(shown.sectionId, shown.groupId, exercise)
      return
    }
    if (!place) return
    const { section, group, exercise: row } = place
    const update = (patch: Parameters<PhoneEditorState['updateExercise']>[3]) =>
      editor.updateExercise(section.id, group.id, row.id, patch)
    if (shown.mode === 'replace') {
      const inSuperset = group.type === 'superset'
      // Rows in a timed section take the exercise without the row context; others also need to
      // know whether they sit in a superset.
      const change = section.isTimed
        ? replaceExerciseOnly(row, exercise)
        : replaceRowExercise(row, exercise, { ...context, inSuperset })
      update(change)
      say(`Now ${exercise.name}`)
      tellNotesStay(row, change)
      return
    }
    const swaps = addSwap(row, exercise.id)
    // A falsy result means there is nothing to store, so neither the edit nor the message follows.
    if (!swaps) return
    update({ swaps })
    say(`Alternative added: ${exercise.name}`)
  }

  return (
    <ExercisePickerSheet
      open={target !== null}
      onOpenChange={onClose}
      mode={shown.mode}
      sectionName={section?.name}
      groupLabel={
        section && groupId
          ? shortGroupLabel(mobileGroupLabel(section, supersetLetters(section.groups).get(groupId)))
          : undefined
      }
      cardioDefault={context.isCardioWorkout}
      recentIds={recentIds}
      excludeIds={excludedIds()}
      onPick={handlePick}
    />
  )
}
