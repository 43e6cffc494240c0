/*
 * Prepares one week's statistics as plain texts: weekFigures gives labelled values, mostly actual
 * against target, and weekChanges gives sentences about what is particular to the week. Both work
 * only on what they are handed and keep no state. The number formats and the wording of target
 * changes come from the texts module, so they read the same as elsewhere on the roadmap.
 */
import type { IsoDay } from '@/lib/base/dates'
import { formatDayMonth } from '@/lib/base/dayTexts'
import { formatInt, formatNumber } from '@/lib/base/formats'
import { lookUp } from '@/lib/base/objects'
import { formatSignedOrZero } from '@/lib/base/signed'
import { DIET_STRATEGY_TYPES } from '@/lib/client-nutrition/strategies'
import { setBounds } from '@/lib/goals/targetTexts'
import { FATIGUE_KINDS, normalizeFatigueType } from '@/lib/program/fatigue'
import { cardioMinutesOf } from '@/lib/training-log/cardioWeek'
import { numberOrNull } from '@/lib/training-log/records'
import type { WeekStats } from '@/lib/training-log/statistics'
import { DASH, formatIntOrDash, formatThousandsShort, targetChangeText } from './texts'

/** The figures of a week as its drawer lists them. */
export function weekFigures(week: WeekStats, today: IsoDay): { label: string; value: string }[] {
  // Fields pass through numberOrNull first, so the checks below need to compare with null only,
  // and a 0 still shows as a figure.
  const number = (field: keyof WeekStats) => numberOrNull(week[field])
  const [weight, change] = [number('weight_avg'), number('weight_change_kg')]
  const [cardio, cardioTarget] = [cardioMinutesOf(week), number('cardio_target_minutes')]
  // Equal bounds merge into one figure; with neither set the list is empty, its join is '' and the
  // row falls back to "none".
  const stepsTarget = setBounds(number('steps_target_min'), number('steps_target_max')).map(formatThousandsShort)
  // The weight change appears only beside a weight. Missing workout counts read as 0, unlike the
  // dash of the other rows. "so far" stays through the week's last day, since week_end >= today
  // still holds on it.
  return [
    {
      label: 'Avg weight',
      value:
        weight === null
          ? DASH
          : `${formatNumber(weight, 1)} kg${change === null ? '' : ` (${formatSignedOrZero(change, 2)})`}`,
    },
    {
      label: 'Calories',
      value: `${formatThousandsShort(number('kcal'))} / ${formatThousandsShort(number('kcal_target'))}`,
    },
    {
      label: 'Protein · Carbs · Fat',
      value: [number('protein'), number('carbs'), number('fat')].map(formatIntOrDash).join(' · '),
    },
    {
      label: 'Steps',
      value: `${formatIntOrDash(number('steps_avg'))} / ${stepsTarget.join('-') || 'none'}`,
    },
    {
      label: 'Cardio',
      value: [
        cardio === null ? DASH : `${formatInt(cardio)}'`,
        cardioTarget === null ? 'none' : `${cardioTarget}'`,
      ].join(' / '),
    },
    {
      label: 'Workouts',
      value: `${week.workouts_done ?? 0} / ${week.workouts_planned ?? 0}${week.week_end >= today ? ' so far' : ''}`,
    },
  ]
}

const STRATEGY_NAMES: Record<string, string> = { refeed: 'Refeed', diet_break: 'Diet break' }

/** What was different from the week before. */
export function weekChanges(week: WeekStats, isFirstOfBlock: boolean): string[] {
  const fatigue = normalizeFatigueType(week.fatigue_type)
  // The names above win over the labels of DIET_STRATEGY_TYPES; a type found in neither is shown
  // as it is.
  const strategyName = (type: string) =>
    lookUp(STRATEGY_NAMES, type) ?? lookUp<{ label: string }>(DIET_STRATEGY_TYPES, type)?.label ?? type
  // Entries whose condition fails leave null, false or an empty text, and the filter at the end
  // removes them, so a quiet week gives an empty list. The order here is the order shown. A
  // milestone is told only in its own week: weeks_to_milestone must be exactly 0, and a missing
  // value doesn't count as that.
  return [
    ...(week.target_changes ?? []).map((change) => `${targetChangeText(change)} (${formatDayMonth(change.date)})`),
    fatigue && `${FATIGUE_KINDS[fatigue].weekLabel}${week.fatigue_notes ? `: ${week.fatigue_notes}` : ''}`,
    isFirstOfBlock && week.block_name && `Block starts: ${week.block_name}`,
    ...(week.diet_strategies ?? []).map(({ type, name }) => `${strategyName(type)}: ${name}`),
    week.milestone_name && week.weeks_to_milestone === 0 && `Milestone: ${week.milestone_name}`,
  ].filter((text): text is string => Boolean(text))
}
