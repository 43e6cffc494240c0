import { useCallback, useMemo, useState } from 'react'

/**
 * The items ticked in a list, of which `visibleIds` are shown now. What a filter hides stays ticked and counts
 * again when it comes back.
 */
export function useListSelection(visibleIds: string[]) {
  const [ticked, setTicked] = useState<ReadonlySet<string>>(() => new Set())

  const selectedIdList = useMemo(() => {
    const visible = new Set(visibleIds)
    return [...ticked].filter((id) => visible.has(id))
  }, [ticked, visibleIds])
  const selectedIds = useMemo(() => new Set(selectedIdList), [selectedIdList])
  const allSelected = visibleIds.length > 0 && visibleIds.every((id) => ticked.has(id))

  // The same function between drawings: rows that it is given to need no redrawing.
  const toggle = useCallback((id: string) => setTicked((before) => changed(before, [id], !before.has(id))), [])

  return {
    selectedIds,
    /** In the order of ticking. */
    selectedIdList,
    selectedCount: selectedIdList.length,
    allSelected,
    isSelected: (id: string) => selectedIds.has(id),
    toggle,
    /** Ticks everything shown; takes the ticks away when everything shown has one. */
    toggleAll: () => setTicked((before) => changed(before, visibleIds, !allSelected)),
    clear: () => setTicked(new Set()),
  }
}

function changed(ticked: ReadonlySet<string>, ids: string[], add: boolean): ReadonlySet<string> {
  const after = new Set(ticked)
  for (const id of ids) {
    if (add) after.add(id)
    else after.delete(id)
  }
  return after
}
