/*
 * Offers the actions that concern the whole program on view: dates, fatigue, progressions, moving
 * it to the past, duplicating, archiving and deleting. It holds no state; each usable row closes
 * the sheet through `closing` and then calls a dialog or a lifecycle function of `program`. Which
 * rows appear or are enabled follows from the plan's status, the view mode, the selected workout
 * and `finishedOn`.
 */
import { Archive, CalendarDays, Copy, Flag, HeartPulse, ListOrdered, TableProperties, Trash2 } from 'lucide-react'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { SheetRow, SheetSectionLabel } from '@/components/ui/phone/SheetRow'
import type { ClientProgram } from '@/hooks/client-training/useClientProgram'
import type { DialogProps } from '@/hooks/useDialog'
import { planDay } from '@/lib/client-training/planLabels'

/** What can be done with the program on screen as a whole. */
export function ProgramActionsSheet({ program, ...sheet }: DialogProps & { program: ClientProgram }) {
  const { onView, statusLine, describe, lifecycle, dialogs, viewMode, selected, finishedOn } = program
  // Any status other than 'active' counts as past. A past program keeps its dates row, but
  // disabled and with a hint to reactivate, while the archive row is left out altogether.
  const isPast = onView.status !== 'active'
  // Returns a handler that closes this sheet and then runs `act`, in that order, so a dialog
  // opened by `act` is requested after the sheet was told to go. `act` is called without
  // arguments, which is why rows that need a plan, a workout or a date wrap their call in an arrow
  // function.
  const closing = (act: () => void) => () => {
    sheet.onOpenChange(false)
    act()
  }
  return (
    <BottomSheet
      {...sheet}
      data-testid="program-actions-sheet"
      title={onView.name}
      subtitle={[statusLine, describe(onView)].filter(Boolean).join(' · ')}
    >
      <SheetSectionLabel>Program</SheetSectionLabel>
      <SheetRow
        icon={<CalendarDays />}
        label="Change dates"
        sublabel={isPast ? 'It is over: reactivate it to start it again' : 'Start date; the calendar follows'}
        disabled={isPast}
        onClick={closing(() => dialogs.dates.show())}
      />
      <SheetRow
        icon={<ListOrdered />}
        label="Run mode"
        sublabel={`${program.runsInOrder ? 'In order' : 'Calendar'}${onView.is_main ? ': change it in the calendar, under “Runs as”' : ''}`}
        disabled
      />
      <SheetRow
        icon={<HeartPulse />}
        label="Fatigue management"
        sublabel="Rest days and recovery weeks"
        onClick={closing(() => dialogs.fatigue.show())}
      />
      {viewMode === 'phases' && selected && (
        <SheetRow
          icon={<TableProperties />}
          label="Progressions"
          sublabel={selected.name}
          onClick={closing(() => void program.openProgressions(selected))}
        />
      )}
      {finishedOn && (
        <SheetRow
          icon={<Flag />}
          tone="info"
          label="Move to past programs"
          sublabel={`Finished on ${planDay(finishedOn)}`}
          onClick={closing(() => lifecycle.moveToPast.mutate(finishedOn))}
        />
      )}
      <SheetSectionLabel>Manage</SheetSectionLabel>
      <SheetRow
        icon={<Copy />}
        label="Duplicate program"
        sublabel="Workouts, calendar, progressions and fatigue"
        onClick={closing(() => lifecycle.duplicate(onView.id))}
      />
      {!isPast && (
        <SheetRow
          icon={<Archive />}
          label="Archive program"
          sublabel="Ends it yesterday; past days stay"
          onClick={closing(lifecycle.archive)}
        />
      )}
      <SheetRow
        icon={<Trash2 />}
        destructive
        label="Delete program"
        onClick={closing(() => lifecycle.remove(onView))}
      />
    </BottomSheet>
  )
}
