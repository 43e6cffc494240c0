/*
 * Turns what a coach does in an editor into updates of an EditorWorkout and passes them to the
 * undoable state given in the options. Typing goes through `edit`, structural changes go through
 * `restructure`, which adds undo checkpoints around `edit`, and the repair of shared sets goes
 * through `history.replace`. Options are read through `latest` at the moment of the call, so
 * long-lived functions still see the present focus, row context and callbacks. Decisions are based
 * on `history.current()`, which therefore has to reflect earlier changes at once, even within one
 * event.
 */
import { useMemo } from 'react'
import type { UndoControls } from '@/hooks/editing/useUndoableState'
import { useLatest } from '@/hooks/useLatest'
import { pluralize } from '@/lib/base/text'
import type { LibraryExercise } from '@/lib/exercises/records'
import { newExerciseGroup, newSection } from '@/lib/workout/factories'
import { alignSharedSets } from '@/lib/workout/groupEdits'
import { renumberOrderIndex } from '@/lib/workout/groups'
import { createExerciseRow, type RowContext } from '@/lib/workout/modalityRecipes'
import type { EditorWorkout, ExerciseGroup, ExerciseRow, WorkoutContent, WorkoutSection } from '@/lib/workout/records'
import { dropExerciseOnExercise, duplicateExerciseRow, moveExerciseInGroup } from '@/lib/workout/rows/rowMoves'
import {
  duplicateSectionIn,
  moveSectionIn,
  sectionsFromWorkout,
  timedSwitch,
  updateRowIn,
  updateSectionIn,
} from '@/lib/workout/sectionEdits'
import { type SectionTemplateContent, sectionFromTemplate } from '@/lib/workout/sections'
import { storeShownSets } from '@/lib/workout/storedSets'
import {
  findExerciseLocation,
  findSection,
  groupIntoSuperset,
  insertExercise,
  lastSingleGroupId,
  moveExerciseToGroup,
  moveExerciseToGroupSlot,
  moveGroup,
  removeExercisesFromSection,
  supersetShareInfo,
  ungroupSuperset,
} from '@/lib/workout/structure'
import { say } from './briefMessage'

/**
 * Where a dragged row comes from. The place it goes to is passed separately, since the row may end
 * up in another section or group.
 */
export interface DraggedRowPlace {
  sectionId: string
  groupId: string
  /** Id of the row. */
  exerciseId: string
}

/**
 * The caller may pass a new object with new callbacks on each render, because nothing here is
 * captured when the actions are built.
 */
interface WorkoutActionsOptions {
  set: (update: (workout: EditorWorkout) => EditorWorkout) => void
  history: Pick<UndoControls<EditorWorkout>, 'checkpoint' | 'current' | 'replace'>
  rowContext: RowContext
  focusedSectionId: string | null
  setFocusedSectionId: (sectionId: string | null) => void
  /** Name of the section that an exercise brings into an empty workout. */
  firstSectionName?: string
}

export type WorkoutActions = ReturnType<typeof workoutActions>

/**
 * Everything a coach can do to a workout, for the desk page, the phone editor and the inline editor alike: they differ
 * only in how they save. The object stays the same between renders, so rows that get its functions don't render again.
 */
export function useWorkoutActions(options: WorkoutActionsOptions): WorkoutActions {
  // The memo depends on this holder and not on `options`. A caller that writes its options as a
  // literal would otherwise get new actions on each render.
  const latest = useLatest(options)
  return useMemo(() => workoutActions(latest), [latest])
}

/**
 * Uses no hooks itself. Its functions must go through `latest.current` when they run;
 * destructuring it up here would freeze the options of the first render.
 */
