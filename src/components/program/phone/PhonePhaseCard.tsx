/*
 * Edits a phase in place and through three bottom sheets, for its length, its notes and its
 * actions. The values shown come straight from the `phase` prop: typing or choosing calls
 * `onChange` with just the changed field, and the new value returns through the props. The card
 * itself keeps no more than which sheets are open. The volume row has a fixed height until the
 * contents arrive and hides itself if the panel then renders nothing, so late data does not push
 * the layout around.
 */
import { Check, Copy, Ellipsis, NotebookPen, Timer, Trash2 } from 'lucide-react'
import { useEffect, useRef } from 'react'
import { Button } from '@/components/ui/Button'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { SheetCard } from '@/components/ui/phone/SheetCard'
import { SheetRow } from '@/components/ui/phone/SheetRow'
import { DoneButton } from '@/components/workout/phone/SectionDetailSheets'
import { WorkoutNotesEditor } from '@/components/workout/WorkoutNotesEditor'
import { useDialog } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { pluralize } from '@/lib/base/text'
import { type EditorPhase, PHASE_WEEKS } from '@/lib/program/editor'
import { notesToPlainText } from '@/lib/workout/notesText'
import type { WorkoutSection } from '@/lib/workout/records'
import { ProgramVolumePanel } from '../ProgramVolumePanel'
import { ProgramCardRow } from './ProgramCardRow'

interface PhonePhaseCardProps {
  phase: EditorPhase
  /** "Week 1-4" */
  weekRange: string
  /**
   * False for the last remaining phase; the delete row is then disabled and its sublabel tells
   * why.
   */
  canDelete: boolean
  /** Of the phase's workouts, for their volume. */
  contents: { sections: WorkoutSection[] }[] | undefined
  /** Room is kept for it while the contents load. */
  hasVolume: boolean
  /**
   * Receives a part of the phase, such as { durationWeeks: 6 }. The receiver has to merge it, as
   * the other fields are not sent along.
   */
  onChange: (changes: Partial<EditorPhase>) => void
  onDuplicate: () => void
  onDelete: () => void
}

