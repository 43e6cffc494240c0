/*
 * Offers the chart kinds as a radio menu whose button names the current one. It keeps no copy of
 * the choice: the current kind is worked out from the metric on each render, and a pick goes
 * straight to the handler from usePickChartKind.
 */
import { ChevronDown } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuTrigger,
} from '@/components/ui/DropdownMenu'
import { usePickChartKind } from '@/hooks/metrics/usePickChartKind'
import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import { chartKindOptions, pickedChartKind } from '@/lib/metrics/chart/metricChartModel'

/** Changes how a coach's own metric is drawn. */
export function ChartKindMenu({ metric }: { metric: OrgMetric }) {
  // Bound to this metric, so the radio group can hand it the bare value.
  const pickKind = usePickChartKind(metric)
  // Marks the radio item and finds the button's label by the same value; if no option matched, the
  // button would read just "Chart:".
  const current = pickedChartKind(metric)
  return (
    <DropdownMenu>
      <DropdownMenuTrigger asChild>
        <Button
          variant="ghost"
          size="sm"
          className="text-muted-foreground text-xs"
          title="The chart this metric is drawn with, for every client"
        >
          Chart: {chartKindOptions.find(({ value }) => value === current)?.label}
          <ChevronDown className="size-3.5" />
        </Button>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        <DropdownMenuRadioGroup value={current} onValueChange={pickKind}>
          {chartKindOptions.map(({ value, label }) => (
            <DropdownMenuRadioItem key={value} value={value}>
              {label}
            </DropdownMenuRadioItem>
          ))}
        </DropdownMenuRadioGroup>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
