import { memo, type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import type { DayRowProps } from './DailyDataDayRow'
import { SheetWeek, type SheetWeekProps } from './SheetWeek'

interface SheetWeeksProps extends Omit<DayRowProps, 'date' | 'alt' | 'selected'> {
  weeks: IsoDay[]
  firstWeekStart: IsoDay
  currentWeekStart: IsoDay
  collapsedWeeks: ReadonlySet<IsoDay>
  selectedDay: IsoDay | null
  onToggleWeek: (week: IsoDay) => void
  isPhone: boolean
}

/** The sheet opens at its end: these weeks are on the screen at once. */
const WEEKS_AT_END = 4
/** Weeks this far from the screen have their days, so that a turn of the wheel never meets an empty one. */
const NEAR_PX = 1200
/** Seven days and their average, before any week has been measured. */
const USUAL_HEIGHT_PX = 293

/** The weeks of the sheet, oldest first. */
export const SheetWeeks = memo(function SheetWeeks(props: SheetWeeksProps) {
  const { weeks, collapsedWeeks, selectedDay, currentWeekStart, ...rows } = props
  const usualHeight = useRef(USUAL_HEIGHT_PX)
  return weeks.map((week, index) => (
    <NearWeek
      key={week}
      {...rows}
      week={week}
      walt={index % 2 === 1}
      isCurrent={week === currentWeekStart}
      isCollapsed={collapsedWeeks.has(week)}
      // Only the week with the selected day is drawn again.
      selectedDay={selectedDay && selectedDay >= week && selectedDay < shiftIsoDate(week, 7) ? selectedDay : null}
      startsNear={index >= weeks.length - WEEKS_AT_END}
      usualHeight={usualHeight}
    />
  ))
})

interface NearWeekProps extends Omit<SheetWeekProps, 'bandRef' | 'emptyHeight'> {
  startsNear: boolean
  usualHeight: RefObject<number>
}

/** A week whose days are drawn only near the screen. Half a year of them has thousands of cells. */
const NearWeek = memo(function NearWeek({ startsNear, usualHeight, ...week }: NearWeekProps) {
  const band = useRef<HTMLTableRowElement>(null)
  const [isNear, setIsNear] = useState(startsNear || typeof IntersectionObserver === 'undefined')

  useEffect(() => {
    const row = band.current
    const root = row?.closest('[data-testid="dd-sheet-scroll"]')
    if (!row || !root || typeof IntersectionObserver === 'undefined') return
    const watcher = new IntersectionObserver((entries) => setIsNear(entries.at(-1)!.isIntersecting), {
      root,
      rootMargin: `${NEAR_PX}px 100000px`,
    })
    watcher.observe(row)
    return () => watcher.disconnect()
  }, [])

  const isDrawn = isNear && !week.isCollapsed
  useLayoutEffect(() => {
    if (isDrawn && band.current) usualHeight.current = heightBelow(band.current) || usualHeight.current
  }, [isDrawn, usualHeight])

  return <SheetWeek {...week} bandRef={band} emptyHeight={isNear ? null : usualHeight.current} />
})

/** From a band to the next one. */
function heightBelow(band: HTMLElement): number {
  let height = 0
  for (let row = band.nextElementSibling; row && !row.matches('.dd-band'); row = row.nextElementSibling) {
    height += (row as HTMLElement).offsetHeight
  }
  return height
}
