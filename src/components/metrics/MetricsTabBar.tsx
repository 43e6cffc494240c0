/*
 * Draws the bar above a metric's chart: title, period choice and the buttons for data and new
 * entries. It holds no state; the values come in as props and clicks go back out through the
 * callbacks. The buttons are a component of their own, so they can also be placed without the bar.
 */
import { Plus, Table2 } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { MetricPeriodBar, type MetricPeriodBarProps } from './period/MetricPeriodBar'

export interface DataButtonsProps {
  /** The table is on the screen. */
  showData: boolean
  /**
   * Without this handler the "Data" button is not drawn at all, rather than disabled.
   */
  onToggleData?: () => void
  onAddEntry?: () => void
}

/** "Data" and "Add Entry". */
export const DataButtons = ({ showData, onToggleData, onAddEntry }: DataButtonsProps) => (
  <div className="ml-auto flex gap-2">
    {onToggleData && (
      <Button variant={showData ? 'secondary' : 'outline'} size="sm" aria-pressed={showData} onClick={onToggleData}>
        <Table2 />
        <span className="max-sm:sr-only">Data</span>
      </Button>
    )}
    {onAddEntry && (
      <Button size="sm" onClick={onAddEntry}>
        <Plus />
        Add Entry
      </Button>
    )}
  </div>
)

/**
 * The period bar's value and onChange are renamed to period and onPeriodChange, since beside a
 * title and two buttons the bare names would be unclear. What the bar does not take out by name is
 * passed on to DataButtons.
 */
interface MetricsTabBarProps extends Omit<MetricPeriodBarProps, 'value' | 'onChange'>, DataButtonsProps {
  title: string
  period: MetricPeriodBarProps['value']
  onPeriodChange: MetricPeriodBarProps['onChange']
}

/** Above a metric's chart: its name, the period, and what can be done. */
export const MetricsTabBar = ({ title, period, onPeriodChange, shown, today, ...data }: MetricsTabBarProps) => (
  <div className="flex flex-wrap items-center gap-x-4 gap-y-2 border-border border-b px-4 py-2.5">
    <h2 className="wrap-anywhere min-w-0 font-semibold text-subtitle">{title}</h2>
    <div className="max-xl:order-last max-xl:basis-full">
      <MetricPeriodBar value={period} onChange={onPeriodChange} shown={shown} today={today} />
    </div>
    <DataButtons {...data} />
  </div>
)
