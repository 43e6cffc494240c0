/*
 * Renders one row per nutrient that sets a week's average against its goal: figures on top, a bar
 * below them, then two captions. MacroStatRow and WaterStatRow turn a week's data into finished
 * strings and bar percentages; NutritionStatRow only lays these out and hands the bar part to
 * GoalBar. Null travels down as the sign for "nothing to show", so the two upper components decide
 * what is missing and the lower ones just leave it out. Both scale their bars so that the full
 * length stands for 1.5 times the goal, or the top of the range for water.
 */
import { Droplet } from 'lucide-react'
import type { ReactNode } from 'react'
import { statusBgClass, statusTextClass } from '@/components/nutrition/statusTones'
import { cn } from '@/lib/base/classes'
import { formatInt, formatNumber } from '@/lib/base/formats'
import { formatSignedPercent, formatSignedValue } from '@/lib/base/signed'
import { formatPct, type MacroStatus } from '@/lib/nutrition/macroStatus'
import { deviationText } from '@/lib/nutrition-center/texts'
import type { MacroWeekRow, WaterWeekRow } from '@/lib/nutrition-center/weekRows'

interface GoalBarProps {
  /** All in percent of the bar's length. */
  fill: number
  band?: { left: number; width: number }
  /**
   * Left out for water, whose goal is a range that the band shows by itself. It is tested against
   * undefined, so a tick at 0 would still be drawn.
   */
  tick?: number
  tone: MacroStatus | null
  title: string
}

/** An amount on its way to the goal, over the range that counts as on target. */
const GoalBar = ({ fill, band, tick, tone, title }: GoalBarProps) => (
  <div title={title} className="relative h-1.5 overflow-hidden rounded-full bg-muted">
    {band && (
      <span className="absolute inset-y-0 bg-success/16" style={{ left: `${band.left}%`, width: `${band.width}%` }} />
    )}
    <span
      className={cn('absolute inset-y-0 left-0 rounded-full', statusBgClass(tone))}
      style={{ width: `${Math.min(fill, 100)}%` }}
    />
    {tick !== undefined && (
      <span className="absolute inset-y-0 -ml-px w-0.5 bg-foreground/70" style={{ left: `${tick}%` }} />
    )}
  </div>
)

interface NutritionStatRowProps {
  label: ReactNode
  testId: string
  /** Null when nothing was logged. */
  average: string | null
  /**
   * Null drops the "/ goal" part, while the unit stays behind the average.
   */
  goal: string | null
  unit: string
  deviation: string | null
  tone: MacroStatus | null
  /**
   * The tone is left out because the row passes its own, which keeps the bar and the deviation
   * text on the same status.
   */
  bar: Omit<GoalBarProps, 'tone'> | null
  bottomLeft: string | null
  /**
   * The caption line goes away only when both sides are empty. With one of them missing, its empty
   * span stays, so the right caption is not pulled over to the left.
   */
  bottomRight: string | null
}

/** The week's average of one thing against its goal. */
export const NutritionStatRow = (row: NutritionStatRowProps) => (
  <div data-testid={row.testId} data-tone={row.tone ?? undefined} className="flex flex-col gap-1">
    <div className="flex flex-wrap items-baseline justify-between gap-x-3 text-dense">
      <span className="flex items-center gap-1 font-medium">{row.label}</span>
      <span className="flex flex-wrap justify-end gap-x-2 tabular-nums">
        {row.average === null ? (
          <span className="text-muted-foreground">no logs</span>
        ) : (
          <span className="text-muted-foreground">
            <b className="font-semibold text-foreground">{row.average}</b> {row.goal && `/ ${row.goal} `}
            {row.unit}
          </span>
        )}
        {row.deviation && <span className={cn('font-medium', statusTextClass(row.tone))}>{row.deviation}</span>}
      </span>
    </div>
    {row.bar && <GoalBar {...row.bar} tone={row.tone} />}
    {(row.bottomLeft || row.bottomRight) && (
      <div className="flex flex-wrap justify-between gap-x-3 text-caption text-muted-foreground leading-4">
        <span>{row.bottomLeft}</span>
        <span>{row.bottomRight}</span>
      </div>
    )}
  </div>
)

