/*
 * Works out what a calendar's selection is and becomes, without keeping any of it. The caller
 * passes the current choice, whose mode tells the shape of `selected`, and a picked day comes back
 * through that choice's onSelect. A missing mode means a single day.
 */
import { isAfter, isBefore, isSameDay } from 'date-fns'

export interface DateRange {
  from?: Date
  to?: Date
}

export type Choice =
  | { mode?: 'single'; selected?: Date; onSelect?: (day: Date | undefined) => void }
  | { mode: 'range'; selected?: DateRange; onSelect?: (range: DateRange | undefined) => void }
  | { mode: 'multiple'; selected?: Date[]; onSelect?: (days: Date[] | undefined) => void }

/** What the selection becomes when a range picker gets another day. */
function nextRange(range: DateRange | undefined, day: Date): DateRange {
  // A finished range starts over with the new day.
  if (!range?.from || range.to) return { from: day }
  // From the 10th, picking the 5th gives 5 to 10, so `from` doesn't come after `to`.
  return isBefore(day, range.from) ? { from: day, to: range.from } : { from: range.from, to: day }
}

export function firstChosen(choice: Choice): Date | undefined {
  if (choice.mode === 'range') return choice.selected?.from
  if (choice.mode === 'multiple') return choice.selected?.[0]
  return choice.selected
}

/** How a day lies in the selection: alone, at an end of a range, or between its ends. */
export function placeInSelection(choice: Choice, day: Date): 'only' | 'start' | 'end' | 'between' | null {
  if (choice.mode === 'multiple') return choice.selected?.some((chosen) => isSameDay(chosen, day)) ? 'only' : null
  if (choice.mode !== 'range') return choice.selected && isSameDay(choice.selected, day) ? 'only' : null
  const { from, to } = choice.selected ?? {}
  if (!from) return null
  const isStart = isSameDay(from, day)
  // A range of one day, or one still without its end, has no sides to draw.
  if (!to || isSameDay(from, to)) return isStart ? 'only' : null
  if (isStart) return 'start'
  if (isSameDay(to, day)) return 'end'
  // Both end days are settled above, so times within a day can't sway this.
  return isAfter(day, from) && isBefore(day, to) ? 'between' : null
}

/** Tells the caller what the selection becomes when a day is picked. */
export function choose(choice: Choice, day: Date, required: boolean) {
  if (choice.mode === 'range') {
    choice.onSelect?.(nextRange(choice.selected, day))
  } else if (choice.mode === 'multiple') {
    const others = (choice.selected ?? []).filter((chosen) => !isSameDay(chosen, day))
    // Nothing was filtered out, so the day is new. Otherwise the pick removes it, and removing the
    // last one reports an empty list.
    const added = others.length === (choice.selected?.length ?? 0)
    choice.onSelect?.(added ? [...others, day] : others)
  } else {
    const isChosen = choice.selected && isSameDay(choice.selected, day)
    // Picking the chosen day again clears it, or reports it once more when required.
    choice.onSelect?.(isChosen && !required ? undefined : day)
  }
}
