/*
 * Shows a client's weeks in a large dialog that starts at the newest one and adds earlier ones as
 * the coach scrolls up. The controller supplies the weeks and says whether the sheet and its side
 * panel are open; only the number of weeks drawn is kept here. Two mechanisms move the scroll
 * position: one follows the end while data arrives, the other holds the view in place when weeks
 * join at the top. The first has to stop at the coach's first touch, or it would undo the second.
 */
import { Columns3, FoldVertical, Sheet as SheetIcon, UnfoldVertical, X } from 'lucide-react'
import { type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogContent, DialogTitle } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import type { DailyDataController } from '@/hooks/daily-data/useDailyDataController'
import { cn } from '@/lib/base/classes'
import { DailyDataColumnsEditor } from './columns/DailyDataColumnsEditor'
import { DailyDataLayoutBadge } from './columns/DailyDataLayoutBadge'
import { DailyDataFailure } from './DailyDataFailure'
import { DailyDataPanel } from './panels/DailyDataPanel'
import { DailyDataTable } from './table/DailyDataTable'

/** So many weeks are drawn at first, and again whenever the coach scrolls up to the first of them. */
const DAILY_DATA_WEEKS_PAGE = 26
/**
 * Earlier weeks are added once the scroll position is less than this far from the top, before the
 * coach reaches the very first row.
 */
const NEAR_TOP_PX = 240

/** The client's whole history in one large dialog, the current week at its end. */
export function DailyDataSheet({ ctrl }: { ctrl: DailyDataController }) {
  const { sheetOpen, closeSheet, panel, closePanel } = ctrl

  // Escape closes one layer at a time. With a panel open, preventDefault keeps the dialog from
  // closing and only the panel goes; without one, the dialog's own handling applies.
  function handleEscape(event: KeyboardEvent) {
    if (!panel) return
    event.preventDefault()
    closePanel()
  }

  return (
    <Dialog open={sheetOpen} onOpenChange={(open) => !open && closeSheet()}>
      <DialogContent
        hideClose
        data-fills-screen
        aria-describedby={undefined}
        data-testid="dd-sheet"
        onEscapeKeyDown={handleEscape}
        className={cn(BARRED_DIALOG_CLASS, 'h-[96dvh] max-h-none w-[96vw] max-w-none')}
      >
        <SheetHead ctrl={ctrl} />
        <DailyDataFailure ctrl={ctrl} className="px-4" />
        <div className="relative flex min-h-0 flex-1">
          <SheetWeeks ctrl={ctrl} />
          {panel && (
            <aside
              aria-label="Details"
              data-testid="dd-sheet-panel"
              className="flex w-105 max-w-full shrink-0 flex-col border-border border-l bg-card max-[900px]:absolute max-[900px]:inset-y-0 max-[900px]:right-0 max-[900px]:z-10 max-[900px]:shadow-float"
            >
              <DailyDataPanel ctrl={ctrl} />
            </aside>
          )}
        </div>
      </DialogContent>
    </Dialog>
  )
}

/**
 * The column editor is open here only while columnsOpen is 'sheet', so opening the columns from
 * the card doesn't open this one too. Closing it sets null.
 */
function SheetHead({ ctrl }: { ctrl: DailyDataController }) {
  const { model, columnsOpen, setColumnsOpen } = ctrl
  return (
    <div className="relative flex shrink-0 flex-wrap items-center gap-2 border-border border-b px-4 py-2.5 phone:pr-12">
      <SheetIcon className="size-4.5 text-muted-foreground" aria-hidden />
      <DialogTitle className="min-w-0 phone:truncate phone:pr-0">
        Daily Data <span className="font-normal text-muted-foreground">· {model.clientName}</span>
      </DialogTitle>
      <DailyDataLayoutBadge ctrl={ctrl} onClick={() => setColumnsOpen('sheet')} />
      <span className="flex-1" />
      <HeadButton testId="dd-expand-all" icon={<UnfoldVertical />} onClick={ctrl.expandAllWeeks}>
        Expand all
      </HeadButton>
      <HeadButton testId="dd-collapse-all" icon={<FoldVertical />} onClick={ctrl.collapseAllWeeks}>
        Collapse all
      </HeadButton>
      <DailyDataColumnsEditor
        ctrl={ctrl}
        open={columnsOpen === 'sheet'}
        onOpenChange={(open) => setColumnsOpen(open ? 'sheet' : null)}
        trigger={
          <HeadButton testId="dd-sheet-columns" icon={<Columns3 />}>
            Columns
          </HeadButton>
        }
      />
      <Button
        variant="ghost"
        size="icon-sm"
        aria-label="Close full sheet"
        data-testid="dd-sheet-close"
        onClick={ctrl.closeSheet}
        className="phone:absolute phone:top-1.5 phone:right-2 phone:size-10"
      >
        <X />
      </Button>
    </div>
  )
}

