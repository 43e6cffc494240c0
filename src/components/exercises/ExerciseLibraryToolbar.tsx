/*
 * Arranges search, filters and view mode of the exercise library for two layouts. Desk and phone
 * get the same search and view props and the same filter panel, in a popover on the desk and in a
 * sheet on phones. Everything shown is owned by the parent, which hears of changes through the
 * callbacks; dialogs are requested by kind through `onOpenDialog`.
 */
import { FileSpreadsheet, ListFilter, Trash2 } from 'lucide-react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import type { ItemAction } from '@/components/ui/ItemActions'
import { LibraryToolbar } from '@/components/ui/library/LibraryToolbar'
import { Popover, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import { MobileListToolbar } from '@/components/ui/phone/MobileListToolbar'
import type { ViewMode } from '@/components/ui/ViewToggle'
import { useOrg } from '@/hooks/core/useOrg'
import { usePhoneLayout } from '@/hooks/layout'
import { countActiveFilters, EMPTY_EXERCISE_FILTERS, type ExerciseFilters } from '@/lib/exercises/filters'
import type { MergedExercise } from '@/lib/exercises/records'
import type { Tag } from '@/lib/tags/records'
import { ExerciseFilterChips } from './ExerciseFilterChips'
import { ExerciseFilterPanel } from './ExerciseFilterPanel'

interface ExerciseLibraryToolbarProps {
  /**
   * Handed to the filter panel, which draws its choices from them; the toolbar doesn't filter the
   * list itself.
   */
  exercises: MergedExercise[]
  tags: Tag[]
  search: string
  onSearchChange: (text: string) => void
  filters: ExerciseFilters
  onFiltersChange: (filters: ExerciseFilters) => void
  viewMode: ViewMode
  onViewModeChange: (mode: ViewMode) => void
  selectedCount: number
  isOperator: boolean
  /**
   * 'edit' also serves for creating: the phone's "Create Exercise" button asks for it without
   * naming an exercise.
   */
  onOpenDialog: (kind: 'edit' | 'import' | 'bulk-delete') => void
}

/** Search, filters and view of the exercise library. On phones also what the page's header offers on the desk. */
export function ExerciseLibraryToolbar({
  exercises,
  tags,
  search,
  onSearchChange,
  filters,
  onFiltersChange,
  viewMode,
  onViewModeChange,
  selectedCount,
  isOperator,
  onOpenDialog,
}: ExerciseLibraryToolbarProps) {
  const isPhone = usePhoneLayout()
  // A permission of the organisation, separate from `isOperator`: the first decides about the
  // create button, the second about import and bulk delete.
  const canCreate = useOrg().permissions.can_edit_training
  const filterCount = countActiveFilters(filters)
  const panel = { exercises, filters, onChange: onFiltersChange, tags }
  // False when no filter is set. An element would count as present even if the chips rendered
  // nothing, so the toolbars couldn't tell that there are none.
  const chips = filterCount > 0 && <ExerciseFilterChips filters={filters} onChange={onFiltersChange} tags={tags} />
  const common = {
    searchValue: search,
    onSearchChange,
    searchPlaceholder: 'Search exercises or aliases...',
    viewMode,
    onViewModeChange,
  }

  if (!isPhone) {
    return (
      <LibraryToolbar
        {...common}
        chips={chips}
        filters={
          <Popover>
            <PopoverTrigger asChild>
              <Button variant="outline" aria-label="Filters">
                <ListFilter />
                <span className="max-lg:hidden">Filters</span>
                {filterCount > 0 && <Badge variant="secondary">{filterCount}</Badge>}
              </Button>
            </PopoverTrigger>
            <PopoverContent align="end" className="max-h-[70dvh] w-100">
              <ExerciseFilterPanel {...panel} />
            </PopoverContent>
          </Popover>
        }
      />
    )
  }

  // Built anew at each render, so pushing to it below is harmless. Users who aren't operators get
  // an empty list instead.
  const operatorActions: ItemAction[] = [
    {
      key: 'import',
      label: 'Import Spreadsheet',
      icon: <FileSpreadsheet />,
      onClick: () => onOpenDialog('import'),
    },
  ]
  // With nothing selected there is nothing to delete, so the entry is missing rather than
  // disabled. With 3 selected it reads "Delete selected (3)".
  if (selectedCount > 0) {
    operatorActions.push({
      key: 'bulk-delete',
      label: `Delete selected (${selectedCount})`,
      icon: <Trash2 />,
      destructive: true,
      onClick: () => onOpenDialog('bulk-delete'),
    })
  }
  return (
    <MobileListToolbar
      {...common}
      filterCount={filterCount}
      filtersSheet={<ExerciseFilterPanel {...panel} showHeading={false} className="px-2" />}
      onClearFilters={() => onFiltersChange({ ...EMPTY_EXERCISE_FILTERS })}
      moreTitle="Exercise Library"
      moreActions={isOperator ? operatorActions : []}
      activeChips={chips}
      fab={canCreate ? { label: 'Create Exercise', onClick: () => onOpenDialog('edit') } : undefined}
    />
  )
}
