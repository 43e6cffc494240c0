/*
 * An "Add Custom Metric" button that unfolds into a form for a metric of the coach's own. The form
 * collects a draft, and questionSettings decides whether it is complete and turns it into a
 * DailyLogItem, which goes to onAdd. The form closes once onAdd has succeeded and stays open with
 * its input when it fails. Closing unmounts it, so each opening starts from the empty draft.
 */
import { CircleCheck, Clock, Hash, List, Plus, SlidersHorizontal, Type, X } from 'lucide-react'
import { type FormEvent, type ReactNode, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import type { DailyLogItem } from '@/lib/daily-data/dailyLog'
import type { DailyLogInputType } from '@/lib/daily-data/metricCatalog'
import {
  CUSTOM_METRIC_CATEGORIES,
  isOwnMetricComplete,
  itemFromDraft,
  MAX_OPTIONS,
  MIN_OPTIONS,
  type OwnMetricDraft,
} from '@/lib/daily-data/questionSettings'

/**
 * The order here is the order of the choices. Number, scale and select each bring an extra field
 * further down; the other types need none.
 */
const CUSTOM_METRIC_TYPES: { value: DailyLogInputType; label: string; icon: ReactNode }[] = [
  { value: 'number', label: 'Number', icon: <Hash /> },
  { value: 'scale', label: 'Scale', icon: <SlidersHorizontal /> },
  { value: 'boolean', label: 'Yes / No', icon: <CircleCheck /> },
  { value: 'select', label: 'Choice', icon: <List /> },
  { value: 'time', label: 'Time', icon: <Clock /> },
  { value: 'text', label: 'Short text', icon: <Type /> },
]

/**
 * Shared by every opening of the form, so it must never be changed in place. The changes below are
 * spread into a new object, and the option handlers build new arrays.
 */
const EMPTY: OwnMetricDraft = {
  name: '',
  category: 'wellness',
  type: 'number',
  unit: '',
  scaleMax: 10,
  options: ['', ''],
}

interface AddCustomMetricFormProps {
  /** May return a promise: the form waits for it, and keeps its input when it rejects. */
  onAdd: (item: DailyLogItem) => unknown
}

/** The last row of the question list: a metric of the coach's own. */
export function AddCustomMetricForm({ onAdd }: AddCustomMetricFormProps) {
  // Kept outside OpenForm, so that the draft lives and dies with the open form.
  const [isOpen, setIsOpen] = useState(false)
  if (!isOpen) {
    return (
      <Button variant="outline" className="w-full border-dashed shadow-none" onClick={() => setIsOpen(true)}>
        <Plus />
        Add Custom Metric
      </Button>
    )
  }
  return <OpenForm onAdd={onAdd} onClose={() => setIsOpen(false)} />
}

function OpenForm({ onAdd, onClose }: AddCustomMetricFormProps & { onClose: () => void }) {
  const [draft, setDraft] = useState(EMPTY)
  const [isBusy, setIsBusy] = useState(false)
  // Merges into the draft of the current render, so two calls within one handler would lose the
  // first; pass both changes in one call instead. Switching the type keeps what was entered for
  // the others: a unit "mg" is still in the draft after a change to scale and back.
  const change = (changes: Partial<OwnMetricDraft>) => setDraft({ ...draft, ...changes })
  const { name, category, type, unit, scaleMax, options } = draft
  // The same result disables the submit button and guards handleSubmit, so the two cannot
  // disagree.
  const isComplete = isOwnMetricComplete(draft)

  async function handleSubmit(event: FormEvent) {
    event.preventDefault()
    // Inside another form, that one must not be sent.
    event.stopPropagation()
    // Stops a second submission while the first is still on its way, which would add the metric
    // twice under different keys.
    if (!isComplete || isBusy) return
    setIsBusy(true)
    try {
      // The key takes the current time in milliseconds, such as custom-1700000000000, and is made
      // anew at each attempt, so a retry after a failure sends a different key. Awaiting also
      // works when onAdd returns a plain value, and a synchronous throw ends in the same catch.
      await onAdd(itemFromDraft(draft, `custom-${Date.now()}`))
      // isBusy is not reset on success, since closing removes this component together with its
      // state. Only the failure path has to make the form usable again.
      onClose()
    } catch {
      // Whoever failed has already said so.
      setIsBusy(false)
    }
  }

  // While busy the whole form is inert, so the draft cannot change under a running request. The
  // guard against losing input looks at the name and the options only: having picked another type,
  // category or unit does not count as unsaved work.
  return (
    <form
      aria-label="Add Custom Metric"
      inert={isBusy}
      onSubmit={handleSubmit}
      className="flex flex-col gap-4 rounded-card border border-border bg-card p-4"
    >
      <UnsavedChangesGuard
        when={name.trim() !== '' || options.some((option) => option.trim() !== '')}
        isSaving={isBusy}
      />
      <h4 className="font-semibold text-heading">Add Custom Metric</h4>
      <Field label="Name">
        {(field) => (
          <Input
            {...field}
            autoFocus
            maxLength={255}
            placeholder="e.g. Caffeine Intake"
            value={name}
            onChange={(event) => change({ name: event.target.value })}
          />
        )}
      </Field>
      <Field label="Category">
        {(field) => (
          <SegmentedChoice
            {...field}
            aria-label="Category"
            value={category}
            options={CUSTOM_METRIC_CATEGORIES}
            onChange={(chosen) => change({ category: chosen })}
          />
        )}
      </Field>
      <Field label="Type">
        {(field) => (
          <SegmentedChoice
            {...field}
            aria-label="Type"
            value={type}
            options={CUSTOM_METRIC_TYPES.map(({ value, label, icon }) => ({
              value,
              label: (
                <span className="flex items-center gap-1.5 [&_svg]:size-3.5">
                  {icon}
                  {label}
                </span>
              ),
            }))}
            onChange={(chosen) => change({ type: chosen })}
          />
        )}
      </Field>
      {type === 'number' && (
        <Field label="Unit" className="max-w-40">
          {(field) => (
            <Input
              {...field}
              placeholder="mg"
              maxLength={40}
              value={unit}
              onChange={(event) => change({ unit: event.target.value })}
            />
          )}
        </Field>
      )}
      {type === 'scale' && (
        <Field label="Range" className="max-w-40">
          {(field) => (
            <SegmentedChoice
              {...field}
              aria-label="Range"
              value={String(scaleMax)}
              options={[
                { value: '5', label: '1–5' },
                { value: '10', label: '1–10' },
              ]}
              onChange={(top) => change({ scaleMax: Number(top) })}
            />
          )}
        </Field>
      )}
      {type === 'select' && <OptionBoxes options={options} onChange={(changed) => change({ options: changed })} />}
      <div className="flex gap-2">
        <Button type="submit" disabled={!isComplete} busy={isBusy}>
          Add metric
        </Button>
        <Button variant="ghost" onClick={onClose}>
          Cancel
        </Button>
      </div>
    </form>
  )
}

/**
 * The boxes for a choice metric, controlled entirely by the draft in OpenForm.
 */
function OptionBoxes({ options, onChange }: { options: string[]; onChange: (options: string[]) => void }) {
  // Each edit hands up a new array: removing index 1 from ['low', 'mid', 'high'] gives ['low',
  // 'high'], while the old array stays as it was. Keying by index works because the boxes hold no
  // text of their own, and it keeps the focus while typing, which a key made from the text would
  // not. The remove buttons vanish at MIN_OPTIONS and the add button at MAX_OPTIONS, so the count
  // stays within those limits.
  return (
    <fieldset className="space-y-2">
      <legend className="mb-1.5 font-medium text-dense">Options (2–6)</legend>
      {options.map((option, index) => (
        <div key={index} className="flex items-center gap-1">
          <Input
            aria-label={`Option ${index + 1}`}
            placeholder={`Option ${index + 1}`}
            maxLength={100}
            className="max-w-72"
            value={option}
            onChange={(event) => onChange(options.with(index, event.target.value))}
          />
          {options.length > MIN_OPTIONS && (
            <Button
              variant="ghost"
              size="icon-sm"
              aria-label={`Remove option ${index + 1}`}
              onClick={() => onChange(options.toSpliced(index, 1))}
            >
              <X />
            </Button>
          )}
        </div>
      ))}
      {options.length < MAX_OPTIONS && (
        <Button variant="ghost" size="sm" className="self-start" onClick={() => onChange([...options, ''])}>
          <Plus />
          Add option
        </Button>
      )}
    </fieldset>
  )
}
