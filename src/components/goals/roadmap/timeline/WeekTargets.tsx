/*
 * Lays a button over each week of the timeline and shows a card with the figures of the week that
 * is pointed at or focused. WeekTargets holds that week: WeekButtons sets and clears it through
 * onHover, and WeekCard reads it. Buttons are placed in percent, but the card in pixels, so that
 * it can be held inside the width. WeekButtons is memoised, so moving from week to week redraws
 * the card without redrawing every button.
 */
import { type KeyboardEvent, memo, useState } from 'react'
import type { IsoDay } from '@/lib/base/dates'
import { formatDayMonthYear } from '@/lib/base/dayTexts'
import { formatNumber } from '@/lib/base/formats'
import { formatThousandsShort } from '@/lib/goals/roadmap/texts'
import type { TimeScale } from '@/lib/goals/roadmap/timeline'
import { numberOrNull } from '@/lib/training-log/records'
import type { WeekStats } from '@/lib/training-log/statistics'

interface WeekTargetsProps {
  today: IsoDay
  weeks: WeekStats[]
  scale: TimeScale
  /**
   * In pixels, to turn the scale's percentages into a place for the card: 50% of 800 is 400.
   */
  width: number
  onWeekClick: (week: WeekStats) => void
}

/** Every week as a column to point at and to click, below all that is drawn over it. */
export function WeekTargets({ today, weeks, scale, width, onWeekClick }: WeekTargetsProps) {
  const [hovered, setHovered] = useState<WeekStats | null>(null)
  return (
    <>
      <WeekButtons today={today} weeks={weeks} scale={scale} onHover={setHovered} onWeekClick={onWeekClick} />
      {hovered && <WeekCard week={hovered} left={(scale.position(hovered.week_start) / 100) * width} width={width} />}
    </>
  )
}

interface WeekButtonsProps extends Omit<WeekTargetsProps, 'width'> {
  onHover: (week: WeekStats | null) => void
}

/** Arrows walk along the weeks, so that all of them are one stop of the tab key. */
function walk(event: KeyboardEvent<HTMLButtonElement>) {
  // Relies on the buttons being direct neighbours in the order of the weeks. At either end the
  // sibling is null, and another key gives false, so the instanceof check ends the walk in both
  // cases. The focus it sets also fires onFocus, which moves the card along.
  const { previousElementSibling, nextElementSibling } = event.currentTarget
  const next = event.key === 'ArrowLeft' ? previousElementSibling : event.key === 'ArrowRight' && nextElementSibling
  if (next instanceof HTMLButtonElement) next.focus()
}

const WeekButtons = memo(function WeekButtons({ today, weeks, scale, onHover, onWeekClick }: WeekButtonsProps) {
  // The tab stop is the week that holds today, first and last day included, or else the first
  // week. Without a fallback no button could be reached by tab when today lies outside the weeks.
  const current = weeks.find(({ week_start, week_end }) => week_start <= today && today <= week_end) ?? weeks[0]
  return (
    <div className="absolute inset-0 overflow-hidden">
      {weeks.map((week) => (
        <button
          key={week.week_start}
          type="button"
          aria-label={`Week of ${week.week_start}`}
          tabIndex={week === current ? 0 : -1}
          onKeyDown={walk}
          onPointerEnter={() => onHover(week)}
          onPointerLeave={() => onHover(null)}
          onFocus={() => onHover(week)}
          onBlur={() => onHover(null)}
          onClick={() => onWeekClick(week)}
          className="absolute inset-y-0 hover:bg-accent/70 focus-visible:bg-accent/70"
          style={{ left: `${scale.weekPosition(week.week_start)}%`, width: `${scale.week}%` }}
        />
      ))}
    </div>
  )
})

/**
 * The width of the card's w-52 class in pixels, at a root font size of 16. The two must change
 * together, or the card is held at the wrong edge.
 */
const CARD_PX = 208

/**
 * The card starts 8 pixels right of its week but stays inside the width: at 780 of 800 it moves
 * back from 788 to 592. Where the width is under 208, the limit turns negative and the card starts
 * at 0.
 */
function WeekCard({ week, left, width }: { week: WeekStats; left: number; width: number }) {
  const weight = numberOrNull(week.weight_avg)
  // Zero is a real value that reads "this week", so it is compared with null further down and not
  // tested for truth.
  const weeksToMilestone = week.weeks_to_milestone
  return (
    <div
      role="status"
      className="pointer-events-none absolute top-2 z-20 w-52 rounded-card border border-border bg-popover p-2.5 text-xs shadow-float"
      style={{ left: Math.max(0, Math.min(left + 8, width - CARD_PX)) }}
    >
      <p className="font-medium">Week of {formatDayMonthYear(week.week_start)}</p>
      {week.phase_label && <p className="wrap-anywhere">{week.phase_label}</p>}
      {week.block_name && week.block_week && (
        <p className="wrap-anywhere">
          {week.block_name} · week {week.block_week}
        </p>
      )}
      <p className="text-muted-foreground">
        Calories {formatThousandsShort(numberOrNull(week.kcal))} /{' '}
        {formatThousandsShort(numberOrNull(week.kcal_target))}
      </p>
      {weight !== null && <p className="text-muted-foreground">Weight {formatNumber(weight, 1)} kg</p>}
      {week.milestone_name && weeksToMilestone != null && (
        <p className="wrap-anywhere text-warning">
          {week.milestone_name} · {weeksToMilestone === 0 ? 'this week' : `in ${weeksToMilestone} wk`}
        </p>
      )}
    </div>
  )
}
