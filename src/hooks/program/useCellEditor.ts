/*
 * Keeps one cell of the progression table open for editing and passes its valid values on to the
 * table. `open` settles the cell before it, sets a checkpoint and fills the fields from the table;
 * `type` then checks each text as it comes, and `settle` puts wrong fields back and tidies the
 * rest time. The open cell is held twice: in state for rendering, and in a ref that the actions
 * read, so that several calls between two renders see each other's results.
 */
import { useMemo, useRef, useState } from 'react'
import { toast } from '@/hooks/toast'
import { useLatest } from '@/hooks/useLatest'
import { validateProgressionValue } from '@/lib/program/progressions/checks'
import type { EditableRow, FieldKey, ProgressionField } from '@/lib/program/progressions/rows'
import { cellOf, readOverride, resetProgressionCell, setProgressionValue } from '@/lib/program/progressions/values'
import { withMetricUnit } from '@/lib/workout/amountTexts'
import {
  appendUnitToNumber,
  durationUnitOf,
  normalizeRestInput,
  parseDurationValue,
  type RestUnit,
} from '@/lib/workout/restText'
import type { ProgressionTableState } from './useProgressionTable'

type Texts = Partial<Record<FieldKey, string>>

/** The cell in the editing box, with what stands in its fields. */
export interface OpenCell {
  row: EditableRow
  column: number
  /** The values that the week had when the cell was opened: a wrong one goes back to them. */
  opening: Texts
  texts: Texts
  errors: Texts
  restUnit: RestUnit
  isRestEdited: boolean
}

/**
 * The amount without its unit, or null when the text is no plain number. Callers then fall back to
 * the text itself or store nothing.
 */
const restNumber = (text: string) => {
  const reading = parseDurationValue(text)
  return reading.kind === 'number' && reading.value ? reading.value : null
}

