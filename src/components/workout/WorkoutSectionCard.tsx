/*
 * Puts one workout section on the canvas: header, timed settings, the table of its groups, the add
 * buttons and the bar for selected rows. The records and the selection are owned by the host; the
 * card reads them from props and sends each change through `actions` or a callback, then renders
 * what comes back. It is memoised, and what it hands to the groups is kept stable, so that an edit
 * in one place doesn't render all the others again. Library exercises can be dropped on the card
 * as well.
 */
import { Link2, Plus, Timer, Trash2 } from 'lucide-react'
import { type DragEvent, memo, type PointerEvent, useEffect, useMemo } from 'react'
import { Button } from '@/components/ui/Button'
import { BulkAction, BulkActionBar } from '@/components/ui/library/BulkActionBar'
import type { ListSelection } from '@/hooks/useListSelection'
import type { WorkoutActions } from '@/hooks/workout/useWorkoutActions'
import { cn } from '@/lib/base/classes'
import { carriesLibraryExercise, readLibraryDrag } from '@/lib/workout/dragPayloads'
import { alignSharedSets, appendRest } from '@/lib/workout/groupEdits'
import type { RowContext } from '@/lib/workout/modalityRecipes'
import { supersetLetters } from '@/lib/workout/prescription'
import type { ExerciseGroup, WorkoutSection } from '@/lib/workout/records'
import { lastSingleGroupId } from '@/lib/workout/structure'
import { effectiveTimedSettings, emomSlotLabels, timedProtocolOf } from '@/lib/workout/timed/timedBlocks'
import { timedGroupKindLabel } from '@/lib/workout/timed/timedTexts'
import { countsTowardVolume } from '@/lib/workout/volume'
import { GroupDropZone } from './canvas/GroupDropZone'
import { SectionHeader, sectionCollapsedSummary, TimedCheckbox } from './canvas/SectionHeader'
import type { SectionPlace } from './canvas/sectionPlace'
import { useDropIndicator } from './canvas/useDropIndicator'
import { RowTable } from './rows/RowTable'
import { exercisePickerOf, focusingNew } from './rows/rowFocus'
import { TimedSectionSettings } from './TimedSectionSettings'

/** Everything but the records must stay the same between renders, or each key typed renders every card again. */
export interface WorkoutSectionCardProps {
  /**
   * Compared by identity in `memo`, so a change has to arrive as a new object; one mutated in
   * place would not be drawn.
   */
  section: WorkoutSection
  actions: WorkoutActions
  /** The object that new rows are made with: the organisation's settings and whether this is a cardio workout. */
  rowContext: RowContext
  focusedSectionId: string | null
  onFocusSection: (sectionId: string) => void
  openExerciseDetailsId: string | null
  onToggleExerciseDetails: (rowId: string | null) => void
  /** Of `useListSelection`, for the whole workout. */
  selectedExerciseIds: ReadonlySet<string>
  /**
   * Takes row ids and whether they become selected; this card itself calls it with false, to drop
   * ids from the selection.
   */
  onSelectExercises: ListSelection['select']
  onSaveAsTemplate?: (sectionId: string) => void
  /** Starts the host's reordering of sections; called when the header's grip is pressed. */
  dragControls?: (event: PointerEvent) => void
  /** After Enter in the section's name, where the host leads the keyboard to the exercises. */
  onNameEntered?: () => void
  canMoveSectionUp?: boolean
  canMoveSectionDown?: boolean
  /** For section templates, which are their only section. */
  hideSectionHeader?: boolean
}

/**
 * One shared empty set. A new one made on each render would differ by identity and undo the saving
 * for groups without selected rows.
 */
const NOTHING: ReadonlySet<string> = new Set()
/**
 * Tells whether at least one row of the group passes the test; an empty group gives false.
 */
const holds = (group: ExerciseGroup, isMeant: (rowId: string) => boolean) =>
  group.exercises.some((row) => isMeant(row.id))

