/*
 * Puts an AmountInput for the rest time into a captioned box, with the buttons to fill down and to
 * hide. The value stays one text, number and unit together, and a missing one is treated as empty.
 */
import { cn } from '@/lib/base/classes'
import { DURATION_TEXTS } from '@/lib/workout/amountTexts'
import { splitRestValue } from '@/lib/workout/restText'
import { AmountInput } from './AmountInput'
import { FieldBox, FieldTools } from './FieldBox'
import { COLUMN_CLASS } from './fieldStyle'

interface RestFieldProps {
  value: string | undefined
  onChange: (rest: string) => void
  onHide: () => void
  onFillDown?: () => void
}

/** The rest after a set: a number with its unit, or words. */
export function RestField({ value = '', onChange, onHide, onFillDown }: RestFieldProps) {
  // The right padding goes only for a number, whose unit button fills that edge.
  return (
    <FieldBox caption="Rest" className={cn(COLUMN_CLASS.rest, DURATION_TEXTS.read(value).kind === 'number' && 'pr-0')}>
      <AmountInput
        label="Rest"
        navField="rest"
        value={value}
        onChange={onChange}
        texts={DURATION_TEXTS}
        firstUnit={splitRestValue(value).unit}
      />
      <FieldTools name="rest" onFillDown={onFillDown} onHide={onHide} hideTitle="Hide rest on this row" />
    </FieldBox>
  )
}
