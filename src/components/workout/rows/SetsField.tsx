/*
 * Edits a number of sets from 1 to 20. What is typed goes through `handleChange`, which lets
 * accepted numbers into the buffer that feeds `onChange`, while the key handler stops the arrow
 * keys at both limits.
 */
import { NumberField } from '@/components/ui/NumberField'
import { useBufferedInput } from '@/hooks/editing/useBufferedInput'
import { cn } from '@/lib/base/classes'
import { DEFAULT_SETS } from '@/lib/workout/counts'
import { FieldBox, FieldTools } from './FieldBox'
import { BARE_INPUT_CLASS, COLUMN_CLASS } from './fieldStyle'
import { handleNavFieldEnter, selectOnFocusProps } from './rowFocus'

const MIN_SETS = 1
const MAX_SETS = 20

/** A number of sets. An emptied field means one set, but stays empty until something is typed or it is left. */
export function SetsField({
  label,
  title = label,
  value = DEFAULT_SETS,
  onChange,
  onFillDown,
  name = 'sets',
  navField,
}: {
  label: string
  title?: string
  value?: number
  onChange: (sets: number) => void
  onFillDown?: () => void
  /** For the test id of its button. */
  name?: string
  navField?: string
}) {
  const [sets, typeSets] = useBufferedInput(value, onChange)

  function handleChange(typed: number | null) {
    // Numbers out of range are dropped, not clamped: on typing 25, the 2 is accepted, the 25 is
    // ignored, and the value stays 2.
    if (typed === null) typeSets(MIN_SETS)
    else if (typed >= MIN_SETS && typed <= MAX_SETS) typeSets(typed)
  }

  return (
    <FieldBox caption={label} className={cn(COLUMN_CLASS.sets, 'pr-0')}>
      <NumberField
        aria-label={title}
        title={title === label ? undefined : title}
        aria-valuemin={MIN_SETS}
        aria-valuemax={MAX_SETS}
        value={sets}
        onChange={handleChange}
        onKeyDown={(event) => {
          // At 20 ArrowUp is cancelled, and at 1 ArrowDown, so that they don't step to 21 or 0.
          // Other keys give false here.
          const isAtEnd = event.key === 'ArrowUp' ? sets >= MAX_SETS : event.key === 'ArrowDown' && sets <= MIN_SETS
          if (isAtEnd) event.preventDefault()
          handleNavFieldEnter(event)
        }}
        onWheel={selectOnFocusProps.onWheel}
        data-nav-field={navField}
        className={BARE_INPUT_CLASS}
      />
      <FieldTools name={name} onFillDown={onFillDown} />
    </FieldBox>
  )
}
