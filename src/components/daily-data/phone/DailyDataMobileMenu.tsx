/*
 * Draws the bottom sheet behind the phone menu of Daily Data, with one row that leads to the
 * column settings and one that opens the large view. The parent owns whether the menu is open,
 * while the open state of the columns sheet lives here. That sheet is rendered beside the menu and
 * not inside it, so it can stay open after the menu has closed.
 */
import { ChevronRight, Columns3, Maximize2 } from 'lucide-react'
import { useState } from 'react'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { SheetRow } from '@/components/ui/phone/SheetRow'
import type { DailyDataController } from '@/hooks/daily-data/useDailyDataController'
import { layoutName } from '../columns/DailyDataLayoutBadge'
import { weekTexts } from '../DailyDataWeekNav'
import { MobileColumnsSheet } from './MobileColumnsSheet'

interface DailyDataMobileMenuProps {
  ctrl: DailyDataController
  open: boolean
  onOpenChange: (open: boolean) => void
}

/** What the card's header holds on a desk: the columns, and the full sheet. */
export function DailyDataMobileMenu({ ctrl, open, onOpenChange }: DailyDataMobileMenuProps) {
  const [isColumnsOpen, setIsColumnsOpen] = useState(false)
  const { groups, visibleColumns } = ctrl.layout
  // Sums the full list of each group, so hidden columns count too: groups of 5 and 3 columns with
  // 6 visible read "6 of 8 shown".
  const total = groups.reduce((sum, group) => sum + group.columns.length, 0)

  // Builds a click handler that asks the parent to close the menu first and then runs the next
  // step, so the menu isn't left open over what follows.
  const leadTo = (next: () => void) => () => {
    onOpenChange(false)
    next()
  }

  return (
    <>
      <BottomSheet
        open={open}
        onOpenChange={onOpenChange}
        title="Daily Data"
        subtitle={weekTexts(ctrl).range}
        data-testid="mobile-dd-menu"
      >
        <SheetRow
          icon={<Columns3 />}
          label="Columns"
          sublabel={`${visibleColumns.length} of ${total} shown · ${layoutName(ctrl)}`}
          trailing={<ChevronRight className="size-4" />}
          data-testid="mobile-dd-menu-columns"
          onClick={leadTo(() => setIsColumnsOpen(true))}
        />
        <SheetRow
          icon={<Maximize2 />}
          label="Open large view"
          sublabel="Every week as a spreadsheet"
          data-testid="mobile-dd-menu-sheet"
          onClick={leadTo(ctrl.openSheet)}
        />
      </BottomSheet>
      <MobileColumnsSheet ctrl={ctrl} open={isColumnsOpen} onOpenChange={setIsColumnsOpen} />
    </>
  )
}
