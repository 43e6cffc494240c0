/*
 * Connects the open-sheet state with the sheet components and their buttons with editor calls.
 * placeFor returns the place for one kind of sheet or null, which decides whether that sheet is
 * open, and the ids for the edits are read from the same place. Handlers keep the ids of the
 * render they were made in, so an action still reaches its target after the sheet has closed.
 * Choosing an exercise is passed up through onPick, because the picker belongs to the screen.
 */
import { say } from '@/hooks/workout/briefMessage'
import { appendRest, patchGroup, removeGroup } from '@/lib/workout/groupEdits'
import type { RowContext } from '@/lib/workout/modalityRecipes'
import type { WorkoutSection } from '@/lib/workout/records'
import { SaveSectionAsTemplate } from '../SaveSectionTemplateDialog'
import { RestSheet, SupersetSheet } from './GroupSheets'
import { MobileExerciseSheet } from './MobileExerciseSheet'
import { MobileSectionActionsSheet } from './MobileSectionActionsSheet'
import type { PickerTarget } from './PhoneExercisePicker'
import type { GroupPlace, PhoneEditorState, RowPlace, SectionPlace, useOpenSheet } from './phoneEditor'
import { SectionInstructionsSheet, TimedSettingsSheet } from './SectionDetailSheets'

interface PhoneEditorSheetsProps {
  /**
   * Taken from the hook's return type, so it follows any change there.
   */
  sheets: ReturnType<typeof useOpenSheet>
  editor: PhoneEditorState
  context: RowContext
  singleSection: boolean
  onPick: (target: PickerTarget) => void
}

/** The browser's question stops everything that moves, so the sheet slides away first. */
const SHEET_LEAVES_MS = 180

/** The sheets of sections, groups and rows, and what each of their buttons does to the workout. */
export function PhoneEditorSheets(props: PhoneEditorSheetsProps) {
  return (
    <>
      <SectionSheets {...props} />
      <GroupSheets {...props} />
      <ExerciseSheet {...props} />
    </>
  )
}

function SectionSheets({ sheets, editor, context, singleSection }: PhoneEditorSheetsProps) {
  const { sections } = editor.workout
  // Three sheets share the handlers below, and whichever is open supplies the section. The
  // template sheet is left out because it reads its section directly and uses none of these
  // handlers.
  const place =
    sheets.placeFor<SectionPlace>('section') ??
    sheets.placeFor<SectionPlace>('instructions') ??
    sheets.placeFor<SectionPlace>('timed')
  // Empty while none of the three is open; findIndex then gives -1 for the index below.
  const sectionId = place?.section.id ?? ''
  // Sets the limits for moving. In a list of three, index 1 can go both ways and index 0 only
  // down; a lone section has both buttons disabled.
  const index = sections.findIndex(({ id }) => id === sectionId)
  const update = (patch: Partial<WorkoutSection>) => editor.updateSection(sectionId, patch)

  function handleDelete() {
    const name = place?.section.name ? `"${place.section.name}"` : '"this section"'
    // The actions sheet has called onClose before this runs, so the wait covers its exit.
    // sectionId is held by the closure and remains valid although the place is null by then.
    // Declining the question leaves the section alone.
    setTimeout(() => {
      if (window.confirm(`Delete ${name} and its exercises?`)) editor.removeSection(sectionId)
    }, SHEET_LEAVES_MS)
  }

  function handleAddSuperset() {
    const group = editor.addGroupToSection(sectionId, 'superset')
    // 'nearest' scrolls no further than needed, so the page stays put if the new superset is
    // already in view; the default would centre it.
    showSoon(`[data-group-id="${group.id}"]`, 'nearest')
  }

  // Comparing with `!== false` keeps the timed rows visible while the settings are absent or the
  // value is unset. Instructions, timed settings and saving as a template open a further sheet for
  // the same section id.
  return (
    <>
      <MobileSectionActionsSheet
        place={sheets.placeFor('section')}
        cardio={context.isCardioWorkout}
        singleSection={singleSection}
        showTimedSections={context.settings?.workoutShowTimedSections !== false}
        canMoveUp={index > 0}
        canMoveDown={index < sections.length - 1}
        onClose={sheets.close}
        onRename={(name) => update({ name })}
        onInstructions={() => sheets.open({ kind: 'instructions', sectionId })}
        onAddSuperset={handleAddSuperset}
        onAddRest={() => editor.changeGroups(sectionId, appendRest)}
        onTimedChange={(isTimed) => editor.setTimed(sectionId, isTimed)}
        onTimedSettings={() => sheets.open({ kind: 'timed', sectionId })}
        onCountOnVolumeChange={(countOnVolume) => update({ countOnVolume })}
        onMove={(step) => editor.moveSection(sectionId, step)}
        onDuplicate={() => editor.duplicateSection(sectionId)}
        onSaveAsTemplate={() => sheets.open({ kind: 'template', sectionId })}
        onDelete={handleDelete}
      />
      <SectionInstructionsSheet place={sheets.placeFor('instructions')} onClose={sheets.close} onUpdate={update} />
      <TimedSettingsSheet place={sheets.placeFor('timed')} onClose={sheets.close} onUpdate={update} />
      <SaveSectionAsTemplate
        section={sheets.placeFor<SectionPlace>('template')?.section ?? null}
        onClose={sheets.close}
      />
    </>
  )
}

