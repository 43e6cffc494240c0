/*
 * Lists foods with search, filters, paging and counts, and starts everything that can be done to
 * them. useFoodTable owns the search, filters and page and returns the rows to show; the phone and
 * desktop controls write to that same state. Whatever is chosen on a row comes back through one
 * handler, which either opens a dialog with that food as its subject or sends a change at once.
 * The dialogs stand once at the end of the page rather than in each row. The editor and the
 * spreadsheet import are imported on demand and mounted after they are first opened.
 */
import { FileSpreadsheet, ListFilter, Plus } from 'lucide-react'
import { Suspense, useCallback, useRef } from 'react'
import type { FoodAction } from '@/components/foods/FoodActions'
import { FoodDetailDialog } from '@/components/foods/FoodDetailDialog'
import { FoodFilterPanel } from '@/components/foods/FoodFilterPanel'
import { FoodStats } from '@/components/foods/FoodStats'
import { FoodTable } from '@/components/foods/FoodTable'
import { FoodImportDialogs } from '@/components/foods/import/FoodImportDialogs'
import { ImportFoodsButton } from '@/components/foods/import/ImportFoodsButton'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { PageHeader } from '@/components/ui/PageHeader'
import { Pagination } from '@/components/ui/Pagination'
import { MobileListToolbar } from '@/components/ui/phone/MobileListToolbar'
import { SheetSectionLabel } from '@/components/ui/phone/SheetRow'
import { preloadable } from '@/components/ui/preloadable'
import { SearchField } from '@/components/ui/SearchField'
import { Sheet, SheetContent, SheetTitle } from '@/components/ui/Sheet'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { useArchiveFood, useResetFood, useTogglePreferredFood } from '@/hooks/foods/useFoodChanges'
import { useFoodImport } from '@/hooks/foods/useFoodImport'
import { useFoodTable } from '@/hooks/foods/useFoodTable'
import { useIsWideScreen, usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import { useLatest } from '@/hooks/useLatest'
import { FOOD_SEARCH_LIMIT } from '@/lib/foods/cache'
import { countFoodFilters, NO_FOOD_FILTERS } from '@/lib/foods/foodTable'
import type { NormalizedFood } from '@/lib/foods/records'

/**
 * The loader hands over the component itself, so a named export is picked out here and a default
 * export below. Both are rendered inside the Suspense at the end of the page, which covers the
 * time until their code is there.
 */
const FoodEditorDialog = preloadable(
  async () => (await import('@/components/foods/editor/FoodEditorDialog')).FoodEditorDialog,
)
const ImportTemplateModal = preloadable(async () => (await import('@/components/import/ImportTemplateModal')).default)

/**
 * Shared by the phone and desktop fields. The tests find the field by this exact text.
 */
const SEARCH_PLACEHOLDER = 'Search foods by name or tag...'

/** The platform's foods and the organisation's own. */
export default function FoodDatabase() {
  const isPhone = usePhoneLayout()
  const isWide = useIsWideScreen()
  const carbBasis = useCarbDisplayBasis()
  const table = useFoodTable()
  const { filters, setFilters, search, setSearch } = table
  // One number for the badge, the phone toolbar and the choice of the empty text, so the three
  // agree.
  const filterCount = countFoodFilters(filters)

  const archiveFood = useArchiveFood()
  const togglePreferred = useTogglePreferredFood()
  const resetFood = useResetFood()
  // Called once, with the result passed to both the import button and the import dialogs, so that
  // what starts at the button is reported in the dialogs.
  const foodImport = useFoodImport()
  const profile = useDialog<NormalizedFood>()
  // The subject tells two uses apart: null opens an empty editor for a new food, and a food opens
  // it for editing. FoodEditorDialog takes undefined for a new one, hence the `??` where it is
  // rendered.
  const editor = useDialog<NormalizedFood | null>()
  const archive = useDialog<NormalizedFood>()
  const filterSheet = useDialog()
  const spreadsheet = useDialog()

  // 'preferred' sends the state that is wanted, the opposite of what the row shows, and not a bare
  // "toggle". 'reset' does nothing for a food without an overrideId, as there is no customisation
  // to take back. An action missing from these lines is silently ignored, so a new FoodAction
  // needs its own.
  const act = useLatest((action: FoodAction, food: NormalizedFood) => {
    if (action === 'profile') profile.show(food)
    if (action === 'edit') editor.show(food)
    if (action === 'archive') archive.show(food)
    if (action === 'preferred') togglePreferred.mutate({ id: food.id, isPreferred: !food.isPreferred })
    if (action === 'reset' && food.overrideId) resetFood.mutate(food)
  })
  // Looks up `act.current` at the moment of the click instead of holding the function of one
  // render. The table therefore gets the same `onAction` for as long as `act` is the same, while
  // the handler behind it can change.
  const handleAction = useCallback((action: FoodAction, food: NormalizedFood) => act.current(action, food), [act])

  // The page numbers stand below the foods, and the next hundred begin at the top.
  const list = useRef<HTMLDivElement>(null)
  // `scroll-mt-4` on the list's element leaves a little room above it when it is scrolled to.
  function handlePageChange(page: number) {
    table.setPage(page)
    list.current?.scrollIntoView({ block: 'start' })
  }

  // The order decides which advice is given. A search for "tofu" with "Preferred only" on blames
  // the search; without a search the same filter gets its own hint, and other filters get the
  // general one. Only with neither is the database called empty. Spaces alone don't count as a
  // search.
  function emptyText() {
    if (search.trim()) return 'No foods found matching your search.'
    if (filters.preferredOnly) return 'No preferred foods found. Try disabling "Preferred only" filter.'
    return filterCount > 0 ? 'No foods match your filters. Try adjusting them.' : 'No foods in the database yet.'
  }

  // The filter panel can stand in three places: the phone's filter sheet, the side column of a
  // wide screen, and the sheet behind the Filters button in between. All take these props, so the
  // filters survive a change of layout.
  const panel = { filters, onChange: setFilters }
  // The phone layout goes before the width, so a wide phone gets no side column. The counts are
  // passed as loading after a failed load too, so they aren't presented as the size of an empty
  // database. The archive dialog gets its subject when it is opened, which is why confirming may
  // rely on it, and it is handed the promise of the change.
  return (
    <div className="flex flex-col gap-4 phone:gap-3">
      <PageHeader
        title="Food Database"
        subtitle="Browse and manage your food nutrition database"
        actions={
          !isPhone && (
            <>
              <ImportFoodsButton foodImport={foodImport} />
              <Button variant="outline" onClick={() => spreadsheet.show()}>
                <FileSpreadsheet />
                Import Spreadsheet
              </Button>
              <Button onClick={() => editor.show(null)}>
                <Plus />
                Add Food
              </Button>
            </>
          )
        }
      />
      <FoodStats counts={table.counts} isLoading={table.isLoading || table.isError} />

      {isPhone ? (
        <MobileListToolbar
          searchValue={search}
          onSearchChange={setSearch}
          searchPlaceholder={SEARCH_PLACEHOLDER}
          filterCount={filterCount}
          filtersSheet={<FoodFilterPanel {...panel} showHeading={false} className="px-2" />}
          onClearFilters={() => setFilters(NO_FOOD_FILTERS)}
          moreTitle="Import"
          moreActions={[
            {
              label: 'Import Spreadsheet',
              sublabel: 'From the spreadsheet template',
              icon: <FileSpreadsheet />,
              // Wrapped so that no click event reaches `show`, whose argument is the subject of a
              // dialog.
              onClick: () => spreadsheet.show(),
            },
          ]}
          moreContent={
            <>
              <SheetSectionLabel>Food sources</SheetSectionLabel>
              <ImportFoodsButton foodImport={foodImport} className="w-full" />
            </>
          }
          fab={{ label: 'Add Food', onClick: () => editor.show(null) }}
        />
      ) : (
        <div className="flex items-center gap-2">
          <SearchField
            value={search}
            onChange={setSearch}
            placeholder={SEARCH_PLACEHOLDER}
            className="max-w-120 flex-1"
          />
          {!isWide && (
            <Button variant="outline" onClick={() => filterSheet.show()}>
              <ListFilter />
              Filters
              {filterCount > 0 && <Badge variant="secondary">{filterCount}</Badge>}
            </Button>
          )}
        </div>
      )}

      <div className="flex items-start gap-4">
        {isWide && !isPhone && (
          <aside className="sticky top-4 max-h-[calc(100dvh-2rem)] w-52 shrink-0 overflow-y-auto overscroll-contain">
            <FoodFilterPanel {...panel} />
          </aside>
        )}
        <div ref={list} className="flex min-w-0 flex-1 scroll-mt-4 flex-col gap-3">
          {table.isError ? (
            <LoadFailed what="Foods" onRetry={table.refetch} />
          ) : (
            <FoodTable
              foods={table.shown}
              isLoading={table.isLoading}
              emptyText={emptyText()}
              carbBasis={carbBasis}
              isTogglingPreferred={togglePreferred.isPending}
              onAction={handleAction}
            />
          )}
          {table.isCutOff && (
            <p className="text-muted-foreground text-xs">
              Showing the first {FOOD_SEARCH_LIMIT} matches. Type a more specific search to find the rest.
            </p>
          )}
          {!table.isLoading && table.pageCount > 1 && (
            <div data-pinned className="flex flex-wrap items-center justify-between gap-2">
              <p className="text-muted-foreground text-xs tabular-nums">
                Showing {table.range} of {table.total}
              </p>
              <Pagination page={table.page} pageCount={table.pageCount} onPageChange={handlePageChange} />
            </div>
          )}
        </div>
      </div>

      <Sheet {...filterSheet.props}>
        <SheetContent aria-describedby={undefined}>
          <SheetTitle>Filter Foods</SheetTitle>
          <FoodFilterPanel {...panel} />
        </SheetContent>
      </Sheet>
      <FoodDetailDialog {...profile.props} food={profile.subject} onEdit={editor.show} />
      <ConfirmDialog
        {...archive.props}
        title="Archive Food"
        description={`Are you sure you want to archive "${archive.subject?.name}"? It will no longer appear in search or in the builders. Plans and recipes that already use it keep it. There is no restore for archived foods yet.`}
        confirmLabel="Archive"
        destructive
        onConfirm={() => archiveFood.mutateAsync(archive.subject!.id)}
      />
      <FoodImportDialogs foodImport={foodImport} />
      <Suspense>
        {editor.wasOpened && <FoodEditorDialog {...editor.props} editFood={editor.subject ?? undefined} />}
        {spreadsheet.wasOpened && <ImportTemplateModal {...spreadsheet.props} preselectedType="food_library" />}
      </Suspense>
    </div>
  )
}
