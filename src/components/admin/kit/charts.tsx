import type { ReactNode } from 'react'
import { Card } from '@/components/ui/Card'
import { Chart, ChartLegend } from '@/components/ui/chart/Chart'
import type { ChartColor, Mark } from '@/components/ui/chart/props'
import { cn } from '@/lib/base/classes'

/** The series colours of the console; they follow the theme. What was lost or failed takes the third, and is never green. */
export const chartColors = { one: 'chart-1', two: 'chart-3', three: 'chart-4', four: 'chart-5' } as const

interface ChartCardProps {
  title: string
  subtitle?: string
  legend?: { label: string; color: ChartColor }[]
  className?: string
  children: ReactNode
}

/** The frame of a chart. One series needs no legend. */
export const ChartCard = ({ title, subtitle, legend = [], className, children }: ChartCardProps) => (
  <Card className={cn('min-w-0 p-4', className)}>
    <div className="mb-3 flex flex-wrap items-start justify-between gap-x-4 gap-y-1">
      <div>
        <h2 className="font-medium text-sm">{title}</h2>
        {subtitle && <p className="text-muted-foreground text-xs">{subtitle}</p>}
      </div>
      {legend.length > 1 && <ChartLegend entries={legend} />}
    </div>
    {children}
  </Card>
)

interface AdminSeries<Row> {
  key: keyof Row & string
  label: string
  color: ChartColor
}

interface TimeSeriesChartProps<Row> {
  /** What the chart shows, for screen readers. */
  label: string
  data: Row[]
  series: AdminSeries<Row>[]
  fmt?: (value: number) => string
  kind?: 'line' | 'area' | 'bar'
  /** All series in one column. */
  stacked?: boolean
  /** Only whole numbers on the axis. */
  integer?: boolean
  height?: number
}

/** Days or months with their figures. */
export function TimeSeriesChart<Row extends { label: string }>({
  label,
  data,
  series,
  fmt = String,
  kind = 'line',
  stacked = false,
  integer = false,
  height = 220,
}: TimeSeriesChartProps<Row>) {
  const marks = series.map((one): Mark<Row> => {
    if (kind !== 'bar') return { ...one, kind }
    // Without a sign of their own, negative parts would be drawn over the positive ones.
    return { ...one, kind, ...(stacked && { props: { stackId: 'all' } }) }
  })
  return (
    <Chart
      height={height}
      label={label}
      data={data}
      nameKey="label"
      series={marks}
      format={fmt}
      yAxis={{ allowDecimals: !integer, width: 58 }}
    />
  )
}

interface RankingProps {
  label: string
  data: { label: string; value: number }[]
  fmt?: (value: number) => string
  color?: ChartColor
  /** The row to stress: the others are paler. */
  highlight?: string
  height: number
}

/** Labelled values, one bar under the other. */
export const HorizontalBarChart = ({
  label,
  data,
  fmt = String,
  color = 'chart-1',
  highlight,
  height,
}: RankingProps) => (
  <Chart
    height={height}
    label={label}
    horizontal
    data={data}
    nameKey="label"
    format={fmt}
    series={[
      {
        kind: 'bar',
        key: 'value',
        label: 'value',
        color,
        opacityOf: highlight === undefined ? undefined : (row) => (row.label === highlight ? 1 : 0.45),
        props: {
          maxBarSize: 18,
          label: {
            position: 'right',
            fill: 'hsl(var(--muted-foreground))',
            fontSize: 11,
            formatter: (value: unknown) => fmt(Number(value)),
          },
        },
      },
    ]}
    // Room for the value after the longest bar.
    xAxis={{ padding: { right: 48 } }}
    yAxis={{ width: 120 }}
  />
)
