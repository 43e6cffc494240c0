/*
 * Loads the recovery schedule of an owner and offers a form to add to it. Each render turns the
 * inputs into a plan, or into null while one is missing or the interval is too short. The plan
 * drives a preview query, whose targets decide how much would be written and whether the button is
 * enabled. Targets that are marked already count only if the coach chose to replace them, and that
 * choice holds for one plan. Plan, notes and replaced keys are sent together; the groups below are
 * changed through mutations of the same hook.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Checkbox } from '@/components/ui/Checkbox'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { NumberField } from '@/components/ui/NumberField'
import { ChoiceSelect } from '@/components/ui/Select'
import { Spinner } from '@/components/ui/Spinner'
import { Textarea } from '@/components/ui/Textarea'
import { useFatigue, useFatigueChanges } from '@/hooks/program/useFatigue'
import { useCurrentOrgSettings } from '@/hooks/settings/useOrgSettings'
import { cn } from '@/lib/base/classes'
import { isSameValue } from '@/lib/base/sameValue'
import { pluralize } from '@/lib/base/text'
import { fatiguePreviewQuery } from '@/lib/program/cache'
import {
  defaultFatigueNotes,
  FATIGUE_KINDS,
  type FatigueOwner,
  type FatiguePlan,
  type FatigueSchedule,
} from '@/lib/program/fatigue'
import { FatigueGroups } from './FatigueGroups'
import { FatigueKindButtons } from './FatigueKindButtons'
import { FatiguePreview } from './FatiguePreview'

interface FatiguePanelProps {
  owner: FatigueOwner
  /** Called after every change, for what else shows recovery weeks. */
  onChanged?: () => void
}

/** Schedules recovery weeks of a program or of a client's plan, and lists those that are scheduled. */
export function FatiguePanel({ owner, onChanged }: FatiguePanelProps) {
  const { data: schedule, error, refetch, isFetching } = useFatigue(owner)
  // The error takes the panel's place only while there is no schedule. If a later refetch fails,
  // the form stays, with what the coach has entered.
  if (!schedule && error) {
    return (
      <div data-testid="fatigue-error">
        <LoadFailed what="Fatigue" error={error} onRetry={refetch} busy={isFetching} />
      </div>
    )
  }
  if (!schedule) {
    return (
      <div className="flex justify-center py-12">
        <Spinner label="Loading" className="size-5" />
      </div>
    )
  }
  // Mounted only once there is a schedule, so the form reads it without checks. Refetches pass a
  // new prop to the same form and keep its state.
  return <FatigueForm owner={owner} schedule={schedule} onChanged={onChanged} />
}

/**
 * The numbers from 1 to `last` as text, which is what the select takes. There is at least one
 * option even if the count is zero or missing: 3 gives "1", "2", "3", and 0 gives "1".
 */
const countUpTo = (last: number) => Array.from({ length: Math.max(1, last || 0) }, (_, index) => String(index + 1))

/**
 * Counted in weeks or cycles, whichever the schedule goes by.
 */
const DURATIONS = [1, 2, 3]

