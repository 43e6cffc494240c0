/*
 * Lists a program's phases in a bottom sheet, with a row below them for the cardio program, and
 * opens a second sheet of actions for one phase. The data and the mutations come from the shared
 * `program` object; the only state kept here is which phase the second sheet is about. A tap on a
 * row goes through `closing`, which puts the sheets away and then shows the phase, starts a
 * mutation or opens one of the program's dialogs.
 */
import { Copy, HeartPulse, Layers, Library, Pencil, Plus, Timer, Trash2 } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { SheetRow, SheetSectionLabel } from '@/components/ui/phone/SheetRow'
import type { ClientProgram } from '@/hooks/client-training/useClientProgram'
import { type DialogProps, useDialog } from '@/hooks/useDialog'
import { pluralize } from '@/lib/base/text'
import type { EditorPhase } from '@/lib/program/editor'
import { SheetItem } from './SheetItem'

interface PhasesSheetProps extends DialogProps {
  program: ClientProgram
}

/** The phases of a client's program on a phone, and its cardio. */
export function PhasesSheet({ program, ...sheet }: PhasesSheetProps) {
  const { phases, phase: shown, viewMode, phaseWorkouts, cardio, phaseActions, dialogs } = program
  // Holds the phase whose dots were tapped. The actions sheet is rendered only while there is a
  // subject, so its rows can read `target` without a check.
  const actions = useDialog<EditorPhase>()
  const target = actions.subject
  // Wraps an action into a click handler. Both sheets are told to close first, and `act` runs
  // last, so a dialog it opens is requested after the closing calls. From the list itself, where
  // no actions sheet is open, the same wrapper is used.
  const closing = (act: () => void) => () => {
    actions.close()
    sheet.onOpenChange(false)
    act()
  }
  // Three outcomes, tried in order: a known list gives its count, a failed load says so, and
  // anything else reads as loading. A phase without workouts has an empty array, which is truthy,
  // so it gets a count of 0 and does not look like one still loading.
  const workoutsOf = (id: string) => {
    const workouts = phaseWorkouts.known.get(id)
    if (workouts) return pluralize(workouts.length, 'workout')
    return phaseWorkouts.of(id)?.isError ? 'workouts not loaded' : 'loading workouts'
  }
  const count = cardio.entries.length
  // The "none yet" text needs loaded data. While the query has no data the expression yields that
  // missing value instead, so the row makes no claim about cardio before the answer is there.
  const cardioCount = count > 0 ? pluralize(count, 'cardio workout') : cardio.query.data && 'No cardio workouts yet'
  return (
    <>
      <BottomSheet
        {...sheet}
        data-testid="phase-sheet"
        title="Phases"
        subtitle={`${pluralize(phases.length, 'phase')} · ${pluralize(program.totalWeeks, 'week')}`}
        footer={
          <div className="flex gap-2 *:flex-1">
            <Button
              variant="outline"
              busy={phaseActions.add.isPending}
              onClick={closing(() => phaseActions.add.mutate())}
            >
              <Plus />
              Add phase
            </Button>
            <Button variant="outline" onClick={closing(() => dialogs.importPhase.show())}>
              <Library />
              Import from template
            </Button>
          </div>
        }
      >
        <SheetSectionLabel>Training phases</SheetSectionLabel>
        {phases.map((phase) => (
          <SheetItem
            key={phase.id}
            data-testid="phase-sheet-row"
            icon={<Layers />}
            label={phase.name}
            sublabel={[
              pluralize(phase.durationWeeks, 'week'),
              workoutsOf(phase.id),
              program.weekRangeOf(phase.id),
            ].join(' · ')}
            selected={viewMode === 'phases' && phase.id === shown.id}
            onClick={closing(() => program.showPhase(phase.id))}
            onActions={() => actions.show(phase)}
          />
        ))}
        <SheetSectionLabel>Also</SheetSectionLabel>
        <SheetRow
          data-testid="phase-sheet-cardio"
          icon={<HeartPulse />}
          label="Cardio program"
          sublabel={cardioCount}
          selected={viewMode === 'cardio'}
          onClick={closing(program.showCardio)}
        />
      </BottomSheet>
      {target && (
        <BottomSheet
          {...actions.props}
          data-testid="phase-actions-sheet"
          title={target.name}
          subtitle={pluralize(target.durationWeeks, 'week')}
        >
          <SheetRow
            icon={<Pencil />}
            label="Rename"
            sublabel="Name and weeks"
            onClick={closing(() => dialogs.editPhase.show(target.id))}
          />
          <SheetRow
            icon={<Timer />}
            label="Change duration"
            onClick={closing(() => dialogs.editPhase.show(target.id))}
          />
          <SheetRow
            icon={<Copy />}
            label="Duplicate"
            sublabel="With its workouts"
            onClick={closing(() => phaseActions.duplicate.mutate(target))}
          />
          <SheetRow
            icon={<Trash2 />}
            destructive
            label="Delete phase"
            sublabel={phases.length > 1 ? 'And its workouts' : 'A program keeps at least one phase'}
            disabled={phases.length <= 1}
            onClick={closing(() => dialogs.removePhase.show(target.id))}
          />
        </BottomSheet>
      )}
    </>
  )
}
