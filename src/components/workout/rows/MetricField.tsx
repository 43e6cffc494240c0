import { TrendingUp } from 'lucide-react'
import { DropdownMenuRadioGroup, DropdownMenuRadioItem } from '@/components/ui/DropdownMenu'
import { cn } from '@/lib/base/classes'
import {
  isProgressionMetric,
  type MetricSlot,
  SET_METRIC_LABELS,
  type SetMetricOption,
  SHOWN_METRIC_TYPES,
} from '@/lib/workout/metrics'
import { FILL_DOWN_METRIC_TYPES } from '@/lib/workout/rowFields'
import { CAPTION_CLASS, FieldBox, FillDownButton, HideFieldButton } from './FieldBox'
import { MenuButton } from './FloatingButton'
import { METRIC_WIDTH } from './fieldStyle'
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
  const current = type || SHOWN_METRIC_TYPES[slot]
  const label = SET_METRIC_LABELS[current] ?? current
  const isProgression = isProgressionMetric(type)
  const canFillDown = onFillDown && type && FILL_DOWN_METRIC_TYPES.includes(type)
  return (
    <FieldBox
      className={cn(METRIC_WIDTH, 'pr-0.5')}
      caption={
        <MenuButton
          tabIndex={-1}
          aria-label={`Metric ${slot}: ${label}`}
          title={`${label}: click to measure something else`}
          className={cn(
            CAPTION_CLASS,
            'h-full aria-expanded:relative underline-offset-4 hover:text-foreground hover:underline',
            label.length > 8 && 'max-w-13 truncate',
          )}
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
      {isProgression ? (
        <ProgressionRuleButton value={text} onChange={onValueChange} />
      ) : (
        <RowTextInput label={label} placeholder="–" navField={`metric${slot}`} value={text} onChange={onValueChange} />
      )}
      {canFillDown && <FillDownButton data-testid={`fill-down-metric${slot}`} onClick={onFillDown} />}
      {onHide && (
        <HideFieldButton title="Hide this metric on this row" data-testid={`hide-metric${slot}`} onClick={onHide} />
      )}
    </FieldBox>
  )
}
