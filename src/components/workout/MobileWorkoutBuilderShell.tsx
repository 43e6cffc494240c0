/*
 * Lays out the phone screen on which a workout or a section template is built: a top bar, a
 * scrolling editor and two bottom sheets. The data comes from the page object, whose editor
 * supplies the workout, its undo history and its save status. The bar and the editor below it
 * write back to that same editor object, so both show one state. The ellipsis in the bar opens the
 * first sheet; its rows close that sheet before they act, and one of them goes on to open the tags
 * sheet.
 */
import { Ellipsis, LayoutTemplate, Redo2, Save, Tag, Undo2 } from 'lucide-react'
import { Chip } from '@/components/ui/Chip'
import { SaveStatusPill } from '@/components/ui/editing/SaveStatusPill'
import { ViewOnlyNote } from '@/components/ui/editing/ViewOnlyNote'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import {
  BUILDER_FAB_BOTTOM_OFFSET,
  BUILDER_SHEET_BOTTOM_OFFSET,
  MobileBuilderTopBar,
} from '@/components/ui/phone/MobileBuilderTopBar'
import { SheetRow } from '@/components/ui/phone/SheetRow'
import { SmartTagsInput } from '@/components/ui/tags/SmartTagsInput'
import { useDialog } from '@/hooks/useDialog'
import { dismissBriefMessage } from '@/hooks/workout/briefMessage'
import type { WorkoutBuilderPage } from '@/hooks/workout/useWorkoutBuilderPage'
import { pluralize } from '@/lib/base/text'
import { WorkoutReachNote } from './builder/WorkoutReachNote'
import { MobileWorkoutEditor } from './MobileWorkoutEditor'
import { DoneButton } from './phone/SectionDetailSheets'
import { SAVE_STATUS_META } from './SaveStatusIndicator'

interface MobileWorkoutBuilderShellProps {
  page: WorkoutBuilderPage
  /**
   * Handed straight to the top bar. The shell neither saves nor asks before calling it, so
   * whatever must happen on leaving belongs in the host's function.
   */
  onBack: () => void
  /** Opens the dialog with the section templates and the library's workouts. */
  onAddFromTemplate: () => void
}

