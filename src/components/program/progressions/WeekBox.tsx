/*
 * Draws the box of one open cell: a heading, the exercise's fields, hints, and buttons to reset
 * the week or cycle or step to the next one. Texts and errors come from the open cell, while the
 * table's stored values decide which fields are marked as own and which hints appear. Typing goes
 * straight to the editor. The box holds no state of its own, so a step to another week just hands
 * it another cell.
 */
import { ChevronLeft, ChevronRight, X } from 'lucide-react'
import { type ChangeEvent, type KeyboardEvent, type Ref, useId } from 'react'
import { Button } from '@/components/ui/Button'
import { Input } from '@/components/ui/Input'
import { NativeSelect } from '@/components/ui/NativeSelect'
import { Textarea } from '@/components/ui/Textarea'
import type { CellEditor, OpenCell } from '@/hooks/program/useCellEditor'
import type { ProgressionTableState } from '@/hooks/program/useProgressionTable'
import { cn } from '@/lib/base/classes'
import { FATIGUE_KINDS } from '@/lib/program/fatigue'
import { baseSummary } from '@/lib/program/progressions/cellLines'
import { setsSchemeMismatch } from '@/lib/program/progressions/checks'
import type { EditableRow, ProgressionField } from '@/lib/program/progressions/rows'
import { formatIndexRanges, metricTypeLabel } from '@/lib/program/progressions/texts'
import { cellOf, keptTypedValues, type ProgressionOverrides, readOverride } from '@/lib/program/progressions/values'
import { parseDurationValue, type RestUnit } from '@/lib/workout/restText'

interface WeekBoxProps {
  ref?: Ref<HTMLDivElement>
  cell: OpenCell
  table: ProgressionTableState
  editor: CellEditor
  isNarrow: boolean
  style?: React.CSSProperties
  /** To the week before or after. */
  onMove: (step: -1 | 1) => void
  onClose: () => void
}

const REST_UNITS = [
  { value: 'sec', label: 'sec' },
  { value: 'min', label: 'min' },
]

/** The fields of one exercise in one week or cycle. */
export function WeekBox({ ref, cell, table, editor, isNarrow, style, onMove, onClose }: WeekBoxProps) {
  const { row, column } = cell
  const { isByCycle, values, columns } = table
  const unit = isByCycle ? 'cycle' : 'week'
  // Undefined when the column has no fatigue mark; the heading then shows no fatigue label and
  // keeps the primary colour.
  const fatigue = columns.find(({ index }) => index === column)?.fatigue
  const kind = fatigue && FATIGUE_KINDS[fatigue.type]
  // Taken from the table and not from the texts being typed, so the mismatch warning and the
  // border of own values tell what is stored.
  const stored = cellOf(values, column, row.key)
  const mismatch = setsSchemeMismatch(row, stored)
  const kept = keptSentences(row, values, isByCycle ? 'C' : 'W')

  // Listens on the whole box, but acts only when the key comes from an element with data-field, so
  // Enter on a button still presses that button. An Enter that confirms a composed character, as
  // in Japanese input, is left alone.
  function handleKeyDown(event: KeyboardEvent) {
    const isField = (event.target as HTMLElement).dataset.field !== undefined
    if (event.nativeEvent.isComposing || event.key !== 'Enter' || !isField) return
    // Without this, Enter in the note's textarea would add a line break as well as move on.
    event.preventDefault()
    onMove(event.shiftKey ? -1 : 1)
  }

  // On a narrow screen the box is a sheet whose bottom edge follows the two --vv variables. With a
  // height of 800px, --vvt at 0 and --vvh at 500px, it is lifted by 300px, clear of an on-screen
  // keyboard that takes up that space. Without the variables the lift comes to 0.
  return (
    <div
      ref={ref}
      role="dialog"
      aria-label={`${row.name}, ${unit} ${column}`}
      data-testid="week-box"
      data-pinned
      onKeyDown={handleKeyDown}
      style={style}
      className={cn(
        'z-30 flex flex-col overflow-hidden border-border bg-card shadow-float',
        isNarrow
          ? 'absolute inset-x-0 bottom-[calc(100dvh-var(--vvt,0px)-var(--vvh,100dvh))] max-h-[72dvh] rounded-t-2xl border-t pb-(--safe-bottom)'
          : 'absolute w-93 max-w-[calc(100vw-1rem)] rounded-panel border',
      )}
    >
      <header className="flex shrink-0 items-start gap-2 px-4 pt-3">
        <div className="min-w-0 flex-1">
          <p className={cn('font-semibold text-caption uppercase tracking-wide', kind ? kind.text : 'text-primary')}>
            {unit} {column}
            {kind && ` · ${kind.label}`}
          </p>
          <p className="wrap-anywhere font-semibold text-sm">
            {row.code} · {row.name}
          </p>
          <p className="wrap-anywhere text-muted-foreground text-xs">Base: {baseSummary(row)}</p>
        </div>
        <Button variant="ghost" size="icon-sm" aria-label="Close" className="-mr-1.5" onClick={onClose}>
          <X />
        </Button>
      </header>

      <div className="min-h-0 flex-1 overflow-y-auto px-4 py-3">
        <div className="grid grid-cols-3 gap-x-2 gap-y-2.5">
          {row.fields.map((field) => (
            <WeekField
              key={field.key}
              field={field}
              cell={cell}
              editor={editor}
              isOwn={readOverride(stored, field) !== undefined}
            />
          ))}
        </div>
        {mismatch && (
          <p role="status" data-testid="sets-scheme-mismatch" className="mt-2.5 text-warning text-xs">
            {mismatch}
          </p>
        )}
        {kept && (
          <p
            data-testid="kept-info"
            className="mt-2.5 rounded-[6px] bg-muted px-2.5 py-1.5 text-muted-foreground text-xs"
          >
            {kept}
          </p>
        )}
        <p className="mt-2.5 text-muted-foreground text-xs">
          Empty = same as base
          {!isNarrow && ` · Enter = next ${unit} · Shift+Enter = previous`}
        </p>
      </div>

      <footer className="flex shrink-0 items-center gap-1.5 border-border border-t px-3 py-2">
        <Button variant="ghost" size="sm" className="mr-auto" onClick={editor.reset}>
          Reset {unit}
        </Button>
        <Button variant="outline" size="icon-sm" aria-label={`Previous ${unit}`} onClick={() => onMove(-1)}>
          <ChevronLeft />
        </Button>
        <Button variant="outline" size="icon-sm" aria-label={`Next ${unit}`} onClick={() => onMove(1)}>
          <ChevronRight />
        </Button>
      </footer>
    </div>
  )
}

