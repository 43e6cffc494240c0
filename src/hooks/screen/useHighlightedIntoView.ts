import { type RefObject, useEffect } from 'react'

/** Keeps the highlighted entry of a list of suggestions in sight while the arrow keys walk it. */
export function useHighlightedIntoView(list: RefObject<HTMLElement | null>, position: number, isOpen: boolean) {
  // biome-ignore lint/correctness/useExhaustiveDependencies: another position is what to follow
  useEffect(() => {
    if (isOpen) list.current?.querySelector('[aria-selected="true"]')?.scrollIntoView({ block: 'nearest' })
  }, [list, position, isOpen])
}
