/*
 * Explains the chart's marks in one wrapping row: switches for the series that can be hidden, and
 * plain colour samples for calendars and choices. The kind, targets and spec decide which switches
 * appear, and the kind alone decides on the samples. No state is kept here; a click passes the
 * series key up, and the new look arrives through the visibility prop. The small drawings beside
 * the labels are built once, when the module loads.
 */
import type { ReactNode } from 'react'
import { cn } from '@/lib/base/classes'
import { type ChartSeries, type LegendIcon, legendToggles, type SeriesVisibility } from '@/lib/metrics/chart/legend'
import type { MetricChartKind } from '@/lib/metrics/chart/metricChartModel'
import type { MetricTargetBands } from '@/lib/metrics/chart/targetBands'
import type { MetricValueSpec } from '@/lib/metrics/chart/valueTexts'
import { metricChartColors as colors, optionShade, scaleCellColor } from './colors'

/**
 * Apart from the visibility, its callback and the trailing node, these are fields of the chart's
 * own props, so legend and chart can be fed from the same object.
 */
export interface MetricChartLegendProps {
  kind: MetricChartKind
  show: SeriesVisibility
  onToggle: (series: ChartSeries) => void
  targets: MetricTargetBands | null
  spec: MetricValueSpec
  /** The answers of a choice in their order. */
  options: string[]
  /** Stands at the end. */
  trailing?: ReactNode
}

/** What the chart's lines and colours mean; lines can be switched off. */
export function MetricChartLegend({ kind, show, onToggle, targets, spec, options, trailing }: MetricChartLegendProps) {
  // The moving knob is hidden from assistive technology because the switch role and aria-checked
  // already carry the state. A scaleMax of 0 or none falls back to 10. The ramp has ten cells
  // whatever the maximum, hence nine steps: with a maximum of 5 the cells stand for 1, 1.44, 1.89
  // and so on up to 5. Options are keyed by their text, so they must be unique; three of them get
  // opacities of 0.22, 0.61 and 1.
  return (
    <div className="flex flex-wrap items-center gap-x-4 gap-y-1 text-muted-foreground text-xs">
      {legendToggles(kind, targets, spec).map(({ key, label, name, icon }) => (
        <button
          key={key}
          type="button"
          role="switch"
          aria-checked={show[key]}
          title={`${show[key] ? 'Hide' : 'Show'} ${name.toLowerCase()}`}
          className="inline-flex items-center gap-1.5 rounded-control py-1 text-foreground/80 hover:text-foreground touch:min-h-11"
          onClick={() => onToggle(key)}
        >
          <span className={cn('inline-flex transition-opacity', !show[key] && 'opacity-30')}>{LEGEND_ICONS[icon]}</span>
          {label}
          <span
            aria-hidden="true"
            className={cn(
              'h-3 w-5.5 rounded-full p-0.5 transition-colors',
              show[key] ? 'bg-foreground/60' : 'bg-muted-foreground/30',
            )}
          >
            <span
              className={cn('block size-2 rounded-full bg-card transition-transform', show[key] && 'translate-x-2.5')}
            />
          </span>
        </button>
      ))}
      {kind === 'scale_calendar' && <ScaleRamp max={spec.scaleMax || 10} />}
      {kind === 'yes_no' && (
        <>
          <Swatch color={colors.primary}>Yes</Swatch>
          <Swatch color={colors.surface} outlined>
            No
          </Swatch>
        </>
      )}
      {(kind === 'scale_calendar' || kind === 'yes_no') && <Swatch color={colors.empty}>Not logged</Swatch>}
      {kind === 'options' &&
        options.map((option, index) => (
          <Swatch key={option} color={optionShade(index, options.length)}>
            {option}
          </Swatch>
        ))}
      {trailing}
    </div>
  )
}

/**
 * The colour is a CSS expression known only at run time, so it goes into an inline style instead
 * of a class. The outline is for a sample filled with the card colour, which would vanish on a
 * card without it.
 */
const Swatch = ({ color, outlined, children }: { color: string; outlined?: boolean; children: string }) => (
  <span className="inline-flex items-center gap-1.5 py-1">
    <span
      className={cn('size-3 shrink-0 rounded-[3px]', outlined && 'border border-border')}
      style={{ background: color }}
    />
    {children}
  </span>
)

/** From the palest to the strongest answer. */
const ScaleRamp = ({ max }: { max: number }) => (
  <span className="inline-flex items-center gap-1.5 py-1 tabular-nums">
    1
    <span className="inline-flex gap-px">
      {Array.from({ length: 10 }, (_, index) => (
        <span
          key={index}
          className="size-3 rounded-[3px]"
          style={{ background: scaleCellColor(1 + (index * (max - 1)) / 9, max) }}
        />
      ))}
    </span>
    {max}
  </span>
)

/**
 * Drawings use plain pixel coordinates within 16 by 12, as there is no viewBox to scale them.
 * Hidden from screen readers, since a text label stands beside each one.
 */
const icon = (drawing: ReactNode) => (
  <svg width={16} height={12} aria-hidden="true">
    {drawing}
  </svg>
)
/**
 * Runs at half the height with a pixel free at both ends. Without a dash the attribute is left out
 * and the stroke is solid.
 */
const line = (color: string, width: number, dash?: string) =>
  icon(<line x1={1} x2={15} y1={6} y2={6} stroke={color} strokeWidth={width} strokeDasharray={dash} />)

/**
 * Evaluated at load time, so the two helpers must stand above it, while the component further up
 * reads it only when rendering. The colours refer to CSS variables, so a change of theme needs no
 * rebuild. The two dashed entries share the same hue and differ only in stroke width.
 */
const LEGEND_ICONS: Record<LegendIcon, ReactNode> = {
  dot: icon(<circle cx={8} cy={6} r={3} fill={colors.daily} />),
  bar: icon(<rect x={5} y={2} width={6} height={9} rx={1} fill={colors.bar} />),
  thick: line(colors.primary, 3),
  dashed: line(colors.trend, 1.5, '4 3'),
  band: icon(
    <rect x={1} y={2} width={14} height={8} fill={colors.target} stroke={colors.targetLine} strokeDasharray="3 2" />,
  ),
  solid: line(colors.primary, 2),
  'dashed-right': line(colors.right, 2, '4 3'),
}
