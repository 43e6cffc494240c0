/*
 * Joins the parts of a library page around one view of the items. The view narrows and sorts them
 * and holds the selection; the cards or the table draw what it shows, and clicks come back through
 * the shared handlers. These open a dialog, navigate, or run an action on the server. Actions on
 * several items work on the ticked ones among those shown, and the selection is dropped once such
 * an action is through, so a failed deletion or tagging can be repeated.
 */
import { useQuery } from '@tanstack/react-query'
import { Plus } from 'lucide-react'
import { Suspense } from 'react'
import { useNavigate } from 'react-router'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useRefusal, useViewOnly } from '@/hooks/core/useViewOnly'
import { usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import { usePersistedState } from '@/hooks/usePersistedState'
import { tagsQuery } from '@/lib/tags/cache'
import { Button } from '../Button'
import { Card } from '../Card'
import { EmptyState } from '../EmptyState'
import { LoadFailed } from '../LoadFailed'
import { PageHeader } from '../PageHeader'
import { BulkTagDialog } from '../tags/BulkTagDialog'
import type { ViewMode } from '../ViewToggle'
import { ActiveFilterChips } from './ActiveFilterChips'
import { BulkActionBar } from './BulkActionBar'
import type { FilterOption } from './filterSections'
import { LibraryFilterPopover } from './LibraryFilterPopover'
import { LibrarySkeletonGrid } from './LibrarySkeletonGrid'
import { LibraryToolbar } from './LibraryToolbar'
import type { LibraryItem, LibrarySettings } from './settings'
import { TemplateCards } from './TemplateCards'
import { TemplateTable } from './TemplateTable'
import { useItemHandlers } from './useItemHandlers'
import { useLibraryActions } from './useLibraryActions'
import { useLibraryView } from './useLibraryView'

/**
 * One array for all renders. A fresh [] each time would look like a new list to whatever compares
 * items by identity.
 */
const NO_ITEMS: never[] = []

interface TemplateLibraryProps<Item extends LibraryItem> {
  settings: LibrarySettings<Item>
  /** Missing until they are loaded. */
  items: Item[] | undefined
  /** Why they could not be loaded. */
  error?: unknown
  onRetry: () => unknown
  /** By filter: what it offers beyond the items' own values. */
  filterOptions?: Record<string, readonly FilterOption[]>
}

/** The page of a library of templates: to find, look at, copy, tag, give to clients and delete them. */
export function TemplateLibrary<Item extends LibraryItem>({
  settings,
  items,
  error,
  onRetry,
  filterOptions,
}: TemplateLibraryProps<Item>) {
  const { words, calls, tagCategory, icon: Icon, Preview, Assign, DeletionNote } = settings
  const isPhone = usePhoneLayout()
  const navigate = useNavigate()
  const [viewMode, setViewMode] = usePersistedState<ViewMode>(settings.viewKey, 'cards')
  const view = useLibraryView(items ?? NO_ITEMS, settings, filterOptions)
  const { shown, selection, filterSections, sort } = view
  const actions = useLibraryActions(calls, words)

  const preview = useDialog<Item>()
  // Serves both ways of assigning, from one item's menu and from the bar. isBulk remembers which
  // it was, for when the assignment is done.
  const assignment = useDialog<{ items: Item[]; isBulk: boolean }>()
  const tagging = useDialog()
  const orgId = useOrgId()
  // Fetches nothing until the tag dialog is open and the organisation is known.
  const tags = useQuery({ ...tagsQuery(orgId, tagCategory), enabled: tagging.props.open && Boolean(orgId) })

  const previewed = preview.subject
  // Filtering the shown items, rather than reading the set of ids, puts the selection in page
  // order: ticking Push day and then Pull day still yields Pull day first if it stands higher.
  const selected = shown.filter((item) => selection.isSelected(item.id))
  const selectedIds = selected.map((item) => item.id)
  // canAdd is settled while rendering and decides whether adding is offered at all. refuses() is
  // asked at the moment of an action, and a truthy answer stops it.
  const canAdd = useViewOnly(settings.right) === null
  const refuses = useRefusal(settings.right)
  const add = canAdd ? { label: words.newItem, onClick: () => navigate(settings.newPath) } : undefined
  const edit = (id: string) => navigate(settings.editPath(id))

  const handlers = useItemHandlers<Item>({
    onOpen: preview.show,
    onToggle: selection.toggle,
    onEdit: edit,
    // The || runs the action only if refuses() returns something falsy.
    onDuplicate: (id) => refuses() || actions.duplicate(id),
    onDelete: (id) => refuses() || actions.remove(id),
    onAssign: Assign && ((item) => assignment.show({ items: [item], isBulk: false })),
    DeletionNote,
  })

  // While items are missing, an error decides between the failure card and the skeleton. Once they
  // are there the error no longer counts, and a failed reload leaves the list standing. An empty
  // result reads differently when a search or filter caused it: then clearing is offered instead
  // of adding.
  return (
    <div className="flex flex-col gap-4 phone:gap-3">
      <PageHeader
        title={settings.title}
        subtitle={settings.subtitle}
        actions={
          !isPhone &&
          add && (
            <Button onClick={add.onClick}>
              <Plus />
              {add.label}
            </Button>
          )
        }
      />
      <LibraryToolbar
        searchValue={view.search}
        onSearchChange={view.onSearch}
        searchPlaceholder={words.search}
        filters={<LibraryFilterPopover sections={filterSections} />}
        chips={<ActiveFilterChips sections={filterSections} />}
        viewMode={viewMode}
        onViewModeChange={setViewMode}
        filterSections={filterSections}
        sort={sort}
        fab={add}
      />

      {!items && !error && <LibrarySkeletonGrid />}
      {!items && Boolean(error) && (
        <Card>
          <LoadFailed what={settings.title} error={error} onRetry={onRetry} />
        </Card>
      )}
      {items && shown.length === 0 && (
        <Card>
          <EmptyState
            icon={<Icon />}
            {...(view.isNarrowed ? words.noMatch : words.empty)}
            action={view.isNarrowed || !add ? undefined : { ...add, label: words.empty.action ?? add.label }}
            hasActiveFilters={view.isNarrowed}
            onClearFilters={view.clearFilters}
          />
        </Card>
      )}
      {shown.length > 0 && viewMode === 'cards' && (
        <TemplateCards settings={settings} items={shown} selectedIds={selection.selectedIds} handlers={handlers} />
      )}
      {shown.length > 0 && viewMode === 'list' && <TemplateTable settings={settings} view={view} handlers={handlers} />}

      <BulkActionBar
        count={selection.selectedCount}
        entityLabel={words.item}
        busy={actions.busy}
        onClear={selection.clear}
        onDuplicate={async () => {
          // The refusal has to come before the selection is cleared, or a user without the right
          // would lose the ticks for nothing. After copying, they are cleared even if some copies
          // failed: with 2 of 3 made, repeating the whole selection would double those two.
          if (refuses()) return
          await actions.duplicateMany(selectedIds)
          selection.clear()
        }}
        deleteNote={DeletionNote && <DeletionNote ids={selectedIds} />}
        onEditTags={tagCategory && (() => tagging.show())}
        onAssign={Assign && (() => assignment.show({ items: selected, isBulk: true }))}
        onDelete={async () => {
          // removeMany answers whether it succeeded, and a falsy answer keeps the ticks for
          // another try.
          if (!refuses() && (await actions.removeMany(selectedIds))) selection.clear()
        }}
      />
      <BulkTagDialog
        {...tagging.props}
        right={settings.right}
        tags={tags.data}
        onRetryTags={tags.isError ? tags.refetch : undefined}
        count={selection.selectedCount}
        entityLabel={words.item}
        onApply={async (mode, tagIds) => {
          // A rejection skips the clearing and passes on to the dialog, which shows the error and
          // stays open.
          await actions.tagMany(selectedIds, mode, tagIds)
          selection.clear()
        }}
      />
      <Suspense>
        {previewed && (
          <Preview
            {...preview.props}
            item={previewed}
            onEdit={() => {
              preview.close()
              edit(previewed.id)
            }}
          />
        )}
        {Assign && assignment.subject && (
          <Assign
            {...assignment.props}
            items={assignment.subject.items}
            onAssigned={() => {
              // Assigning a single item from its menu leaves the ticks on other items alone.
              if (assignment.subject?.isBulk) selection.clear()
            }}
          />
        )}
      </Suspense>
    </div>
  )
}
