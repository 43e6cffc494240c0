import { ArrowLeft, Dumbbell, Redo2, Save, Undo2 } from 'lucide-react'
import { type KeyboardEvent, useCallback, useEffect, useMemo, useRef } from 'react'
import { Button } from '@/components/ui/Button'
import { DialogClose, DialogDescription, DialogTitle } from '@/components/ui/Dialog'
import { EmptyState } from '@/components/ui/EmptyState'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { ViewOnlyNote } from '@/components/ui/editing/ViewOnlyNote'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Spinner } from '@/components/ui/Spinner'
import { useMediaQuery } from '@/hooks/layout'
import { useCellEditor } from '@/hooks/program/useCellEditor'
import { type ProgressionTableState, useProgressionTable } from '@/hooks/program/useProgressionTable'
import { toast } from '@/hooks/toast'
import { useLatest } from '@/hooks/useLatest'
import { cn } from '@/lib/base/classes'
import { shortcutKey } from '@/lib/base/shortcutKey'
import { pluralize } from '@/lib/base/text'
import { FATIGUE_KINDS, FATIGUE_TYPES, type FatigueOwner } from '@/lib/program/fatigue'
import { formatIndexRanges } from '@/lib/program/progressions/texts'
import { cellButton, GridAndBox } from './GridAndBox'
import type { ProgressionsGridProps } from './ProgressionsGrid'