/** One section of a workout on the desk, with everything that can be done to it. */
export const WorkoutSectionCard = memo(function WorkoutSectionCard({
  section,
  actions,
  rowContext,
  focusedSectionId,
  onFocusSection,
  openExerciseDetailsId,
  onToggleExerciseDetails,
  selectedExerciseIds,
  onSelectExercises,
  onSaveAsTemplate,
  dragControls,
  onNameEntered,
  canMoveSectionUp,
  canMoveSectionDown,
  hideSectionHeader = false,
}: WorkoutSectionCardProps) {
  const { id: sectionId, groups, isTimed, timedProtocol, timedSettings } = section
  const { settings, isCardioWorkout } = rowContext
  // Shown unless the organisation's settings say otherwise. When off, `TimedSectionSettings` stays
  // away, yet a section that is already timed keeps its protocol for the table and its labels.
  const showTimed = settings?.workoutShowTimedSections ?? true
  // Without a header there is nothing on the card to unfold it with, so the stored fold is ignored
  // then.
  const isCollapsed = Boolean(section.isCollapsedUI) && !hideSectionHeader
  // Follows `isTimed`, not the stored protocol: an untimed section may still carry one from
  // before, and it must not affect the rows.
  const protocol = isTimed ? timedProtocolOf(section) : null
  // The selection spans the whole workout, so just the rows of this section are counted. With 3
  // rows selected here and 2 in another section this is 3; the bar appears from 2 on.
  const selectedCount = groups
    .flatMap((group) => group.exercises)
    .filter((row) => selectedExerciseIds.has(row.id)).length

  // What the groups need to know about their section, as one stable object. It depends on the
  // single fields rather than on `section`, because `section` is new after each edit of a row, and
  // every group would then get a new `place`. A field of the section that is used in here must
  // also join the dependencies.
  const place = useMemo<SectionPlace>(
    () => ({
      sectionId,
      timed: isTimed
        ? { protocol: timedProtocolOf({ timedProtocol }), settings: effectiveTimedSettings({ timedSettings }) }
        : null,
      actions,
      rowContext,
      onFocusSection,
      onToggleExerciseDetails,
      onSelectExercises,
    }),
    [
      sectionId,
      isTimed,
      timedProtocol,
      timedSettings,
      actions,
      rowContext,
      onFocusSection,
      onToggleExerciseDetails,
      onSelectExercises,
    ],
  )
  // Looked up by group id below; a group without an entry gets undefined as its letter.
  const letters = useMemo(() => supersetLetters(groups), [groups])
  // Needs the whole section, so unlike `place` it is worked out again after each edit, but for the
  // emom protocol alone.
  const slotLabels = useMemo(() => (protocol === 'emom' ? emomSlotLabels(section) : undefined), [protocol, section])

  // A result other than null means that the shared sets need aligning. The correction is stored
  // from an effect, since rendering must not change the records. The effect depends on the
  // boolean, not on the result, so a fresh result object on each render doesn't send the action
  // again.
  const isUneven = alignSharedSets(section) !== null
  useEffect(() => {
    if (isUneven) actions.alignSharedSets(sectionId)
  }, [isUneven, actions, sectionId])

  const { shown: dropPlace, show, handleDragLeave } = useDropIndicator<'end'>()
  const handleUpdate = (patch: Partial<WorkoutSection>) => actions.updateSection(sectionId, patch)
  // Empties the selection of the whole workout, including rows selected in other sections.
  const clearSelection = () => onSelectExercises([...selectedExerciseIds], false)

  // Passes null as the group and no exercise, so the new row starts without one. The adding runs
  // inside `focusingNew`, which gets `exercisePickerOf` to find the element to focus.
  function handleAddExercise() {
    onFocusSection(sectionId)
    focusingNew(() => actions.addExerciseToSection(sectionId, null), exercisePickerOf)
  }

  // Hands over `appendRest` itself, not its result, so that the action can apply it to the groups
  // it holds.
  function handleAddRest() {
    onFocusSection(sectionId)
    actions.changeGroups(sectionId, appendRest)
  }

  /** Exercises of the library that were dropped beside all groups, or on the folded card, go to its end. */
  function handleDragOver(event: DragEvent) {
    // Other drags, such as text or files, are left alone, so the card doesn't claim them.
    if (!carriesLibraryExercise(event.dataTransfer)) return
    // An element inside the card has already accepted this event on its way up, so the ring around
    // the whole card is taken away.
    if (event.defaultPrevented) return show(null)
    // The browser allows a drop just where dragover was cancelled; without this line `handleDrop`
    // would not run.
    event.preventDefault()
    event.dataTransfer.dropEffect = 'copy'
    show('end')
  }

  // The ring goes first, whatever was dropped. Stopping the event keeps a drop handler of the host
  // further up from handling the same exercise again.
  function handleDrop(event: DragEvent) {
    show(null)
    if (!carriesLibraryExercise(event.dataTransfer)) return
    event.preventDefault()
    event.stopPropagation()
    // The type of the drag can match while its content can't be read; then nothing is added and a
    // warning is logged.
    const exercise = readLibraryDrag(event.dataTransfer)
    if (exercise) actions.addExerciseToSection(sectionId, lastSingleGroupId(section), exercise)
    else console.warn('Library drop parse error')
  }

  // In the bar for selected rows, grouping clears the selection when the action returns something
  // truthy, so a refused grouping leaves the rows selected. Deleting deselects the ids that the
  // action returns, which keeps ids of removed rows from lingering in the selection.
  return (
    <section
      aria-label={section.name || 'Section'}
      data-section-id={sectionId}
      data-item="section"
      onDragOver={handleDragOver}
      onDragLeave={handleDragLeave}
      onDrop={handleDrop}
      className={cn(
        '@container/canvas rounded-panel border border-border bg-card shadow-hairline transition-shadow duration-150',
        focusedSectionId === sectionId && 'ring-2 ring-ring/35',
        dropPlace && 'ring-2 ring-primary',
      )}
    >
      {!hideSectionHeader && (
        <SectionHeader
          sectionId={sectionId}
          name={section.name}
          instructions={section.instructionsText}
          isCollapsed={isCollapsed}
          summary={isCollapsed ? sectionCollapsedSummary(section) : ''}
          isTimed={isTimed}
          countsOnVolume={countsTowardVolume(section)}
          showTimed={showTimed}
          isCardioWorkout={isCardioWorkout}
          actions={actions}
          onFocusSection={onFocusSection}
          onSaveAsTemplate={onSaveAsTemplate}
          dragControls={dragControls}
          onNameEntered={onNameEntered}
          canMoveUp={canMoveSectionUp}
          canMoveDown={canMoveSectionDown}
        />
      )}
      {hideSectionHeader && showTimed && (
        <div className="flex justify-end border-border border-b px-3 py-2">
          <TimedCheckbox sectionId={sectionId} isTimed={isTimed} actions={actions} />
        </div>
      )}
      {!isCollapsed && (
        <>
          {showTimed && isTimed && <TimedSectionSettings section={section} onUpdate={handleUpdate} />}
          <RowTable rows={groups.flatMap((group) => group.exercises)} protocol={protocol} rowContext={rowContext}>
            {groups.map((group, index) => (
              <GroupDropZone
                key={group.id}
                place={place}
                group={group}
                index={index}
                isLast={index === groups.length - 1}
                letter={letters.get(group.id)}
                slotLabels={slotLabels}
                // A group that holds none of them isn't rendered again when they change.
                openExerciseDetailsId={
                  holds(group, (id) => id === openExerciseDetailsId) ? openExerciseDetailsId : null
                }
                selectedExerciseIds={holds(group, (id) => selectedExerciseIds.has(id)) ? selectedExerciseIds : NOTHING}
              />
            ))}
          </RowTable>
          <div className="flex gap-1 border-border border-t border-dashed px-1.5 py-1">
            <Button variant="ghost" size="sm" className="font-normal text-muted-foreground" onClick={handleAddExercise}>
              <Plus />
              Add Exercise
            </Button>
            {isTimed && (
              <Button variant="ghost" size="sm" className="font-normal text-muted-foreground" onClick={handleAddRest}>
                <Timer />
                Add Rest
              </Button>
            )}
          </div>
        </>
      )}
      {!isCollapsed && selectedCount >= 2 && (
        <BulkActionBar
          inline
          className="mb-2"
          count={selectedCount}
          entityLabel={null}
          clearLabel="Cancel"
          onClear={clearSelection}
        >
          <BulkAction
            icon={Link2}
            label={`Group as ${protocol ? timedGroupKindLabel(protocol) : 'Superset'}`}
            onClick={() => actions.groupSelected(sectionId, selectedExerciseIds) && clearSelection()}
          />
          <BulkAction
            icon={Trash2}
            label="Delete"
            destructive
            onClick={() => onSelectExercises(actions.deleteSelected(sectionId, selectedExerciseIds), false)}
          />
        </BulkActionBar>
      )}
    </section>
  )
})
