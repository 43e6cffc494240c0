/*
 * Draws charts with recharts: lines, areas and bars over common axes, a radar wheel, and a ring of
 * shares. Chart loads this module on first use, so a static import elsewhere would pull recharts
 * into that bundle. The plots hold no data of their own and fill the frame around them. A series
 * or slice gets its colour from its index in the caller's list, which keeps plot, tooltip and
 * legend alike. Pointing at a row passes it through RowTooltip to the caller's tooltip, or to a
 * default text.
 */
import { type ReactNode, useId } from 'react'
import {
  Area,
  Bar,
  type BarShapeProps,
  CartesianGrid,
  ComposedChart,
  type DotItemDotProps,
  Line,
  Pie,
  PieChart,
  PolarAngleAxis,
  PolarGrid,
  PolarRadiusAxis,
  Radar,
  RadarChart,
  Rectangle,
  ReferenceArea,
  ReferenceLine,
  Tooltip,
  XAxis,
  YAxis,
} from 'recharts'
import { CHART_TOOLTIP_STYLE } from '../chartStyle'
import {
  type CartesianProps,
  cssColor,
  type DonutProps,
  type Mark,
  type PlotProps,
  type RadarProps,
  type Series,
  type Slice,
} from './props'

const GRID_COLOR = 'hsl(var(--border))'
const CARD_COLOR = 'hsl(var(--card))'
const TEXT = { fill: 'hsl(var(--muted-foreground))' }
/**
 * Spread first on the axes that use it, so what a caller passes for an axis wins.
 */
const AXIS = { axisLine: false, tickLine: false, tick: TEXT }
const DASHES = '5 4'
/**
 * The rim has the colour of the card, which sets the dot off from its line.
 */
const ACTIVE_DOT = { r: 4, stroke: CARD_COLOR, strokeWidth: 2 }
/** recharts' layer of bars: below reference lines and dots. */
const MARK_LAYER = 300
/** Room for the names beside a narrow wheel. */
const RADAR_MARGIN = { top: 5, right: 44, bottom: 5, left: 44 }
const NO_EVENTS = [] as const
/**
 * The size is that of the parent, which therefore needs a height of its own.
 */
const FILLS_FRAME = { responsive: true, width: '100%', height: '100%' } as const

/**
 * 1234.567 becomes 1,234.57, whatever language the browser is set to.
 */
const plainNumber = (value: number) => value.toLocaleString('en-US', { maximumFractionDigits: 2 })

export function CartesianPlot<Row extends object>(props: CartesianProps<Row>) {
  const { label, data, nameKey, series, references = [], bands = [], format = plainNumber, formatName = String } = props
  const { horizontal = false, bare = false, xAxis, yAxis, rightAxis, syncId, onSelect } = props
  // Names and values change places with `horizontal`. recharts names a layout by the way its rows
  // run, so bars that lie down are its 'vertical' layout, with the values on x and the names on y.
  const names = { type: 'category', dataKey: nameKey as string, tickFormatter: formatName } as const
  const values = { type: 'number', niceTicks: 'snap125', tickFormatter: format } as const
  return (
    <ComposedChart
      {...FILLS_FRAME}
      aria-label={label}
      data={data}
      layout={horizontal ? 'vertical' : 'horizontal'}
      // In a stack, what is negative hangs below the axis.
      stackOffset="sign"
      margin={{ top: 8, right: 8, bottom: bare ? 8 : 0, left: bare ? 8 : 0 }}
      syncId={syncId}
      // A tap is a move and a click in one frame. With the move throttled, the click would report the row before.
      throttledEvents={NO_EVENTS}
      onClick={({ activeIndex }) => {
        // The index may come as text, and there is none when the click meets no row. The caller
        // gets its own row object back.
        const row = activeIndex == null ? undefined : data[Number(activeIndex)]
        if (row) onSelect?.(row)
      }}
    >
      {!bare && (
        <CartesianGrid stroke={GRID_COLOR} strokeDasharray="3 3" horizontal={!horizontal} vertical={horizontal} />
      )}
      <XAxis
        {...AXIS}
        {...(horizontal ? values : names)}
        hide={bare}
        height={24}
        interval="preserveStartEnd"
        minTickGap={24}
        {...xAxis}
      />
      <YAxis
        {...AXIS}
        {...(horizontal ? names : values)}
        hide={bare}
        width="auto"
        interval={horizontal ? 0 : 'preserveEnd'}
        {...yAxis}
      />
      {series.some(({ axis }) => axis === 'right') && (
        <YAxis {...AXIS} {...values} yAxisId="right" orientation="right" hide={bare} width="auto" {...rightAxis} />
      )}
      {bands.map(({ from, to, color, opacity = 0.1, outlined = false }) => (
        <ReferenceArea
          key={`${color}${from}`}
          {...(horizontal ? { y1: from, y2: to } : { x1: from, x2: to })}
          fill={color}
          fillOpacity={opacity}
          stroke={outlined ? color : 'none'}
          strokeOpacity={0.4}
        />
      ))}
      {series.map((mark, index) => (
        <SeriesMark key={mark.key} mark={mark} index={index} data={data} horizontal={horizontal} />
      ))}
      {references.map(({ label, color = 'muted-foreground', ...at }, index) => {
        // A reference stands either at a value or at a name. In an upright chart the value 80
        // gives a level line at y 80 and the name 'Day 2' an upright one at that x; in a
        // horizontal chart it is the other way round.
        const isAcross = 'value' in at
        const place = isAcross ? at.value : at.name
        return (
          <ReferenceLine
            key={index}
            {...(horizontal === isAcross ? { x: place } : { y: place })}
            ifOverflow="extendDomain"
            stroke={cssColor(color)}
            strokeDasharray={DASHES}
            label={label && { ...TEXT, value: label, position: isAcross ? 'insideBottomRight' : 'insideTopLeft' }}
          />
        )
      })}
      <RowTooltip<Row>
        render={
          props.tooltip ??
          ((row) => <Values title={formatName(String(row[nameKey]))} row={row} series={series} format={format} />)
        }
      />
    </ComposedChart>
  )
}

