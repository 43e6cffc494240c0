/*
 * Draws the bottom sheet of actions for the program being edited: its details, the calendar, a
 * duplicate and a revert. What it shows is read from the builder and its editor, and it keeps no
 * state of its own. A tap on a row closes the menu and then hands over to the editor, the builder
 * or a dialog.
 */
import { CalendarDays, ClipboardList, Copy, RotateCcw } from 'lucide-react'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { SheetRow } from '@/components/ui/phone/SheetRow'
import { Spinner } from '@/components/ui/Spinner'
import { SAVE_STATUS_META } from '@/components/workout/SaveStatusIndicator'
import type { ProgramBuilder } from '@/hooks/program/builder/useProgramBuilder'
import type { DialogState } from '@/hooks/useDialog'
import { pluralize } from '@/lib/base/text'
import { totalWeeks } from '@/lib/program/editor'

export function ProgramMenuSheet({ builder, menu }: { builder: ProgramBuilder; menu: DialogState<void> }) {
  const { editor, phases, isCalendar, dialogs } = builder
  const { status } = editor
  // There is something to go back to only when the program has an id, differs from its saved form
  // and is not being saved at this moment.
  const canRevert = editor.isDirty() && status !== 'saving' && editor.id !== null
  // Builds a click handler and runs nothing while rendering. On the click the menu closes first,
  // then the action runs; its result is dropped, so a promise is not awaited.
  const closing = (act: () => unknown) => () => {
    menu.close()
    act()
  }
  const figures = [pluralize(phases.length, 'phase'), pluralize(totalWeeks(phases), 'week')]
  return (
    <BottomSheet
      {...menu.props}
      data-testid="mobile-program-more-sheet"
      title={editor.program.name || 'New program'}
      subtitle={[...figures, SAVE_STATUS_META[status].label].join(' · ')}
    >
      <SheetRow
        icon={<ClipboardList />}
        label="Program details"
        sublabel="Name, description, cover, tags"
        data-testid="mobile-program-details"
        onClick={closing(() => editor.details.onOpenChange(true))}
      />
      <SheetRow
        icon={<CalendarDays />}
        label="Program calendar"
        sublabel="Placements, how it runs, rotation"
        selected={isCalendar}
        onClick={closing(builder.showCalendar)}
      />
      <SheetRow
        icon={editor.isDuplicating ? <Spinner /> : <Copy />}
        label="Duplicate program"
        sublabel="You then edit the copy"
        disabled={editor.isDuplicating || status === 'saving'}
        onClick={closing(editor.duplicate)}
      />
      <SheetRow
        icon={<RotateCcw />}
        label="Revert to last saved"
        sublabel={canRevert ? 'Discard the unsaved changes' : 'Nothing to revert'}
        disabled={!canRevert}
        data-testid="mobile-program-revert"
        onClick={closing(() => dialogs.revert.show())}
      />
    </BottomSheet>
  )
}
