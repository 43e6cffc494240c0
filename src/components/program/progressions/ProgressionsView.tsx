/*
 * Fills the progressions window with a header for going back, undoing, redoing and saving, and
 * below it a spinner, a load failure, a notice or the editable grid. One table state holds rows,
 * columns and changes, and one cell editor is built on it. Both go to the header, the grid and the
 * cell navigation, so all of them act on the same data. Saving closes the open cell first, then
 * counts the changes and sends them.
 */
import { ArrowLeft, Dumbbell, Redo2, Save, Undo2 } from 'lucide-react'
import { useMemo } from 'react'
import { Button } from '@/components/ui/Button'
import { DialogClose, DialogDescription, DialogTitle } from '@/components/ui/Dialog'
import { EmptyState } from '@/components/ui/EmptyState'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { ViewOnlyNote } from '@/components/ui/editing/ViewOnlyNote'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Spinner } from '@/components/ui/Spinner'
import { useMediaQuery } from '@/hooks/layout'
import { type CellEditor, useCellEditor } from '@/hooks/program/useCellEditor'
import { type ProgressionTableState, useProgressionTable } from '@/hooks/program/useProgressionTable'
import { toast } from '@/hooks/toast'
import { cn } from '@/lib/base/classes'
import { pluralize } from '@/lib/base/text'
import { FATIGUE_KINDS, FATIGUE_TYPES, type FatigueOwner } from '@/lib/program/fatigue'
import { formatIndexRanges } from '@/lib/program/progressions/texts'
import { GridAndBox } from './GridAndBox'
import type { ProgressionsGridProps } from './ProgressionsGrid'
import { useCellNavigation } from './useCellNavigation'

export function ProgressionsView({
  programId,
  planId = '',
  workoutSessionId,
  workoutName,
}: Omit<ProgressionsGridProps, 'open' | 'onOpenChange'>) {
  // A program id wins over a plan id. The memo keeps the same object until one of the ids changes,
  // so the table hook does not get a new owner on each render.
  const owner = useMemo<FatigueOwner>(
    () => (programId ? { kind: 'program', id: programId } : { kind: 'client_plan', id: planId }),
    [programId, planId],
  )
  // One flag for the header, the legend, the grid and the navigation, so they change their layout
  // together at 640 pixels.
  const isNarrow = useMediaQuery('(max-width: 640px)')
  const table = useProgressionTable(owner, workoutSessionId)
  const editor = useCellEditor(table)
  const { changeCount, isByCycle, rows } = table
  const unit = isByCycle ? 'cycle' : 'week'
  const navigation = useCellNavigation(table, editor, isNarrow)

  // Resolves to true when the save worked or there was nothing to save, even if a wrong value was
  // dropped on the way, and to false when the request failed.
  async function save(): Promise<boolean> {
    // Must come before the count, so that closing the cell cannot change what was counted. The
    // joined names are an empty string when nothing was dropped, and the messages below use that
    // as their test.
    const dropped = editor.closeSilently().join(', ')
    // Asked from the table at this moment: changeCount still belongs to the last render and does
    // not know what closing the cell has just done.
    const count = table.countChanges()
    if (count === 0) {
      if (dropped) toast.warning('Wrong value not kept', { description: `${dropped}. Nothing else to save.` })
      else toast.info('Nothing to save')
      return true
    }
    try {
      await table.save()
    } catch {
      // The mutation has said so.
      return false
    }
    // The count was taken before the request, so the message names what was sent.
    toast.success(`Saved ${pluralize(count, 'change')}`, {
      description: dropped ? `Wrong value not kept: ${dropped}` : undefined,
    })
    return true
  }

  const summary = summaryOf(table)
  // Band rows do not count: a workout with nothing but bands gets the "No exercises found" notice
  // and no grid.
  const hasGrid = rows.some(({ kind }) => kind !== 'band')

  // The guard gets a function, so changes are counted when it asks and not at the last render. The
  // header stands outside the loading and error cases, which keeps the way back within reach in
  // both. The line about kept values names the basis that is not in use: with cycles on, it speaks
  // of weeks.
  return (
    <>
      <UnsavedChangesGuard
        when={() => table.countChanges() > 0}
        question={`You have ${pluralize(changeCount, 'unsaved change')} in the progressions. What would you like to do?`}
        isSaving={table.isSaving}
        onSave={save}
        onDiscard={table.discard}
      />
      <ProgressionsHeader
        workoutName={workoutName}
        back={programId ? 'Back to the program' : 'Back'}
        summary={summary}
        table={table}
        editor={editor}
        isNarrow={isNarrow}
        onSave={save}
      />
      <ViewOnlyNote right="can_edit_training" className="m-3" />

      {table.isLoading && (
        <div className="flex flex-1 items-center justify-center">
          <Spinner label="Loading" className="size-6" />
        </div>
      )}
      {table.error && (
        <LoadFailed what="The progressions" error={table.error} onRetry={table.retry} className="flex-1" />
      )}
      {!table.isLoading && !table.error && (
        <>
          {!isNarrow && hasGrid && table.isScheduled && <Legend unit={unit} />}
          {table.keepsOtherBasis && (
            <p className="shrink-0 px-4 pt-2 text-muted-foreground text-xs">
              Values set per {isByCycle ? 'week' : 'cycle'} are kept and come back if you switch back.
            </p>
          )}
          {!table.isScheduled && (
            <Notice>Schedule this workout on the program calendar to set values week by week.</Notice>
          )}
          {table.isScheduled && !hasGrid && <Notice>No exercises found</Notice>}
          {table.isScheduled && hasGrid && (
            <GridAndBox table={table} editor={editor} isNarrow={isNarrow} {...navigation} />
          )}
        </>
      )}
    </>
  )
}

