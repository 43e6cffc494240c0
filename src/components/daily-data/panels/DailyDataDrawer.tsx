import { useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react'
import { createPortal } from 'react-dom'
import { BackCloses } from '@/components/ui/BackCloses'
import { scrollerOf } from '@/components/ui/scrollFrame'
import type { DailyDataController } from '@/hooks/daily-data/useDailyDataController'
import { DailyDataPanel } from './DailyDataPanel'

/** The panel at the right edge of the window. While the full sheet is open, the panel stands in there. */
export function DailyDataDrawer({ ctrl }: { ctrl: DailyDataController }) {
  return ctrl.panel && !ctrl.sheetOpen ? createPortal(<OpenDrawer ctrl={ctrl} />, document.body) : null
}

/** With less room beside the drawer, the card stays below it. */
const LEAST_CARD_WIDTH = 320

const findSelected = () => document.querySelector('.dd-table :is(.dd-sel, .dd-selc)')

/** The card ends where the drawer begins, and what was clicked stays under the pointer. Returns what undoes it. */
function makeRoom(drawer: HTMLElement) {
  const selected = findSelected()
  const card = selected?.closest<HTMLElement>('.dd-card')
  if (!selected || !card) return
  const { left, right } = card.getBoundingClientRect()
  const drawerStart = window.innerWidth - drawer.offsetWidth
  if (right <= drawerStart || drawerStart - left < LEAST_CARD_WIDTH) return

  const { top } = selected.getBoundingClientRect()
  document.body.classList.add('dd-panel-open')
  card.style.setProperty('--dd-covered', `${right - drawerStart}px`)
  scrollerOf(card).scrollBy(0, selected.getBoundingClientRect().top - top)
  return () => {
    document.body.classList.remove('dd-panel-open')
    card.style.removeProperty('--dd-covered')
  }
}

function OpenDrawer({ ctrl }: { ctrl: DailyDataController }) {
  const drawer = useRef<HTMLElement>(null)
  useLayoutEffect(() => makeRoom(drawer.current!), [])
  // biome-ignore lint/correctness/useExhaustiveDependencies: the panel's arrows select the next column, which may lie out of view
  useLayoutEffect(() => {
    findSelected()?.scrollIntoView({ block: 'nearest', inline: 'nearest' })
  }, [ctrl.panel])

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
      ref={drawer}
      aria-label="Details"
      data-testid="dd-drawer"
      className="fixed inset-y-0 right-0 z-[45] flex w-[min(430px,100vw)] flex-col border-border border-l bg-card text-card-foreground shadow-float transition duration-200 ease-out phone:pt-(--safe-top) phone:pb-(--safe-bottom) starting:translate-x-6 starting:opacity-0"
    >
      <BackCloses />
      <DailyDataPanel ctrl={ctrl} />
    </aside>
  )
}
