/*
 * Lets the user search the library's workouts, look into one and choose it for a phase. Wide
 * screens show the list and the detail side by side, a phone shows one of them at a time. The
 * typed search is debounced and filters the loaded workouts by name, and the selected workout is
 * then picked from what was found. A double click in the list and the button in the detail both
 * end in onSelect with the workout's id; copying it is up to the caller.
 */
import { useQuery } from '@tanstack/react-query'
import { ArrowLeft, Clock3, Dumbbell, Plus } from 'lucide-react'
import { useEffect, useMemo, useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogBar, DialogContent } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import { LimitationsNote } from '@/components/ui/LimitationsNote'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { VirtualList } from '@/components/ui/lists/VirtualList'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { SearchField } from '@/components/ui/SearchField'
import { Spinner } from '@/components/ui/Spinner'
import { StatPill } from '@/components/ui/StatPill'
import { NotesExpander } from '@/components/workout/NotesExpander'
import { SectionsPreview } from '@/components/workout/SectionsPreview'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useIsPhoneWidth } from '@/hooks/layout'
import { useDebounced } from '@/hooks/useDebounced'
import { cn } from '@/lib/base/classes'
import { matchesSearch } from '@/lib/base/search'
import { pluralize } from '@/lib/base/text'
import { countExerciseRows } from '@/lib/program/phaseWorkouts'
import { libraryWorkoutsQuery } from '@/lib/workout/cache'
import { tagsOfWorkout, type WorkoutSession } from '@/lib/workout/records'

interface AddWorkoutFromTemplatesDialogProps {
  /** Whose program it is, unless it is the library's. */
  clientId?: string
  open: boolean
  onOpenChange: (open: boolean) => void
  /**
   * Gets the id of the library workout. The dialog only reports the choice and does not close
   * itself.
   */
  onSelect: (workoutId: string) => void
  onCreateNew: () => void
}

/**
 * A type without an entry is shown as it is stored, for example cardio.
 */
const TYPE_LABELS: Record<string, string> = { structured: 'Detailed', pdf: 'PDF', interval: 'Interval' }

/** The library's workouts, to look into and to put a copy of one into a phase. */
export const AddWorkoutFromTemplatesDialog = resetOnClose(function AddWorkoutFromTemplatesDialog({
  clientId,
  onSelect,
  onCreateNew,
  ...dialog
}: AddWorkoutFromTemplatesDialogProps) {
  const isPhone = useIsPhoneWidth()
  // Asks the server again on every mount, even if the cached list still counts as fresh. Cached
  // workouts are shown in the meantime.
  const { data, isPending, error, refetch, isFetching } = useQuery({
    ...libraryWorkoutsQuery(useOrgId()),
    refetchOnMount: 'always',
  })
  const [search, setSearch] = useState('')
  // Kept while the search changes, so a clicked workout is selected again as soon as the search
  // includes it.
  const [clickedId, setClickedId] = useState<string | null>(null)
  // Matters on a phone only, since wider screens show both panes. A click sets it on any width.
  const [showsDetail, setShowsDetail] = useState(false)
  // The empty-list message goes by this value too and not by the newest typing, so it fits the
  // results on screen.
  const wanted = useDebounced(search)
  const found = useMemo(() => (data ?? []).filter(({ name }) => matchesSearch(wanted, name)), [data, wanted])
  // Falls back to the first hit: with B clicked among A, B and C, a search that leaves A and C
  // selects A. It is undefined only when nothing is found.
  const selected = found.find(({ id }) => id === clickedId) ?? found[0]
  const selectedId = selected?.id

  // A search that leaves out the workout on a phone's screen leads back to the list.
  useEffect(() => {
    // The back button is part of the detail, so a phone left on this pane without a workout would
    // have no way back to the list.
    if (!selectedId) setShowsDetail(false)
  }, [selectedId])

  // The list gets a new render function only when the selection or onSelect changes, not on each
  // typed letter.
  const renderItem = useMemo(
    () => (workout: WorkoutSession) => (
      <TemplateItem
        workout={workout}
        isSelected={workout.id === selectedId}
        onClick={() => {
          // A double click is preceded by plain clicks, so the workout is already selected when it
          // gets added.
          setClickedId(workout.id)
          setShowsDetail(true)
        }}
        onDoubleClick={() => onSelect(workout.id)}
      />
    ),
    [selectedId, onSelect],
  )

  // The load failure appears only without data, so a failed refresh leaves the workouts already
  // loaded in place. The empty message waits for data, which keeps it from showing during the
  // first load.
  const list = (
    <div className="flex min-h-0 min-w-0 flex-1 flex-col gap-3 p-4 md:max-w-88 md:border-border md:border-r">
      <SearchField placeholder="Search workouts..." value={search} onChange={setSearch} />
      <Button variant="outline" onClick={onCreateNew}>
        <Plus />
        Create New Workout
      </Button>
      <div className="-mx-1 min-h-0 flex-1 overflow-y-auto overscroll-contain px-1">
        {isPending && !error && (
          <div className="flex justify-center py-10">
            <Spinner label="Loading" className="size-5" />
          </div>
        )}
        {!data && error && <LoadFailed what="Workouts" error={error} onRetry={refetch} busy={isFetching} />}
        {data && found.length === 0 && (
          <div className="py-8 text-center text-muted-foreground text-sm">
            <p>{wanted.trim() ? 'No workouts match your search' : 'No workout templates yet'}</p>
            <Button variant="link" onClick={onCreateNew}>
              Create your first workout
            </Button>
          </div>
        )}
        <VirtualList
          items={found}
          rowHeight={64}
          gap={4}
          getKey={({ id }) => id}
          renderItem={renderItem}
          label="Workout templates"
        />
      </div>
    </div>
  )

  // The key remounts the detail for each workout, so nothing opened or expanded in one carries
  // over to the next. The hint to pick a workout also waits for data, as nothing could be picked
  // before.
  return (
    <Dialog {...dialog}>
      <DialogContent hideClose aria-describedby={undefined} className={cn(BARRED_DIALOG_CLASS, 'h-[85dvh] max-w-4xl')}>
        <DialogBar icon={<Dumbbell />} title="Add Workout from Templates">
          {clientId && <LimitationsNote clients={[{ id: clientId }]} />}
        </DialogBar>
        <div className="flex min-h-0 flex-1">
          {(!isPhone || !showsDetail) && list}
          {(!isPhone || showsDetail) && (
            <div className="min-w-0 flex-1 overflow-y-auto overscroll-contain p-4">
              {selected ? (
                <TemplateDetail
                  key={selected.id}
                  workout={selected}
                  onBack={isPhone ? () => setShowsDetail(false) : undefined}
                  onSelect={() => onSelect(selected.id)}
                />
              ) : (
                data && (
                  <p className="py-10 text-center text-muted-foreground text-sm">
                    Pick a workout to see what is inside.
                  </p>
                )
              )}
            </div>
          )}
        </div>
      </DialogContent>
    </Dialog>
  )
})

