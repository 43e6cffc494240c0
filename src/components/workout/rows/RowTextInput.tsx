/*
 * Renders one text input whose typing passes through `useBufferedInput` on its way to the caller's
 * `onChange`. `navField` ends up as a data attribute on the input, next to the key handler for
 * Enter.
 */
import { useBufferedInput } from '@/hooks/editing/useBufferedInput'
import { BARE_INPUT_CLASS } from './fieldStyle'
import { OverflowTooltip } from './OverflowTooltip'
import { handleNavFieldEnter, selectOnFocusProps } from './rowFocus'

interface RowTextInputProps {
  label: string
  placeholder?: string
  /** Enter goes on to the next field with this name. */
  navField: string
  value: string
  onChange: (text: string) => void
}

/** The free text in a `FieldBox`: "8-10", "RPE 8". */
export function RowTextInput({ label, placeholder, navField, value, onChange }: RowTextInputProps) {
  // Input and tooltip both use the buffered `text`, so the tooltip matches what is being typed.
  const [text, type] = useBufferedInput(value, onChange)
  return (
    <OverflowTooltip text={text}>
      <input
        aria-label={label}
        autoComplete="off"
        placeholder={placeholder}
        value={text}
        onChange={(event) => type(event.target.value)}
        onKeyDown={handleNavFieldEnter}
        data-nav-field={navField}
        className={BARE_INPUT_CLASS}
        {...selectOnFocusProps}
      />
    </OverflowTooltip>
  )
}