/** Values for another metric than the row has now stay stored. */
function keptSentences(row: EditableRow, values: ProgressionOverrides, letter: string): string {
  // Each field can give several pairs of a metric type and its columns, and each pair becomes one
  // sentence. With no pairs the result is an empty string, and the box then leaves the whole
  // paragraph out.
  return row.fields
    .flatMap((field) => [...keptTypedValues(values, row.key, field)])
    .map(([type, columns]) => {
      const label = metricTypeLabel(type)
      const ranges = formatIndexRanges(columns, letter)
      return `${label} values kept for ${ranges}. They show again if this field goes back to ${label}.`
    })
    .join(' ')
}

interface WeekFieldProps {
  field: ProgressionField
  cell: OpenCell
  editor: CellEditor
  /** The week has a value of its own here. */
  isOwn: boolean
}

/**
 * Shows one value as an input, or as a textarea for the note. The generated id ties the label and
 * the error text to the control.
 */
function WeekField({ field, cell, editor, isOwn }: WeekFieldProps) {
  const id = useId()
  const { key, label, base, isShared, isNumberOnly, range } = field
  // The empty string keeps the input controlled when the cell has no text for this field; React
  // would treat an undefined value as uncontrolled.
  const text = cell.texts[key] ?? ''
  const error = cell.errors[key]
  // Used for the superset hint: code A1 gives A, so two members read "A1+A2" and three or more
  // read "all of A".
  const letter = cell.row.code.charAt(0)
  const isNote = key === 'progression'
  // A unit makes sense only beside a plain number. An empty rest field offers none, and neither
  // does a text that parses as something else, unless the field takes numbers only. With the unit
  // shown, the field spans two of the three columns.
  const offersUnit =
    key === 'rest' && text.trim() !== '' && (isNumberOnly || parseDurationValue(text).kind === 'number')

  // Shared by the input and the textarea. The data-field mark is what the Enter handler and the
  // navigation's focus search go by, so it must stay the field's key. The base value as
  // placeholder shows what applies while the field is empty. The error id is set only with an
  // error, because its paragraph exists only then.
  const control = {
    id,
    'data-field': key,
    autoComplete: 'off',
    maxLength: 2000,
    placeholder: base || (isNote ? 'No general note' : '—'),
    'aria-invalid': error ? true : undefined,
    'aria-describedby': error ? `${id}-error` : undefined,
    value: text,
    // Passes the text on as typed; any complaint about it comes back through cell.errors.
    onChange: (event: ChangeEvent<HTMLInputElement | HTMLTextAreaElement>) => editor.type(field, event.target.value),
  }
  const className = cn('px-2 text-dense', isOwn && !error && 'border-primary/60')

  // Only the rest field tells the editor when the focus leaves it. A field with a range asks for
  // the numeric keyboard on touch devices.
  return (
    <div className={cn('min-w-0', isNote && 'col-span-3', offersUnit && 'col-span-2')}>
      <label htmlFor={id} className="mb-1 block truncate text-caption text-muted-foreground">
        {label}
        {isShared && (
          <span title="One value for the whole superset" className="ml-1 text-info">
            {cell.row.members.length > 2 ? `all of ${letter}` : `${letter}1+${letter}2`}
          </span>
        )}
      </label>
      <div className="flex gap-1">
        {isNote ? (
          <Textarea {...control} grows rows={1} className={className} />
        ) : (
          <Input
            {...control}
            inputMode={range ? 'numeric' : undefined}
            onBlur={() => key === 'rest' && editor.leaveRest(field)}
            className={cn('h-8', className)}
          />
        )}
        {offersUnit && (
          <NativeSelect
            aria-label="Rest unit"
            value={cell.restUnit}
            options={REST_UNITS}
            onChange={(unit) => editor.changeRestUnit(field, unit as RestUnit)}
            className="w-20 shrink-0 [&>select]:h-8 [&>select]:pl-2 [&>select]:text-dense touch:[&>select]:h-11"
          />
        )}
      </div>
      {error && (
        <p id={`${id}-error`} role="alert" className="mt-1 text-destructive text-xs">
          {error}
        </p>
      )}
    </div>
  )
}
