import { type ComponentType, type ReactNode, Suspense } from 'react'
import { cn } from '@/lib/base/classes'
import { preloadable } from '../preloadable'
import { Skeleton } from '../Skeleton'
import { type CartesianProps, cssColor, type DonutProps, type RadarProps, type Series, type Slice } from './props'

type Plots = typeof import('./plots')

/** recharts is a large download, fetched when the first chart is shown. */
const onFirstUse = <Name extends keyof Plots>(name: Name) =>
  preloadable(async () => (await import('./plots'))[name] as ComponentType<object>) as unknown as Plots[Name]

const CartesianPlot = onFirstUse('CartesianPlot')
const RadarPlot = onFirstUse('RadarPlot')
const DonutPlot = onFirstUse('DonutPlot')

/** For a page that will show charts once its data has come. */
export const preloadCharts = () => void import('./plots').catch(() => {})

interface FrameProps {
  /** Pixels, or any CSS length. The width is that of the parent. */
  height: number | string
  className?: string
}

/** Lines, areas and bars over common axes, alone or mixed. Without any value it shows the words of `empty`. */
export function Chart<Row extends object>({
  height,
  className,
  empty = 'No data yet',
  ...plot
}: FrameProps & CartesianProps<Row> & { empty?: string }) {
  const hasValues = plot.data.some((row) => plot.series.some(({ key }) => row[key] != null))
  return (
    <Frame height={height} className={className}>
      {hasValues ? (
        <CartesianPlot {...plot} />
      ) : (
        <p className="grid size-full place-items-center text-center text-dense text-muted-foreground">{empty}</p>
      )}
    </Frame>
  )
}

export function RadarChart<Row extends object>({ height, className, ...plot }: FrameProps & RadarProps<Row>) {
  return (
    <Frame height={height} className={className}>
      <RadarPlot {...plot} />
    </Frame>
  )
}

/** The shares of a whole. The children stand in its middle. */
export function DonutChart<Row extends Slice>({
  height,
  className,
  children,
  ...plot
}: FrameProps & DonutProps<Row> & { children?: ReactNode }) {
  return (
    <Frame height={height} className={className}>
      <div className="absolute inset-0 flex flex-col items-center justify-center">{children}</div>
      <DonutPlot {...plot} />
    </Frame>
  )
}

/** Has its size before the chart has loaded, so that nothing jumps. */
const Frame = ({ height, className, children }: FrameProps & { children: ReactNode }) => (
  <div
    style={{ height }}
    className={cn('relative w-full min-w-0 text-caption [&_:not(:focus-visible)]:outline-none', className)}
  >
    <Suspense fallback={<Skeleton className="size-full" />}>{children}</Suspense>
  </div>
)

interface ChartLegendProps {
  /** The chart's series or slices, in the same order. */
  entries: Pick<Series<never>, 'label' | 'color' | 'dashed'>[]
  className?: string
}

export function ChartLegend({ entries, className }: ChartLegendProps) {
  return (
    <ul className={cn('flex flex-wrap gap-x-4 gap-y-1 text-muted-foreground text-xs', className)}>
      {entries.map(({ label, color, dashed }, index) => (
        <li key={label} className="flex items-center gap-1.5">
          <span
            aria-hidden
            style={{ borderColor: cssColor(color, index) }}
            className={cn('w-4 shrink-0', dashed ? 'border-t-2 border-dashed' : 'rounded-full border-t-3')}
          />
          {label}
        </li>
      ))}
    </ul>
  )
}
