/*
 * Turns the logged meals of a period into three ranked lists. The ranking is done by the helpers
 * in the patterns module; the component only words their results as a name, a detail and a figure.
 * Both lists and rows are stateless, so new props simply redraw them.
 */
import type { ReactNode } from 'react'
import { formatInt } from '@/lib/base/formats'
import { FOOD_LOG_MODES, type FoodDiaryMeal, type FoodLogMode } from '@/lib/nutrition-center/diary'
import {
  frequentMeals,
  type ModeCounts,
  type PeriodDay,
  topMeals,
  topProteinSources,
} from '@/lib/nutrition-center/patterns'
import { formatShortDate } from '@/lib/training-log/weeks'
import { NothingYet, SectionLabel } from './InsightBox'

/** "menu 3 · photo 1" */
const modesText = (modes: ModeCounts) =>
  (Object.keys(FOOD_LOG_MODES) as FoodLogMode[])
    .flatMap((mode) => (modes[mode] ? `${FOOD_LOG_MODES[mode].label.toLowerCase()} ${modes[mode]}` : []))
    .join('\u00a0· ')

interface WhatTheyEatProps {
  meals: FoodDiaryMeal[]
  /**
   * Needed by the protein list alone, which speaks of grams a day.
   */
  days: PeriodDay[]
}

/** The meals that come back, the largest ones, and where the protein comes from. */
export function WhatTheyEat({ meals, days }: WhatTheyEatProps) {
  return (
    <>
      <RankedList title="Most frequent meals" empty="No meal repeats in this period yet.">
        {frequentMeals(meals).map(({ name, count, modes }, at) => (
          <Row key={at} name={name} detail={modesText(modes)} figure={`×${count}`} />
        ))}
      </RankedList>
      <RankedList title="Highest-calorie meals" empty="No meals in this period.">
        {topMeals(meals).map(({ key, name, date, kcal, mode }) => (
          <Row
            key={key}
            name={name}
            detail={formatShortDate(date)}
            figure={`${mode === 'photo' ? '~' : ''}${formatInt(kcal)}`}
          />
        ))}
      </RankedList>
      <RankedList title="Most protein from" empty="No foods with protein named in the log.">
        {topProteinSources(meals, days).map(({ name, gramsPerDay, sharePct }) => (
          <Row
            key={name}
            name={name}
            detail={`${formatInt(gramsPerDay)} g a day`}
            figure={`${Math.round(sharePct)}%`}
          />
        ))}
      </RankedList>
    </>
  )
}

/**
 * The one child must be the mapped array itself: its length decides between the list and the empty
 * text. A second child beside it would make the length 2 and hide the empty text for good.
 */
const RankedList = ({ title, empty, children }: { title: string; empty: string; children: ReactNode[] }) => (
  <section className="flex flex-col gap-1.5">
    <SectionLabel>{title}</SectionLabel>
    {children.length > 0 ? <ul className="flex flex-col gap-1.5">{children}</ul> : <NothingYet>{empty}</NothingYet>}
  </section>
)

/**
 * The detail is an inline block, so it moves to the next line as a whole if it fits there. The
 * name may shrink and break anywhere, while the figure keeps its width.
 */
const Row = ({ name, detail, figure }: { name: string; detail: string; figure: string }) => (
  <li className="flex items-baseline gap-2 text-dense">
    <span className="wrap-anywhere min-w-0 flex-1">
      {/* Where the line wraps, the dot stays behind. */}
      {name}
      <span className="text-caption text-muted-foreground">
        {'\u00a0· '}
        <span className="inline-block">{detail}</span>
      </span>
    </span>
    <b className="shrink-0 font-semibold tabular-nums">{figure}</b>
  </li>
)
