import { useMemo, useState } from 'react'
import { fromIsoDate, type IsoDay } from '@/lib/base/dates'
import { type WeekWindow, weeksBackTo, weekWindow } from '@/lib/nutrition-center/days'

const MOST_WEEKS_BACK = 52

/** The shown week, and the steps from it to its neighbours. */
export interface WeekNav {
  week: WeekWindow
  /** Weeks back from the current one. */
  offset: number
  canPrev: boolean
  canNext: boolean
  onPrev: () => void
  onNext: () => void
}

/** Opens at the week of `initialDate`, else at the current one; a later change of that date moves nothing. */
export function useWeekNav(today: IsoDay, weekStartsOn: number, initialDate?: IsoDay | null): WeekNav {
  const [offset, setOffset] = useState(() =>
    initialDate ? Math.max(0, Math.min(weeksBackTo(initialDate, today, weekStartsOn), MOST_WEEKS_BACK)) : 0,
  )
  const week = useMemo(() => weekWindow(fromIsoDate(today), weekStartsOn, offset), [today, weekStartsOn, offset])
  return {
    week,
    offset,
    canPrev: offset < MOST_WEEKS_BACK,
    canNext: offset > 0,
    onPrev: () => setOffset((weeks) => Math.min(weeks + 1, MOST_WEEKS_BACK)),
    onNext: () => setOffset((weeks) => Math.max(weeks - 1, 0)),
  }
}
