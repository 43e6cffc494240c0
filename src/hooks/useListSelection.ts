import { useCallback, useMemo, useState } from 'react'

const NONE: ReadonlySet<string> = new Set()

export type ListSelection = ReturnType<typeof useListSelection>

/**
 * The ticked items of a list. Only those in `ids` count: pass the shown ids to leave out what a filter hides (it counts
 * again when it comes back), or all ids to keep it in. Without `ids` everything ticked counts.
 * `toggle`, `select` and `clear` stay the same between renders, so memoised rows can take them.
 */
export function useListSelection(ids?: readonly string[]) {
  const [ticked, setTicked] = useState(NONE)

  const selectedIds = useMemo(() => {
    if (!ids || ticked.size === 0) return ticked
    const counted = new Set(ids)
    return new Set([...ticked].filter((id) => counted.has(id)))
  }, [ticked, ids])
  const selectedIdList = useMemo(() => [...selectedIds], [selectedIds])
  const allSelected = selectedIds.size > 0 && selectedIds.size === ids?.length

  const toggle = useCallback((id: string) => setTicked((before) => changed(before, [id], !before.has(id))), [])
  const select = useCallback(
    (some: readonly string[], selected: boolean) => setTicked((before) => changed(before, some, selected)),
    [],
  )
  const clear = useCallback(() => setTicked(NONE), [])

  return {
    selectedIds,
    /** In the order of ticking. */
    selectedIdList,
    selectedCount: selectedIds.size,
    allSelected,
    isSelected: (id: string) => selectedIds.has(id),
    toggle,
    /** Ticks or unticks several items. */
    select,
    /** Ticks all `ids`; unticks them when all are ticked. */
    toggleAll: () => select(ids ?? [], !allSelected),
    clear,
  }
}

function changed(ticked: ReadonlySet<string>, ids: readonly string[], add: boolean): ReadonlySet<string> {
  const after = new Set(ticked)
  for (const id of ids) {
    if (add) after.add(id)
    else after.delete(id)
  }
  return after
}
