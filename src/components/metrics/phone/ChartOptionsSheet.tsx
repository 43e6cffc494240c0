/*
 * Gathers the options of a chart in a bottom sheet: switches for its lines, a way to its table, a
 * link to the matching center and the kind of chart. What it reads and changes belongs to the tab
 * state passed in, apart from the chart kind, which is saved through a hook of its own. Sections
 * without anything to offer are left out. A switch leaves the sheet open so that several can be
 * set, while the other rows close it first.
 */
import { Apple, ChartNoAxesColumn, Check, Dumbbell, Table2 } from 'lucide-react'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { SheetFieldRow } from '@/components/ui/phone/SheetCard'
import { SheetRow, SheetSectionLabel } from '@/components/ui/phone/SheetRow'
import { Switch } from '@/components/ui/Switch'
import type { MetricsTabState } from '@/hooks/metrics/useMetricsTab'
import { usePickChartKind } from '@/hooks/metrics/usePickChartKind'
import type { DialogProps } from '@/hooks/useDialog'
import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import type { LegendToggle } from '@/lib/metrics/chart/legend'
import { canPickChartKind, chartKindOptions, pickedChartKind } from '@/lib/metrics/chart/metricChartModel'
import { centerForMetric } from '@/lib/metrics/listedMetrics'

/**
 * The keys are the answers that centerForMetric can give. The entry found is spread straight into
 * a SheetRow, so its fields must carry the names of that row's props.
 */
const CENTERS = {
  training: {
    label: 'Open Training Center',
    sublabel: 'Workouts, cardio and progressions',
    icon: <Dumbbell />,
  },
  nutrition: {
    label: 'Open Nutrition Center',
    sublabel: 'Consumed, adherence and the food diary',
    icon: <Apple />,
  },
}

/**
 * Only two keys get a text of their own. "daily" becomes "Daily bars" if its icon is a bar and
 * "Daily points" otherwise, "trend" becomes "Trend line", and other toggles keep the label they
 * came with.
 */
function lineLabel({ key, label, icon }: LegendToggle): string {
  if (key === 'daily') return icon === 'bar' ? 'Daily bars' : 'Daily points'
  return key === 'trend' ? 'Trend line' : label
}

interface ChartOptionsSheetProps extends DialogProps {
  tab: MetricsTabState
  title: string
}

/** What stands around the chart on a desk: its lines, its table, its kind. */
export function ChartOptionsSheet({ open, onOpenChange, tab, title }: ChartOptionsSheetProps) {
  const { report, chart, metric } = tab
  // Without a metric, or for a metric that belongs to no center, this is empty and the row is not
  // drawn.
  const center = metric && centerForMetric(metric)
  const close = () => onOpenChange(false)
  return (
    <BottomSheet open={open} onOpenChange={onOpenChange} title={title} subtitle="Chart options">
      {report && report.toggles.length > 0 && (
        <>
          <SheetSectionLabel>Lines</SheetSectionLabel>
          <div className="px-2">
            {report.toggles.map((toggle) => {
              // Used twice, as the text of the row and as the accessible name of the switch, so
              // that the two cannot differ.
              const label = lineLabel(toggle)
              return (
                <SheetFieldRow key={toggle.key} label={label}>
                  <Switch
                    aria-label={label}
                    checked={chart.show[toggle.key]}
                    onCheckedChange={() => chart.toggle(toggle.key)}
                  />
                </SheetFieldRow>
              )
            })}
          </div>
        </>
      )}
      <SheetSectionLabel>View</SheetSectionLabel>
      <SheetRow
        icon={<Table2 />}
        label="Table view"
        sublabel="Every value of the period"
        onClick={() => {
          // The sheet is told to close before the table is asked for, so it does not stay open
          // over it.
          close()
          tab.setShowData(true)
        }}
      />
      {center && (
        <SheetRow
          {...CENTERS[center]}
          tone="primary"
          onClick={() => {
            close()
            tab.openView(center)
          }}
        />
      )}
      {metric && canPickChartKind(metric) && <ChartKindSection metric={metric} onDone={close} />}
    </BottomSheet>
  )
}

/**
 * A component of its own because usePickChartKind needs a metric, and a hook cannot be called
 * conditionally in the sheet above. It is mounted only for a metric whose kind can be picked.
 */
function ChartKindSection({ metric, onDone }: { metric: OrgMetric; onDone: () => void }) {
  const pickKind = usePickChartKind(metric)
  // Read from the metric on each render and not kept as state, so the check mark follows the
  // metric.
  const current = pickedChartKind(metric)
  return (
    <>
      <SheetSectionLabel>Chart, for every client</SheetSectionLabel>
      {chartKindOptions.map(({ value, label }) => (
        <SheetRow
          key={value}
          icon={<ChartNoAxesColumn />}
          label={label}
          selected={value === current}
          aria-pressed={value === current}
          trailing={value === current && <Check aria-hidden className="size-4 text-primary" />}
          onClick={() => {
            // Closes the sheet without waiting for the choice to be stored.
            onDone()
            pickKind(value)
          }}
        />
      ))}
    </>
  )
}