/** What a phase is, on a phone. Key it by the phase. */
export function PhonePhaseCard({
  phase,
  weekRange,
  canDelete,
  contents,
  hasVolume,
  onChange,
  onDuplicate,
  onDelete,
}: PhonePhaseCardProps) {
  // No draft is kept: the name field sends its text on each keystroke, untrimmed, and an empty
  // name is passed on too.
  const { name, durationWeeks, notes } = phase
  const duration = useDialog()
  const notesSheet = useDialog()
  const actions = useDialog()
  // Stands in for an empty name in the sheet titles; the field itself stays empty and shows its
  // placeholder.
  const title = name || 'Phase'
  const length = pluralize(durationWeeks, 'week')
  // Wraps an action of the phase sheet so that the sheet is closed before the action runs.
  // Deleting may take this card away, so the closing must not be left until afterwards.
  const closing = (act: () => void) => () => {
    actions.close()
    act()
  }
  return (
    <SheetCard data-testid="mobile-program-phase-card" data-phase-id={phase.id} className="overflow-hidden">
      <div className="flex items-center gap-1 px-2 pt-2 pb-1">
        <input
          data-testid="mobile-program-phase-name"
          aria-label="Phase name"
          placeholder="Phase name"
          maxLength={255}
          enterKeyHint="done"
          autoComplete="off"
          value={name}
          onChange={(event) => onChange({ name: event.target.value })}
          onKeyDown={(event) => event.key === 'Enter' && event.currentTarget.blur()}
          className="h-11 min-w-0 flex-1 rounded-control border border-transparent bg-transparent px-2 font-semibold text-subtitle outline-none focus:border-field-focus focus:bg-background"
        />
        <Button
          variant="ghost"
          size="icon"
          aria-label="Phase actions"
          aria-haspopup="dialog"
          data-testid="mobile-program-phase-more"
          onClick={() => actions.show()}
        >
          <Ellipsis />
        </Button>
      </div>
      <div className="divide-y divide-border border-border border-t">
        <ProgramCardRow
          icon={<Timer />}
          label="Duration"
          sublabel={weekRange}
          value={length}
          data-testid="mobile-program-phase-duration"
          onClick={() => duration.show()}
        />
        <ProgramCardRow
          icon={<NotebookPen />}
          label="Phase notes"
          sublabel={notesToPlainText(notes) || 'Add notes for this phase...'}
          data-testid="mobile-program-phase-notes"
          onClick={() => notesSheet.show()}
        />
        {hasVolume && (
          <div
            data-testid="mobile-program-phase-volume"
            className={cn('flex px-3 py-2 *:w-full', contents ? 'empty:hidden' : 'h-15')}
          >
            {contents && <ProgramVolumePanel workouts={contents} variant="inline" />}
          </div>
        )}
      </div>

      <BottomSheet
        {...duration.props}
        data-testid="mobile-program-duration-sheet"
        title="Duration"
        subtitle={`${title} · ${weekRange}`}
      >
        <DurationList
          value={durationWeeks}
          onChoose={(weeks) => {
            // The sheet closes on any choice, including the length that is already set.
            duration.close()
            // Choosing the current length reports no change: with 4 weeks set, tapping 4 just
            // closes the sheet, while tapping 6 sends { durationWeeks: 6 }.
            if (weeks !== durationWeeks) onChange({ durationWeeks: weeks })
          }}
        />
      </BottomSheet>
      <BottomSheet
        {...notesSheet.props}
        data-testid="mobile-program-notes-sheet"
        height="full"
        title="Phase notes"
        subtitle={title}
        footer={<DoneButton onClick={notesSheet.close} />}
      >
        <WorkoutNotesEditor
          autoFocus
          value={notes}
          placeholder="Notes for this phase..."
          onChange={(next) => onChange({ notes: next })}
          contentClassName="h-auto min-h-56 text-base"
        />
      </BottomSheet>
      <BottomSheet
        {...actions.props}
        data-testid="mobile-program-phase-sheet"
        title={title}
        subtitle={`${length} · ${weekRange}`}
      >
        <SheetRow
          icon={<Copy />}
          label="Duplicate phase"
          sublabel="With its workouts and their calendar, after the last phase"
          onClick={closing(onDuplicate)}
        />
        <SheetRow
          icon={<Trash2 />}
          destructive
          label="Delete phase"
          sublabel={canDelete ? 'With its workouts. “Undo” brings it back' : 'A program keeps at least one phase'}
          disabled={!canDelete}
          data-testid="mobile-program-phase-delete"
          onClick={closing(onDelete)}
        />
      </BottomSheet>
    </SheetCard>
  )
}

/**
 * The lengths on offer, from 1 up to and including the maximum. The index starts at 0, hence the +
 * 1: a maximum of 3 would give 1, 2, 3.
 */
const LENGTHS = Array.from({ length: PHASE_WEEKS.max }, (_, at) => at + 1)
/** The sheet must have its height before its list can be scrolled. */
const OPENING_MS = 60

/**
 * Lists the lengths and brings the chosen one to the middle once the sheet has opened. It changes
 * nothing itself; the caller decides what a choice means.
 */
function DurationList({ value, onChoose }: { value: number; onChoose: (weeks: number) => void }) {
  // Attached to the row whose length equals `value`. If no row matches, it stays null and the
  // scrolling below does nothing.
  const current = useRef<HTMLButtonElement>(null)
  // Runs once per mount, because of the empty dependency list, so a later change of `value` does
  // not move the list under the user's finger.
  useEffect(() => {
    const timer = setTimeout(() => current.current?.scrollIntoView({ block: 'center' }), OPENING_MS)
    // Drops the pending scroll when the list is gone before the delay has passed.
    return () => clearTimeout(timer)
  }, [])
  // The test is strict equality, so one row at most gets the check mark, the selected state and
  // the ref together.
  return LENGTHS.map((weeks) => (
    <SheetRow
      key={weeks}
      ref={weeks === value ? current : undefined}
      data-testid="mobile-program-duration-option"
      label={pluralize(weeks, 'week')}
      selected={weeks === value}
      trailing={weeks === value && <Check className="size-5 text-primary" aria-label="Chosen" />}
      onClick={() => onChoose(weeks)}
      className="min-h-12"
    />
  ))
}
