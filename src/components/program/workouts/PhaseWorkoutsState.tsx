/*
 * Chooses between a loading line, a failure with a retry, an invitation to add workouts, and
 * nothing at all. The checks run in that order, so the invitation appears only when the list is
 * neither loading nor failed.
 */
import { Dumbbell } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { EmptyState } from '@/components/ui/EmptyState'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Spinner } from '@/components/ui/Spinner'

interface PhaseWorkoutsStateProps {
  /**
   * Undefined when there is no list to report on; then nothing is rendered.
   */
  list:
    | { items?: readonly unknown[]; isLoading: boolean; isError: boolean; isFetching: boolean; refetch: () => unknown }
    | undefined
  onAddExisting: () => void
  onCreateNew: () => void
}

/** Stands where a phase's workouts are about to be, could not be read, or are still to be added. */
export function PhaseWorkoutsState({ list, onAddExisting, onCreateNew }: PhaseWorkoutsStateProps) {
  if (list?.isLoading) {
    return (
      <p className="flex items-center justify-center gap-2.5 py-16 text-muted-foreground text-sm">
        <Spinner />
        Loading workouts...
      </p>
    )
  }
  if (list?.isError) {
    return <LoadFailed what="The workouts of this phase" onRetry={list.refetch} busy={list.isFetching} />
  }
  // Only a list known to have 0 items counts as empty. A missing list or missing `items` gives
  // undefined here, which differs from 0, so the phase isn't called empty before that is known.
  if (list?.items?.length !== 0) return null
  return (
    <div className="rounded-panel border border-border bg-card">
      <EmptyState
        icon={<Dumbbell />}
        title="No workouts yet"
        description="Add existing workouts from your library or create new ones"
      >
        <div className="mt-2 flex flex-wrap justify-center gap-2">
          <Button variant="outline" onClick={onAddExisting}>
            Add Existing
          </Button>
          <Button onClick={onCreateNew}>Create New</Button>
        </div>
      </EmptyState>
    </div>
  )
}
