import { useQueries, useQuery } from '@tanstack/react-query'
import { format } from 'date-fns'
import { FileText, Image, Mic, Paperclip, Video, X } from 'lucide-react'
import { type ReactNode, useId, useRef } from 'react'
import { Button } from '@/components/ui/Button'
import { Field } from '@/components/ui/Field'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { RadioGroup, RadioGroupItem } from '@/components/ui/RadioGroup'
import { ChoiceSelect } from '@/components/ui/Select'
import { Skeleton } from '@/components/ui/Skeleton'
import { Textarea } from '@/components/ui/Textarea'
import { TickRow } from '@/components/ui/TickRow'
import { useBufferedInput } from '@/hooks/editing/useBufferedInput'
import { useForms } from '@/hooks/forms/useForms'
import { usePoseLibrary } from '@/hooks/forms/usePoseLibrary'
import { fromIsoDate, type IsoDay } from '@/lib/base/dates'
import { formatDayLabel } from '@/lib/base/dayLabel'
import type { AttachmentType } from '@/lib/chat/records'
import { ACTIVITY_HOURS, messageTimePassed } from '@/lib/client-training/activities/messageTime'
import { cardioWorkoutsQuery, clientPlansQuery } from '@/lib/client-training/cache'
import { cardioSchedulingLabel, readCardioScheduling } from '@/lib/client-training/cardioScheduling'
import type { CalendarPhase } from '@/lib/client-training/records'
import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import { labelWithUnit } from '@/lib/daily-data/units'
import type { ActivityDraft } from './activityDraft'
import type { AddActivityKind } from './calendarItems'

interface ActivityFieldsProps {
  clientId: string
  orgId: string
  kind: AddActivityKind
  draft: ActivityDraft
  onChange: (changes: Partial<ActivityDraft>) => void
  day: IsoDay
  /** Whether the item comes again on other days. */
  repeats: boolean
  timeZone: string | null | undefined
  /** Whose workouts are offered. */
  phase: CalendarPhase | undefined
  workoutLabel: string
  /** Those of the body, once they are known. */
  metrics: OrgMetric[] | undefined
}

