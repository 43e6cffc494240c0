/*
 * Puts Daily Data on the board as a card and chooses its layout by device. A single controller is
 * created here and passed to the card, menu, drawer and sheet, so they all act on the same week
 * and the same open panels. Phones get the one-day view with a menu behind a button; wider screens
 * get the week table with its navigation in the header. The drawer and the sheet are rendered
 * beside the card in both cases.
 */
import { Ellipsis, Sheet } from 'lucide-react'
import { type ComponentProps, type ReactNode, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { WidgetCard } from '@/components/ui/board/WidgetCard'
import { useDailyDataController } from '@/hooks/daily-data/useDailyDataController'
import { useMediaQuery, usePhoneLayout } from '@/hooks/layout'
import { cn } from '@/lib/base/classes'
import { widgetCardHeight } from '@/lib/progress/board'
import { DailyDataLayoutBadge } from './columns/DailyDataLayoutBadge'
import { DailyDataSheet } from './DailyDataSheet'
import { DailyDataWeekNav } from './DailyDataWeekNav'
import { DailyDataWeekView } from './DailyDataWeekView'
import { DailyDataDrawer } from './panels/DailyDataDrawer'
import { DailyDataMobile } from './phone/DailyDataMobile'
import { DailyDataMobileMenu } from './phone/DailyDataMobileMenu'

export interface DailyDataWidgetProps {
  clientId: string
  orgId: string
  /**
   * Not read here: like dragHandleProps, it reaches WidgetCard through the rest props.
   */
  colSpan?: 1 | 2 | 3
  size?: 'S' | 'M' | 'L'
  /** Attributes of the handle by which the board drags the card. */
  dragHandleProps?: ComponentProps<'button'>
  className?: string
  /** The board is being arranged: its own controls take the place of the widget's. */
  editing?: boolean
  /**
   * Shown in the header only while editing is true; in that time the phone's menu button or the
   * week navigation is gone.
   */
  editControls?: ReactNode
}

/** Daily Data as a card of the progress board: the week as a table, on a phone one day at a time. */
export function DailyDataWidget({
  clientId,
  orgId,
  size,
  editing = false,
  editControls,
  ...chrome
}: DailyDataWidgetProps) {
  const ctrl = useDailyDataController(clientId, orgId)
  const isPhone = usePhoneLayout()
  const isTouch = useMediaQuery('(pointer: coarse)')
  // Only the phone layout uses this; the menu is rendered outside the card.
  const [isMenuOpen, setIsMenuOpen] = useState(false)
  // The board's props are spread first, so title, icon and tone can't be overridden from outside.
  const card = { ...chrome, title: 'Daily Data', icon: <Sheet />, tone: 'steps' as const }
  // With a coarse pointer the card grows with its content; with a mouse it has the fixed height
  // for its size and its body scrolls. The wide card sets className after the spread, which would
  // drop the board's own class, so chrome.className is merged in again.
  return (
    <>
      {isPhone ? (
        <WidgetCard
          {...card}
          expandedHeight="auto"
          noMaximize
          headerActions={
            editing ? (
              editControls
            ) : (
              <Button
                variant="ghost"
                size="icon-sm"
                aria-label="Daily data actions"
                data-testid="mobile-dd-more"
                onClick={() => setIsMenuOpen(true)}
              >
                <Ellipsis />
              </Button>
            )
          }
        >
          <DailyDataMobile ctrl={ctrl} />
        </WidgetCard>
      ) : (
        <WidgetCard
          {...card}
          // Rows for fingers are higher than the board's cards.
          {...(isTouch
            ? { expandedHeight: 'auto' }
            : { cardHeight: widgetCardHeight('daily', size), scrollBody: true })}
          titleActions={<DailyDataLayoutBadge ctrl={ctrl} onClick={() => ctrl.setColumnsOpen('card')} />}
          headerActions={editing ? editControls : <DailyDataWeekNav ctrl={ctrl} />}
          onMaximize={ctrl.openSheet}
          className={cn('dd-card pr-(--dd-covered)', chrome.className)}
        >
          <DailyDataWeekView ctrl={ctrl} />
        </WidgetCard>
      )}
      {isPhone && <DailyDataMobileMenu ctrl={ctrl} open={isMenuOpen} onOpenChange={setIsMenuOpen} />}
      <DailyDataDrawer ctrl={ctrl} />
      <DailyDataSheet ctrl={ctrl} />
    </>
  )
}
