import { type RefObject, useEffect } from 'react'

/**
 * Columns only grow while other weeks come into view: in the sheet, where just those on the screen are drawn, they
 * would otherwise move under the pointer.
 */
export function useGrowingColumns(table: RefObject<HTMLTableElement | null>, columns: unknown, enabled: boolean) {
  // biome-ignore lint/correctness/useExhaustiveDependencies: other columns have other heads
  useEffect(() => {
    const element = table.current
    if (!enabled || !element || typeof ResizeObserver === 'undefined') return
    const sizes = new ResizeObserver((entries) => {
      // One that fits is stretched to the width of its place, which may change.
      if (element.offsetWidth <= (element.parentElement?.clientWidth ?? 0)) return
      for (const entry of entries) {
        const head = entry.target as HTMLElement
        head.style.minWidth = `${Math.max(Number.parseFloat(head.style.minWidth) || 0, head.offsetWidth)}px`
      }
    })
    for (const head of element.querySelectorAll('[data-dd-col]')) sizes.observe(head)
    return () => sizes.disconnect()
  }, [table, columns, enabled])
}
