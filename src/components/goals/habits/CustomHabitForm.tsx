/*
 * Offers a foldable set of fields for a new habit in the organisation's library. The typed values
 * and the open state belong to the host, which gets every change back as a whole habit; the form
 * itself keeps only the ending used for the key. Creating trims the texts, builds the key and
 * sends the request. Only success clears the fields, draws a new ending and folds the form, so
 * after a failure the same draft can be changed and sent again under the same ending.
 */
import { ChevronDown } from 'lucide-react'
import { type KeyboardEvent, useId, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { NumberField } from '@/components/ui/NumberField'
import { ChoiceSelect } from '@/components/ui/Select'
import { HABIT_CATEGORIES } from '@/data/daily-data/systemHabits'
import { useCreateOrgHabit } from '@/hooks/daily-data/useOrgHabits'
import { useComposer } from '@/hooks/editing/useComposer'
import { toast } from '@/hooks/toast'
import { cn } from '@/lib/base/classes'
import { newId } from '@/lib/base/ids'
import { customHabitKey, type OrgHabit } from '@/lib/daily-data/habits'

/**
 * Holds the fields as typed, before trimming. A goal of null means that no number was entered.
 * Goal and unit survive a switch to yes/no and back, because they are dropped only when the habit
 * is sent.
 */
export interface TypedHabit {
  name: string
  emoji: string
  category: string
  mode: OrgHabit['input_mode']
  goal: number | null
  unit: string
}

/**
 * Serves as the starting value and as the reset after success. Its empty name is also what tells
 * the composer that nothing is being written.
 */
export const EMPTY_HABIT: TypedHabit = {
  name: '',
  emoji: '',
  category: 'custom',
  mode: 'boolean',
  goal: null,
  unit: '',
}

/**
 * The record's key becomes the stored value; emoji and label are joined only for display.
 */
const CATEGORIES = Object.entries(HABIT_CATEGORIES).map(([value, { label, emoji }]) => ({
  value,
  label: `${emoji} ${label}`,
}))
const MODES: { value: OrgHabit['input_mode']; label: string }[] = [
  { value: 'boolean', label: '✅ Yes / No' },
  { value: 'numeric', label: '🔢 Numeric' },
]

/** For a key that would be taken: the same when the habit is sent again. */
const newEnding = () => newId().slice(0, 8)

interface CustomHabitFormProps {
  orgId: string
  takenKeys: string[]
  isOpen: boolean
  onOpenChange: (isOpen: boolean) => void
  habit: TypedHabit
  onChange: (habit: TypedHabit) => void
}

/** Adds a habit of the coach's own to the library. It stands inside the picker's form, but has its own button. */
export function CustomHabitForm({ orgId, takenKeys, isOpen, onOpenChange, habit, onChange }: CustomHabitFormProps) {
  const fieldsId = useId()
  const create = useCreateOrgHabit()
  // The function is passed uncalled, so React runs it once on mounting. An ending drawn on every
  // render would differ between the first attempt and its repetition.
  const [ending, setEnding] = useState(newEnding)
  const name = habit.name.trim()
  const send = useComposer(habit.name === '')
  // A name of spaces only is empty after trimming and cannot be created. The pending check matters
  // for Enter as well, which reaches handleCreate without passing the disabled button.
  const canCreate = name !== '' && !create.isPending
  // Merges one field's change into the habit of this render, so the host always receives a
  // complete habit.
  const change = (changes: Partial<TypedHabit>) => onChange({ ...habit, ...changes })

  function handleCreate() {
    if (!canCreate) return
    const { category, mode } = habit
    const emoji = habit.emoji.trim()
    const unit = habit.unit.trim()
    // Optional values are left out rather than sent empty, as spreading false or an empty string
    // adds nothing. Numeric with goal 10 and unit " min " sends goal_value 10 and goal_unit "min";
    // the same input in yes/no mode sends neither. A goal of 0 is sent, because the test is
    // against null and not for a truthy number.
    const created = {
      org_id: orgId,
      key: customHabitKey(name, takenKeys, ending),
      name,
      category,
      input_mode: mode,
      ...(emoji && { emoji }),
      ...(mode === 'numeric' && habit.goal !== null && { goal_value: habit.goal }),
      ...(mode === 'numeric' && unit && { goal_unit: unit }),
    }
    // The new ending belongs to success alone: the next habit is a different one and needs its
    // own, while a repeated attempt must keep the old.
    const onSuccess = () => {
      toast.success('Habit created & added to library')
      onChange(EMPTY_HABIT)
      setEnding(newEnding())
      onOpenChange(false)
    }
    // The empty catch keeps a failed request from becoming an unhandled rejection. The draft needs
    // no restoring, since nothing was cleared before the answer.
    send(() => create.mutateAsync(created, { onSuccess })).catch(() => {})
  }

  /** Enter creates the habit; it would send the form around. */
  function handleKeyDown(event: KeyboardEvent) {
    // Only text inputs are meant. On a button or another control, Enter keeps its usual effect.
    if (event.key !== 'Enter' || !(event.target instanceof HTMLInputElement)) return
    // Comes before handleCreate and does not depend on it: even when the name is empty and nothing
    // is created, Enter must not submit the surrounding form, which would add the ticked habits to
    // the client.
    event.preventDefault()
    handleCreate()
  }

  return (
    <div className="rounded-card border border-border">
      <button
        type="button"
        aria-expanded={isOpen}
        aria-controls={fieldsId}
        onClick={() => onOpenChange(!isOpen)}
        className="flex min-h-10 w-full items-center justify-between px-3 font-medium text-dense touch:min-h-11"
      >
        Create Custom Habit
        <ChevronDown aria-hidden className={cn('size-4 transition-transform', isOpen && 'rotate-180')} />
      </button>
      {isOpen && (
        // biome-ignore lint/a11y/noStaticElementInteractions: the key belongs to the fields inside
        <div id={fieldsId} onKeyDown={handleKeyDown} className="grid grid-cols-2 gap-3 px-3 pb-3">
          <Field label="Name">
            {(field) => (
              <Input
                {...field}
                maxLength={200}
                value={habit.name}
                placeholder="e.g. Foam Rolling"
                onChange={(event) => change({ name: event.target.value })}
              />
            )}
          </Field>
          <Field label="Emoji">
            {(field) => (
              <Input
                {...field}
                maxLength={20}
                value={habit.emoji}
                placeholder="🎯"
                onChange={(event) => change({ emoji: event.target.value })}
              />
            )}
          </Field>
          <Field label="Category">
            {(field) => (
              <ChoiceSelect
                {...field}
                value={habit.category}
                options={CATEGORIES}
                onChange={(category) => change({ category })}
              />
            )}
          </Field>
          <Field label="Input Mode">
            {(field) => (
              <ChoiceSelect {...field} value={habit.mode} options={MODES} onChange={(mode) => change({ mode })} />
            )}
          </Field>
          {habit.mode === 'numeric' && (
            <>
              <Field label="Goal Value">
                {(field) => (
                  <NumberField
                    {...field}
                    decimals
                    value={habit.goal}
                    placeholder="e.g. 10"
                    onChange={(goal) => change({ goal })}
                  />
                )}
              </Field>
              <Field label="Unit">
                {(field) => (
                  <Input
                    {...field}
                    maxLength={40}
                    value={habit.unit}
                    placeholder="e.g. min"
                    onChange={(event) => change({ unit: event.target.value })}
                  />
                )}
              </Field>
            </>
          )}
          <Button
            variant="secondary"
            className="col-span-2"
            disabled={!canCreate}
            busy={create.isPending}
            onClick={handleCreate}
          >
            Create Habit
          </Button>
        </div>
      )}
    </div>
  )
}
