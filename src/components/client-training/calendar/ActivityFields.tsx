/*
 * Draws the part of the add-activity form that belongs to the chosen kind. The draft is owned by
 * the dialog: these fields read from it and send back partial changes, keeping no copy of their
 * own. What a kind needs beyond the props, such as forms or poses, it loads itself, with a
 * skeleton while waiting and a retry when loading failed with nothing to show.
 */
import { format } from 'date-fns'
import { Button } from '@/components/ui/Button'
import { Field } from '@/components/ui/Field'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { ChoiceSelect } from '@/components/ui/Select'
import { Skeleton } from '@/components/ui/Skeleton'
import { TickRow } from '@/components/ui/TickRow'
import { useCalendarPlan } from '@/hooks/client-training/useCalendarPlan'
import { useOrgMetrics } from '@/hooks/daily-data/useOrgMetrics'
import { useForms } from '@/hooks/forms/useForms'
import { usePoseLibrary } from '@/hooks/forms/usePoseLibrary'
import { useClientUnitSystem } from '@/hooks/training-log/useClientUnitSystem'
import { fromIsoDate } from '@/lib/base/dates'
import { toggled } from '@/lib/base/lists'
import { displayUnitFor, labelWithUnit } from '@/lib/daily-data/units'
import { whyUnfinished } from '@/lib/forms/builder/publishBlocker'
import { formCategoryLabel } from '@/lib/forms/categories'
import { type ActivityFieldsProps, type ActivityKindProps, ActivitySection } from './ActivitySection'
import { CardioFields } from './CardioFields'
import { MessageFields } from './MessageFields'

/** What there is to say about the chosen kind of activity. */
export function ActivityFields({ kind, ...props }: ActivityFieldsProps) {
  // A component per kind means its hooks run while that kind is chosen: the forms, for one, are
  // not read by this form while a cardio note is written. Switching kinds unmounts the last one,
  // so whatever must survive the switch belongs in the draft.
  switch (kind) {
    case 'workout':
      return <WorkoutFields {...props} />
    case 'cardio':
      return <CardioFields {...props} />
    case 'body_stats':
      return <MetricFields {...props} />
    case 'photos':
      return <PoseFields {...props} />
    case 'auto_messages':
      return <MessageFields {...props} />
    case 'assign_form':
      return <FormFields {...props} />
  }
}

function WorkoutFields({ clientId, orgId, phase, workoutLabel, draft, onChange }: ActivityKindProps) {
  // The reading serves to tell why there is no phase, not to supply one: the phase itself comes
  // from the dialog.
  const { isLoading, failed } = useCalendarPlan(clientId, orgId).reading
  // A phase at hand wins over the state of the reading, so a reload or a failed one does not take
  // the select away. Without a phase, failure and loading are ruled out first; otherwise "No
  // training program assigned" would be shown for a program that had merely not arrived.
  if (!phase && (isLoading || failed)) {
    return (
      <ActivitySection title="Workout Configuration">
        {failed ? (
          <LoadFailed inline what="The program" onRetry={failed.refetch} busy={failed.isFetching} />
        ) : (
          <Skeleton className="h-9 max-w-96" />
        )}
      </ActivitySection>
    )
  }
  return (
    <ActivitySection title="Workout Configuration">
      {phase ? (
        <>
          <Field label={workoutLabel} className="max-w-96">
            {(field) => (
              <ChoiceSelect
                {...field}
                placeholder="Select a workout..."
                value={draft.workoutId}
                options={phase.workouts.map(({ id, name }) => ({ value: id, label: name }))}
                onChange={(workoutId) => onChange({ workoutId })}
              />
            )}
          </Field>
          <div>
            <Button variant="link" disabled className="px-0">
              Build new workout
            </Button>
          </div>
        </>
      ) : (
        <p className="text-muted-foreground text-sm">
          No training program assigned. Assign a program to schedule workouts from it.
        </p>
      )}
    </ActivitySection>
  )
}

/**
 * Ticking nothing is a valid choice here. The dialog then submits the keys of all the body metrics
 * it has loaded, which is why it also waits for them before it can be submitted.
 */
