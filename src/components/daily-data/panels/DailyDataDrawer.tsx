import { useEffect, useEffectEvent } from 'react'
import { createPortal } from 'react-dom'
import { BackCloses } from '@/components/ui/BackCloses'
import type { DailyDataController } from '@/hooks/daily-data/useDailyDataController'
import { DailyDataPanel } from './DailyDataPanel'

/** The panel at the right edge of the window. While the full sheet is open, the panel stands in there. */
export function DailyDataDrawer({ ctrl }: { ctrl: DailyDataController }) {
  return ctrl.panel && !ctrl.sheetOpen ? createPortal(<OpenDrawer ctrl={ctrl} />, document.body) : null
}

/** It lies above the page, so that nothing there moves away from under the pointer. */
function OpenDrawer({ ctrl }: { ctrl: DailyDataController }) {
  const handleEscape = useEffectEvent((event: KeyboardEvent) => {
    // Whatever has opened above the drawer, such as the columns, closes first.
    const isCovered = document.querySelector('[role="dialog"][data-state="open"], [role="menu"][data-state="open"]')
    if (event.key === 'Escape' && !event.defaultPrevented && !isCovered) ctrl.closePanel()
  })
  useEffect(() => {
    const listen = (event: KeyboardEvent) => handleEscape(event)
    // Before the popovers hear of it, which are gone afterwards.
    document.addEventListener('keydown', listen, true)
    return () => document.removeEventListener('keydown', listen, true)
  }, [])

  return (
    <aside
      aria-label="Details"
      data-testid="dd-drawer"
      className="fixed inset-y-0 right-0 z-[45] flex w-[min(430px,100vw)] flex-col border-border border-l bg-card text-card-foreground shadow-float transition duration-200 ease-out phone:pt-(--safe-top) phone:pb-(--safe-bottom) starting:translate-x-6 starting:opacity-0"
    >
      <BackCloses />
      <DailyDataPanel ctrl={ctrl} />
    </aside>
  )
}