/** What there is to say about the chosen kind of activity. */
export function ActivityFields({ kind, ...props }: ActivityFieldsProps) {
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

type FieldsProps = Omit<ActivityFieldsProps, 'kind'>

const Section = ({ title, text, children }: { title: string; text?: string; children: ReactNode }) => (
  <section className="flex flex-col gap-3">
    <div>
      <h3 className="font-semibold text-heading">{title}</h3>
      {text && <p className="mt-0.5 text-muted-foreground text-xs">{text}</p>}
    </div>
    {children}
  </section>
)

const without = (list: string[], one: string) => list.filter((other) => other !== one)
const toggled = (list: string[], one: string) => (list.includes(one) ? without(list, one) : [...list, one])

function WorkoutFields({ phase, workoutLabel, draft, onChange }: FieldsProps) {
  return (
    <Section title="Workout Configuration">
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
    </Section>
  )
}

/** The cardio workouts of all the client's programs. */
function useCardioChoices(clientId: string, orgId: string) {
  const plans = useQuery(clientPlansQuery(clientId, orgId))
  const lists = useQueries({ queries: (plans.data ?? []).map((plan) => cardioWorkoutsQuery(orgId, plan.id)) })
  const queries = [plans, ...lists]
  return {
    workouts: lists.flatMap((list) => list.data ?? []),
    isPending: queries.some((query) => query.isPending),
    failed: queries.find((query) => query.isError && !query.data),
    retry: () => Promise.all(queries.map((query) => query.refetch())),
  }
}

function CardioFields({ clientId, orgId, draft, onChange }: FieldsProps) {
  const { workouts, isPending, failed, retry } = useCardioChoices(clientId, orgId)
  const [note, writeNote] = useBufferedInput(draft.cardioNote, (cardioNote) => onChange({ cardioNote }))
  const id = useId()
  const option = (mode: ActivityDraft['cardioMode'], label: string) => (
    <label htmlFor={`${id}-${mode}`} className="flex min-h-8 items-center gap-2 font-medium text-dense touch:min-h-11">
      <RadioGroupItem id={`${id}-${mode}`} value={mode} />
      {label}
    </label>
  )
  return (
    <Section title="Cardio Configuration">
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
    </Section>
  )
}

function MetricFields({ metrics, draft, onChange }: FieldsProps) {
  return (
    <Section
      title="Body Measurements"
      text="Select which body metrics the client should log. If none selected, all body metrics will be shown."
    >
      {!metrics && <Skeleton className="h-40" />}
      <div className="grid grid-cols-2 gap-x-4">
        {metrics?.map(({ key, name, unit }) => (
          <TickRow
            key={key}
            checked={draft.metricKeys.includes(key)}
            onToggle={() => onChange({ metricKeys: toggled(draft.metricKeys, key) })}
          >
            {labelWithUnit(name, unit)}
          </TickRow>
        ))}
      </div>
    </Section>
  )
}

function PoseFields({ orgId, draft, onChange }: FieldsProps) {
  const { poses, isLoading, error, refetch } = usePoseLibrary(orgId)
  return (
    <Section title="Progress Photos" text="Select which poses the client should photograph.">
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
    </Section>
  )
}

const FILE_ICONS: Record<AttachmentType, typeof FileText> = { image: Image, video: Video, voice: Mic, file: FileText }

function attachmentTypeOf({ type }: File): AttachmentType {
  if (type.startsWith('image/')) return 'image'
  if (type.startsWith('video/')) return 'video'
  return type.startsWith('audio/') ? 'voice' : 'file'
}

function MessageFields({ draft, onChange, day, repeats, timeZone }: FieldsProps) {
  const { message } = draft
  const { body, attachment, sendTime } = message
  const chooser = useRef<HTMLInputElement>(null)
  const change = (changes: Partial<typeof message>) => onChange({ message: { ...message, ...changes } })
  const [text, writeText] = useBufferedInput(body, (typed) => change({ body: typed }))
  const FileIcon = attachment && FILE_ICONS[attachment.type]
  return (
    <Section title="Message">
      <Textarea
        aria-label="Message"
        rows={5}
        maxLength={10_000}
        placeholder="Write the message that will be sent to the client's inbox..."
        value={text}
        onChange={(event) => writeText(event.target.value)}
      />
      <div className="flex flex-wrap items-end gap-x-6 gap-y-3">
        <div className="flex min-w-0 flex-col gap-1.5">
          <span className="font-medium text-dense">Attachment</span>
          {attachment && FileIcon ? (
            <span className="flex min-h-9 items-center gap-2 rounded-control bg-muted pr-1 pl-3 text-dense">
              <FileIcon className="size-4 shrink-0 text-muted-foreground" aria-hidden />
              <span className="wrap-anywhere min-w-0">{attachment.file.name}</span>
              <Button
                variant="ghost"
                size="icon-sm"
                aria-label="Remove the file"
                onClick={() => change({ attachment: null })}
              >
                <X />
              </Button>
            </span>
          ) : (
            <Button variant="outline" onClick={() => chooser.current?.click()}>
              <Paperclip />
              Attach file
            </Button>
          )}
          <input
            ref={chooser}
            type="file"
            hidden
            aria-label="Attachment"
            accept="image/*,video/*,audio/*,.pdf,.doc,.docx,.xls,.xlsx"
            onChange={(event) => {
              const file = event.target.files?.[0]
              if (file) change({ attachment: { file, type: attachmentTypeOf(file) } })
              event.target.value = ''
            }}
          />
        </div>
        <Field label="Send at">
          {(field) => (
            <div className="flex items-center gap-2 text-dense">
              <ChoiceSelect
                {...field}
                className="w-24"
                value={sendTime}
                options={ACTIVITY_HOURS.map((hour) => ({ value: hour, label: hour }))}
                onChange={(hour) => change({ sendTime: hour })}
              />
              client's time
            </div>
          )}
        </Field>
      </div>
      <p className="text-muted-foreground text-xs">
        {messageTimePassed(timeZone, day, sendTime)
          ? "The time has passed today, so it is sent to the client's inbox right away."
          : `Sent to the client's inbox on ${formatDayLabel(day)} at ${sendTime}. Until then the client sees nothing and you can move or remove it${repeats ? ', and on each repeat at the same time' : ''}.`}
      </p>
    </Section>
  )
}

function FormFields({ draft, onChange, day }: FieldsProps) {
  const forms = useForms()
  return (
    <Section title="Select Form">
      {forms.isPending && <Skeleton className="h-9" />}
      {forms.isError && !forms.data && (
        <LoadFailed inline what="The forms" onRetry={forms.refetch} busy={forms.isFetching} />
      )}
      {forms.data && (
        <ChoiceSelect
          aria-label="Form"
          placeholder="Choose a form to assign..."
          value={draft.form?.id ?? ''}
          options={forms.data.map(({ id, name, category }) => ({
            value: id,
            label: category ? `${name} (${category})` : name,
          }))}
          onChange={(chosen) => {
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
    </Section>
  )
}
