/*
 * Renders the form fields of a task draft without keeping any of the draft itself: each edit goes
 * up through `onChange` as a partial change, and the new value comes back in `draft`. The time
 * selects depend on earlier choices, so the hour shows once a day is set, and the minute once the
 * hour differs from `NO_TIME`. The day is picked in a popover calendar, whose open state is the
 * sole state held here.
 */
import { format } from 'date-fns'
import { Calendar as CalendarIcon } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Calendar } from '@/components/ui/Calendar'
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { Popover, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import { ChoiceSelect } from '@/components/ui/Select'
import { Textarea } from '@/components/ui/Textarea'
import { cn } from '@/lib/base/classes'
import { fromIsoDate, type IsoDay, toIsoDate } from '@/lib/base/dates'
import { HOUR_OPTIONS, MINUTE_OPTIONS, NO_TIME, TASK_PRIORITIES, type TaskDraft } from '@/lib/home/tasks/draft'
import type { TaskPriority } from '@/lib/home/tasks/records'

interface TaskFieldsProps {
  draft: TaskDraft
  categories: string[]
  /** The day an edited task already had: it stays choosable when it has passed. */
  originalDay?: IsoDay | null
  /**
   * Gets just the changed keys, so the owner has to merge them into the draft; putting them in its
   * place would lose the other fields.
   */
  onChange: (changes: Partial<TaskDraft>) => void
}

/**
 * Hiding a select changes nothing in the draft. Clearing the day sends `{ day: null }` and
 * choosing '--' sends `{ hour: NO_TIME }`, so an earlier hour or minute stays in `draft` unless
 * the owner resets it. A minute alone is therefore no sign that a time is set.
 */
export function TaskFields({ draft, categories, originalDay, onChange }: TaskFieldsProps) {
  return (
    <div className="grid gap-4">
      <Field label="Title">
        {(field) => (
          <Input
            {...field}
            value={draft.title}
            autoComplete="off"
            placeholder="e.g. Review Anna’s check-in"
            onChange={(event) => onChange({ title: event.target.value })}
          />
        )}
      </Field>
      <div className="grid grid-cols-2 gap-3">
        <Field label="Priority">
          {(field) => (
            <ChoiceSelect
              {...field}
              value={draft.priority}
              options={TASK_PRIORITIES}
              onChange={(priority) => onChange({ priority: priority as TaskPriority })}
            />
          )}
        </Field>
        <Field label="Category">
          {(field) => (
            <ChoiceSelect
              {...field}
              value={draft.category ?? ''}
              placeholder="Optional"
              options={categories.map((category) => ({ value: category, label: category }))}
              onChange={(category) => onChange({ category })}
            />
          )}
        </Field>
      </div>
      <Field label={optional('Complete by')}>
        {(field) => (
          <div className="flex items-center gap-2">
            <DayPicker {...field} day={draft.day} originalDay={originalDay} onChange={(day) => onChange({ day })} />
            {draft.day && (
              <>
                <ChoiceSelect
                  aria-label="Hour"
                  value={draft.hour}
                  options={HOURS}
                  onChange={(hour) => onChange({ hour })}
                  className="w-18 phone:w-20"
                />
                {draft.hour !== NO_TIME && (
                  <>
                    <span aria-hidden="true">:</span>
                    <ChoiceSelect
                      aria-label="Minute"
                      value={draft.minute}
                      options={MINUTES}
                      onChange={(minute) => onChange({ minute })}
                      className="w-18 phone:w-20"
                    />
                  </>
                )}
              </>
            )}
          </div>
        )}
      </Field>
      <Field label={optional('Notes')}>
        {(field) => (
          <Textarea
            {...field}
            rows={3}
            value={draft.notes}
            placeholder="Add any extra details..."
            onChange={(event) => onChange({ notes: event.target.value })}
          />
        )}
      </Field>
    </div>
  )
}

/**
 * `NO_TIME` comes first, as '--', so that a time can be removed again while the day stays. The
 * minutes need no such entry, because their select appears only beside a chosen hour.
 */
const HOURS = [{ value: NO_TIME, label: '--' }, ...HOUR_OPTIONS.map((hour) => ({ value: hour, label: hour }))]
const MINUTES = MINUTE_OPTIONS.map((minute) => ({ value: minute, label: minute }))

const optional = (label: string) => (
  <>
    {label}
    <span className="font-normal text-muted-foreground"> (optional)</span>
  </>
)

interface DayPickerProps {
  id: string
  day: IsoDay | null
  originalDay?: IsoDay | null
  onChange: (day: IsoDay | null) => void
}

function DayPicker({ id, day, originalDay, onChange }: DayPickerProps) {
  // Controlled, so that picking a day can close the popover from code.
  const [isOpen, setIsOpen] = useState(false)
  const today = toIsoDate(new Date())
  // Compares ISO days as text, which puts them in date order. Today itself stays choosable. The
  // two exceptions keep the current choice and the task's original day enabled after they have
  // passed: with today the 10th and an original day of the 7th, the 8th and 9th are disabled and
  // the 7th is not, even while another day is chosen.
  const isPast = (date: Date) => {
    const iso = toIsoDate(date)
    return iso < today && iso !== day && iso !== originalDay
  }
  const chosen = day ? fromIsoDate(day) : undefined
  return (
    <Popover open={isOpen} onOpenChange={setIsOpen}>
      <PopoverTrigger asChild>
        <Button
          id={id}
          variant="outline"
          className={cn('min-w-0 flex-1 justify-start font-normal', !day && 'text-muted-foreground')}
        >
          <CalendarIcon />
          {chosen ? format(chosen, 'dd/MM/yy') : 'Pick date'}
        </Button>
      </PopoverTrigger>
      <PopoverContent align="start" className="w-auto p-0">
        <Calendar
          autoFocus
          mode="single"
          selected={chosen}
          disabled={isPast}
          onSelect={(date) => {
            // No date means the choice was taken back: it goes up as null, which also hides the
            // time selects. The popover closes in both cases.
            onChange(date ? toIsoDate(date) : null)
            setIsOpen(false)
          }}
        />
      </PopoverContent>
    </Popover>
  )
}
