/*
 * Lists the exercises that an organisation can use and lets people search, filter, tick and act on
 * them. The loaded list loses its archived entries first, then passes through useFilteredExercises
 * and is cut to a limit, so cards and table draw the same slice. A change of search, filters or
 * view mode resets that limit. Selection works on the whole unarchived list instead, so ticks can
 * outlast a search. Actions from header, toolbar and items meet in openDialog, whose single
 * subject decides which dialog at the bottom is open.
 */
import { useQuery } from '@tanstack/react-query'
import { Dumbbell, FileSpreadsheet, Plus, Trash2 } from 'lucide-react'
import { Suspense, useCallback, useMemo, useState } from 'react'
import { ExerciseCard } from '@/components/exercises/ExerciseCard'
import { ExerciseConfirmations } from '@/components/exercises/ExerciseConfirmations'
import { ExerciseLibraryToolbar } from '@/components/exercises/ExerciseLibraryToolbar'
import { ExerciseTable } from '@/components/exercises/ExerciseTable'
import { ReferenceVideosDialog } from '@/components/exercises/ReferenceVideos'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { EmptyState } from '@/components/ui/EmptyState'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { LIBRARY_GRID_CLASS, LibrarySkeletonGrid } from '@/components/ui/library/LibrarySkeletonGrid'
import { PageHeader } from '@/components/ui/PageHeader'
import { preloadable } from '@/components/ui/preloadable'
import type { ViewMode } from '@/components/ui/ViewToggle'
import { useAuth } from '@/hooks/core/useAuth'
import { useOrg } from '@/hooks/core/useOrg'
import { useExerciseLibrary } from '@/hooks/exercises/useExerciseLibrary'
import { useFilteredExercises } from '@/hooks/exercises/useFilteredExercises'
import { usePhoneLayout } from '@/hooks/layout'
import { useTags } from '@/hooks/tags/useTags'
import { useDialog } from '@/hooks/useDialog'
import { useListSelection } from '@/hooks/useListSelection'
import { platformVideosQuery } from '@/lib/exercises/cache'
import { countActiveFilters, EMPTY_EXERCISE_FILTERS, type ExerciseFilters } from '@/lib/exercises/filters'
import type { MergedExercise } from '@/lib/exercises/records'
import type { PlatformReferences } from '@/lib/exercises/references'

/**
 * Loaded by dynamic import and so possibly not there at first, which is why both modals are
 * rendered inside Suspense below.
 */
const CreateExerciseModal = preloadable(
  async () => (await import('@/components/exercises/CreateExerciseModal')).default,
)
const ImportTemplateModal = preloadable(async () => (await import('@/components/import/ImportTemplateModal')).default)

/**
 * The visible limit grows from 60 to 180 and then 300. With 61 matches the first step hides one
 * and the second shows them all, because slice stops at the end of the list.
 */
const EXERCISE_PAGE_SIZE = 60
const MORE_EXERCISES = 120
const FIRST_CARDS = 15
/**
 * One shared object, so the fallback keeps its identity between renders while no references are
 * loaded.
 */
const NO_REFERENCES: PlatformReferences = {}

type LibraryDialog = 'edit' | 'reset' | 'delete' | 'bulk-delete' | 'videos' | 'import'