/** The phone layout of the builder page: the phone editor below a bar with the name and everything that saves. */
export function MobileWorkoutBuilderShell({ page, onBack, onAddFromTemplate }: MobileWorkoutBuilderShellProps) {
  const { editor, isTemplate, isCardio, tagIds } = page
  // The bar shows its undo button as soon as either canUndo or canRedo is true. After the last
  // step is taken back only canRedo is left, so the button stays in its place, disabled, instead
  // of vanishing under the finger.
  const { workout, workoutHistory, saveStatus } = editor
  const more = useDialog()
  const tags = useDialog()
  const rename = (name: string) => editor.updateWorkout({ name })
  // The template case is tested first, so a page with both flags set is worded as a section
  // template. The first word opens the sheet's subtitle. The second is the hint in the name field
  // and also the sheet's title while the workout has no name.
  const [kind, namePlaceholder] = isTemplate
    ? ['Section template', 'New Section Template']
    : isCardio
      ? ['Cardio workout', 'Cardio workout name']
      : ['Workout', 'Workout name']
  // Serves as the subtitle of the tags sheet, and as the sublabel of the Tags row as long as no
  // tag is chosen; from the first tag on, that row shows their number.
  const savedWith = isTemplate ? 'Saved with the template' : 'Saved with the workout'
  // Makes the click handler for a row of the More sheet. The sheet is closed first, so the Tags
  // row does not open its own sheet over one that is still up. What act returns is dropped, so
  // closing does not wait for a save to end.
  const closing = (act: () => unknown) => () => {
    more.close()
    act()
  }

  // Because state is passed in, MobileWorkoutEditor takes its host-held branch and does no loading
  // or saving of its own. Saving from this layout goes through page.handleSave, whose row is
  // disabled while a save is running. A template is edited as a single section, without the reach
  // note or the row that adds sections; the reach note also waits until the workout has a dbId.
  return (
    <div data-testid="mobile-workout-builder" className="absolute inset-0 flex flex-col bg-background">
      <MobileBuilderTopBar
        onBack={onBack}
        name={workout.name}
        onNameChange={rename}
        namePlaceholder={namePlaceholder}
        trailing={
          <>
            <SaveStatusPill status={saveStatus} />
            {(workoutHistory.canUndo || workoutHistory.canRedo) && (
              <Chip
                variant="icon"
                icon={<Undo2 />}
                aria-label="One step back"
                disabled={!workoutHistory.canUndo}
                onClick={workoutHistory.undo}
              />
            )}
            <Chip
              variant="icon"
              icon={<Ellipsis />}
              aria-label="More"
              aria-haspopup="dialog"
              data-testid="mobile-builder-more"
              onClick={() => {
                // Comes before the sheet is shown, so that a message about an earlier edit does
                // not linger beside the sheet.
                dismissBriefMessage()
                more.show()
              }}
            />
          </>
        }
      />
      <div
        className="min-h-0 flex-1 overflow-y-auto overscroll-contain pt-3 pr-[max(0.75rem,var(--safe-right))] pl-[max(0.75rem,var(--safe-left))]"
        // The last card can rise above the messages too, which would cover its "Add exercise".
        style={{ paddingBottom: `calc(${BUILDER_FAB_BOTTOM_OFFSET} + 3.5rem)` }}
      >
        <ViewOnlyNote right="can_edit_training" className="mb-3" />
        {!isTemplate && editor.dbId && <WorkoutReachNote workoutId={editor.dbId} className="mb-3" />}
        <MobileWorkoutEditor
          state={editor}
          workoutType={isCardio ? 'cardio' : 'structured'}
          workoutName={workout.name}
          onRenameWorkout={rename}
          singleSection={isTemplate}
          fabBottom={BUILDER_SHEET_BOTTOM_OFFSET}
        />
      </div>

      <BottomSheet
        {...more.props}
        data-testid="mobile-builder-more-sheet"
        title={workout.name || namePlaceholder}
        subtitle={`${kind} · ${SAVE_STATUS_META[saveStatus].label}`}
      >
        <SheetRow
          icon={<Save />}
          tone="primary"
          label={page.saveLabel}
          sublabel={saveStatus === 'saved' ? 'Everything is saved' : SAVE_STATUS_META[saveStatus].label}
          disabled={saveStatus === 'saving'}
          data-testid="mobile-builder-save"
          onClick={closing(() => page.handleSave())}
        />
        <SheetRow
          icon={<Undo2 />}
          label="Undo"
          disabled={!workoutHistory.canUndo}
          data-testid="mobile-builder-undo"
          onClick={closing(workoutHistory.undo)}
        />
        <SheetRow
          icon={<Redo2 />}
          label="Redo"
          disabled={!workoutHistory.canRedo}
          data-testid="mobile-builder-redo"
          onClick={closing(workoutHistory.redo)}
        />
        {!isTemplate && (
          <SheetRow
            icon={<LayoutTemplate />}
            label="Add section from template"
            sublabel="One of your section templates, or a whole workout"
            data-testid="mobile-builder-add-template"
            onClick={closing(onAddFromTemplate)}
          />
        )}
        <SheetRow
          icon={<Tag />}
          label="Tags"
          sublabel={tagIds.length > 0 ? pluralize(tagIds.length, 'tag') : savedWith}
          data-testid="mobile-builder-tags"
          onClick={closing(tags.show)}
        />
      </BottomSheet>

      <BottomSheet
        {...tags.props}
        data-testid="mobile-builder-tags-sheet"
        title={isTemplate ? 'Section tags' : 'Tags'}
        subtitle={savedWith}
        footer={<DoneButton onClick={tags.close} />}
        bodyClassName="px-5 pt-1"
      >
        <SmartTagsInput
          selectedTagIds={tagIds}
          onChange={page.setTagIds}
          category={isTemplate ? 'section' : 'workout'}
          placeholder="Add tags..."
        />
      </BottomSheet>
    </div>
  )
}