function GroupSheets({ sheets, editor, onPick }: PhoneEditorSheetsProps) {
  const superset = sheets.placeFor<GroupPlace>('superset')
  const rest = sheets.placeFor<GroupPlace>('rest')
  // Both sheets delete through one handler, so the ids come from whichever place is set.
  const place = superset ?? rest
  const sectionId = place?.section.id ?? ''
  const groupId = place?.group.id ?? ''
  // removeGroup works on the section the editor hands in, not on the one captured by this render.
  const deleteGroup = () => editor.changeGroups(sectionId, (section) => removeGroup(section, groupId))
  return (
    <>
      <SupersetSheet
        place={superset}
        onClose={sheets.close}
        onAddExercise={() => onPick({ mode: 'add', sectionId, groupId })}
        onUngroup={() => editor.ungroupExercises(sectionId, groupId)}
        onDelete={deleteGroup}
      />
      <RestSheet
        place={rest}
        onClose={sheets.close}
        onChange={(restSeconds) =>
          editor.typeInGroups(sectionId, (section) => patchGroup(section, groupId, { restSeconds }))
        }
        onDelete={deleteGroup}
      />
    </>
  )
}

function ExerciseSheet({ sheets, editor, context, onPick }: PhoneEditorSheetsProps) {
  const place = sheets.placeFor<RowPlace>('exercise')
  // The empty object lets the destructuring run while the sheet is closed; the ids then fall back
  // to empty strings.
  const { section, group, row } = place ?? {}
  const sectionId = section?.id ?? ''
  const groupId = group?.id ?? ''
  const rowId = row?.id ?? ''
  // Inside a superset a row changes places with its neighbours; alone, it moves among the section's groups.
  const isMember = group?.type === 'superset'
  // A row that stands alone in the second of three groups has index 1 and can go both ways; the
  // first of two rows in a superset can only go down. With the sheet closed the list is empty and
  // the index -1, so both directions are off.
  const mates: { id: string }[] = (isMember ? group.exercises : section?.groups) ?? []
  const index = mates.findIndex(({ id }) => id === (isMember ? rowId : groupId))

  // Replacing and adding an alternative name the row and its section but no group, whereas updates
  // and removal pass all three ids.
  return (
    <MobileExerciseSheet
      place={place}
      context={context}
      canMoveUp={index > 0}
      canMoveDown={index < mates.length - 1}
      onClose={sheets.close}
      onUpdate={(patch) => editor.updateExercise(sectionId, groupId, rowId, patch)}
      onReplace={() => onPick({ mode: 'replace', sectionId, rowId })}
      onAddAlternative={() => onPick({ mode: 'alternative', sectionId, rowId })}
      onMove={(step) => editor.moveRow(rowId, step)}
      onDuplicate={() => {
        // The message depends on duplicateRow returning something truthy; the sheet closes either
        // way.
        if (editor.duplicateRow(rowId)) say('Exercise duplicated')
        sheets.close()
      }}
      onDelete={() => {
        editor.removeExercise(sectionId, groupId, rowId)
        sheets.close()
      }}
    />
  )
}

/** Brings what was just added into view, once it has been rendered. */
export function showSoon(selector: string, block: ScrollLogicalPosition = 'center') {
  // The 80 ms give React time to put the new element into the document. If it is still not there,
  // the optional call does nothing.
  setTimeout(() => document.querySelector(selector)?.scrollIntoView({ behavior: 'smooth', block }), 80)
}
