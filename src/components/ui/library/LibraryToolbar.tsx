import type { ReactNode } from 'react'
import { usePhoneLayout } from '@/hooks/layout'
import { MobileListToolbar, type MobileListToolbarProps } from '../phone/MobileListToolbar'
import { SearchField } from '../SearchField'
import { ViewToggle } from '../ViewToggle'

interface LibraryToolbarProps
  extends Pick<
    MobileListToolbarProps,
    'viewMode' | 'onViewModeChange' | 'filterSections' | 'sort' | 'fab' | 'moreActions'
  > {
  searchValue: string
  onSearchChange: (text: string) => void
  searchPlaceholder?: string
  /** The filters on the desk, as a rule a `LibraryFilterPopover`. Phones make a sheet from `filterSections`. */
  filters?: ReactNode
  /** The filters in force, as a rule `ActiveFilterChips`. */
  chips?: ReactNode
  /** More chips for the phone's chip row. */
  phoneChips?: ReactNode
}

/** Search, filters and view of a library. */
export function LibraryToolbar({
  searchValue,
  onSearchChange,
  searchPlaceholder = 'Search...',
  filters,
  chips,
  phoneChips,
  ...phoneControls
}: LibraryToolbarProps) {
  const { viewMode, onViewModeChange } = phoneControls
  const search = { searchValue, onSearchChange, searchPlaceholder }
  if (usePhoneLayout()) {
    return <MobileListToolbar {...search} {...phoneControls} chips={phoneChips} activeChips={chips} />
  }
  return (
    <div className="flex flex-col gap-3">
      <div className="flex items-center gap-2 max-md:flex-wrap">
        <SearchField
          className="flex-1 max-md:basis-full"
          placeholder={searchPlaceholder}
          value={searchValue}
          onChange={onSearchChange}
        />
        {filters}
        {viewMode && onViewModeChange && <ViewToggle viewMode={viewMode} onViewModeChange={onViewModeChange} />}
      </div>
      {chips}
    </div>
  )
}