interface TemplateItemProps {
  workout: WorkoutSession
  isSelected: boolean
  onClick: () => void
  onDoubleClick: () => void
}

/**
 * The click handlers are spread straight onto the button, so their prop names must stay those of
 * the DOM events.
 */
function TemplateItem({ workout, isSelected, ...handlers }: TemplateItemProps) {
  const { name, workout_type, estimated_minutes } = workout
  const tags = tagsOfWorkout(workout).map((tag) => tag.name)
  // Two tags are named and the rest counted: five tags give 3, shown as "+3". With two or fewer
  // this is zero or negative and nothing is added.
  const more = tags.length - 2
  // Missing minutes and missing tags become empty strings and are filtered out before joining, so
  // no stray dots appear between the parts.
  return (
    <button
      type="button"
      aria-current={isSelected || undefined}
      {...handlers}
      className={cn(
        'flex min-h-15 w-full flex-col justify-center gap-0.5 rounded-control border px-3 py-2 text-left transition-colors',
        isSelected ? 'border-primary/40 bg-primary/5' : 'border-transparent hover:bg-accent/60',
      )}
    >
      <span className="flex w-full items-start gap-2">
        <span className="wrap-anywhere min-w-0 flex-1 font-medium text-dense">{name}</span>
        <Badge>{TYPE_LABELS[workout_type] ?? workout_type}</Badge>
      </span>
      <span className="text-muted-foreground text-xs">
        {[
          estimated_minutes ? `~${estimated_minutes} min` : '',
          pluralize(countExerciseRows(workout), 'exercise'),
          tags.slice(0, 2).join(', ') + (more > 0 ? ` +${more}` : ''),
        ]
          .filter(Boolean)
          .join(' · ')}
      </span>
    </button>
  )
}

interface TemplateDetailProps {
  workout: WorkoutSession
  /**
   * Given on a phone only; without it there is no back button.
   */
  onBack?: () => void
  onSelect: () => void
}

/**
 * Copes with incomplete workouts: an empty name reads "Untitled", and missing content gives an
 * empty list of sections.
 */
function TemplateDetail({ workout, onBack, onSelect }: TemplateDetailProps) {
  const { name, estimated_minutes, content_json, workout_type } = workout
  // The minutes are turned into a boolean because React would print a bare 0 in place of the pill.
  return (
    <div className="flex flex-col gap-4">
      <div className="flex flex-wrap items-start gap-2">
        {onBack && (
          <Button variant="ghost" size="icon" aria-label="Back to the list" className="-ml-2" onClick={onBack}>
            <ArrowLeft />
          </Button>
        )}
        <div className="min-w-0 flex-1 basis-40">
          <h3 className="wrap-anywhere font-semibold text-subtitle leading-6">{name || 'Untitled'}</h3>
          <div className="mt-1.5 flex flex-wrap gap-1.5">
            <StatPill icon={Dumbbell}>{pluralize(countExerciseRows(workout), 'exercise')}</StatPill>
            {Boolean(estimated_minutes) && <StatPill icon={Clock3}>~{estimated_minutes} min</StatPill>}
          </div>
        </div>
        <Button onClick={onSelect}>
          <Plus />
          Add to phase
        </Button>
      </div>
      <NotesExpander value={content_json?.notes} className="rounded-card border border-border p-1 empty:hidden" />
      <SectionsPreview sections={content_json?.sections ?? []} cardio={workout_type === 'cardio'} />
    </div>
  )
}
