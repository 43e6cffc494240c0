import { X } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { Input } from '@/components/ui/Input'
import { NativeSelect } from '@/components/ui/NativeSelect'
import { Textarea } from '@/components/ui/Textarea'
import { isProgressionMetric, type MetricSlot, type SetMetricOption, SHOWN_METRIC_TYPES } from '@/lib/workout/metrics'

interface MobileMetricFieldProps {
  slot: MetricSlot
  type: string | undefined
  value: string | undefined
  options: readonly SetMetricOption[]
  onTypeChange: (type: string) => void
  onValueChange: (value: string) => void
  onHide?: () => void
}

/** What is measured and how much of it. A progression has a rule in place of a value. */
export function MobileMetricField({
  slot,
  type: stored,
  value,
  options,
  onTypeChange,
  onValueChange,
  onHide,
}: MobileMetricFieldProps) {
  const type = stored || SHOWN_METRIC_TYPES[slot]
  const isListed = options.some((option) => option.value === type)
  const isProgression = isProgressionMetric(type)
  return (
    <div className="py-1">
      <div className="flex items-center gap-2">
        <NativeSelect
          aria-label={`Metric ${slot} type`}
          className="w-[42%] shrink-0"
          value={type}
          options={isListed ? options : [...options, { value: type, label: type }]}
          onChange={onTypeChange}
        />
        {!isProgression && (
          <Input
            aria-label={`Metric ${slot} value`}
            placeholder="-"
            autoComplete="off"
            className="text-center"
            value={value ?? ''}
            onChange={(event) => onValueChange(event.target.value)}
          />
        )}
        {onHide && (
          <Button
            variant="ghost"
            size="icon"
            aria-label="Hide this metric on this row"
            className="-mr-2 ml-auto text-muted-foreground"
            onClick={onHide}
          >
            <X />
          </Button>
        )}
      </div>
      {isProgression && (
        <Textarea
          aria-label="Progression instructions"
          placeholder="Progression rule, e.g. +2.5 kg every week"
          rows={2}
          grows
          className="mt-2 min-h-16"
          value={value ?? ''}
          onChange={(event) => onValueChange(event.target.value)}
        />
      )}
    </div>
  )
}