function workoutActions(latest: { readonly current: WorkoutActionsOptions }) {
  const current = () => latest.current.history.current()

  /** Typing: quick changes of a field are one undo step. */
  const edit = (change: (workout: EditorWorkout) => EditorWorkout) =>
    latest.current.set((workout) => storeShownSets(change(workout), workout))

  /** A change of structure is an undo step of its own. Returns whether it applied. */
  const restructure = (change: (workout: EditorWorkout) => EditorWorkout | null): boolean => {
    // The change runs once, on the newest workout and outside the state updater, so ids created in
    // it are created once. Null leaves both the workout and the undo history untouched.
    const changed = change(current())
    if (!changed) return false
    // The first checkpoint ends any typing before the change, the second keeps later typing out of
    // it. Type 5, duplicate the row, type 8: one undo takes back the 8, the next takes back the
    // duplicate and leaves the 5.
    latest.current.history.checkpoint()
    // The updater ignores its argument because the result is already computed. Going through
    // `edit` still has storeShownSets compare it with the workout before.
    edit(() => changed)
    latest.current.history.checkpoint()
    return true
  }

  const focus = (sectionId: string) => latest.current.setFocusedSectionId(sectionId)
  const newRow = (exercise?: LibraryExercise | null) => createExerciseRow(exercise, latest.current.rowContext)

  const appendSections = (sections: WorkoutSection[]) => {
    restructure((workout) => ({ ...workout, sections: [...workout.sections, ...sections] }))
    // Of several sections the first gets the focus, so the next click in the library adds to it.
    // An empty list leaves the focus where it was.
    if (sections[0]) focus(sections[0].id)
  }

  const newSectionWith = (row: ExerciseRow | null, name?: string): WorkoutSection => {
    // The present number of sections is the zero-based place at the end: with two sections, the
    // new one gets 2. The section must then be appended, not put elsewhere.
    const section = newSection(current().sections.length)
    // Relies on newSection supplying a first group, which keeps its id and settings and only gets
    // the row. Without a row the groups stay as they were created.
    const groups = row ? [{ ...section.groups[0]!, exercises: [row] }] : section.groups
    return { ...section, name: name ?? section.name, groups }
  }

  const addExerciseToSection = (
    sectionId: string,
    groupId: string | null,
    exercise?: LibraryExercise | null,
    index?: number,
  ) => {
    // The meaning of `index` depends on the group: without one it is a place among the section's
    // groups, with one it is a place inside that group.
    const target = groupId === null ? { groupIndex: index } : { groupId, index }
    // Created before the change so that the caller gets the very row, with its id, that is offered
    // to the workout.
    const row = newRow(exercise)
    if (restructure((workout) => insertExercise(workout, sectionId, row, target)) && exercise) {
      say(`Added ${exercise.name}`, 'Exercise added to section')
    }
    // Also returned when the insertion was turned down, so having a row does not prove that the
    // workout changed.
    return row
  }

  // Shows no message, so callers can choose their own. The result tells whether the change
  // applied.
  const removeRow = (sectionId: string, rowId: string) =>
    restructure((workout) => removeExercisesFromSection(workout, sectionId, [rowId]))

  const moveUnit = (sectionId: string, groupId: string, step: -1 | 1) =>
    restructure((workout) => {
      // For groups a, b, c, moving b (index 1) up asks for position 0 and moving it down asks for
      // 3, the place behind c counted while b is still in the list. Moving a up asks for -1, which
      // is left to moveGroup.
      const index = findSection(workout, sectionId)?.groups.findIndex((group) => group.id === groupId) ?? -1
      // Positions count the group itself, which still stands above the one it is to pass.
      return moveGroup(workout, { sectionId, groupId }, sectionId, step < 0 ? index - 1 : index + 2)
    })

  const startSectionWith = (exercise: LibraryExercise, description: string) => {
    const row = newRow(exercise)
    appendSections([newSectionWith(row, latest.current.firstSectionName ?? 'Workout')])
    say(`Added ${exercise.name}`, description)
    return row
  }

  return {
    // The patch is shallow: `sections` in it replaces the whole list, so it has to be complete.
    updateWorkout: (patch: Partial<EditorWorkout>) => edit((workout) => ({ ...workout, ...patch })),

    updateSection: (sectionId: string, patch: Partial<WorkoutSection>) =>
      edit((workout) => updateSectionIn(workout, sectionId, patch)),

    setTimed: (sectionId: string, isTimed: boolean) =>
      edit((workout) => {
        const section = findSection(workout, sectionId)
        // If the section is gone by now, the workout goes back unchanged. This runs as an edit, so
        // the switch gets no undo step of its own.
        return section ? updateSectionIn(workout, sectionId, timedSwitch(section, isTimed)) : workout
      }),

    /** Computes the new groups from the newest section, so that two quick edits don't lose one. */
    changeGroups: (sectionId: string, change: (section: WorkoutSection) => ExerciseGroup[] | null) =>
      restructure((workout) => {
        const section = findSection(workout, sectionId)
        // A missing section and a null from `change` both end in null, so the callback can call
        // off the edit without leaving an undo step.
        const groups = section && change(section)
        return groups ? updateSectionIn(workout, sectionId, { groups }) : null
      }),

    /** The same for what is typed: quick changes are one undo step. */
    typeInGroups: (sectionId: string, change: (section: WorkoutSection) => ExerciseGroup[]) =>
      edit((workout) => {
        const section = findSection(workout, sectionId)
        return section ? updateSectionIn(workout, sectionId, { groups: change(section) }) : workout
      }),

    /** Older workouts hold supersets whose rows disagree on their sets. Nobody made that change, so undo skips it. */
    alignSharedSets: (sectionId: string) =>
      latest.current.history.replace((workout) => {
        const section = findSection(workout, sectionId)
        // This calls the imported function, not the action of the same name. A falsy result means
        // nothing to align and keeps the same workout object.
        const groups = section && alignSharedSets(section)
        return groups ? updateSectionIn(workout, sectionId, { groups }) : workout
      }),

    addSection: (): WorkoutSection => {
      // Built before it is appended, so the returned section carries the id under which the
      // workout holds it.
      const section = newSectionWith(null)
      appendSections([section])
      return section
    },

    /** The first section of an empty workout, waiting for exercises. */
    startFirstSection: () => {
      appendSections([newSectionWith(null, latest.current.firstSectionName ?? 'Workout')])
      say('Section created', 'Add exercises from the library')
    },

    /** A section of its own for an exercise that was dropped below the others. */
    addSectionWithExercise: (exercise: LibraryExercise) => {
      appendSections([newSectionWith(newRow(exercise))])
      say('New section created', `Added ${exercise.name}`)
    },

    addSectionFromTemplate: (template: SectionTemplateContent): WorkoutSection => {
      const section = sectionFromTemplate(template, current().sections.length)
      appendSections([section])
      say(`${template.name} section added`)
      return section
    },

    importWorkout: (workout: { name: string; content_json?: Partial<WorkoutContent> | null }) => {
      // The count of present sections is passed along because the imported ones are to follow
      // them.
      const sections = sectionsFromWorkout(workout, current().sections.length)
      appendSections(sections)
      const description = sections.length > 1 ? `${sections.length} sections added` : undefined
      say(`Imported ${workout.name}`, description)
    },

    removeSection: (sectionId: string) =>
      restructure((workout) => ({
        ...workout,
        sections: workout.sections.filter((section) => section.id !== sectionId),
      })),

    duplicateSection: (sectionId: string) => {
      if (restructure((workout) => duplicateSectionIn(workout, sectionId))) say('Section duplicated')
    },

    moveSection: (sectionId: string, step: -1 | 1) => restructure((workout) => moveSectionIn(workout, sectionId, step)),

    // The given list replaces all sections, so it must hold each of them; one left out is removed.
    // Order numbers are assigned anew from the list's order.
    handleReorderSections: (sections: WorkoutSection[]) =>
      restructure((workout) => ({ ...workout, sections: renumberOrderIndex(sections) })),

    addGroupToSection: (sectionId: string, type: ExerciseGroup['type']): ExerciseGroup => {
      // Created outside the change so that it can be returned. Its number is the count of groups
      // already there, or 0 if the section can't be found.
      const group = newExerciseGroup(findSection(current(), sectionId)?.groups.length ?? 0, type)
      restructure((workout) => {
        const section = findSection(workout, sectionId)
        const groups = section && [...section.groups, group]
        // Opens a collapsed section in the same undo step, so that the new group is visible.
        return groups ? updateSectionIn(workout, sectionId, { groups, isCollapsedUI: false }) : null
      })
      return group
    },

    addExerciseToSection,

    /** A click in the library: the exercise goes to the end of the focused section, else of the last one. */
    handleAddFromLibrary: (exercise: LibraryExercise) => {
      const { sections } = current()
      // The focused id may belong to a section that was removed meanwhile. The search then finds
      // nothing and the last section is taken.
      const section = sections.find((one) => one.id === latest.current.focusedSectionId) ?? sections.at(-1)
      if (!section) return startSectionWith(exercise, 'Exercise added to new section')
      // When lastSingleGroupId gives null, no index goes along either, and insertExercise decides
      // on the place.
      return addExerciseToSection(section.id, lastSingleGroupId(section), exercise)
    },

    dropOnEmptyCanvas: (exercise: LibraryExercise) => startSectionWith(exercise, 'Section created with exercise'),

    updateExercise: (sectionId: string, groupId: string, rowId: string, patch: Partial<ExerciseRow>) =>
      edit((workout) => updateRowIn(workout, sectionId, groupId, rowId, patch)),

    removeRow,

    removeExercise: (sectionId: string, _groupId: string, rowId: string) => {
      if (removeRow(sectionId, rowId)) say('Exercise removed')
    },

    deleteSelected: (sectionId: string, selected: ReadonlySet<string>): string[] => {
      const section = findSection(current(), sectionId)
      const rows = section?.groups.flatMap((group) => group.exercises) ?? []
      // Reduces the selection to rows that are in this section, in workout order. Selected ids
      // from elsewhere are neither removed nor counted in the message.
      const ids = rows.map((row) => row.id).filter((id) => selected.has(id))
      if (!restructure((workout) => removeExercisesFromSection(workout, sectionId, ids))) return []
      say('Exercises deleted', `${ids.length} exercises removed`)
      return ids
    },

    groupSelected: (sectionId: string, selected: ReadonlySet<string>): boolean => {
      // Has to be read before grouping, since it describes the selected rows as they still stand
      // apart.
      const share = supersetShareInfo(current(), sectionId, selected)
      if (!share || !restructure((workout) => groupIntoSuperset(workout, sectionId, selected))) return false
      // The section surely exists here, because the grouping just applied to it.
      const rows = findSection(current(), sectionId)!.groups.flatMap((group) => group.exercises)
      const count = rows.filter((row) => selected.has(row.id)).length
      // Two rows that come to share three sets read "2 exercises grouped. They now share 3 sets."
      // With null the second sentence is left out.
      const shared = share.sharedSets === null ? '' : `. They now share ${pluralize(share.sharedSets, 'set')}.`
      say(`Created ${share.kind}`, `${pluralize(count, 'exercise')} grouped${shared}`, { duration: 4000 })
      return true
    },

    ungroupExercises: (sectionId: string, groupId: string) => {
      if (restructure((workout) => ungroupSuperset(workout, sectionId, groupId))) {
        say('Ungrouped', 'Exercises are now separate')
      }
    },

    handleReorderExercises: (sectionId: string, groupId: string, rows: ExerciseRow[]) =>
      restructure((workout) => {
        // `rows` replaces the whole content of the group, so it must hold all its rows. The other
        // groups keep their identity.
        const groups = findSection(workout, sectionId)?.groups.map((group) =>
          group.id === groupId ? { ...group, exercises: renumberOrderIndex(rows) } : group,
        )
        return groups ? updateSectionIn(workout, sectionId, { groups }) : null
      }),

    handleMoveExercise: (sectionId: string, dragged: DraggedRowPlace, groupId: string, index?: number) => {
      // Looked up before the move and used only for the message. A row without a library exercise
      // is called "Exercise".
      const moved = findExerciseLocation(current(), dragged.exerciseId)
      if (restructure((workout) => moveExerciseToGroup(workout, dragged, sectionId, groupId, index))) {
        say(`Moved ${moved?.exercise.exercise?.name ?? 'Exercise'}`)
      }
    },

    moveExerciseToOwnGroup: (sectionId: string, rowId: string, position: number) =>
      restructure((workout) => moveExerciseToGroupSlot(workout, sectionId, rowId, position)),

    combineToSuperset: (sectionId: string, draggedId: string, targetId: string) =>
      restructure((workout) => dropExerciseOnExercise(workout, draggedId, targetId, sectionId)),

    handleMoveGroup: (sectionId: string, dragged: { sectionId: string; groupId: string }, index: number) =>
      restructure((workout) => moveGroup(workout, dragged, sectionId, index)),

    /** One place up or down among the groups of the section. */
    moveUnit,

    /** Inside a superset the row changes places with its neighbour, elsewhere its whole group moves. */
    moveRow: (rowId: string, step: -1 | 1) => {
      // For an unknown row the empty object leaves both undefined, so the call ends in false
      // without touching the history.
      const { section, group } = findExerciseLocation(current(), rowId) ?? {}
      if (group?.type === 'superset') return restructure((workout) => moveExerciseInGroup(workout, rowId, step))
      return section && group ? moveUnit(section.id, group.id, step) : false
    },

    duplicateRow: (rowId: string) => restructure((workout) => duplicateExerciseRow(workout, rowId)),
  }
}
