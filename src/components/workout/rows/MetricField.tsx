/*
 * Draws one metric of a row as a single box: a caption that opens the menu of metrics, then the
 * control that suits the chosen one. A progression metric gets a button for its rule, a metric
 * with an entry in METRIC_TEXTS gets a number with a unit, and the others get a plain text input.
 * Type and value are changed through separate callbacks.
 */
import { TrendingUp } from 'lucide-react'
import { DropdownMenuRadioGroup, DropdownMenuRadioItem } from '@/components/ui/DropdownMenu'
import { cn } from '@/lib/base/classes'
import { METRIC_TEXTS } from '@/lib/workout/amountTexts'
import {
  isProgressionMetric,
  type MetricSlot,
  type SetMetricOption,
  SHOWN_METRIC_TYPES,
  shownMetricLabel,
} from '@/lib/workout/metrics'
import { FILL_DOWN_METRIC_TYPES } from '@/lib/workout/rows/rowFields'
import { AmountInput } from './AmountInput'
import { FieldBox, FieldTools } from './FieldBox'
import { MenuButton } from './FloatingButton'
import { COLUMN_CLASS, FIELD_MENU_CLASS } from './fieldStyle'
import { ProgressionRuleButton } from './ProgressionRuleButton'
import { RowTextInput } from './RowTextInput'

/** What is measured and how much of it: "RIR 2". The caption is the choice of the metric. */
export function MetricField({
  slot,
  type,
  value,
  options,
  onTypeChange,
  onValueChange,
  onHide,
  onFillDown,
}: {
  slot: MetricSlot
  type: string | undefined
  value: string | undefined
  options: readonly SetMetricOption[]
  onTypeChange: (type: string) => void
  onValueChange: (value: string) => void
  onHide?: () => void
  onFillDown?: () => void
}) {
  const text = value ?? ''
  // A missing or empty type falls back to the slot's default, so the menu has an item marked and
  // the right control is drawn. The row itself isn't changed by this.
  const current = type || SHOWN_METRIC_TYPES[slot]
  const label = shownMetricLabel(type, slot)
  const isProgression = isProgressionMetric(type)
  // Undefined for a metric without amount texts. Where it exists, AmountInput is keyed by the
  // metric, so switching metrics mounts a new input and no typing state of the old one carries
  // over.
  const texts = METRIC_TEXTS[current]
  // Shared by both inputs. The name holds the slot, so slot 2 gives "metric2" and Enter goes on to
  // the next field with that name.
  const field = { label, navField: `metric${slot}`, value: text, onChange: onValueChange }
  // Asks for the type as stored, not the default shown in its place: without a type the lookup is
  // for an empty string.
  const canFillDown = FILL_DOWN_METRIC_TYPES.includes(type ?? '')
  // A number is followed by its unit button, which reaches the right edge, so the padding there
  // goes. For words that button is hidden and a little padding returns.
  return (
    <FieldBox
      className={cn(COLUMN_CLASS[`metric${slot}`], 'pl-0', texts?.read(text).kind === 'number' ? 'pr-0' : 'pr-1')}
      caption={
        <MenuButton
          aria-label={`Metric ${slot}: ${label}`}
          title={`${label}: click to measure something else`}
          className={cn(FIELD_MENU_CLASS, 'rounded-l-[7px]')}
          menu={() => (
            <DropdownMenuRadioGroup value={current} onValueChange={onTypeChange}>
              {options.map((option) => (
                <DropdownMenuRadioItem key={option.value} value={option.value}>
                  {option.label}
                </DropdownMenuRadioItem>
              ))}
            </DropdownMenuRadioGroup>
          )}
        >
          {/* The rule needs the room. */}
          {isProgression ? <TrendingUp className="size-3.5" aria-hidden /> : label}
        </MenuButton>
      }
    >
      {isProgression && <ProgressionRuleButton value={text} onChange={onValueChange} />}
      {texts && <AmountInput key={current} {...field} texts={texts} />}
      {!isProgression && !texts && <RowTextInput placeholder="–" {...field} />}
      <FieldTools name={`metric${slot}`} onFillDown={canFillDown ? onFillDown : undefined} onHide={onHide} />
    </FieldBox>
  )
}