interface ProgressionsHeaderProps {
  workoutName: string
  back: string
  summary: string
  table: ProgressionTableState
  editor: CellEditor
  isNarrow: boolean
  /**
   * The promise of save is ignored here; the button learns of the progress from table.isSaving.
   */
  onSave: () => void
}

/**
 * Undo is also enabled without any history while the editor has an error, whereas redo looks at
 * the history alone. Buttons marked data-keeps-cell are spared by the outside-click listener in
 * useCellNavigation, so pressing them does not close the open cell. The back button has no such
 * mark and settles the editor on its own click.
 */
function ProgressionsHeader({ workoutName, back, summary, table, editor, isNarrow, onSave }: ProgressionsHeaderProps) {
  const { history, changeCount } = table
  return (
    <header className="flex shrink-0 items-center gap-2 border-border border-b bg-card px-3 py-2 sm:gap-3 sm:px-4">
      {!isNarrow && (
        <span className="flex items-center gap-2 font-semibold text-dense max-lg:hidden">
          <img src="/brand-mark.svg" alt="" className="size-6" />
          Kalvoro
        </span>
      )}
      <DialogClose asChild>
        <Button
          variant="ghost"
          data-testid="progressions-back"
          onClick={() => editor.settle()}
          className="max-sm:size-11 max-sm:px-0"
        >
          <ArrowLeft />
          <span className="max-sm:sr-only">{back}</span>
        </Button>
      </DialogClose>
      <div className="min-w-0 flex-1">
        <p className="truncate text-caption text-muted-foreground">
          View Progressions
          {!isNarrow && summary && ` · ${summary}`}
        </p>
        <DialogTitle className="wrap-anywhere line-clamp-2 text-dense leading-4.5 max-md:pr-0 sm:text-subtitle sm:leading-6">
          {workoutName}
        </DialogTitle>
        <DialogDescription className="sr-only">{summary}</DialogDescription>
      </div>
      <Button
        data-testid="progressions-undo"
        data-keeps-cell
        variant="ghost"
        size="icon"
        aria-label="Undo"
        title="Undo (Ctrl+Z)"
        disabled={!history.canUndo && !editor.hasError}
        onClick={editor.undo}
      >
        <Undo2 />
      </Button>
      <Button
        data-testid="progressions-redo"
        data-keeps-cell
        variant="ghost"
        size="icon"
        aria-label="Redo"
        title="Redo (Ctrl+Shift+Z)"
        disabled={!history.canRedo}
        onClick={editor.redo}
      >
        <Redo2 />
      </Button>
      {!isNarrow && (
        <span
          data-testid="unsaved-count"
          className={cn('text-xs', changeCount > 0 ? 'font-medium text-warning' : 'text-muted-foreground')}
        >
          {changeCount > 0 ? pluralize(changeCount, 'unsaved change') : 'No changes'}
        </span>
      )}
      <Button data-testid="progressions-save" data-keeps-cell busy={table.isSaving} onClick={onSave}>
        <Save />
        Save{isNarrow && changeCount > 0 && ` (${changeCount})`}
      </Button>
    </header>
  )
}

/**
 * Takes plain text only, because the text becomes the title of the empty state.
 */
const Notice = ({ children }: { children: string }) => (
  <div className="flex flex-1 items-center justify-center">
    <EmptyState icon={<Dumbbell />} title={children} />
  </div>
)

/** "12 weeks · Deload W4, W8 · cardio workout" */
function summaryOf({ isLoading, error, columns, isByCycle, isCardio }: ProgressionTableState): string {
  // With an empty summary the header also leaves out the dot that would stand before it.
  if (isLoading || error) return ''
  // Collects the column numbers of each fatigue type: one type at columns 4 and 8 gives [4, 8]. A
  // Map keeps the order of insertion, so the type met first in the columns is named first.
  const marked = new Map<keyof typeof FATIGUE_KINDS, number[]>()
  for (const { index, fatigue } of columns) {
    if (fatigue) marked.set(fatigue.type, [...(marked.get(fatigue.type) ?? []), index])
  }
  return [
    pluralize(columns.length, isByCycle ? 'cycle' : 'week'),
    ...[...marked].map(
      ([type, indexes]) => `${FATIGUE_KINDS[type].label} ${formatIndexRanges(indexes, isByCycle ? 'C' : 'W')}`,
    ),
    ...(isCardio ? ['cardio workout'] : []),
  ].join(' · ')
}

function Legend({ unit }: { unit: string }) {
  // Pairs of a label and the classes of its swatch. The label is also the React key, so no two
  // entries may share one.
  const swatches = [
    [`Set for that ${unit}`, 'border-primary/35 bg-primary/8'],
    ['Same as base', 'border-border bg-card'],
    ...FATIGUE_TYPES.map((type) => [FATIGUE_KINDS[type].label, FATIGUE_KINDS[type].cell]),
    ['Timed section: read only for now', 'border-transparent bg-muted'],
  ]
  return (
    <ul className="flex shrink-0 flex-wrap gap-x-4 gap-y-1 px-4 pt-2.5 text-muted-foreground text-xs">
      {swatches.map(([label, colour]) => (
        <li key={label} className="flex items-center gap-1.5">
          <span aria-hidden className={cn('size-3 rounded-[3px] border', colour)} />
          {label}
        </li>
      ))}
    </ul>
  )
}
