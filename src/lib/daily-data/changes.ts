/*
 * Tells how a column's week differs from the one before, as a short text with a colour class.
 * weekChange picks the way: ordered choices are compared by their options in optionChange, other
 * kinds by their numbers in changeBetween, with the mode that MODES gives. The two helpers for
 * choices reduce many answers to one option, by nearest number or by frequency.
 */
import { formatNumber } from '@/lib/base/formats'
import type { DailyDataColumn } from './columnRecords'
import type { DailyLogOption } from './dailyLogRecords'
import { deltaColorClass, type MetricDirection } from './directions'
import { formatMinutesPrime } from './valueTexts'

/** How a week compares with the one before. */
export interface DailyDataChange {
  text: string
  className: string
  same: boolean
}

export const SAME_CHANGE: DailyDataChange = { text: '= same', className: 'text-muted-foreground', same: true }

/** What a difference is told in: shares, percentage points, minutes or pieces. */
export type ChangeMode = 'percent' | 'points' | 'minutes' | 'count'

export function changeBetween(
  current: number,
  previous: number,
  direction: MetricDirection,
  mode: ChangeMode = 'percent',
): DailyDataChange {
  // The arrow follows the sign of the difference, while the colour also depends on the column's
  // direction. From 80 to 82 the size is 2, the share 2 / 80, so the text is an upward arrow with
  // 2.5%.
  const difference = current - previous
  const size = Math.abs(difference)
  const text = sizeText(size, previous, mode)
  if (text === null) return SAME_CHANGE
  return {
    text: `${difference > 0 ? '▲' : '▼'}${text}`,
    className: deltaColorClass(difference, direction),
    same: false,
  }
}

/** Null when the difference is too small to tell. */
function sizeText(size: number, previous: number, mode: ChangeMode): string | null {
  switch (mode) {
    case 'points':
      return size < 0.5 ? null : `${Math.round(size)} pts`
    case 'minutes':
      return size < 0.5 ? null : formatMinutesPrime(size)
    case 'count':
      return size === 0 ? null : String(size)
    default: {
      // Nothing can be a percentage of zero, so a rise or fall from 0 reads "new"; the leading
      // space separates it from the arrow.
      if (previous === 0) return size === 0 ? null : ' new'
      // The absolute value keeps the share positive when the previous figure is negative, as the
      // arrow already carries the sign.
      const percent = (size / Math.abs(previous)) * 100
      return percent < 0.1 ? null : `${formatNumber(percent, 1)}%`
    }
  }
}

type Option = DailyLogOption | null | undefined

export function optionChange(previous: Option, current: Option, direction: MetricDirection): DailyDataChange | null {
  // Null means that there is nothing to compare, unlike SAME_CHANGE for an answer that stayed.
  if (!previous || !current) return null
  if (previous.value === current.value) return SAME_CHANGE
  return {
    text: `${previous.label} → ${current.label}`,
    className: deltaColorClass((current.numeric_value ?? 0) - (previous.numeric_value ?? 0), direction),
    same: false,
  }
}

/** The answer whose number lies nearest a mean. */
export function nearestEntryByValue(options: DailyLogOption[], value: number): DailyLogOption | undefined {
  // The cast holds because options without a number are filtered out before any distance is taken.
  // On a tie the earlier option stays: a mean of 2.5 between 2 and 3 gives whichever is listed
  // first.
  const distance = (option: DailyLogOption) => Math.abs((option.numeric_value as number) - value)
  return options
    .filter((option) => option.numeric_value != null)
    .reduce<DailyLogOption | undefined>(
      (best, option) => (best && distance(best) <= distance(option) ? best : option),
      undefined,
    )
}

/** The answer given most often; of several the one that the question offers first. */
export function mostFrequentChoice(values: string[], options: DailyLogOption[]) {
  const counts = new Map<string, number>()
  for (const value of values) counts.set(value, (counts.get(value) ?? 0) + 1)
  // Answers that are no longer among the options rank behind all that are, so they lose a tie.
  const placeOf = (value: string) => {
    const place = options.findIndex((option) => option.value === value)
    return place < 0 ? options.length : place
  }
  const [winner] = [...counts].sort(([a, many], [b, other]) => other - many || placeOf(a) - placeOf(b))
  if (!winner) return null
  const [value, count] = winner
  return { value, label: options.find((option) => option.value === value)?.label ?? value, count }
}

/**
 * Kinds that are not listed give undefined, which makes changeBetween use its default, percent.
 */
const MODES: Partial<Record<DailyDataColumn['kind'], ChangeMode>> = {
  strength: 'count',
  cardio: 'minutes',
  bool: 'points',
  habit_bool: 'points',
}

interface Figure {
  value: number | null
  option?: DailyLogOption
}

/** A column's change from one week to the next; null where the weeks can't be compared. */
export function weekChange(column: DailyDataColumn, current: Figure, previous: Figure): DailyDataChange | null {
  if (column.kind === 'choice') {
    // optionChange takes the previous week first, changeBetween the current one. Choices without
    // an order have no better or worse and give null.
    return column.ordered ? optionChange(previous.option, current.option, column.direction) : null
  }
  if (current.value === null || previous.value === null) return null
  return changeBetween(current.value, previous.value, column.direction, MODES[column.kind])
}
