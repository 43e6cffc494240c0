/*
 * Lets a client's height and date of birth be changed in a popover. The height is a draft that is
 * committed on Enter or on leaving the field, while a birth date is saved during typing, as soon
 * as it passes the check. Both save callbacks take the new value together with the one seen before
 * it.
 */
import { type ReactElement, useState } from 'react'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { NumberField } from '@/components/ui/NumberField'
import { Popover, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import { useInlineEdit } from '@/hooks/client/useInlineEdit'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { isBirthDate } from '@/lib/client/profile'

interface HeightEditProps {
  value: number | null
  trigger: ReactElement
  disabled: boolean
  /**
   * The height may be null, unlike the day in BirthDateEdit, where an empty field is never saved.
   */
  onSave: (height: number | null, seen: number | null) => Promise<unknown>
}

/** Saves what was typed, as it was typed: whether somebody can be that tall is for the server to say. */
export function HeightEdit({ value, trigger, disabled, onSave }: HeightEditProps) {
  const edit = useInlineEdit(value, onSave)
  return (
    <Popover {...edit.popover}>
      <UnsavedChangesGuard when={edit.isUnsaved} />
      <PopoverTrigger asChild disabled={disabled}>
        {trigger}
      </PopoverTrigger>
      <PopoverContent align="start" onEscapeKeyDown={edit.giveUp} className="w-40 p-2">
        <NumberField
          data-autofocus
          aria-label="Height"
          placeholder="cm"
          decimals
          unit="cm"
          value={edit.draft}
          onChange={edit.setDraft}
          onKeyDown={(event) => event.key === 'Enter' && edit.commit()}
          onBlur={edit.commit}
        />
      </PopoverContent>
    </Popover>
  )
}

interface BirthDateEditProps {
  value: IsoDay | null
  /**
   * Sets the limit for the picker, whose last day is the one before: with 2024-03-01 as today,
   * that is 2024-02-29.
   */
  today: IsoDay
  trigger: ReactElement
  disabled: boolean
  onSave: (day: IsoDay, seen: IsoDay | null) => Promise<unknown>
}

export function BirthDateEdit({ value, today, trigger, disabled, onSave }: BirthDateEditProps) {
  const [isOpen, setIsOpen] = useState(false)
  // What the field holds, '' for no date. It is kept apart from value, so a day that isn't saved
  // can still stand in the field.
  const [day, setDay] = useState('')
  // The stored day at the time of opening. It stays put when value changes behind the open
  // popover, so a save reports what the user started from.
  const [seen, setSeen] = useState(value)

  // Each opening starts again from the stored day and drops anything typed earlier that wasn't
  // saved. Closing saves nothing, since handleChange has already done so.
  function handleOpenChange(open: boolean) {
    if (open) {
      setDay(value ?? '')
      setSeen(value)
    }
    setIsOpen(open)
  }

  /** While a year is typed, the field holds the years 1, 19 and 199. */
  function handleChange(next: string) {
    setDay(next)
    // An empty field, the day already stored and a day that isBirthDate refuses are all passed
    // over. The catch keeps a rejected save from becoming an unhandled rejection; the popover
    // stays open with the typed day.
    if (next && next !== value && isBirthDate(next, today)) void onSave(next, seen).catch(() => {})
  }

  return (
    <Popover open={isOpen} onOpenChange={handleOpenChange}>
      <PopoverTrigger asChild disabled={disabled}>
        {trigger}
      </PopoverTrigger>
      <PopoverContent align="start" className="w-56 p-3">
        <Field label="Date of Birth">
          {(field) => (
            <Input
              {...field}
              data-autofocus
              type="date"
              min="1900-01-01"
              max={shiftIsoDate(today, -1)}
              value={day}
              onChange={(event) => handleChange(event.target.value)}
            />
          )}
        </Field>
      </PopoverContent>
    </Popover>
  )
}
