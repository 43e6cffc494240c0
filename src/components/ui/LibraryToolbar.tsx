/*
 * Lays out the controls above a library in one of two ways. On a phone all of it is handed to
 * `MobileListToolbar`; otherwise search, filters and view toggle share a row with the chips below.
 * It keeps no state: text and view mode come from the caller and go back through callbacks.
 */
import { Search } from 'lucide-react'
import type { ReactNode } from 'react'
import { usePhoneLayout } from '@/hooks/layout'
import { Input } from './Input'
import { MobileListToolbar, type MobileListToolbarProps } from './MobileListToolbar'
import { PageContainer } from './PageContainer'
import { ViewToggle } from './ViewToggle'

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
  // The phone takes the whole rest object. The desk layout uses just these two, so
  // `filterSections`, `sort`, `fab` and `moreActions` have no effect there.
  const { viewMode, onViewModeChange } = phoneControls
  const search = { searchValue, onSearchChange, searchPlaceholder }
  if (usePhoneLayout()) {
    // The names shift here: the filters in force go in as `activeChips`, while `phoneChips`
    // becomes `chips`. `filters` isn't passed on.
    return <MobileListToolbar {...search} {...phoneControls} chips={phoneChips} activeChips={chips} />
  }
  return (
    <PageContainer className="flex flex-col gap-3 md:p-4">
      <div className="flex items-center gap-2 max-md:flex-wrap">
        <div className="relative min-w-0 flex-1 max-md:basis-full">
          <Search className="pointer-events-none absolute top-1/2 left-3 size-4 -translate-y-1/2 text-muted-foreground" />
          <Input
            type="search"
            className="pl-9"
            placeholder={searchPlaceholder}
            aria-label={searchPlaceholder}
            value={searchValue}
            onChange={(event) => onSearchChange(event.target.value)}
          />
        </div>
        {filters}
        {viewMode && onViewModeChange && <ViewToggle viewMode={viewMode} onViewModeChange={onViewModeChange} />}
      </div>
      {chips}
    </PageContainer>
  )
}
