import type { ComponentProps } from 'react'
import {
  Select,
  SelectContent,
  SelectGroup,
  SelectItem,
  SelectLabel,
  SelectTrigger,
  SelectValue,
} from '@/components/ui/Select'
import type { UnitSystem } from '@/lib/base/units'
import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import { labelWithUnit } from '@/lib/daily-data/units'
import { entryUnit } from '@/lib/metrics/coachEntry'
import { groupMetricsByCategory } from '@/lib/metrics/descriptors'

interface MetricSelectProps extends Omit<ComponentProps<typeof SelectTrigger>, 'value' | 'onChange' | 'children'> {
  metrics: OrgMetric[]
  /** The key of the chosen metric. */
  value: string
  onChange: (key: string) => void
  unitSystem: UnitSystem
  placeholder: string
}

/** One of the organisation's metrics, under their categories. */
export const MetricSelect = ({ metrics, value, onChange, unitSystem, placeholder, ...trigger }: MetricSelectProps) => (
  // A metric that was deleted since has no name to show: without the placeholder the field would be blank.
  <Select
    value={metrics.length === 0 || metrics.some(({ key }) => key === value) ? value : ''}
    onValueChange={onChange}
  >
    <SelectTrigger {...trigger}>
      <SelectValue placeholder={placeholder} />
    </SelectTrigger>
    <SelectContent>
      {groupMetricsByCategory(metrics).map((group) => (
        <SelectGroup key={group.key}>
          <SelectLabel>{group.label}</SelectLabel>
          {group.metrics.map((metric) => (
            <SelectItem key={metric.key} value={metric.key}>
              {labelWithUnit(metric.name, entryUnit(metric, unitSystem))}
            </SelectItem>
          ))}
        </SelectGroup>
      ))}
    </SelectContent>
  </Select>
)
