/*
 * Draws the card at the top of the editor: a name that turns into an input when tapped, a line of
 * counts, and rows that lead to the volume and the notes. It changes nothing itself; renaming and
 * opening are handed to the parent's callbacks. The name's editing state comes from the renaming
 * hook, whose id decides between button and input. Volume and notes each drop their row on null,
 * while an empty note keeps its row as an invitation to write.
 */
import { ChartNoAxesColumn, ChevronRight, NotebookPen } from 'lucide-react'
import type { ReactNode } from 'react'
import { InlineRenameInput } from '@/components/ui/InlineRenameInput'
import { SheetCard } from '@/components/ui/phone/SheetCard'
import { useRenaming } from '@/hooks/editing/useRenaming'
import { cn } from '@/lib/base/classes'
import { roundTo } from '@/lib/base/numbers'
import { pluralize } from '@/lib/base/text'
import { notesToPlainText } from '@/lib/workout/notesText'
import type { MuscleVolumeResult } from '@/lib/workout/volume'

interface WorkoutSummaryCardProps {
  name: string
  /**
   * Shown in muted colour in place of an empty name, and again as the placeholder of the input.
   */
  namePlaceholder: string
  /** Returns the save, where there is one of its own. */
  onRename: (name: string, seen: string) => unknown
  counts: string
  /** Undefined until it can be counted, null where it is nothing to speak of. */
  volume: MuscleVolumeResult | undefined | null
  onOpenVolume: () => void
  /** Null where there are none: a section template has instructions in their place. */
  notes: string | null
  onOpenNotes: () => void
  children?: ReactNode
}

/** The head of the phone editor: the workout's name, its size, volume and notes. */
export function WorkoutSummaryCard({
  name,
  namePlaceholder,
  onRename,
  counts,
  volume,
  onOpenVolume,
  notes,
  onOpenNotes,
  children,
}: WorkoutSummaryCardProps) {
  // The hook passes an id first, which is ignored because the card has a single name to edit; the
  // fixed id 'name' just marks editing as active. The result of onRename is returned, so the hook
  // gets the save if there is one.
  const renaming = useRenaming((_, newName, seen) => onRename(newName, seen))
  // Plain text, since the row is a single truncated line. When nothing is left of the notes, the
  // row shows its invitation in muted colour.
  const notesLine = notesToPlainText(notes)
  return (
    <SheetCard data-testid="mobile-workout-summary" className="px-3.5 py-1.5 shadow-hairline">
      {renaming.id ? (
        <InlineRenameInput
          value={name}
          {...renaming.field}
          placeholder={namePlaceholder}
          testId="mobile-workout-rename"
          className="h-11 font-semibold"
        />
      ) : (
        <button
          type="button"
          title="Rename workout"
          onClick={() => renaming.start('name')}
          className="-mb-2 flex min-h-11 w-full items-center text-left"
        >
          <span className={cn('wrap-anywhere py-2 font-semibold text-lg leading-6', !name && 'text-muted-foreground')}>
            {name || namePlaceholder}
          </span>
        </button>
      )}
      <p className="pointer-events-none pb-2 text-dense text-muted-foreground">{counts}</p>
      {volume !== null && (
        <SummaryRow testId="mobile-volume-row" icon={<ChartNoAxesColumn />} onClick={onOpenVolume}>
          {volume ? volumeLine(volume) : 'Workout volume'}
        </SummaryRow>
      )}
      {notes !== null && (
        <SummaryRow testId="mobile-workout-notes" icon={<NotebookPen />} onClick={onOpenNotes} muted={!notesLine}>
          {notesLine || 'Add workout notes...'}
        </SummaryRow>
      )}
      {children}
    </SheetCard>
  )
}

/** A row that leads on. */
export function SummaryRow({
  testId,
  icon,
  muted = false,
  onClick,
  children,
}: {
  testId: string
  icon: ReactNode
  /**
   * Dims the text for a row that has nothing to show yet; the row can still be tapped.
   */
  muted?: boolean
  onClick: () => void
  children: ReactNode
}) {
  return (
    <button
      type="button"
      data-testid={testId}
      onClick={onClick}
      className="-mx-1.5 flex min-h-11 w-[calc(100%+0.75rem)] items-center gap-2.5 rounded-control px-1.5 text-left text-sm active:bg-accent [&>svg]:size-4 [&>svg]:shrink-0 [&>svg]:text-muted-foreground"
    >
      {icon}
      <span className={cn('min-w-0 flex-1 truncate', muted && 'text-muted-foreground')}>{children}</span>
      <ChevronRight aria-hidden />
    </button>
  )
}

/** "4 body parts · 12 direct sets · 1 excluded" */
function volumeLine({ volumes, excludedExercises }: MuscleVolumeResult): string {
  // Starts from 0, so an empty list adds up without an error. Four body parts with 3 direct sets
  // each give 12.
  const direct = volumes.reduce((sum, muscle) => sum + muscle.directSets, 0)
  // The sum is rounded after adding, not per muscle, so rounding differences don't pile up. The
  // test is on the number of body parts, not on the sum: a list whose direct sets add up to 0
  // still gets its counts.
  const counted =
    volumes.length > 0
      ? `${pluralize(volumes.length, 'body part')} · ${pluralize(roundTo(direct, 2), 'direct set')}`
      : 'No volume counted yet'
  // Exclusions are named even when nothing was counted, as in "No volume counted yet · 2
  // excluded".
  return excludedExercises.length > 0 ? `${counted} · ${excludedExercises.length} excluded` : counted
}
