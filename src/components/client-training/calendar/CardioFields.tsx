/*
 * Fills the cardio part of an activity draft, with a workout from the client's programs or with a
 * written note. The draft belongs to the parent: edits go up through onChange with just the fields
 * they touch, and the draft's mode decides which input is drawn. Changing the mode sends nothing
 * else, so a session or note entered before is not cleared here.
 */
import { useQueries, useQuery } from '@tanstack/react-query'
import { useId } from 'react'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { RadioGroup, RadioGroupItem } from '@/components/ui/RadioGroup'
import { ChoiceSelect } from '@/components/ui/Select'
import { Skeleton } from '@/components/ui/Skeleton'
import { Textarea } from '@/components/ui/Textarea'
import { useBufferedInput } from '@/hooks/editing/useBufferedInput'
import { cardioWorkoutsQuery, clientPlansQuery } from '@/lib/client-training/cache'
import { cardioSchedulingLabel, readCardioScheduling } from '@/lib/client-training/cardioScheduling'
import { type ActivityKindProps, ActivitySection } from './ActivitySection'
import type { ActivityDraft } from './activityDraft'

/** The cardio workouts of all the client's programs. */
function useCardioChoices(clientId: string, orgId: string) {
  const plans = useQuery(clientPlansQuery(clientId, orgId))
  // Empty until the plans have arrived; then there is one query for each plan.
  const lists = useQueries({ queries: (plans.data ?? []).map((plan) => cardioWorkoutsQuery(orgId, plan.id)) })
  // The plans query has to be among them. While it loads there are no lists yet, and some() on an
  // empty array is false, so the form would claim that there are no cardio workouts.
  const queries = [plans, ...lists]
  // One failed list does not hold back the rest: if one of three fails, the workouts of the other
  // two are offered below the error. A query that fails on a refetch but still has earlier data
  // does not count as failed.
  return {
    workouts: lists.flatMap((list) => list.data ?? []),
    isPending: queries.some((query) => query.isPending),
    failed: queries.find((query) => query.isError && !query.data),
    // Asks again for everything, including what had loaded. If the plans themselves failed there
    // are no lists to repeat, and those start on their own once the plans arrive.
    retry: () => Promise.all(queries.map((query) => query.refetch())),
  }
}

export function CardioFields({ clientId, orgId, draft, onChange }: ActivityKindProps) {
  const { workouts, isPending, failed, retry } = useCardioChoices(clientId, orgId)
  // The text area reads and writes the hook's copy of the note; this callback is how it reaches
  // the draft.
  const [note, writeNote] = useBufferedInput(draft.cardioNote, (cardioNote) => onChange({ cardioNote }))
  const id = useId()
  // A plain function and not a component: a component defined in here would be a new type on each
  // render, and React would mount the radio buttons anew each time.
  const option = (mode: ActivityDraft['cardioMode'], label: string) => (
    <label htmlFor={`${id}-${mode}`} className="flex min-h-8 items-center gap-2 font-medium text-dense touch:min-h-11">
      <RadioGroupItem id={`${id}-${mode}`} value={mode} />
      {label}
    </label>
  )
  return (
    <ActivitySection title="Cardio Configuration">
      <RadioGroup
        value={draft.cardioMode}
        onValueChange={(mode) => onChange({ cardioMode: mode as ActivityDraft['cardioMode'] })}
        className="flex flex-col gap-2"
      >
        {option('session', 'Select from cardio program')}
        {draft.cardioMode === 'session' && (
          <div className="pl-6">
            {isPending && <Skeleton className="h-9" />}
            {failed && <LoadFailed inline what="The cardio workouts" onRetry={retry} />}
            {!isPending && !failed && workouts.length === 0 && (
              <p className="text-muted-foreground text-sm">No cardio workouts in this client's program yet.</p>
            )}
            {workouts.length > 0 && (
              <ChoiceSelect
                aria-label="Cardio session"
                placeholder="Select a cardio session"
                value={draft.cardioSession?.id ?? ''}
                options={workouts.map((workout) => ({
                  value: workout.id,
                  label: `${workout.name} · ${cardioSchedulingLabel(readCardioScheduling(workout))}`,
                }))}
                onChange={(chosen) => {
                  // The options are made from this same list, so the chosen id is found in it; the
                  // non-null assertion rests on that.
                  const { name } = workouts.find((workout) => workout.id === chosen)!
                  onChange({ cardioSession: { id: chosen, name } })
                }}
              />
            )}
          </div>
        )}
        {option('note', 'Quick note')}
        {draft.cardioMode === 'note' && (
          <div className="pl-6">
            <Textarea
              aria-label="Quick note"
              rows={4}
              maxLength={5000}
              placeholder="e.g. 30 min LISS on treadmill at 6.0 incline..."
              value={note}
              onChange={(event) => writeNote(event.target.value)}
            />
          </div>
        )}
      </RadioGroup>
    </ActivitySection>
  )
}