export function ProgressionsView({
  programId,
  planId = '',
  workoutSessionId,
  workoutName,
}: Omit<ProgressionsGridProps, 'open' | 'onOpenChange'>) {
  const owner = useMemo<FatigueOwner>(
    () => (programId ? { kind: 'program', id: programId } : { kind: 'client_plan', id: planId }),
    [programId, planId],
  )
  const isNarrow = useMediaQuery('(max-width: 640px)')
  const table = useProgressionTable(owner, workoutSessionId)
  const editor = useCellEditor(table)
  const { history, changeCount, isByCycle, columns, rows } = table
  const { cell } = editor
  const unit = isByCycle ? 'cycle' : 'week'
  const box = useRef<HTMLDivElement>(null)
  const latest = useLatest({ table, editor, isNarrow, unit })

  /** After the box has been rendered: its field gets the focus, and the cell comes into sight. */
  const focusCell = useCallback(
    (field?: string) =>
      requestAnimationFrame(() => {
        const open = latest.current.editor.current()
        if (!open) return
        cellButton(open.row.key, open.column)?.scrollIntoView({ block: 'nearest', inline: 'nearest' })
        if (latest.current.isNarrow && !field) return
        const inputs = box.current?.querySelectorAll<HTMLInputElement>('input[data-field]') ?? []
        const input = [...inputs].find((one) => one.dataset.field === field) ?? inputs[0]
        input?.focus({ preventScroll: true })
        input?.select()
      }),
    [latest],
  )

  const handleOpen = useCallback(
    (rowKey: string, column: number) => {
      const { table, editor } = latest.current
      const row = table.editable.find(({ key }) => key === rowKey)
      if (!row) return
      editor.open(row, column)
      focusCell()
    },
    [latest, focusCell],
  )

  function handleMove(step: -1 | 1) {
    const wrong = cell?.row.fields.find(({ key }) => cell.errors[key])
    if (wrong) return box.current?.querySelector<HTMLInputElement>(`[data-field="${wrong.key}"]`)?.focus()
    if (!cell) return
    const next = columns[columns.findIndex(({ index }) => index === cell.column) + step]
    if (!next) return void toast.info(step < 0 ? `First ${unit}` : `Last ${unit}`)
    const focused = document.activeElement
    const field = focused instanceof HTMLInputElement ? focused.dataset.field : undefined
    editor.open(cell.row, next.index)
    focusCell(field)
  }

  const handleCloseBox = useCallback(() => {
    const { editor } = latest.current
    const open = editor.current()
    editor.close()
    if (open) requestAnimationFrame(() => cellButton(open.row.key, open.column)?.focus())
  }, [latest])

  const handleArrows = useCallback((event: KeyboardEvent<HTMLButtonElement>) => {
    const { key, currentTarget: own } = event
    if (!key.startsWith('Arrow')) return
    event.preventDefault()
    const isAcross = key === 'ArrowLeft' || key === 'ArrowRight'
    const column = own.dataset.cell?.split('|').at(-1)
    const move = () => {
      const around = isAcross ? own.closest('tr') : own.closest('table')
      const line = isAcross ? '[data-cell]' : `[data-cell$="|${column}"]`
      const cells = [...(around?.querySelectorAll<HTMLElement>(line) ?? [])]
      const next = cells[cells.indexOf(own) + (key === 'ArrowLeft' || key === 'ArrowUp' ? -1 : 1)]
      next?.focus({ preventScroll: true })
      next?.scrollIntoView({ block: 'nearest', inline: 'nearest' })
      return next
    }
    // After quick steps sideways, the other rows have this column from the next frame on.
    if (!move()) requestAnimationFrame(move)
  }, [])

  async function save(): Promise<boolean> {
    const dropped = editor.closeSilently().join(', ')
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
    toast.success(`Saved ${pluralize(count, 'change')}`, {
      description: dropped ? `Wrong value not kept: ${dropped}` : undefined,
    })
    return true
  }

  useEffect(() => {
    function handleKeyDown(event: globalThis.KeyboardEvent) {
      const { editor } = latest.current
      const key = shortcutKey(event)
      const isUndoKey = (key === 'z' || key === 'y') && (event.ctrlKey || event.metaKey) && !event.altKey
      // Escape closes the box first, then the whole view.
      const isForBox = key === 'escape' && editor.current() !== null
      const isAsked = document.querySelector('[role="alertdialog"]') !== null
      if (event.isComposing || isAsked || !(isUndoKey || isForBox)) return
      event.preventDefault()
      event.stopPropagation()
      if (isForBox) handleCloseBox()
      else if (key === 'y' || event.shiftKey) editor.redo()
      else editor.undo()
    }
    window.addEventListener('keydown', handleKeyDown, true)
    return () => window.removeEventListener('keydown', handleKeyDown, true)
  }, [latest, handleCloseBox])

  const isOpen = cell !== null
  useEffect(() => {
    if (!isOpen) return
    const closeOutside = (event: PointerEvent) => {
      const target = event.target as Element
      if (!target.closest('[data-testid="week-box"], [data-cell], [data-keeps-cell], [data-sonner-toast]'))
        latest.current.editor.close()
    }
    document.addEventListener('pointerdown', closeOutside, true)
    return () => document.removeEventListener('pointerdown', closeOutside, true)
  }, [isOpen, latest])

  const summary = summaryOf(table)
  const hasGrid = rows.some(({ kind }) => kind !== 'band')

  return (
    <>
      <UnsavedChangesGuard
        when={() => table.countChanges() > 0}
        question={`You have ${pluralize(changeCount, 'unsaved change')} in the progressions. What would you like to do?`}
        isSaving={table.isSaving}
        onSave={save}
        onDiscard={table.discard}
      />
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
            <span className="max-sm:sr-only">{owner.kind === 'program' ? 'Back to the program' : 'Back'}</span>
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
        <Button data-testid="progressions-save" data-keeps-cell busy={table.isSaving} onClick={save}>
          <Save />
          Save{isNarrow && changeCount > 0 && ` (${changeCount})`}
        </Button>
      </header>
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
            <GridAndBox
              table={table}
              editor={editor}
              isNarrow={isNarrow}
              box={box}
              onOpen={handleOpen}
              onArrows={handleArrows}
              onMove={handleMove}
              onCloseBox={handleCloseBox}
            />
          )}
        </>
      )}
    </>
  )
}

const Notice = ({ children }: { children: string }) => (
  <div className="flex flex-1 items-center justify-center">
    <EmptyState icon={<Dumbbell />} title={children} />
  </div>
)

/** "12 weeks · Deload W4, W8 · cardio workout" */
function summaryOf({ isLoading, error, columns, isByCycle, isCardio }: ProgressionTableState): string {
  if (isLoading || error) return ''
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