interface SeriesMarkProps<Row> {
  mark: Mark<Row>
  /**
   * The place in the series list, which decides both the colour and the layer.
   */
  index: number
  /**
   * All rows, since whether a value needs a dot depends on its neighbours.
   */
  data: Row[]
  horizontal: boolean
}

/**
 * Turns one series into its recharts element. The series' own props are spread last, so they can
 * replace whatever is set here, the layer and the dots included.
 */
function SeriesMark<Row>({ mark, index, data, horizontal }: SeriesMarkProps<Row>) {
  const color = cssColor(mark.color, index)
  // recharts has a layer for each kind; one for all keeps the order of the series.
  const common = {
    dataKey: mark.key as string,
    name: mark.label,
    yAxisId: mark.axis,
    isAnimationActive: false,
    zIndex: MARK_LAYER + index,
  }
  // Holds row indexes, which the dot function compares with the index that recharts gives it. When
  // the set is empty `dot` is false, and no function runs for the points.
  const lone = loneValues(data, mark)
  const curve = {
    type: 'monotone',
    stroke: color,
    strokeWidth: 2,
    strokeDasharray: mark.dashed ? DASHES : undefined,
    dot:
      lone.size > 0 &&
      ((dot: DotItemDotProps) => lone.has(dot.index) && <circle cx={dot.cx} cy={dot.cy} r={3} fill={color} />),
    activeDot: ACTIVE_DOT,
  } as const

  if (mark.kind === 'line') return <Line {...common} {...curve} {...mark.props} />
  if (mark.kind === 'area') return <Area {...common} {...curve} fill={color} fillOpacity={0.12} {...mark.props} />
  // Only bars get this far. Without opacityOf the shape stays undefined and recharts draws its
  // usual rectangle.
  const { opacityOf } = mark
  return (
    <Bar
      {...common}
      fill={color}
      maxBarSize={28}
      radius={horizontal ? [0, 4, 4, 0] : [4, 4, 0, 0]}
      shape={opacityOf && ((bar: BarShapeProps) => <Rectangle {...bar} fillOpacity={opacityOf(bar.payload)} />)}
      {...mark.props}
    />
  )
}

/** The indexes of the values that no line reaches, which would be invisible without a dot. */
function loneValues<Row>(data: Row[], mark: Mark<Row>): Set<number> {
  // An index before the first or after the last row has no value either, so the ends need no case
  // of their own.
  const hasValue = (index: number) => typeof data[index]?.[mark.key] === 'number'
  const filled = [...data.keys()].filter(hasValue)
  // Bars are visible without neighbours. With connectNulls a line bridges the gaps, so it needs a
  // dot only when the series has a single value.
  const isConnected = mark.kind === 'bar' || (mark.props?.connectNulls && filled.length > 1)
  // For 80, 81, null, 82, null this leaves index 3: 80 and 81 have each other, 82 has nobody.
  return new Set(isConnected ? [] : filled.filter((index) => !hasValue(index - 1) && !hasValue(index + 1)))
}

/**
 * All spokes share one scale from 0 to `max`. With a max of 200 the rings are labelled 50, 100,
 * 150 and 200, and the centre has no number.
 */
