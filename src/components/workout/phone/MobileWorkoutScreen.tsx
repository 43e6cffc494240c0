/*
 * Assembles the phone editor for a workout or a single section template: summary card, section
 * list, add button, and the sheets and exercise picker that open over them. The workout and its
 * edits live in the editor state passed in; the screen adds which sheet is open, the picker's
 * target and the id being renamed. Requests to open something come up from the cards, and the
 * sheets write back through the editor. The props for the memoised list are kept stable, so that
 * unrelated renders can skip it.
 */
import { Dumbbell, Plus, TriangleAlert } from 'lucide-react'
import { type ReactNode, useCallback, useDeferredValue, useEffect, useEffectEvent, useMemo, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { FloatingActionButton, LIST_FAB_BOTTOM_OFFSET } from '@/components/ui/phone/FloatingActionButton'
import { keepKeyboardOpen } from '@/components/ui/phone/phoneKeyboard'
import { SheetCard, SheetSection } from '@/components/ui/phone/SheetCard'
import { Spinner } from '@/components/ui/Spinner'
import { useKeyboardOpen } from '@/hooks/core/useKeyboardOpen'
import type { SaveStatus } from '@/hooks/editing/useSaveChain'
import { useCurrentOrgSettings } from '@/hooks/settings/useOrgSettings'
import { dismissBriefMessage, say } from '@/hooks/workout/briefMessage'
import { estimateWorkoutMinutes } from '@/lib/workout/estimate'
import type { RowContext } from '@/lib/workout/modalityRecipes'
import { workoutCountsLine } from '@/lib/workout/phoneTexts'
import { preloadNotesEditor, WorkoutNotesEditor } from '../WorkoutNotesEditor'
import { WorkoutVolumeCard } from '../WorkoutVolumeCard'
import { MobileSectionList } from './MobileSectionList'
import { PhoneEditorSheets, showSoon } from './PhoneEditorSheets'
import { PhoneExercisePicker, type PickerTarget } from './PhoneExercisePicker'
import { type PhoneEditorState, useOpenSheet } from './phoneEditor'
import { DoneButton } from './SectionDetailSheets'
import { useWorkoutVolume } from './useWorkoutVolume'
import { WorkoutSummaryCard } from './WorkoutSummaryCard'

/** The workout and the exercises come first. */
const NOTES_CODE_AFTER_MS = 1000

export interface MobileWorkoutScreenProps {
  workoutType: 'structured' | 'cardio'
  workoutName: string
  onRenameWorkout: (name: string, seen: string) => unknown
  /**
   * Called with the first status, on each change after that, and with 'saved' when the screen goes
   * away.
   */
  onSaveStatusChange?: (status: SaveStatus) => void
  /** Stands last in the summary card. */
  extraSummary?: ReactNode
  /** One section, edited as a template. */
  singleSection?: boolean
  /** Distance of the floating button from the bottom edge. */
  fabBottom?: string
}

/** One workout on a narrow screen: a list of cards. Nearly everything is edited in sheets that come from below. */
export function MobileWorkoutScreen({
  state: editor,
  workoutType,
  workoutName,
  onRenameWorkout,
  onSaveStatusChange,
  extraSummary,
  singleSection = false,
  fabBottom = LIST_FAB_BOTTOM_OFFSET,
}: MobileWorkoutScreenProps & { state: PhoneEditorState }) {
  const { workout, workoutHistory } = editor
  const { sections } = workout
  const cardio = workoutType === 'cardio'
  const settings = useCurrentOrgSettings()
  const context: RowContext = { settings, isCardioWorkout: cardio }
  // `result` feeds the summary card, while `rules` is spread into the card in the volume sheet.
  const volume = useWorkoutVolume(sections, cardio)
  const sheets = useOpenSheet(workout)
  // Null keeps the picker closed; a target says what the picked exercise is for.
  const [picker, setPicker] = useState<PickerTarget | null>(null)
  // One id serves the whole list, so a second rename replaces the first.
  const [renamingId, setRenamingId] = useState<string | null>(null)
  const isKeyboardOpen = useKeyboardOpen()
  // During an urgent update useDeferredValue still returns the previous array. The memoised list
  // then sees the same props and skips that render, and catches up in a later one of lower
  // priority.
  const settledSections = useDeferredValue(sections)
  const { updateSection, typeInGroups, handleMoveGroup, handleReorderExercises, handleReorderSections } = editor
  // The bundle changes identity when one of the five functions does. An object written inline
  // would be new on each render and defeat the memo on the list and its cards.
  const edits = useMemo(
    () => ({ updateSection, typeInGroups, handleMoveGroup, handleReorderExercises, handleReorderSections }),
    [updateSection, typeInGroups, handleMoveGroup, handleReorderExercises, handleReorderSections],
  )
  const openPicker = useCallback((target: PickerTarget) => {
    dismissBriefMessage()
    // Runs while the tap is still being handled, before the picker opens, because some mobile
    // browsers do not raise the keyboard for a focus set later.
    keepKeyboardOpen()
    setPicker(target)
  }, [])
  // Cards ask only for 'add'; the replace and alternative targets reach openPicker from the
  // exercise sheet.
  const handleAddExercise = useCallback(
    (sectionId: string, groupId: string | null) => openPicker({ mode: 'add', sectionId, groupId }),
    [openPicker],
  )
  useSaveStatusReport(editor.saveStatus, onSaveStatusChange)
  // The effect does nothing on mount and returns the dismiss function as its cleanup. A message
  // with an Undo button therefore does not outlive the screen it belongs to.
  useEffect(() => dismissBriefMessage, [])
  useEffect(() => {
    // A section template has no notes, so there is no editor code to fetch ahead.
    if (singleSection) return
    const timer = setTimeout(preloadNotesEditor, NOTES_CODE_AFTER_MS)
    // Leaving within the first second cancels the preload.
    return () => clearTimeout(timer)
  }, [singleSection])

  // The early returns start here. New hooks belong above this line, since React needs the same
  // hooks in the same order on each render.
  if (editor.isLoading) {
    return (
      <SheetCard className="flex items-center justify-center gap-2 py-10 text-muted-foreground text-sm">
        <Spinner />
        Loading workout...
      </SheetCard>
    )
  }
  // Tested after isLoading, so a load in progress shows the spinner even if loadFailed is set.
  if (editor.loadFailed) {
    return (
      <div role="alert">
        <SheetSection
          icon={<TriangleAlert />}
          title="Failed to load workout"
          text="Check the connection and try again. Nothing has been changed."
        >
          <Button variant="outline" onClick={editor.reload}>
            Try again
          </Button>
        </SheetSection>
      </div>
    )
  }

  function handleAddSection() {
    // The new section is returned at once, so its id can be used before the card has been
    // rendered.
    const section = editor.addSection()
    // The card appears with its name field already open.
    setRenamingId(section.id)
    // Finds the card by its data-section-id after a short wait, since it is not in the document
    // yet.
    showSoon(`[data-section-id="${section.id}"]`)
    say('Section added', undefined, { duration: 4000, action: { label: 'Undo', onClick: workoutHistory.undo } })
  }

  const minutes = estimateWorkoutMinutes(sections)
  // Null leaves a template without a section count. The same line is also the subtitle of the
  // volume sheet.
  const counts = workoutCountsLine(singleSection ? null : sections.length, editor.stats, minutes, cardio)
  // A structured workout has volume as soon as it has a section. Cardio needs a section with
  // countOnVolume explicitly true: values of unset and false give no volume, and one true among
  // them is enough.
  const hasVolume = sections.length > 0 && (!cardio || sections.some((section) => section.countOnVolume === true))

  // The volume and notes sheets are open while placeFor returns something for their kind, so
  // closing them goes through sheets.close and needs no state of their own.
  return (
    <div className="flex flex-col gap-3">
      <WorkoutSummaryCard
        name={workoutName}
        namePlaceholder={singleSection ? 'Template name' : cardio ? 'Cardio workout name' : 'Workout name'}
        onRename={onRenameWorkout}
        counts={counts}
        volume={hasVolume ? volume.result : null}
        onOpenVolume={() => sheets.open({ kind: 'volume' })}
        notes={singleSection ? null : workout.notes}
        onOpenNotes={() => {
          // Comes before the sheet opens, because the notes editor takes the focus as soon as it
          // is mounted.
          keepKeyboardOpen()
          sheets.open({ kind: 'notes' })
        }}
      >
        {extraSummary}
      </WorkoutSummaryCard>

      {sections.length === 0 && (
        <SheetSection
          icon={<Dumbbell />}
          title="No sections yet"
          text="A workout is built from sections: warm-up, main lifts, finisher. Add the first one."
        >
          <Button onClick={handleAddSection}>
            <Plus />
            Add section
          </Button>
        </SheetSection>
      )}
      <MobileSectionList
        // Under an open sheet the list follows the typing a moment later.
        sections={sheets.isOpen ? settledSections : sections}
        cardio={cardio}
        hideNames={singleSection}
        renamingId={renamingId}
        onRenaming={setRenamingId}
        edits={edits}
        onOpen={sheets.open}
        onAddExercise={handleAddExercise}
      />

      {/* What floats would rise with the keyboard and cover what is being typed. */}
      {!isKeyboardOpen && !singleSection && (
        <FloatingActionButton
          label="Add section"
          testId="mobile-add-section-fab"
          bottom={fabBottom}
          onClick={handleAddSection}
        />
      )}

      <PhoneEditorSheets
        sheets={sheets}
        editor={editor}
        context={context}
        singleSection={singleSection}
        onPick={openPicker}
      />
      <PhoneExercisePicker target={picker} onClose={() => setPicker(null)} editor={editor} context={context} />
      <BottomSheet
        open={sheets.placeFor('volume') !== null}
        onOpenChange={sheets.close}
        data-testid="volume-sheet"
        title="Workout volume"
        subtitle={counts}
      >
        <WorkoutVolumeCard {...volume.rules} sections={sections} title="Workout volume" defaultOpen />
      </BottomSheet>
      <BottomSheet
        open={sheets.placeFor('notes') !== null}
        onOpenChange={sheets.close}
        data-testid="workout-notes-sheet"
        title="Workout notes"
        subtitle="Shown to the client with the workout"
        footer={<DoneButton onClick={sheets.close} />}
        bodyClassName="px-4 pt-1"
      >
        <WorkoutNotesEditor value={workout.notes} onChange={(notes) => editor.updateWorkout({ notes })} autoFocus />
      </BottomSheet>
    </div>
  )
}

/** Tells the host how saving stands. An editor that is gone has nothing unsaved: it has sent its last edits. */
function useSaveStatusReport(status: SaveStatus, onChange: ((status: SaveStatus) => void) | undefined) {
  // An effect event calls the latest onChange without being a dependency, so a host that passes a
  // new function on each render does not cause repeated reports.
  const report = useEffectEvent((now: SaveStatus) => onChange?.(now))
  // Runs on mount as well, which gives the host a starting status.
  useEffect(() => report(status), [status])
  // Kept apart from the effect above: with no dependencies its cleanup waits for unmount. As a
  // cleanup of the other effect it would report 'saved' between any two statuses.
  useEffect(() => () => report('saved'), [])
}
