/*
 * Turns all items of a library into the rows to show and holds the state behind them: search text,
 * chosen filter values, sorting and selection. Items pass the debounced search and the filters,
 * are sorted, and their ids feed the selection. Changing the search or a filter through the
 * returned handlers also clears the selection; changing the sorting does not do so here.
 */
import { useMemo, useState } from 'react'
import { useDebounced } from '@/hooks/useDebounced'
import { useListSelection } from '@/hooks/useListSelection'
import { sortedRows, useTableSort } from '@/hooks/useTableSort'
import { matchesSearch } from '@/lib/base/search'
import { applySortChoice, type SortControl } from '../sortChoice'
import type { FilterOption, FilterSection } from './filterSections'
import type { LibraryFilter, LibraryItem, LibrarySettings } from './settings'

const byName = (a: LibraryItem, b: LibraryItem) => a.name.localeCompare(b.name)

/** What a library shows: searched, filtered, sorted, and what is selected in it. */
export function useLibraryView<Item extends LibraryItem>(
  items: Item[],
  { columns, filters }: Pick<LibrarySettings<Item>, 'columns' | 'filters'>,
  filterOptions: Record<string, readonly FilterOption[]> = {},
) {
  const [search, setSearch] = useState('')
  // Chosen values by filter id. A missing id and an empty array both mean that the filter lets
  // everything through.
  const [chosen, setChosen] = useState<Record<string, string[]>>({})
  const { sortKey, sortDir, toggleSort } = useTableSort({ key: 'created', dir: 'desc' })

  // Typing goes first: the list follows when there is time.
  const wanted = useDebounced(search)
  // Recomputed whenever `columns` or `filters` is a new array, so callers should pass the same
  // ones between renders.
  const shown = useMemo(() => {
    const matching = items.filter(
      (item) =>
        matchesSearch(wanted, item.name) &&
        filters.every(({ id, valuesOf }) => {
          // Values of one filter are alternatives, while the filters must all agree: with tags a
          // and b and level x chosen, an item needs a or b, and also x.
          const values = chosen[id] ?? []
          return values.length === 0 || valuesOf(item).some((option) => values.includes(option.value))
        }),
    )
    // Columns without `compare` drop out. As these are spread after `byName`, a column with the
    // key `name` replaces that comparison.
    const comparisons = Object.fromEntries(columns.flatMap(({ key, compare }) => (compare ? [[key, compare]] : [])))
    return sortedRows(matching, { key: sortKey, dir: sortDir }, { name: byName, ...comparisons })
  }, [items, wanted, chosen, filters, columns, sortKey, sortDir])
  const shownIds = useMemo(() => shown.map((item) => item.id), [shown])
  const selection = useListSelection(shownIds)

  function choose(filterId: string, values: string[]) {
    setChosen((before) => ({ ...before, [filterId]: values }))
    selection.clear()
  }

  // Options come from all items, not from the shown ones, so a choice does not make the other
  // options vanish. A section that hides when empty stays while something is selected in it, or
  // the choice could not be undone there.
  const filterSections: FilterSection[] = filters
    .map((filter) => {
      const selected = chosen[filter.id] ?? []
      return {
        id: filter.id,
        label: filter.label,
        emptyText: filter.emptyText,
        options: filterOptions[filter.id] ?? optionsOf(items, filter),
        selected,
        // With a and b selected, toggling a leaves b, and toggling c gives a, b, c.
        onToggle: (value: string) =>
          choose(filter.id, selected.includes(value) ? selected.filter((one) => one !== value) : [...selected, value]),
        onClear: () => choose(filter.id, []),
        hidesWhenEmpty: filter.hidesWhenEmpty,
      }
    })
    .filter(({ hidesWhenEmpty, options, selected }) => !hidesWhenEmpty || options.length > 0 || selected.length > 0)

  const sort: SortControl = {
    options: [
      { value: 'name', label: 'Name' },
      ...columns.filter((column) => column.compare).map(({ key, title }) => ({ value: key, label: title })),
    ],
    value: sortKey,
    dir: sortDir,
    onChange: (key, dir) => applySortChoice(toggleSort, { key: sortKey, dir: sortDir }, { key, dir }),
  }

  // `isNarrowed` goes by the text as typed, so it can change before `shown` follows.
  return {
    search,
    onSearch: (text: string) => {
      setSearch(text)
      selection.clear()
    },
    filterSections,
    isNarrowed: search !== '' || Object.values(chosen).some((values) => values.length > 0),
    clearFilters: () => {
      setSearch('')
      setChosen({})
      selection.clear()
    },
    sort,
    toggleSort,
    shown,
    selection,
  }
}

export type LibraryView<Item extends LibraryItem> = ReturnType<typeof useLibraryView<Item>>

/** Every value once, by its name. */
function optionsOf<Item>(items: Item[], { valuesOf }: LibraryFilter<Item>): FilterOption[] {
  // A repeated value keeps the option that came last, so of two labels for one value the later
  // wins.
  const options = new Map(items.flatMap((item) => valuesOf(item).map((option) => [option.value, option])))
  return [...options.values()].sort((a, b) => a.label.localeCompare(b.label))
}
