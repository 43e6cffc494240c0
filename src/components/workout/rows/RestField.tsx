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
  splitTypedRest,
} from '@/lib/workout/restText'
import { FieldBox, FieldTools } from './FieldBox'
import { MenuButton } from './FloatingButton'
import { BARE_INPUT_CLASS, COLUMN_CLASS, FIELD_MENU_CLASS } from './fieldStyle'
import { OverflowTooltip } from './OverflowTooltip'
import { handleNavFieldEnter, selectOnFocusProps } from './rowFocus'

interface RestFieldProps {
  value: string | undefined
  onChange: (rest: string) => void
  isCardioWorkout: boolean
  onHide: () => void
  onFillDown?: () => void
}

/**
 * The rest after a set: a number with its unit, or words. What is typed stays in the field as typed, while the row
 * holds it with its unit from the first key on.
 */
export function RestField({ value, onChange, isCardioWorkout, onHide, onFillDown }: RestFieldProps) {
  const [stored, typeRest] = useBufferedInput(value ?? '', onChange)
  const rules = isCardioWorkout ? CARDIO_RULES : STRENGTH_RULES
  const [typed, setTyped] = useState<{ text: string; stored: string } | null>(null)
  const [chosenUnit, setChosenUnit] = useState<RestUnit>(() => splitRestValue(stored).unit)
  const storedUnit = rules.unitOf(stored)
  if (storedUnit && storedUnit !== chosenUnit) setChosenUnit(storedUnit)

  // An undo or a copied value replaces the text being typed.
  const typing = typed?.stored === stored ? typed.text : null
  const { amount, isText } = rules.read(typing ?? stored)
  const unit = (typing !== null && rules.unitOf(typing)) || storedUnit || chosenUnit

  function handleType(text: string) {
    const rest = rules.whileTyping(text, unit)
    setTyped({ text, stored: rest })
    typeRest(rest)
  }

  function handleBlur() {
    if (typing === null) return
    const rest = rules.whenLeft(typing, stored, unit)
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

interface RestRules {
  unitOf: (text: string) => RestUnit | null
  read: (text: string) => { amount: string; isText: boolean }
  whileTyping: (text: string, unit: RestUnit) => string
  whenLeft: (text: string, stored: string, unit: RestUnit) => string
}

const STRENGTH_RULES: RestRules = {
  unitOf: durationUnitOf,
  read: (text) => {
    const reading = parseDurationValue(text)
    return reading.kind === 'text' ? { amount: reading.text, isText: true } : { amount: reading.value, isText: false }
  },
  whileTyping: appendUnitToNumber,
  whenLeft: (text, _stored, unit) => normalizeRestInput(text, unit),
}

/** In a cardio workout every text gets the unit, unless it names one. */
const CARDIO_RULES: RestRules = {
  unitOf: (text) => splitTypedRest(text).unit,
  read: (text) => ({ amount: splitTypedRest(text).value, isText: false }),
  whileTyping: (text, unit) => {
    const { value, unit: typed } = splitTypedRest(text)
    return value && `${value} ${typed ?? unit}`
  },
  whenLeft: (_text, stored) => stored,
}
