/*
 * Fits the week's table into the card by leaving out the columns that would run over its right
 * edge. An invisible copy with every column is measured against the width of the visible area, and
 * the resulting count goes to the real table as visibleCols. What doesn't fit is counted on a pill
 * that opens the full sheet. Measuring the copy and not the real table keeps the result
 * independent of the columns already cut.
 */
import { useLayoutEffect, useRef, useState } from 'react'
import type { DailyDataController } from '@/hooks/daily-data/useDailyDataController'
import { usePhoneLayout } from '@/hooks/layout'
import { cn } from '@/lib/base/classes'
import { pluralize } from '@/lib/base/text'
import { visibleColumnSlots } from '@/lib/daily-data/slots'
import { DailyDataBody } from './DailyDataBody'
import { DailyDataTable } from './table/DailyDataTable'

/** Kept free for the pill that counts the columns left out. */
const DAILY_DATA_RESERVED_WIDTH = 118

/** The shown week, with as many columns as there is room for. */
export const DailyDataWeekView = ({ ctrl }: { ctrl: DailyDataController }) => (
  <DailyDataBody ctrl={ctrl}>
    <FittedWeek ctrl={ctrl} />
  </DailyDataBody>
)

/** How many of the copy's columns end within a width. */
const countWithin = (copy: HTMLElement, width: number) => {
  // Right edges are taken relative to the copy's own left edge, so its place on the page doesn't
  // matter. The extra pixel forgives fractional widths. With right edges at 100, 180 and 260 and a
  // width of 200, the third head is the first beyond 201, so its index 2 is also the number that
  // fit.
  const start = copy.getBoundingClientRect().left
  const heads = [...copy.querySelectorAll('[data-dd-col]')]
  const beyond = heads.findIndex((head) => head.getBoundingClientRect().right - start > width + 1)
  // findIndex gives -1 when no head is beyond the width, which means that all of them fit.
  return { fitting: beyond < 0 ? heads.length : beyond, all: heads.length }
}

function FittedWeek({ ctrl }: { ctrl: DailyDataController }) {
  const isPhone = usePhoneLayout()
  const area = useRef<HTMLDivElement>(null)
  const copy = useRef<HTMLDivElement>(null)
  // Null until the first measurement; the table then gets no limit and the pill stays away.
  const [fit, setFit] = useState<number | null>(null)

  // A layout effect, so that the first count is set before the browser paints and the uncut table
  // doesn't flash up.
  useLayoutEffect(() => {
    const [shown, measured] = [area.current, copy.current]
    if (!shown || !measured) return
    const measure = () => {
      const width = shown.clientWidth
      // An area without width is not laid out; the last count is kept.
      if (width === 0) return
      const { fitting, all } = countWithin(measured, width)
      const isCut = fitting < all && !isPhone
      // Room for the pill is taken off only when something is cut: of 600 pixels, 482 remain for
      // columns. On a phone the pill can wrap below the table, so nothing is reserved. At least
      // one column stays, however narrow the area.
      setFit(isCut ? Math.max(1, countWithin(measured, width - DAILY_DATA_RESERVED_WIDTH).fitting) : fitting)
    }
    measure()
    const sizes = new ResizeObserver(measure)
    // The area changes with the layout, the copy with its columns and values; either can change
    // how many fit.
    sizes.observe(shown)
    sizes.observe(measured)
    return () => sizes.disconnect()
  }, [isPhone])

  const slotCount = visibleColumnSlots(ctrl).length
  // With 9 slots and a fit of 6 the pill counts 3. The floor of 0 covers the render after a column
  // was hidden, when fit still holds the older, larger count.
  const left = fit === null ? 0 : Math.max(0, slotCount - fit)
  return (
    <div className="relative">
      {/* Never scrolls sideways: a copy with every column tells how many fit. */}
      <div inert aria-hidden className="pointer-events-none invisible absolute inset-x-0 top-0 h-0 overflow-hidden">
        <div ref={copy} className="w-max">
          <DailyDataTable ctrl={ctrl} mode="week" isMeasured className="min-w-0!" />
        </div>
      </div>
      {/* Beside an open panel the week keeps its columns and scrolls. */}
      <div className="scroll-pl-36 overflow-x-auto">
        <div
          ref={area}
          data-testid="dd-week-scroll"
          className="flex w-[calc(100%+var(--dd-covered,0px))] items-start gap-2 overflow-clip phone:flex-wrap"
        >
          <DailyDataTable
            ctrl={ctrl}
            mode="week"
            visibleCols={fit ?? undefined}
            className={cn(left > 0 && !isPhone && 'min-w-0!')}
          />
          {left > 0 && (
            <button
              type="button"
              data-testid="dd-more-columns"
              title="Open the full sheet with every column"
              onClick={ctrl.openSheet}
              className="mt-9 shrink-0 whitespace-nowrap phone:mt-1 rounded-full bg-muted px-2.5 font-medium text-caption leading-7 hover:bg-accent touch:min-h-11"
            >
              +{pluralize(left, 'column')} →
            </button>
          )}
        </div>
      </div>
    </div>
  )
}