function FatigueForm({ owner, schedule, onChanged }: FatiguePanelProps & { schedule: FatigueSchedule }) {
  const settings = useCurrentOrgSettings()
  // The mutation is called `schedule` in the hook too; it is renamed because the prop of that name
  // holds the data.
  const { schedule: writing, update, remove } = useFatigueChanges(owner, onChanged)
  const [type, setType] = useState<FatiguePlan['type']>('deload')
  // Numbers chosen in a select are held as text and converted in `withStart`.
  const [startWeek, setStartWeek] = useState('1')
  const [startDate, setStartDate] = useState('')
  const [chosenBlock, setChosenBlock] = useState('')
  const [startCycle, setStartCycle] = useState('1')
  const [duration, setDuration] = useState('1')
  const [repeats, setRepeats] = useState(false)
  const [repeatEvery, setRepeatEvery] = useState<number | null>(4)
  /** Null until the coach types: then the instructions follow the kind. */
  const [typedNotes, setTypedNotes] = useState<string | null>(null)

  // The basis decides which start fields are shown, which start the plan carries and how the
  // amounts are worded.
  const byCycle = schedule.basis === 'cycle'
  const unit = byCycle ? 'cycle' : 'week'
  const kind = FATIGUE_KINDS[type]
  const blocks = schedule.blocks ?? []
  // The first block stands in until one is chosen, and also when the chosen one is no longer in
  // the schedule. It is undefined only if there are no blocks, and then no cycle plan is built.
  const block = blocks.find(({ id }) => id === chosenBlock) ?? blocks[0]
  // `??` and not `||`: a coach who empties the field gets an empty text, not the default again.
  const notes = typedNotes ?? defaultFatigueNotes(settings, type)

  // Runs must not overlap. A duration of 3 repeated every 2 is refused, while every 3 is allowed
  // and makes the runs adjoin. A missing interval counts as 0 and is refused too.
  const isTooOften = repeats && (repeatEvery ?? 0) < Number(duration)
  const plan = isTooOften ? null : withStart()

  // Called above its own definition, which works because function declarations are hoisted.
  // Whatever it reads must still be set before that call.
  function withStart(): FatiguePlan | null {
    // With the box unticked the interval stays in the field, but the plan carries null.
    const start = { type, duration: Number(duration), repeat_every: (repeats && repeatEvery) || null }
    // The basis is tested before the owner, so a client's plan that counts in cycles also starts
    // from a block and needs no date.
    if (byCycle) return block ? { ...start, block_id: block.id, start_cycle: Number(startCycle) } : null
    if (owner.kind === 'program') return { ...start, start_week: Number(startWeek) }
    // Without a date there is no plan yet, so nothing is previewed and the button stays disabled.
    return startDate ? { ...start, start_date: startDate } : null
  }

  // The options need a plan even when there is none. The filler passed then is not fetched, as
  // `enabled` is false in just that case.
  const preview = useQuery({
    ...fatiguePreviewQuery(owner, plan ?? { type, duration: 1, repeat_every: null }, schedule.entries.length),
    enabled: plan !== null,
  })
  /** What is marked already and is to be overwritten. It belongs to one request. */
  const [replacing, setReplacing] = useState<{ plan: FatiguePlan | null; keys: string[] }>({ plan, keys: [] })
  const replace = replacing.keys
  // State is set while rendering, so React starts over before the children see keys chosen for
  // another plan. The comparison has to be by value: `plan` is a new object on every render, and
  // comparing references would never settle.
  if (!isSameValue(replacing.plan, plan)) setReplacing({ plan, keys: [] })
  // Without a plan the targets are empty, whatever the query still holds.
  const targets = (plan && preview.data) || []
  // Free targets count, marked ones only if they are to be replaced. With 5 targets, 2 of them
  // marked and 1 of those replaced, it is 4.
  const toWrite = targets.filter((target) => !target.existing || replace.includes(target.key)).length
  // Blocked during a refetch as well, because the targets on screen may then be out of date. If
  // all targets are marked and skipped, there is nothing to write and the button is disabled too.
  const canSchedule = plan !== null && toWrite > 0 && !preview.isFetching && !preview.isError

  function handleSchedule() {
    if (!plan) return
    // Blank notes are sent as null. The keys come from the same render as the plan, so they belong
    // to it.
    const request = { ...plan, notes: notes.trim() || null, replace }
    writing.mutate(
      { request, unit },
      {
        // Type, start and duration stay as they are for the next entry. After a failure nothing is
        // reset, so the coach can try again.
        onSuccess: () => {
          setTypedNotes(null)
          setRepeats(false)
          // Needed although a new plan clears the keys: if nothing was repeated, the plan is the
          // same as before, and the old choices would remain.
          setReplacing({ plan, keys: [] })
        },
      },
    )
  }

  return (
    <div data-testid="fatigue-section" className="flex flex-col gap-4">
      <UnsavedChangesGuard
        when={typedNotes !== null && typedNotes.trim() !== defaultFatigueNotes(settings, type).trim()}
        isSaving={writing.isPending}
      />
      <fieldset>
        <legend className="mb-1.5 font-medium text-dense">Type</legend>
        <FatigueKindButtons value={type} onChange={setType} withSubtitles />
        <p className="mt-1.5 text-muted-foreground text-xs">
          Marks the {unit} and shows your instructions. Sets and loads stay as planned.
        </p>
      </fieldset>

      <div className={cn('grid grid-cols-2 gap-3', !byCycle && 'sm:grid-cols-3')}>
        {byCycle && (
          <>
            <Field label="Block" className="col-span-2">
              {(field) => (
                <ChoiceSelect
                  {...field}
                  value={block?.id ?? ''}
                  options={blocks.map(({ id, name, start_week, end_week }) => ({
                    value: id,
                    label: `${name} · weeks ${start_week}-${end_week}`,
                  }))}
                  onChange={(id) => {
                    setChosenBlock(id)
                    // The new block may have fewer cycles than the number chosen for the old one.
                    setStartCycle('1')
                  }}
                />
              )}
            </Field>
            <Field label="Start cycle">
              {(field) => (
                <ChoiceSelect
                  {...field}
                  value={startCycle}
                  options={countUpTo(block?.cycles ?? 1).map((value) => ({ value, label: `Cycle ${value}` }))}
                  onChange={setStartCycle}
                />
              )}
            </Field>
          </>
        )}
        {!byCycle && owner.kind === 'client_plan' && (
          <Field label="Start date">
            {(field) => (
              <Input {...field} type="date" value={startDate} onChange={(event) => setStartDate(event.target.value)} />
            )}
          </Field>
        )}
        {!byCycle && owner.kind === 'program' && (
          <Field label="Start week">
            {(field) => (
              <ChoiceSelect
                {...field}
                value={startWeek}
                options={countUpTo(schedule.total_weeks).map((value) => ({ value, label: `Week ${value}` }))}
                onChange={setStartWeek}
              />
            )}
          </Field>
        )}
        <Field label="Duration">
          {(field) => (
            <ChoiceSelect
              {...field}
              value={duration}
              options={DURATIONS.map((count) => ({ value: String(count), label: pluralize(count, unit) }))}
              onChange={setDuration}
            />
          )}
        </Field>
      </div>

      <div>
        <div className="flex flex-wrap items-center gap-2 text-dense">
          {/* biome-ignore lint/a11y/noLabelWithoutControl: the checkbox inside is its control */}
          <label className="flex items-center gap-2 touch:min-h-11">
            <Checkbox checked={repeats} onCheckedChange={(checked) => setRepeats(checked === true)} />
            Repeat every
          </label>
          <NumberField
            min={1}
            max={52}
            aria-label={`Repeat every so many ${unit}s`}
            className="w-16"
            disabled={!repeats}
            value={repeatEvery}
            onChange={setRepeatEvery}
          />
          <span>{unit}s</span>
          <span className="text-muted-foreground">until the end of the program</span>
        </div>
        {isTooOften && (
          <p role="alert" className="mt-1.5 text-destructive text-xs">
            Repeat every must be at least the duration.
          </p>
        )}
      </div>

      <Field
        label="Instructions"
        note={
          typedNotes === null &&
          notes &&
          `Prefilled from Settings (Default ${kind.label} Instructions). You can change it.`
        }
      >
        {(field) => (
          <Textarea
            {...field}
            rows={3}
            maxLength={10_000}
            placeholder="Coach instructions, e.g. RPE cap 7, half the sets..."
            value={notes}
            readOnly={writing.isPending}
            onChange={(event) => setTypedNotes(event.target.value)}
          />
        )}
      </Field>

      {plan && (
        <FatiguePreview
          type={type}
          byCycle={byCycle}
          targets={preview.data}
          isLoading={preview.isFetching}
          error={preview.error}
          replace={replace}
          onReplaceChange={(keys) => setReplacing({ plan, keys })}
        />
      )}

      <Button disabled={!canSchedule} busy={writing.isPending} onClick={handleSchedule} className="w-full">
        {writing.isPending
          ? 'Scheduling...'
          : `Schedule ${kind.label}${plan && toWrite > 0 ? ` · ${pluralize(toWrite, unit)}` : ''}`}
      </Button>

      <FatigueGroups groups={schedule.groups} update={update} remove={remove} />
    </div>
  )
}