export function RadarPlot<Row extends object>({
  label,
  data,
  nameKey,
  series,
  max,
  format = plainNumber,
  tooltip,
}: RadarProps<Row>) {
  // Gradient ids count for the whole page. Without a prefix of its own, a second wheel could be
  // filled with the colours of the first.
  const id = useId()
  return (
    <RadarChart {...FILLS_FRAME} aria-label={label} data={data} outerRadius="78%" margin={RADAR_MARGIN}>
      <PolarGrid gridType="circle" stroke={GRID_COLOR} />
      <PolarAngleAxis dataKey={nameKey as string} {...AXIS} tickSize={5} />
      <PolarRadiusAxis
        angle={90}
        domain={[0, max]}
        ticks={[0.25, 0.5, 0.75, 1].map((share) => share * max)}
        axisLine={false}
        tick={<SpokeTick format={format} />}
      />
      {series.map(({ key, label, color, dashed }, index) => {
        // Used for the outline, the dots and both stops of the gradient. A dashed series has
        // neither fill nor dots, so it doesn't cover those below it.
        const stroke = cssColor(color, index)
        return (
          <g key={key}>
            <radialGradient id={`${id}-${index}`}>
              <stop offset="35%" stopColor={stroke} stopOpacity={0.08} />
              <stop offset="100%" stopColor={stroke} stopOpacity={0.38} />
            </radialGradient>
            <Radar
              dataKey={key as string}
              name={label}
              stroke={stroke}
              strokeWidth={dashed ? 2 : 3}
              strokeDasharray={dashed ? DASHES : undefined}
              strokeLinejoin="round"
              fill={dashed ? 'none' : `url(#${id}-${index})`}
              dot={!dashed && { r: 1.5, fill: stroke }}
              activeDot={{ ...ACTIVE_DOT, fill: stroke }}
              isAnimationActive={false}
            />
          </g>
        )
      })}
      <RowTooltip<Row>
        render={tooltip ?? ((row) => <Values title={String(row[nameKey])} row={row} series={series} format={format} />)}
      />
    </RadarChart>
  )
}

/** recharts would lay the numbers of the upward spoke on their side. It adds the place and the value. */
const SpokeTick = ({
  x = 0,
  y = 0,
  payload,
  format,
}: {
  /**
   * Optional because the element is written with `format` alone.
   */
  x?: number
  y?: number
  payload?: { value: number }
  format: (value: number) => string
}) => (
  <text {...TEXT} x={x + 4} y={y} dy="1em" fontSize="0.85em">
    {payload && format(payload.value)}
  </text>
)

/**
 * A single slice closes the circle whatever its value, as long as that is above zero.
 */
const EMPTY_RING = [{ label: '', value: 1, fill: 'hsl(var(--muted))' }]

/**
 * Colours are given out before slices are dropped. Of the values 30, -5 and 20 the last keeps the
 * colour of index 2, as in a legend of all three.
 */
export function DonutPlot<Row extends Slice>({ label, data, format = plainNumber, tooltip }: DonutProps<Row>) {
  // A ring has no place for less than nothing, such as a refund: it would lie over its neighbours.
  const slices = data
    .map((slice, index) => ({ ...slice, fill: cssColor(slice.color, index) }))
    .filter(({ value }) => value > 0)
  // Also true when there are slices but none is above zero. The grey ring then has no tooltip,
  // which would present its made-up value as data.
  const isEmpty = slices.length === 0
  return (
    <PieChart {...FILLS_FRAME} aria-label={label}>
      <Pie
        data={isEmpty ? EMPTY_RING : slices}
        dataKey="value"
        nameKey="label"
        innerRadius="55%"
        outerRadius="80%"
        paddingAngle={2}
        stroke="none"
        isAnimationActive={false}
      />
      {!isEmpty && <RowTooltip<Row> render={tooltip ?? ((slice) => `${slice.label}: ${format(slice.value)}`)} />}
    </PieChart>
  )
}

/**
 * Entries for several series at one point carry the same row as their payload, so the first is
 * enough. Without an entry there is no box.
 */
function RowTooltip<Row>({ render }: { render: NonNullable<PlotProps<Row>['tooltip']> }) {
  return (
    <Tooltip
      cursor={{ stroke: 'hsl(var(--foreground) / 0.15)' }}
      isAnimationActive={false}
      content={({ active, payload: [first] }) =>
        active &&
        first && (
          <div role="status" style={CHART_TOOLTIP_STYLE.contentStyle} className="px-3 py-2 text-left shadow-float">
            {render(first.payload)}
          </div>
        )
      }
    />
  )
}

interface ValuesProps<Row> {
  title: ReactNode
  row: Row
  series: Series<Row>[]
  /**
   * For series that bring no format of their own.
   */
  format: (value: number) => string
}

/** What a tooltip says unless it is told otherwise: the row's name, and a line for each series that has a value in it. */
const Values = <Row,>({ title, row, series, format }: ValuesProps<Row>) => (
  <>
    <p style={CHART_TOOLTIP_STYLE.labelStyle} className="font-medium">
      {title}
    </p>
    {series.map(({ key, label, color, format: own = format }, index) => {
      // A key may hold one number or a pair, and flat() makes a list of both: 72 reads as 72, and
      // [60, 80] as 60–80. Null and text fall out.
      const numbers = [row[key]].flat().filter((value) => typeof value === 'number')
      // The skipped series still counts in the index, so the colours after it don't shift.
      if (numbers.length === 0) return null
      return (
        <p key={key} className="flex items-center gap-1.5 whitespace-nowrap text-muted-foreground">
          <span aria-hidden style={{ background: cssColor(color, index) }} className="size-2 rounded-full" />
          {label}
          <span className="ml-auto pl-2 text-foreground tabular-nums">
            {numbers.map((value) => own(value)).join('–')}
          </span>
        </p>
      )
    })}
  </>
)