/** Every exercise that the organisation can use. */
export default function ExerciseLibrary() {
  const isPhone = usePhoneLayout()
  // Compared strictly, so a user who is not loaded yet counts as no operator.
  const isOperator = useAuth().user?.is_super_admin === true
  const canCreate = useOrg().permissions.can_edit_training
  const { exercises: everything, isLoading: isListLoading, isError, refetch } = useExerciseLibrary()
  // Archived entries go before anything else sees the list: toolbar, filters and selection start
  // from the same remainder.
  const exercises = useMemo(() => everything.filter((exercise) => !exercise.is_archived), [everything])
  const { data: references = NO_REFERENCES } = useQuery(platformVideosQuery)
  const { data: tags = [] } = useTags('exercise')

  const [search, setSearch] = useState('')
  const [filters, setFilters] = useState<ExerciseFilters>({ ...EMPTY_EXERCISE_FILTERS })
  const [viewMode, setViewMode] = useState<ViewMode>('cards')
  const [limit, setLimit] = useState(EXERCISE_PAGE_SIZE)
  // Takes the ids of the unarchived list, not of the filtered one. Ticking Lunge and then
  // searching for squat therefore keeps Lunge selected. The memo hands over the same array until
  // the exercises change.
  const selection = useListSelection(useMemo(() => exercises.map((exercise) => exercise.id), [exercises]))
  const { selectedIds } = selection
  // One dialog state serves the whole page. The subject names the kind and, where an action
  // concerns a single one, the exercise; "edit" without an exercise comes from the Create button.
  const { subject: dialog, props: dialogProps, show } = useDialog<{ kind: LibraryDialog; exercise?: MergedExercise }>()

  const { found: listed, isLoading: areTagsLoading } = useFilteredExercises(exercises, filters, search)
  // Tags count as loading too; otherwise the empty state could appear before the filtered list is
  // complete.
  const isLoading = isListLoading || areTagsLoading
  // Ticked exercises outside this slice count as hidden in the delete question, whether a filter
  // or the limit keeps them out: with 3 ticked and 1 of them in the slice, hiddenCount is 3 - 1 =
  // 2.
  const shown = listed.slice(0, limit)

  /** Another list starts from its top. */
  const startingOver =
    <T,>(change: (value: T) => void) =>
    (value: T) => {
      // React batches both updates into one render, so a new search is not drawn with the old
      // limit. If "Load more" had raised it to 180, the next typed letter takes it back to 60.
      change(value)
      setLimit(EXERCISE_PAGE_SIZE)
    }
  const handleSearch = startingOver(setSearch)
  const handleFilters = startingOver(setFilters)
  const handleViewMode = startingOver(setViewMode)

  // Stays the same function as long as show does, so passing it down does not by itself look like
  // a change.
  const openDialog = useCallback((kind: LibraryDialog, exercise?: MergedExercise) => show({ kind, exercise }), [show])
  // Gives a dialog the shared props, but lets it be open only if the subject is of its kind, so no
  // two kinds are open together.
  const dialogState = (kind: LibraryDialog) => ({ ...dialogProps, open: dialogProps.open && dialog?.kind === kind })

  function toggleAllShown() {
    const shownIds = shown.map((exercise) => exercise.id)
    // Acts on the drawn slice. If 59 of 60 are ticked, the second argument is true and the last
    // one joins them; if all 60 are, it is false and they are unticked. Matches beyond the limit
    // are not passed on.
    selection.select(shownIds, !shownIds.every(selection.isSelected))
  }

  const itemProps = { isOperator, onToggle: selection.toggle, onAction: openDialog }

  function countLine() {
    // "0 exercises" would read as an empty library. The blank keeps the line's height.
    if (isError) return '\u00a0'
    if (isLoading) return 'Loading exercises...'
    return (
      <>
        <span data-testid="exercise-result-count">{listed.length}</span>{' '}
        {listed.length === 1 ? 'exercise' : 'exercises'}
        {listed.some((exercise) => exercise.is_platform) && ' (including platform exercises)'}
      </>
    )
  }

  return (
    <div className="flex flex-col gap-4 phone:gap-3">
      <PageHeader
        title="Exercise Library"
        subtitle={countLine()}
        actions={
          !isPhone && (
            <>
              {isOperator && selectedIds.size > 0 && (
                <Button variant="destructive" onClick={() => openDialog('bulk-delete')}>
                  <Trash2 />
                  <span className="max-lg:hidden">Delete Selected</span> ({selectedIds.size})
                </Button>
              )}
              {isOperator && (
                <Button variant="outline" aria-label="Import Spreadsheet" onClick={() => openDialog('import')}>
                  <FileSpreadsheet />
                  <span className="max-lg:hidden">Import Spreadsheet</span>
                </Button>
              )}
              {canCreate && (
                <Button onClick={() => openDialog('edit')}>
                  <Plus />
                  Create Exercise
                </Button>
              )}
            </>
          )
        }
      />

      <ExerciseLibraryToolbar
        exercises={exercises}
        tags={tags}
        search={search}
        onSearchChange={handleSearch}
        filters={filters}
        onFiltersChange={handleFilters}
        viewMode={viewMode}
        onViewModeChange={handleViewMode}
        selectedCount={selectedIds.size}
        isOperator={isOperator}
        onOpenDialog={openDialog}
      />

      {isLoading && <LibrarySkeletonGrid count={12} pictures />}
      {isError && (
        <Card>
          <LoadFailed what="Exercises" onRetry={refetch} />
        </Card>
      )}
      {!isLoading && !isError && listed.length === 0 && (
        <Card>
          <EmptyState
            icon={<Dumbbell />}
            title="No exercises match"
            description="Try another search or fewer filters."
            hasActiveFilters={search.trim() !== '' || countActiveFilters(filters) > 0}
            onClearFilters={() => {
              // Goes through the wrapped setters, so clearing also brings back the first page
              // size.
              handleSearch('')
              handleFilters({ ...EMPTY_EXERCISE_FILTERS })
            }}
          />
        </Card>
      )}

      {viewMode === 'cards' ? (
        <div className={LIBRARY_GRID_CLASS}>
          {shown.map((exercise, index) => (
            <ExerciseCard
              key={exercise.id}
              isFirst={index < FIRST_CARDS}
              exercise={exercise}
              references={references[exercise.id]}
              isSelected={selectedIds.has(exercise.id)}
              {...itemProps}
            />
          ))}
        </div>
      ) : (
        shown.length > 0 && (
          <ExerciseTable
            exercises={shown}
            references={references}
            selectedIds={selectedIds}
            onToggleAll={toggleAllShown}
            {...itemProps}
          />
        )
      )}

      {listed.length > shown.length && (
        <div data-pinned className="flex items-center justify-center gap-3 py-2 text-dense text-muted-foreground">
          Showing {shown.length} of {listed.length}
          <Button variant="outline" size="sm" onClick={() => setLimit(limit + MORE_EXERCISES)}>
            Load more
          </Button>
        </div>
      )}

      {dialog && (
        <>
          <ExerciseConfirmations
            exercise={dialog.exercise}
            dialogState={dialogState}
            selectedIds={selectedIds}
            hiddenCount={selectedIds.size - shown.filter(({ id }) => selectedIds.has(id)).length}
            onSelectedDeleted={selection.clear}
          />
          <ReferenceVideosDialog
            {...dialogState('videos')}
            exerciseName={dialog.exercise?.name ?? ''}
            references={references[dialog.exercise?.id ?? ''] ?? []}
          />
        </>
      )}
      <Suspense>
        {dialog?.kind === 'edit' && (
          <CreateExerciseModal
            {...dialogState('edit')}
            editExercise={dialog.exercise}
            platformVideos={references[dialog.exercise?.id ?? '']}
          />
        )}
        {dialog?.kind === 'import' && (
          <ImportTemplateModal {...dialogState('import')} preselectedType="exercise_library" />
        )}
      </Suspense>
    </div>
  )
}