/**
 * What Button accepts is passed on and spread last, which lets the column editor use such a button
 * as its trigger. A className given by a caller therefore replaces the phone sizes instead of
 * adding to them.
 */
interface HeadButtonProps extends React.ComponentProps<typeof Button> {
  testId: string
  icon: ReactNode
}

/** On phones the icon alone; its word stays for screen readers. */
const HeadButton = ({ testId, icon, children, ...props }: HeadButtonProps) => (
  <Button variant="outline" size="sm" data-testid={testId} className="phone:size-9 phone:p-0" {...props}>
    {icon}
    <span className="phone:sr-only">{children}</span>
  </Button>
)

/**
 * Draws the last count weeks and raises count by a page when the coach nears the top. If count
 * exceeds the number of weeks, the slice simply holds them all.
 */
function SheetWeeks({ ctrl }: { ctrl: DailyDataController }) {
  const { weeks } = ctrl.model
  const [count, setCount] = useState(DAILY_DATA_WEEKS_PAGE)
  const scroller = useRef<HTMLDivElement>(null)
  useFollowBottom(scroller)

  /** How far the content's end lies below the scroll position, while earlier weeks join it at the top. */
  const distanceToEnd = useRef<number | null>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when the added weeks are laid out
  useLayoutEffect(() => {
    // Null on the first render, when no weeks have been added by scrolling and the position is not
    // to be touched.
    if (distanceToEnd.current === null || !scroller.current) return
    // With a height of 3000 and a position of 200 the distance is 2800. If the added weeks make
    // the height 5000, the position becomes 2200 and the same rows stay in view. This happens
    // before the browser paints, so nothing jumps, and the browser's own scroll anchoring is
    // switched off below so as not to correct it twice.
    scroller.current.scrollTop = scroller.current.scrollHeight - distanceToEnd.current
    distanceToEnd.current = null
  }, [count])

  // Of 60 weeks 34 are left at first, then 8, and then 0, since the count of 78 would otherwise
  // give a negative number.
  const left = Math.max(0, weeks.length - count)
  function handleScroll() {
    const area = scroller.current
    // A distance that is still set means the last page isn't laid out yet. Without this check,
    // several scroll events in a row could overwrite it.
    if (!area || left === 0 || distanceToEnd.current !== null || area.scrollTop >= NEAR_TOP_PX) return
    // A sheet that fits has not been scrolled.
    if (area.scrollHeight <= area.clientHeight) return
    // Has to be measured before the count changes, while the old height still applies.
    distanceToEnd.current = area.scrollHeight - area.scrollTop
    setCount(count + DAILY_DATA_WEEKS_PAGE)
  }

  return (
    <div
      ref={scroller}
      data-testid="dd-sheet-scroll"
      onScroll={handleScroll}
      className="min-w-0 flex-1 overflow-auto overscroll-contain [overflow-anchor:none]"
    >
      {left > 0 && (
        <p className="sticky left-0 w-fit px-4 py-2 text-muted-foreground text-xs">
          Scroll up for earlier weeks ({left} more)
        </p>
      )}
      <DailyDataTable ctrl={ctrl} mode="sheet" weeks={weeks.slice(-count)} />
    </div>
  )
}

/** Keeps the end in view while data arrives, until the coach touches the sheet. */
function useFollowBottom(scroller: React.RefObject<HTMLElement | null>) {
  useEffect(() => {
    const area = scroller.current
    if (!area) return
    const follow = () => {
      area.scrollTop = area.scrollHeight
    }
    // The resize observer sees only changes to the area's own box. Rows and text that arrive
    // inside it change the scroll height alone, which is why the mutation observer is needed as
    // well.
    const sizes = new ResizeObserver(follow)
    const content = new MutationObserver(follow)
    const touches = ['wheel', 'touchmove', 'keydown', 'pointerdown']
    // Serves both as the handler for the first touch and as the effect's cleanup, and running it
    // twice does no harm. Following doesn't start again until the sheet is mounted anew.
    const stop = () => {
      sizes.disconnect()
      content.disconnect()
      for (const touch of touches) area.removeEventListener(touch, stop)
    }
    follow()
    sizes.observe(area)
    content.observe(area, { childList: true, subtree: true, characterData: true })
    // Scroll events are left out on purpose in this list's effect: setting scrollTop in follow
    // fires them too, and they would end the following at once. Passive listeners don't hold up
    // scrolling.
    for (const touch of touches) area.addEventListener(touch, stop, { passive: true })
    return stop
  }, [scroller])
}