/** How far a bar runs, as a multiple of the goal. */
const MACRO_BAR_MAX_RATIO = 1.5

/**
 * Days that could not be judged are not in the denominator: 4 hits among 6 judged days read "4/6
 * days in range", even if the week had a seventh day. Zero judged days get words instead of "0/0".
 */
const daysText = (hit: number, judged: number, what: string) =>
  judged === 0 ? 'no day to judge yet' : `${hit}/${judged} days ${what}`

/**
 * Null means there is nothing to compare with and gives no caption. A difference of 0 is a real
 * result and still gets one.
 */
const vsWeekBefore = (difference: number | null, unit: string, decimals?: 1) =>
  difference === null ? null : `${formatSignedValue(difference, unit, decimals)} vs the week before`

interface MacroStatRowProps {
  label: string
  testId: string
  row: MacroWeekRow
  /** Of the week's goal, in percent. */
  tolerance: number
}

export function MacroStatRow({ label, testId, row, tolerance }: MacroStatRowProps) {
  const { avg, goal, tone, within, judged, diffVsPrev } = row
  // Turns a multiple of the goal into percent of the bar: 1 lands at 66.7 and 1.5 at 100.
  const ofBar = (ratio: number) => (ratio / MACRO_BAR_MAX_RATIO) * 100
  // The tolerance as a share of the goal. With 10 percent it is 0.1, so the band starts at 0.9 /
  // 1.5 = 60% and is 0.2 / 1.5 = 13.3% wide, which puts the goal's tick at 66.7% in its middle.
  const reach = tolerance / 100
  return (
    <NutritionStatRow
      label={label}
      testId={testId}
      average={avg === null ? null : formatInt(avg)}
      goal={goal === null ? null : formatInt(goal)}
      unit="g"
      deviation={deviationText(row)}
      tone={tone}
      bar={
        avg === null || goal === null
          ? null
          : {
              fill: ofBar(Math.min(avg / goal, MACRO_BAR_MAX_RATIO)),
              band: { left: ofBar(1 - reach), width: ofBar(2 * reach) },
              tick: ofBar(1),
              title: `Bar runs to 150% of the goal; the line marks the goal, the shaded part the on-target range (±${formatPct(tolerance)}%)`,
            }
      }
      bottomLeft={
        avg === null ? null : goal === null ? 'no goal' : daysText(within, judged, `within ${formatPct(tolerance)}%`)
      }
      bottomRight={vsWeekBefore(diffVsPrev, 'g')}
    />
  )
}

export function WaterStatRow({ row }: { row: WaterWeekRow }) {
  const { avg, range, deviationPct, tone, inRange, judged, diffVsPrev } = row
  // Measured against the top of the range. For 2 to 3 L the bar ends at 4.5 L, the band starts at
  // 44.4% and is 22.2% wide, and an average of 3.6 L fills 80%. More than 4.5 L gives over 100,
  // which GoalBar cuts off. The 0 without a range is never drawn, since the bar is null then.
  const ofBar = (litres: number) => (range ? (litres / range.high / MACRO_BAR_MAX_RATIO) * 100 : 0)
  return (
    <NutritionStatRow
      label={
        <>
          <Droplet aria-hidden className="size-3.5 text-tone-water" />
          Water
        </>
      }
      testId="nutrition-water"
      average={formatNumber(avg, 1)}
      goal={range && `${formatNumber(range.low, 1)}–${formatNumber(range.high, 1)}`}
      unit="L"
      deviation={tone === 'on' ? 'in range' : deviationPct === null ? null : formatSignedPercent(deviationPct)}
      tone={tone}
      bar={
        range && {
          fill: ofBar(avg),
          band: { left: ofBar(range.low), width: ofBar(range.high - range.low) },
          title: 'Bar runs to 150% of the top of the range; the shaded part is the range',
        }
      }
      bottomLeft={range ? daysText(inRange, judged, 'in range') : 'no target'}
      bottomRight={vsWeekBefore(diffVsPrev, 'L', 1)}
    />
  )
}
