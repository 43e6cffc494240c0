import { useState } from 'react'
import { DropdownMenuRadioGroup, DropdownMenuRadioItem } from '@/components/ui/DropdownMenu'
import { useBufferedInput } from '@/hooks/editing/useBufferedInput'
import { cn } from '@/lib/base/classes'
import {
  appendUnitToNumber,
  durationUnitOf,
  normalizeRestInput,
  parseDurationValue,
  type RestUnit,
  splitRestValue,
} from '@/lib/workout/restText'
import { FieldBox, FieldTools } from './FieldBox'
import { MenuButton } from './FloatingButton'
import { BARE_INPUT_CLASS, COLUMN_CLASS, FIELD_MENU_CLASS } from './fieldStyle'
import { OverflowTooltip } from './OverflowTooltip'
import { handleNavFieldEnter, selectOnFocusProps } from './rowFocus'

interface RestFieldProps {
  value: string | undefined
  onChange: (rest: string) => void
  onHide: () => void
  onFillDown?: () => void
}

/**
 * The rest after a set: a number with its unit, or words. What is typed stays in the field as typed, while the row
 * holds it with its unit from the first key on.
 */
export function RestField({ value, onChange, onHide, onFillDown }: RestFieldProps) {
  const [stored, typeRest] = useBufferedInput(value ?? '', onChange)
  const [typed, setTyped] = useState<{ text: string; stored: string } | null>(null)
  const [chosenUnit, setChosenUnit] = useState<RestUnit>(() => splitRestValue(stored).unit)
  const storedUnit = durationUnitOf(stored)
  if (storedUnit && storedUnit !== chosenUnit) setChosenUnit(storedUnit)

  // An undo or a copied value replaces the text being typed.
  const typing = typed?.stored === stored ? typed.text : null
  const reading = parseDurationValue(typing ?? stored)
  const isText = reading.kind === 'text'
  const amount = isText ? reading.text : reading.value
  const unit = (typing !== null && durationUnitOf(typing)) || storedUnit || chosenUnit

  function handleType(text: string) {
    const rest = appendUnitToNumber(text, unit)
    setTyped({ text, stored: rest })
    typeRest(rest)
  }

  function handleBlur() {
    if (typing === null) return
    const rest = normalizeRestInput(typing, unit)
    if (rest !== stored) onChange(rest)
    setTyped(null)
  }

  function handleUnit(next: RestUnit) {
    setChosenUnit(next)
    setTyped(null)
    if (amount && !isText) onChange(`${amount} ${next}`)
  }

  return (
    <FieldBox caption="Rest" className={cn(COLUMN_CLASS.rest, !isText && 'pr-0')}>
      <OverflowTooltip text={amount}>
        <input
          aria-label="Rest"
          autoComplete="off"
          placeholder="–"
          value={typing ?? amount}
          onChange={(event) => handleType(event.target.value)}
          onBlur={handleBlur}
          onKeyDown={handleNavFieldEnter}
          data-nav-field="rest"
          data-testid="rest-input"
          className={BARE_INPUT_CLASS}
          {...selectOnFocusProps}
        />
      </OverflowTooltip>
      <MenuButton
        aria-label={`Rest unit: ${unit}`}
        align="end"
        // Words take the whole field; the unit keeps its place for the next number.
        className={cn(FIELD_MENU_CLASS, 'rounded-r-[7px]', isText && 'hidden')}
        menu={() => (
          <DropdownMenuRadioGroup value={unit} onValueChange={(next) => handleUnit(next as RestUnit)}>
            <DropdownMenuRadioItem value="sec">sec</DropdownMenuRadioItem>
            <DropdownMenuRadioItem value="min">min</DropdownMenuRadioItem>
          </DropdownMenuRadioGroup>
        )}
      >
        {unit}
      </MenuButton>
      <FieldTools name="rest" onFillDown={onFillDown} onHide={onHide} hideTitle="Hide rest on this row" />
    </FieldBox>
  )
}