function MetricFields({ clientId, orgId, metrics, draft, onChange }: ActivityKindProps) {
  // The client's unit system changes the labels alone; what goes into the draft is the metric's
  // key.
  const system = useClientUnitSystem(clientId, orgId)
  // The list to tick comes in as metrics, already narrowed to the body by the dialog. This call
  // adds the error and the retry for when that list is missing.
  const { isError, error, refetch, isFetching } = useOrgMetrics(orgId)
  return (
    <ActivitySection
      title="Body Measurements"
      text="Select which body metrics the client should log. If none selected, all body metrics will be shown."
    >
      {!metrics && isError && (
        <LoadFailed inline what="The measurements" error={error} onRetry={refetch} busy={isFetching} />
      )}
      {!metrics && !isError && <Skeleton className="h-40" />}
      <div className="grid grid-cols-2 gap-x-4">
        {metrics?.map(({ key, name, unit }) => (
          <TickRow
            key={key}
            checked={draft.metricKeys.includes(key)}
            onToggle={() => onChange({ metricKeys: toggled(draft.metricKeys, key) })}
          >
            {labelWithUnit(name, displayUnitFor(unit, system))}
          </TickRow>
        ))}
      </div>
    </ActivitySection>
  )
}

/**
 * The ticks are kept as pose ids in the draft, so they do not depend on the order or the names in
 * the library.
 */
function PoseFields({ orgId, draft, onChange }: ActivityKindProps) {
  // An error is shown only while there are no poses; if some are at hand, they stay usable and the
  // error is left out.
  const { poses, isLoading, error, refetch } = usePoseLibrary(orgId)
  return (
    <ActivitySection title="Progress Photos" text="Select which poses the client should photograph.">
      {isLoading && <Skeleton className="h-40" />}
      {error && poses.length === 0 && <LoadFailed inline what="The poses" onRetry={refetch} />}
      <div className="grid max-h-60 grid-cols-2 gap-x-4 overflow-y-auto">
        {poses.map(({ id, name }) => (
          <TickRow
            key={id}
            checked={draft.poseIds.includes(id)}
            onToggle={() => onChange({ poseIds: toggled(draft.poseIds, id) })}
          >
            {name}
          </TickRow>
        ))}
      </div>
    </ActivitySection>
  )
}

/**
 * The day is used for the note below the select, which appears once a form is chosen. The form
 * goes to that single day, as the dialog offers no repeat for this kind.
 */
function FormFields({ draft, onChange, day }: ActivityKindProps) {
  const forms = useForms()
  return (
    <ActivitySection title="Select Form">
      {forms.isPending && <Skeleton className="h-9" />}
      {forms.isError && !forms.data && (
        <LoadFailed inline what="The forms" onRetry={forms.refetch} busy={forms.isFetching} />
      )}
      {forms.data && (
        <ChoiceSelect
          aria-label="Form"
          placeholder="Choose a form to assign..."
          value={draft.form?.id ?? ''}
          options={forms.data.map((form) => {
            // A form "Intake" whose category is labelled "Health" reads "Intake (Health)"; without
            // a category label it is just "Intake".
            const kind = formCategoryLabel(form.category)
            const label = kind ? `${form.name} (${kind})` : form.name
            // An unfinished form stays in the list but cannot be chosen, and its label says so:
            // "Intake (Health): not finished yet". Leaving it out would make it look lost to a
            // coach who has just begun it.
            const disabled = Boolean(whyUnfinished(form))
            return { value: form.id, label: disabled ? `${label}: not finished yet` : label, disabled }
          })}
          onChange={(chosen) => {
            // The assertion holds because the options are built from this same list. The draft
            // takes the id and name alone, not the whole form record.
            const { id, name } = forms.data.find((form) => form.id === chosen)!
            onChange({ form: { id, name } })
          }}
        />
      )}
      {draft.form && (
        <p className="text-muted-foreground text-xs">
          📋 A one-off form for {format(fromIsoDate(day), 'MMM d, yyyy')}. The client's weekly check-in is not changed.
        </p>
      )}
    </ActivitySection>
  )
}