/** Edits the progressions cell by cell. Wrong values stay in the box and never reach the table. */
export function useCellEditor(table: ProgressionTableState) {
  // The actions are built once and outlive many renders. They reach the table through this ref, as
  // a captured `table` would soon be out of date.
  const latest = useLatest(table)
  const [cell, setCell] = useState<OpenCell | null>(null)
  const shown = useRef<OpenCell | null>(null)

  const actions = useMemo(() => {
    // Every change of the open cell goes through here, so that the ref and the state never differ
    // for longer than until the next render.
    const show = (next: OpenCell | null) => {
      shown.current = next
      setCell(next)
    }
    const values = () => latest.current.history.current()
    const valuesWith = ({ row, column }: OpenCell, field: ProgressionField, text: string) =>
      setProgressionValue(values(), column, row, field, text, latest.current.editable)

    /** A cell as it stands in the table. */
    const cellFor = (row: EditableRow, column: number): OpenCell => {
      const opening: Texts = {}
      const texts: Texts = {}
      for (const field of row.fields) {
        const own = readOverride(cellOf(values(), column, row.key), field)
        opening[field.key] = own
        // A rest time that reads as a number stands in its box without the unit, which is kept in
        // `restUnit`. Any other rest text is shown whole.
        texts[field.key] = field.key === 'rest' ? (restNumber(own ?? '') ?? own ?? '') : (own ?? '')
      }
      const restBase = row.fields.find((field) => field.key === 'rest')?.base
      // The week's own unit comes first, then that of the base value, and seconds when neither has
      // one.
      const restUnit = durationUnitOf(opening.rest) ?? durationUnitOf(restBase) ?? 'sec'
      return { row, column, opening, texts, errors: {}, restUnit, isRestEdited: false }
    }

    // Null means that there is nothing to store: the rest field was not touched, or its value is
    // wrong and goes back to the opening one instead.
    const normalizedRest = ({ texts, errors, restUnit, isRestEdited }: OpenCell) =>
      isRestEdited && !errors.rest ? normalizeRestInput(texts.rest ?? '', restUnit) : null

    /** Puts back what is wrong in the open cell and returns it in words. */
    const settle = (isSilent = false): string[] => {
      const open = shown.current
      if (!open) return []
      const wrong = open.row.fields.filter(({ key }) => open.errors[key])
      for (const field of wrong) {
        latest.current.history.replace(valuesWith(open, field, open.opening[field.key] ?? ''))
      }
      const rest = open.row.fields.find(({ key }) => key === 'rest')
      const restText = normalizedRest(open)
      if (rest && restText !== null) latest.current.setValues(valuesWith(open, rest, restText))
      // A field labelled Reps that opened with 8 reads "Reps back to 8". One without a value of
      // its own reads "Reps back to base".
      const dropped = wrong.map(({ key, label }) => `${label} back to ${open.opening[key] ?? 'base'}`)
      if (dropped.length > 0 && !isSilent) toast.warning('Wrong value not kept', { description: dropped.join(', ') })
      // Without errors and with the rest no longer counted as edited, settling again right away
      // changes nothing and gives no second warning.
      show({ ...open, errors: {}, isRestEdited: false })
      return dropped
    }

    const open = (row: EditableRow, column: number) => {
      // The order matters: what settling still changes in the previous cell has to be in the table
      // before the checkpoint for the new one is set.
      settle()
      latest.current.history.checkpoint()
      show(cellFor(row, column))
    }

    // Reads the open cell from the table anew. Its errors are gone afterwards, and the values
    // found now become the opening ones.
    const refill = () => shown.current && show(cellFor(shown.current.row, shown.current.column))
    const hasError = () => Object.values(shown.current?.errors ?? {}).some(Boolean)

    /** While a value is wrong, undo only takes back that value. */
    const step = (act: () => void) => {
      // `type` has already put the opening value into the table in place of a wrong one, so
      // refilling the box is enough to take the wrong text back.
      if (!hasError()) act()
      refill()
    }

    return {
      open,
      settle,
      close: () => {
        settle()
        show(null)
      },
      /** Returns what was wrong; for saving, which says so itself. */
      closeSilently: () => {
        const dropped = settle(true)
        show(null)
        return dropped
      },
      type: (field: ProgressionField, text: string) => {
        const open = shown.current
        if (!open) return
        const isRest = field.key === 'rest'
        const error = validateProgressionValue(field, text) ?? undefined
        // A wrong text replaces even valid values typed since the opening: the table holds the
        // opening value until the text is valid again.
        if (error) latest.current.history.replace(valuesWith(open, field, open.opening[field.key] ?? ''))
        else {
          const stored = isRest
            ? appendUnitToNumber(text, open.restUnit)
            : withMetricUnit(text, field.metricType, field.base)
          latest.current.setValues(valuesWith(open, field, stored))
        }
        // The box keeps the text as typed. Only the table gets the one with its unit, so nothing
        // changes under the coach's hands.
        show({
          ...open,
          texts: { ...open.texts, [field.key]: text },
          errors: { ...open.errors, [field.key]: error },
          isRestEdited: open.isRestEdited || isRest,
        })
      },
      // Tidies the rest time when its field is left. If the tidied text has a unit of its own, the
      // unit beside the box follows it.
      leaveRest: (field: ProgressionField) => {
        const open = shown.current
        const stored = open && normalizedRest(open)
        if (!open || stored === null) return
        latest.current.setValues(valuesWith(open, field, stored))
        const rest = restNumber(stored) ?? stored
        const restUnit = durationUnitOf(stored) ?? open.restUnit
        show({ ...open, texts: { ...open.texts, rest }, restUnit })
      },
      changeRestUnit: (field: ProgressionField, restUnit: RestUnit) => {
        const open = shown.current
        if (!open) return
        const number = restNumber(open.texts.rest ?? '')
        // With 90 in the box and `sec` chosen, `90 sec` is stored. Without a number only the
        // chosen unit changes, and the next text typed is stored with it.
        if (number) latest.current.setValues(valuesWith(open, field, `${number} ${restUnit}`))
        show({ ...open, restUnit })
      },
      reset: () => {
        const open = shown.current
        if (!open) return
        const { isByCycle, setValues, editable, history } = latest.current
        history.checkpoint()
        setValues(resetProgressionCell(values(), open.column, open.row, editable))
        // The opening values outlive the reset: a wrong value typed afterwards goes back to what
        // the week had on opening, not to base.
        show({ ...cellFor(open.row, open.column), opening: open.opening })
        toast.info(`${isByCycle ? 'Cycle' : 'Week'} ${open.column} is back to base`)
      },
      undo: () => step(latest.current.history.undo),
      redo: () => step(latest.current.history.redo),
      current: () => shown.current,
    }
  }, [latest])

  return { cell, hasError: Object.values(cell?.errors ?? {}).some(Boolean), ...actions }
}

export type CellEditor = ReturnType<typeof useCellEditor>
