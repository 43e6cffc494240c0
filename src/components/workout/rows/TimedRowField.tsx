/*
 * Renders a captioned field for a number or for text, with an optional unit and its tools.
 * `onTextChange` makes the choice: when given, `RowTextInput` does its own buffering; otherwise a
 * `NumberField` works on the buffer held here.
 */
import { NumberField } from '@/components/ui/NumberField'
import { useBufferedInput } from '@/hooks/editing/useBufferedInput'
import { toIntOrUndefined } from '@/lib/workout/numbers'
import { FieldBox, FieldTools } from './FieldBox'
import { BARE_INPUT_CLASS } from './fieldStyle'
import { RowTextInput } from './RowTextInput'
import { handleNavFieldEnter, selectOnFocusProps } from './rowFocus'

interface TimedRowFieldProps {
  label: string
  unit?: string
  placeholder?: string
  value?: number | null
  /**
   * An emptied field reports undefined, never null, although `value` may be null.
   */
  onChange?: (value: number | undefined) => void
  /** A text field, when given in place of `onChange`. */
  text?: string
  onTextChange?: (text: string) => void
  onFillDown?: () => void
  onHide?: () => void
  min?: number
  max?: number
  className?: string
}

/** A field of a timed section, its group or its row. Enter goes down the column of fields with the same label. */
export function TimedRowField({
  label,
  unit,
  placeholder,
  value,
  onChange,
  text = '',
  onTextChange,
  onFillDown,
  onHide,
  min = 0,
  max,
  className,
}: TimedRowFieldProps) {
  // Hooks must run on every render, so this buffer exists for text fields too. It stays unused
  // there, and the optional call copes with a missing `onChange`.
  const [number, typeNumber] = useBufferedInput(toIntOrUndefined(value), (next) => onChange?.(next))
  // The label "Work" gives `timed-work`. Fields whose labels differ, even within one column, get
  // different names, so rewording a label also changes where Enter goes.
  const navField = `timed-${label.toLowerCase()}`
  return (
    <FieldBox caption={label} className={className}>
      {onTextChange ? (
        <RowTextInput
          label={label}
          placeholder={placeholder}
          navField={navField}
          value={text}
          onChange={onTextChange}
        />
      ) : (
        <NumberField
          aria-label={label}
          placeholder={placeholder}
          min={min}
          max={max}
          value={number}
          onChange={(next) => typeNumber(next ?? undefined)}
          onKeyDown={handleNavFieldEnter}
          onWheel={selectOnFocusProps.onWheel}
          data-nav-field={navField}
          className={BARE_INPUT_CLASS}
        />
      )}
      {unit && <span className="shrink-0 text-muted-foreground text-xs">{unit}</span>}
      <FieldTools name={navField} onFillDown={onFillDown} onHide={onHide} hideTitle={`Hide ${label} on this row`} />
    </FieldBox>
  )
}
