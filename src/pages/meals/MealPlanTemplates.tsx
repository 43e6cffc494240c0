/*
 * Lists reusable meal plans as cards or as a table, with search, filters, bulk actions and
 * assignment to clients. The library hook holds the plans, the selection, the narrowing and the
 * mutations; this page adds the view mode and the dialogs, and wires them together. Phone and wide
 * layouts set the same library state through different controls. An opened plan goes to the
 * preview or straight to the editor by its type, and assignment works on the array of plans handed
 * to its dialog.
 */
import { Plus, SearchX, UtensilsCrossed } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { LibraryFilterPanel, LibraryFilters } from '@/components/meals/library/LibraryFilters'
import { CreatePlanChooser } from '@/components/meals/templates/CreatePlanChooser'
import { PlanTemplateCards } from '@/components/meals/templates/PlanTemplateCards'
import { PlanTemplateTable } from '@/components/meals/templates/PlanTemplateTable'
import { PLAN_TYPE_FILTERS, type PlanTypeFilter } from '@/components/meals/templates/planTypes'
import { TemplatePreviewDialog } from '@/components/meals/templates/TemplatePreviewDialog'
import { MainPlanNote } from '@/components/nutrition/template/MainPlanNote'
import { PlanAllergens } from '@/components/nutrition/template/PlanAllergens'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { Chip } from '@/components/ui/Chip'
import { EmptyState } from '@/components/ui/EmptyState'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { AssignToClientsModal } from '@/components/ui/library/AssignToClientsModal'
import { BulkActionBar } from '@/components/ui/library/BulkActionBar'
import { LibrarySkeletonGrid } from '@/components/ui/library/LibrarySkeletonGrid'
import { useItemHandlers } from '@/components/ui/library/useItemHandlers'
import { PageHeader } from '@/components/ui/PageHeader'
import { ChoiceSheet } from '@/components/ui/phone/ChoiceSheet'
import { MobileListToolbar } from '@/components/ui/phone/MobileListToolbar'
import { SearchField } from '@/components/ui/SearchField'
import { Tabs, TabsList, TabsTrigger } from '@/components/ui/Tabs'
import { type ViewMode, ViewToggle } from '@/components/ui/ViewToggle'
import { usePhoneLayout } from '@/hooks/layout'
import { usePlanTemplates } from '@/hooks/meals/usePlanTemplates'
import { useDialog } from '@/hooks/useDialog'
import { path } from '@/lib/core/request'
import { NO_LIBRARY_FILTERS } from '@/lib/meals/libraryFilters'
import type { NutritionPlan } from '@/lib/nutrition/plans'

