/*
 * Lets a coach pick one of a client's logged exercises and see its chart beside the list. The
 * history comes from one query; the search narrows it by name on each render, and pressing an
 * entry stores that entry, from which the chart gets its id and name. A second state says which
 * half a phone shows, while wider screens show both. Until something is chosen, a hint takes the
 * place of the chart.
 */
import { format, isValid, parseISO } from 'date-fns'
import { ChevronLeft, TrendingUp } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { EmptyState } from '@/components/ui/EmptyState'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { SearchField } from '@/components/ui/SearchField'
import { Skeleton } from '@/components/ui/Skeleton'
import { useClientExerciseHistory } from '@/hooks/training-log/useClientExerciseHistory'
import { cn } from '@/lib/base/classes'
import { matchesSearch } from '@/lib/base/search'
import type { LoggedExerciseEntry } from '@/lib/training-log/loggedExercises'
import { ExerciseProgressChart } from './ExerciseProgressChart'

/** Every exercise that a client has logged, with the progress of the chosen one. On a phone they take turns. */
export function ExercisesTab({ clientId }: { clientId: string }) {
  const history = useClientExerciseHistory(clientId)
  const [search, setSearch] = useState('')
  // The entry itself is kept, not its place in the list, so a search that hides it leaves its
  // chart standing.
  const [chosen, setChosen] = useState<LoggedExerciseEntry | null>(null)
  // Matters on a phone alone, as it only switches `phone:hidden` classes. Going back to the list
  // leaves `chosen` as it was, so the entry is still marked there.
  const [showsDetail, setShowsDetail] = useState(false)
  // Without data this is an empty list too, which is why the text for no match below also asks for
  // `history.data`: loading or a failed request must not read as "No exercises found".
  const found = (history.data ?? []).filter((entry) => matchesSearch(search, entry.exerciseName))

  return (
    <div className="flex min-h-0 flex-1 gap-4">
      <div className={cn('flex min-h-0 w-56 shrink-0 flex-col gap-2 phone:w-full', showsDetail && 'phone:hidden')}>
        <SearchField value={search} onChange={setSearch} placeholder="Search exercises..." />
        <div className="min-h-0 flex-1 overflow-y-auto overscroll-contain">
          {history.isLoading && <Skeleton className="h-40" />}
          {history.isError && !history.data && (
            <LoadFailed
              what="The exercises"
              error={history.error}
              busy={history.isFetching}
              onRetry={history.refetch}
            />
          )}
          {history.data && found.length === 0 && (
            <p className="px-2 py-4 text-dense text-muted-foreground">No exercises found</p>
          )}
          {found.map((entry) => (
            <button
              key={entry.exerciseId}
              type="button"
              aria-pressed={entry.exerciseId === chosen?.exerciseId}
              onClick={() => {
                // A new id also changes the `key` of the chart, so React mounts a fresh one and no
                // state of the previous exercise carries over.
                setChosen(entry)
                setShowsDetail(true)
              }}
              className="block min-h-11 w-full rounded-control px-2 py-1.5 text-left transition-colors hover:bg-accent/50 aria-pressed:bg-primary/5"
            >
              <span className="wrap-anywhere block font-medium text-dense">{entry.exerciseName}</span>
              <span className="block text-muted-foreground text-xs">{lastDay(entry.lastLoggedDate)}</span>
            </button>
          ))}
        </div>
      </div>
      <div
        className={cn('min-h-0 min-w-0 flex-1 overflow-y-auto overscroll-contain pb-4', !showsDetail && 'phone:hidden')}
      >
        <Button
          variant="ghost"
          size="sm"
          className="mb-2 -ml-2 hidden phone:inline-flex"
          onClick={() => setShowsDetail(false)}
        >
          <ChevronLeft />
          Exercises
        </Button>
        {chosen ? (
          <ExerciseProgressChart
            key={chosen.exerciseId}
            clientId={clientId}
            exerciseId={chosen.exerciseId}
            exerciseName={chosen.exerciseName}
          />
        ) : (
          <EmptyState
            icon={<TrendingUp />}
            title="Exercise Performance"
            description="Select an exercise from the list to view its chart."
          />
        )}
      </div>
    </div>
  )
}

/** "Mar 3, 2025"; a text that is no date stays. */
function lastDay(moment: string): string {
  // `format` throws on an invalid date, so bad text has to be caught before it gets there.
  const date = parseISO(moment)
  return isValid(date) ? format(date, 'MMM d, yyyy') : moment
}
