/*
 * Opens cells, steps between them and puts the focus where the user goes on. The memoized handlers
 * read the table and editor through one ref, so they see current state without being rebuilt.
 * Opening and stepping change the editor first and set the focus a frame later, once the box is
 * there.
 */
import { type KeyboardEvent, useCallback, useEffect, useRef } from 'react'
import type { CellEditor } from '@/hooks/program/useCellEditor'
import type { ProgressionTableState } from '@/hooks/program/useProgressionTable'
import { toast } from '@/hooks/toast'
import { useLatest } from '@/hooks/useLatest'
import { shortcutKey } from '@/lib/base/shortcutKey'
import { cellButton } from './cellButton'

/** Opening, leaving and walking through the cells of the progressions, by mouse and keyboard. */
export function useCellNavigation(table: ProgressionTableState, editor: CellEditor, isNarrow: boolean) {
  const { columns, isByCycle } = table
  const unit = isByCycle ? 'cycle' : 'week'
  const box = useRef<HTMLDivElement>(null)
  const latest = useLatest({ table, editor, isNarrow })

  /** After the box has been rendered: its field gets the focus, and the cell comes into sight. */
  const focusCell = useCallback(
    (field?: string) =>
      requestAnimationFrame(() => {
        const open = latest.current.editor.current()
        if (!open) return
        cellButton(open.row.key, open.column)?.scrollIntoView({ block: 'nearest', inline: 'nearest' })
        // Focusing a field would bring up the on-screen keyboard, so a narrow screen waits until
        // the user was already in one.
        if (latest.current.isNarrow && !field) return
        const inputs = box.current?.querySelectorAll<HTMLInputElement | HTMLTextAreaElement>('[data-field]') ?? []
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

  // A wrong value stops the step: the first faulty field gets the focus and the cell stays open.
  function handleMove(step: -1 | 1) {
    const { cell } = editor
    const wrong = cell?.row.fields.find(({ key }) => cell.errors[key])
    if (wrong) return box.current?.querySelector<HTMLElement>(`[data-field="${wrong.key}"]`)?.focus()
    if (!cell) return
    // With four columns and the last one open, position 3 + 1 finds nothing, so the message says
    // it is the last; before the first, position -1 does the same.
    const next = columns[columns.findIndex(({ index }) => index === cell.column) + step]
    if (!next) return void toast.info(step < 0 ? `First ${unit}` : `Last ${unit}`)
    // Read before the next cell opens, so the same field is focused there. On an arrow button it
    // is undefined.
    const focused = document.activeElement as HTMLElement | null
    const field = focused?.dataset.field
    editor.open(cell.row, next.index)
    focusCell(field)
  }

  const handleCloseBox = useCallback(() => {
    const { editor } = latest.current
    // Remembered before closing, to know which cell gets the focus back.
    const open = editor.current()
    editor.close()
    if (open) requestAnimationFrame(() => cellButton(open.row.key, open.column)?.focus())
  }, [latest])

  const handleArrows = useCallback((event: KeyboardEvent<HTMLButtonElement>) => {
    const { key, currentTarget: own } = event
    if (!key.startsWith('Arrow')) return
    event.preventDefault()
    const isAcross = key === 'ArrowLeft' || key === 'ArrowRight'
    // Taking the part after the last bar works even if the row key contains a bar itself.
    const column = own.dataset.cell?.split('|').at(-1)
    const move = () => {
      const around = isAcross ? own.closest('tr') : own.closest('table')
      // The bar before the number keeps column 1 from matching column 11.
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

  useEffect(() => {
    function handleKeyDown(event: globalThis.KeyboardEvent) {
      const { editor } = latest.current
      const key = shortcutKey(event)
      const isUndoKey = (key === 'z' || key === 'y') && (event.ctrlKey || event.metaKey) && !event.altKey
      // Escape closes the box first, then the whole view.
      const isForBox = key === 'escape' && editor.current() !== null
      // While an alert dialog asks something, these shortcuts stay out of its way.
      const isAsked = document.querySelector('[role="alertdialog"]') !== null
      if (event.isComposing || isAsked || !(isUndoKey || isForBox)) return
      event.preventDefault()
      event.stopPropagation()
      if (isForBox) handleCloseBox()
      else if (key === 'y' || event.shiftKey) editor.redo()
      else editor.undo()
    }
    // Capturing on the window runs before listeners further in, so an Escape meant for the box is
    // stopped before it can close the whole view.
    window.addEventListener('keydown', handleKeyDown, true)
    return () => window.removeEventListener('keydown', handleKeyDown, true)
  }, [latest, handleCloseBox])

  // A boolean, so stepping from cell to cell does not attach the listener again.
  const isOpen = editor.cell !== null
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

  return { box, onOpen: handleOpen, onArrows: handleArrows, onMove: handleMove, onCloseBox: handleCloseBox }
}
