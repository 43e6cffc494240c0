import { DropdownMenuRadioGroup, DropdownMenuRadioItem } from '@/components/ui/DropdownMenu'
import { useAmountText } from '@/hooks/workout/useAmountText'
import { cn } from '@/lib/base/classes'
import type { AmountTexts } from '@/lib/workout/amountTexts'
import { MenuButton } from './FloatingButton'
import { BARE_INPUT_CLASS, FIELD_MENU_CLASS } from './fieldStyle'
import { OverflowTooltip } from './OverflowTooltip'
import { handleNavFieldEnter, selectOnFocusProps } from './rowFocus'

interface AmountInputProps {
  label: string
  /** Enter goes on to the next field with this name. */
  navField: string
  value: string
  onChange: (text: string) => void
  texts: AmountTexts
  /** The unit that the next bare number gets, where the value has none. */
  firstUnit?: string
}

/** The number in a `FieldBox` with the choice of its unit, up to the right edge; or words, which take the whole field. */
export function AmountInput({ label, navField, value, onChange, texts, firstUnit }: AmountInputProps) {
  const { shown, amount, isText, unit, type, leave, choose } = useAmountText(value, onChange, texts, firstUnit)
  return (
    <>
      <OverflowTooltip text={amount}>
        <input
          aria-label={label}
          autoComplete="off"
          placeholder="–"
          value={shown}
          onChange={(event) => type(event.target.value)}
          onBlur={leave}
          onKeyDown={handleNavFieldEnter}
          data-nav-field={navField}
          data-testid={`${navField}-input`}
          className={BARE_INPUT_CLASS}
          {...selectOnFocusProps}
        />
      </OverflowTooltip>
      <MenuButton
        aria-label={`${label} unit: ${unit ?? 'none'}`}
        align="end"
        // The unit keeps its place for the next number.
        className={cn(FIELD_MENU_CLASS, 'rounded-r-[7px]', isText && 'hidden')}
        menu={() => (
          <DropdownMenuRadioGroup value={unit} onValueChange={choose}>
            {texts.units.map((one) => (
              <DropdownMenuRadioItem key={one} value={one}>
                {one}
              </DropdownMenuRadioItem>
            ))}
          </DropdownMenuRadioGroup>
        )}
      >
        {unit ?? 'unit?'}
      </MenuButton>
    </>
  )
}
