import type { ReactNode } from 'react'
import type { AreaProps, BarProps, LineProps, XAxisProps, YAxisProps } from 'recharts'

/** A colour of the look, by the name of its style variable. It follows the theme. */
export type ChartColor =
  | `chart-${1 | 2 | 3 | 4 | 5}`
  | `status-${'success' | 'warning' | 'info'}`
  | 'primary'
  | 'destructive'
  | 'muted-foreground'

export interface Series<Row> {
  /** The field of a row that holds the value. In an area, a pair `[low, high]` makes a band. */
  key: keyof Row & string
  label: string
  /** Left out, the series take the five chart colours in turn. */
  color?: ChartColor
  dashed?: boolean
  /** Its values in the tooltip, where they read differently from the chart's. */
  format?: (value: number) => string
}

/** `props` go to the recharts element beneath: `{ type: 'stepAfter' }`, `{ connectNulls: true }`, `{ stackId: 'all' }`. */
export type Mark<Row> = Series<Row> & { axis?: 'right' } & (
    | { kind: 'line'; props?: Partial<LineProps> }
    | { kind: 'area'; props?: Omit<AreaProps<unknown, number>, 'dataKey' | 'data'> }
    | { kind: 'bar'; props?: Partial<BarProps>; opacityOf?: (row: Row) => number }
  )

export interface PlotProps<Row> {
  /** What the chart shows, for screen readers. */
  label: string
  data: Row[]
  /** The field that names a row: its day, week or category. */
  nameKey: keyof Row & string
  /** Values on the axis and in the tooltip. */
  format?: (value: number) => string
  /** Replaces the text of the tooltip; its box stays. */
  tooltip?: (row: Row) => ReactNode
}

export interface CartesianProps<Row> extends PlotProps<Row> {
  /** Later ones lie on top. */
  series: Mark<Row>[]
  /** A row's name on the axis and above the tooltip. */
  formatName?: (name: string) => string
  /** Dashed lines across the chart: at a value, such as a target, or at the row of a name, such as the current week. */
  references?: (({ value: number } | { name: string }) & { label?: string; color?: ChartColor })[]
  /** Stretches of rows with a tint behind them, from the row of one name to that of another. */
  bands?: { from: string; to: string /** Any CSS colour. */; color: string; opacity?: number; outlined?: boolean }[]
  /** Bars run from left to right, and the names stand on the y axis. */
  horizontal?: boolean
  /** No axes and no grid. */
  bare?: boolean
  /** For the recharts axes: `{ allowDecimals: false }`, `{ reversed: true }`, `{ tickFormatter }`. */
  xAxis?: XAxisProps
  yAxis?: YAxisProps
  rightAxis?: YAxisProps
  /** Charts with the same id share their hover. */
  syncId?: string
  /** A click or a tap. The keyboard only moves the tooltip, so offer the rows in a table or list as well. */
  onSelect?: (row: Row) => void
}

export interface RadarProps<Row> extends PlotProps<Row> {
  /** Later ones lie on top. A dashed one is only an outline. */
  series: Series<Row>[]
  /** The value at the rim. */
  max: number
}

export interface Slice {
  label: string
  value: number
  color?: ChartColor
}

export type DonutProps<Row extends Slice> = Omit<PlotProps<Row>, 'nameKey'>

export const cssColor = (color: ChartColor | undefined, index = 0) =>
  `hsl(var(--${color ?? `chart-${(index % 5) + 1}`}))`
