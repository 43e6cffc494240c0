/*
 * Puts together what stands above a phone's list and shows each control only when the props it
 * needs are there. Search text, filters, sort and view mode belong to the page and change through
 * its callbacks; the one thing kept here is which sheet is open. The chips set that state, and the
 * filter, sort and further-actions sheets read it through a shared helper. The floating button is
 * rendered from here too, but through a portal, so it isn't laid out inside the toolbar.
 */
import { ArrowDownNarrowWide, ArrowDownWideNarrow, ArrowUpDown, Ellipsis, LayoutGrid, List } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { cn } from '@/lib/base/classes'
import { Chip, ChipRow } from '../Chip'
import { type ItemAction, ItemActionsSheet } from '../ItemActions'
import { countSelected, type FilterSection } from '../library/filterSections'
import type { SortControl } from '../sortChoice'
import type { ViewMode } from '../ViewToggle'
import { FiltersChip, FiltersSheet } from './FiltersSheet'
import { FloatingActionButton, type FloatingActionButtonProps } from './FloatingActionButton'
import { MobileSearchField } from './MobileSearchField'
import { SortSheet } from './SortSheet'

export interface MobileListToolbarProps {
  searchValue?: string
  onSearchChange?: (text: string) => void
  searchPlaceholder?: string
  filterSections?: readonly FilterSection[]
  /** Filters of the page's own, in the same sheet. */
  filtersSheet?: ReactNode
  /** Number of filters set, where the page knows better than the sections. */
  filterCount?: number
  /**
   * Reaches the sheet only when there are no `filterSections`; with sections, the sheet clears
   * those itself.
   */
  onClearFilters?: () => void
  /** Opens the page's own filters, when it brings none for the sheet. */
  onFiltersClick?: () => void
  sort?: SortControl
  /** More chips of the page. */
  chips?: ReactNode
  viewMode?: ViewMode
  /**
   * Needed together with `viewMode`: with only one of the two, no view chip appears.
   */
  onViewModeChange?: (mode: ViewMode) => void
  moreActions?: readonly ItemAction[]
  moreContent?: ReactNode
  moreTitle?: string
  fab?: FloatingActionButtonProps
  /** Chips of the filters in force. */
  activeChips?: ReactNode
  className?: string
}

/** Everything above a phone's list: search, filters, sort, view, further actions, and the button that adds. */
export function MobileListToolbar(props: MobileListToolbarProps) {
  const { searchValue = '', onSearchChange, searchPlaceholder, sort, chips, activeChips, fab, className } = props
  const { filterSections, filtersSheet, filterCount, onClearFilters, onFiltersClick } = props
  const { viewMode, onViewModeChange, moreActions = [], moreContent, moreTitle = 'More' } = props
  // One value for three sheets, so two can't be open at once: setting 'sort' while 'filters' is
  // open closes the filters.
  const [openSheet, setOpenSheet] = useState<'filters' | 'sort' | 'more' | null>(null)
  // Gives a sheet its `open` and `onOpenChange`. With `openSheet` at 'sort', `sheetState('sort')`
  // is open and the other two are closed; when the sort sheet reports false, the state returns to
  // null.
  const sheetState = (sheet: typeof openSheet) => ({
    open: openSheet === sheet,
    onOpenChange: (open: boolean) => setOpenSheet(open ? sheet : null),
  })

  // An empty `filterSections` array is truthy, so it still brings the chip and the sheet; leave
  // the prop out to have neither.
  const hasFiltersSheet = Boolean(filterSections || filtersSheet)
  // `onFiltersClick` is the way out for a page without a sheet. Where there is one, the chip opens
  // the sheet and this callback isn't called.
  const offersFilters = hasFiltersSheet || Boolean(onFiltersClick)
  // Also what makes the `!` on both props of `ViewChip` hold: it is rendered only when this is
  // true.
  const offersView = Boolean(viewMode && onViewModeChange)
  // Guards the chip alone. The actions sheet is rendered regardless, but stays closed, since only
  // that chip sets 'more'.
  const offersMore = moreActions.length > 0 || Boolean(moreContent)
  // Keeps an empty chip row, and the gap it would add, from appearing. `activeChips` don't count,
  // as they stand below the row on their own.
  const hasChipRow = offersFilters || Boolean(sort) || Boolean(chips) || offersView || offersMore

  return (
    <div className={cn('flex flex-col gap-2', className)}>
      {onSearchChange && (
        <MobileSearchField value={searchValue} onChange={onSearchChange} placeholder={searchPlaceholder} />
      )}
      {hasChipRow && (
        <ChipRow
          trailing={
            (offersView || offersMore) && (
              <>
                {offersView && <ViewChip viewMode={viewMode!} onViewModeChange={onViewModeChange!} />}
                {offersMore && (
                  <Chip
                    variant="icon"
                    icon={<Ellipsis />}
                    aria-label="More actions"
                    aria-haspopup="dialog"
                    onClick={() => setOpenSheet('more')}
                  />
                )}
              </>
            )
          }
        >
          {offersFilters && (
            <FiltersChip
              count={filterCount ?? countSelected(filterSections ?? [])}
              onClick={hasFiltersSheet ? () => setOpenSheet('filters') : onFiltersClick}
            />
          )}
          {chips}
          {sort && <SortChip sort={sort} onClick={() => setOpenSheet('sort')} />}
        </ChipRow>
      )}
      {activeChips}
      {hasFiltersSheet && (
        <FiltersSheet
          {...sheetState('filters')}
          sections={filterSections}
          count={filterSections ? undefined : filterCount}
          onClearAll={filterSections ? undefined : onClearFilters}
        >
          {filtersSheet}
        </FiltersSheet>
      )}
      {sort && <SortSheet {...sheetState('sort')} sort={sort} />}
      <ItemActionsSheet {...sheetState('more')} title={moreTitle} actions={moreActions}>
        {moreContent}
      </ItemActionsSheet>
      {fab && <FloatingActionButton {...fab} />}
    </div>
  )
}

function SortChip({ sort, onClick }: { sort: SortControl; onClick: () => void }) {
  // Undefined when nothing is sorted or the value matches no option; the chip then reads "Sort"
  // and announces no direction.
  const label = sort.options.find((option) => option.value === sort.value)?.label
  // Without a sort value the direction is ignored and the neutral arrows are shown.
  const Icon = !sort.value ? ArrowUpDown : sort.dir === 'asc' ? ArrowDownNarrowWide : ArrowDownWideNarrow
  const direction = sort.dir === 'asc' ? 'ascending' : 'descending'
  return (
    <Chip icon={<Icon />} aria-label={label ? `Sorted by ${label}, ${direction}` : 'Sort'} onClick={onClick}>
      {label ?? 'Sort'}
    </Chip>
  )
}

function ViewChip({ viewMode, onViewModeChange }: { viewMode: ViewMode; onViewModeChange: (mode: ViewMode) => void }) {
  // The chip shows where a tap leads, not what is on now: in 'cards' it carries the list icon and
  // "Switch to list view".
  const next = viewMode === 'cards' ? 'list' : 'cards'
  return (
    <Chip
      variant="icon"
      icon={next === 'list' ? <List /> : <LayoutGrid />}
      aria-label={next === 'list' ? 'Switch to list view' : 'Switch to card view'}
      title={next === 'list' ? 'List view' : 'Card view'}
      onClick={() => onViewModeChange(next)}
    />
  )
}