/** The coach's meal plans, to use again for any client, and those of the platform. */
export default function MealPlanTemplates() {
  const isPhone = usePhoneLayout()
  const navigate = useNavigate()
  // Kept in the component's state alone, so the page starts with cards again each time it is
  // mounted.
  const [viewMode, setViewMode] = useState<ViewMode>('cards')
  const library = usePlanTemplates()
  const { query, plans, selection, selected, duplication, deletion, renaming } = library
  const chooser = useDialog()
  const preview = useDialog<NutritionPlan>()
  // The subject is the list of plans taken at the moment the dialog was opened. The texts, the
  // allergens and the assignment itself all read this list and not the live selection, so they
  // speak of the same plans.
  const assignment = useDialog<NutritionPlan[]>()
  // The modal is rendered even before anything was chosen, so a missing subject becomes an empty
  // list. The wording turns on the length: 3 plans name their number, while 0 or 1 takes the
  // singular sentence.
  const given = assignment.subject ?? []
  // Shared by the header button, the phone's floating button and the empty state, so that label
  // and action stay the same in all three.
  const add = { label: 'Create Nutrition Plan', onClick: () => chooser.show() }

  // The one way into the editor, used when a plan is opened, from its edit action and from the
  // preview.
  const edit = (id: string) => navigate(path`/nutrition/plan/edit/${id}`)
  // Cards and table receive this same set of handlers, so an action behaves alike in both views.
  const handlers = useItemHandlers<NutritionPlan>({
    // A structured plan is shown in the preview first; a plan of any other type has no preview
    // here and opens in the editor at once.
    onOpen: (plan) => (plan.plan_type === 'structured' ? preview.show(plan) : edit(plan.id)),
    onEdit: edit,
    onToggle: selection.toggle,
    onDuplicate: (id) => duplication.mutate(id),
    onDelete: (id) => deletion.mutate(id),
  })

  // The blocks below follow the query: a skeleton while there is no data yet, an error card when
  // the first load failed, and an empty state when data came but no plan is left to show. A failed
  // refetch is not a loading error, so it leaves the list in place. When the list is empty,
  // isNarrowed decides whether to offer clearing the search and filters or creating a first
  // template.
  return (
    <div className="flex flex-col gap-4 phone:gap-3">
      <PageHeader
        title="Meal Plan Templates"
        subtitle="Create and manage reusable meal plan templates"
        actions={
          !isPhone && (
            <Button onClick={add.onClick}>
              <Plus />
              {add.label}
            </Button>
          )
        }
      />
      {isPhone ? (
        <MobileListToolbar
          searchValue={library.search}
          onSearchChange={library.setSearch}
          searchPlaceholder="Search templates..."
          filtersSheet={<LibraryFilters filters={library.filters} onChange={library.setFilters} hidesCategories />}
          filterCount={library.filterCount}
          onClearFilters={() => library.setFilters(NO_LIBRARY_FILTERS)}
          chips={<PlanTypeChip type={library.type as PlanTypeFilter} onChange={library.setType} />}
          viewMode={viewMode}
          onViewModeChange={setViewMode}
          fab={add}
        />
      ) : (
        <div className="flex flex-wrap items-center gap-2">
          <Tabs value={library.type} onValueChange={(type) => library.setType(type as PlanTypeFilter)}>
            <TabsList aria-label="Plan type">
              {PLAN_TYPE_FILTERS.map(({ value, label, icon: Icon }) => (
                <TabsTrigger key={value} value={value}>
                  <Icon />
                  {label}
                </TabsTrigger>
              ))}
            </TabsList>
          </Tabs>
          <SearchField
            placeholder="Search templates..."
            value={library.search}
            onChange={library.setSearch}
            className="min-w-48 flex-1"
          />
          <LibraryFilterPanel filters={library.filters} onChange={library.setFilters} hidesCategories />
          <ViewToggle viewMode={viewMode} onViewModeChange={setViewMode} />
        </div>
      )}

      {query.isPending && <LibrarySkeletonGrid />}
      {query.isLoadingError && (
        <Card>
          <LoadFailed what="Meal plan templates" error={query.error} onRetry={query.refetch} busy={query.isFetching} />
        </Card>
      )}
      {query.data && plans.length === 0 && (
        <Card>
          {library.isNarrowed ? (
            <EmptyState
              icon={<SearchX />}
              title="No templates match"
              description="Nothing matches this search, tab or filter."
            >
              <Button variant="outline" size="sm" onClick={library.showAll}>
                Clear search and filters
              </Button>
            </EmptyState>
          ) : (
            <EmptyState
              icon={<UtensilsCrossed />}
              title="No meal plan templates yet"
              description="Create your first nutrition plan template to get started."
              action={add}
            />
          )}
        </Card>
      )}
      {plans.length > 0 && viewMode === 'cards' && (
        <PlanTemplateCards plans={plans} selectedIds={selection.selectedIds} handlers={handlers} />
      )}
      {plans.length > 0 && viewMode === 'list' && (
        <PlanTemplateTable
          plans={plans}
          selection={selection}
          handlers={handlers}
          onRename={(id, name, seen) => renaming.mutateAsync({ id, name, was: { name: seen } })}
          isDuplicating={duplication.isPending}
          isDeleting={deletion.isPending}
        />
      )}

      <BulkActionBar
        count={selection.selectedCount}
        entityLabel="template"
        busy={library.isBusy}
        onClear={selection.clear}
        onDuplicate={library.duplicateSelected}
        onAssign={() => assignment.show(selected)}
        onDelete={() => void library.deleteSelected()}
      />
      <CreatePlanChooser {...chooser.props} />
      {preview.subject && (
        <TemplatePreviewDialog
          {...preview.props}
          plan={preview.subject}
          onEdit={() => {
            // The preview is closed before the page changes, so the dialog is not left open over
            // the move to the editor.
            preview.close()
            // The dialog renders only with a subject, but TypeScript does not carry that check
            // into a callback, hence the assertion.
            edit(preview.subject!.id)
          }}
        />
      )}
      <AssignToClientsModal
        {...assignment.props}
        right="can_edit_nutrition"
        description={
          <>
            {given.length > 1
              ? `Each client gets their own copy of the ${given.length} selected plans`
              : 'Each client gets their own copy of this plan'}
            <PlanAllergens plans={given} />
          </>
        }
        onAssign={(clientIds) => library.assign(clientIds, given)}
        extra={<MainPlanNote plans={given} />}
      />
    </div>
  )
}

interface PlanTypeChipProps {
  /**
   * The page casts the library's type to this union, so the compiler does not check that the value
   * is one of the filters.
   */
  type: PlanTypeFilter
  onChange: (type: PlanTypeFilter) => void
}

/**
 * Stands in for the tabs on a phone: the chip shows the current type and opens a sheet with the
 * same list of filters, so a new entry in PLAN_TYPE_FILTERS turns up in both layouts.
 */
function PlanTypeChip({ type, onChange }: PlanTypeChipProps) {
  const sheet = useDialog()
  // Relies on an entry for every value of PlanTypeFilter. For a value without one, find gives
  // undefined and the destructuring throws while rendering.
  const { label, icon: Icon } = PLAN_TYPE_FILTERS.find(({ value }) => value === type)!
  // With 'all' the chip keeps its neutral picker look; any other type makes it primary, to show
  // that the list is narrowed. The filters hold their icons as components, so they are turned into
  // elements for the sheet.
  return (
    <>
      <Chip variant={type === 'all' ? 'picker' : 'primary'} icon={<Icon />} onClick={() => sheet.show()}>
        {label}
      </Chip>
      <ChoiceSheet
        {...sheet.props}
        title="Plan type"
        options={PLAN_TYPE_FILTERS.map((option) => ({ ...option, icon: <option.icon /> }))}
        value={type}
        onChange={(value) => onChange(value as PlanTypeFilter)}
      />
    </>
  )
}
