/*
 * Renders the date part of a strategy form, with controls chosen by the type and by `repeat`: a
 * diet break gets a number of weeks, a recurring strategy gets weekdays and an end, and the rest
 * get picked days as removable chips. The calendar, the summary and any warning are shown in each
 * case. Nothing is stored here: the controls send partial changes through `onChange`, and the
 * merged form comes back as a prop together with the dates worked out from it.
 */
import { TriangleAlert } from 'lucide-react'
import { CalendarDayToggles } from '@/components/program/CalendarDayToggles'
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { Label } from '@/components/ui/Label'
import { NumberField } from '@/components/ui/NumberField'
import { RemovableChip } from '@/components/ui/RemovableChip'
import { ChoiceSelect } from '@/components/ui/Select'
import { Switch } from '@/components/ui/Switch'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { formatDayLabel } from '@/lib/base/dayLabel'
import { formatDayMonth } from '@/lib/base/dayTexts'
import {
  clampBreakWeeks,
  formDaysSummary,
  MAX_BREAK_WEEKS,
  type StrategyFormState,
} from '@/lib/client-nutrition/strategyForm'
import type { StrategyCalendar, StrategyDates } from '@/lib/client-nutrition/strategySchedule'
import { mondayIndex } from '@/lib/client-training/activities/repeat'
import { StrategyDayCalendar } from './StrategyDayCalendar'
import type { ChangeStrategyForm } from './StrategyForm'

interface StrategyDaysSectionProps {
  form: StrategyFormState
  onChange: ChangeStrategyForm
  /**
   * The dates the parent has resolved from the same `form`, so both must come from the same
   * render.
   */
  days: StrategyDates
  calendar: StrategyCalendar
  /** That another strategy holds some of the days. */
  warning: string | null
}

export function StrategyDaysSection({ form, onChange, days, calendar, warning }: StrategyDaysSectionProps) {
  const isBreak = form.type === 'diet_break'
  // Renamed to `count` because `days` is already the prop with the resolved dates.
  const { days: count, text } = formDaysSummary(form, days, calendar)
  // `toSorted` returns a new array, so the form state is not mutated. ISO days sort as text in
  // date order, which makes `picked[0]` the earliest one.
  const picked = form.picked.toSorted()

  // Turning recurrence on carries the picked days over. With the 12th and the 5th picked and no
  // start or weekdays yet, the start becomes the 5th and the weekday is that of the 5th. Turning
  // it off changes `repeat` alone, so the start, the weekdays and the picked days are still there
  // when the coach switches back.
  function setRepeat(repeat: boolean) {
    const start = form.start || picked[0] || ''
    // Weekdays already chosen are kept. Without a start there is no date to take a weekday from,
    // so the list stays as it is.
    const wdays = start && form.wdays.length === 0 ? [mondayIndex(start)] : form.wdays
    onChange(repeat ? { repeat, start, wdays } : { repeat })
  }

  return (
    <section className="grid gap-3 py-4">
      <div className="flex items-center justify-between gap-3">
        <h3 className="font-semibold text-heading">{isBreak ? 'Dates' : 'Days'}</h3>
        {!isBreak && (
          <Label className="flex items-center gap-2 touch:min-h-11">
            Recurring
            <Switch data-testid="strategy-recurring" checked={form.repeat} onCheckedChange={setRepeat} />
          </Label>
        )}
      </div>
      {isBreak && <p className="text-muted-foreground text-xs">First day</p>}
      {!isBreak && form.repeat && <RecurrenceFields form={form} onChange={onChange} calendar={calendar} />}
      <StrategyDayCalendar form={form} onChange={onChange} calendar={calendar} dates={days.dates} />
      {isBreak && (
        <Field label="Weeks" className="w-28">
          {(field) => (
            <NumberField
              {...field}
              data-testid="strategy-weeks"
              min={1}
              max={MAX_BREAK_WEEKS}
              value={form.weeks}
              onChange={(weeks) => onChange({ weeks: clampBreakWeeks(weeks) })}
            />
          )}
        </Field>
      )}
      {!isBreak && !form.repeat && picked.length > 0 && (
        <div className="flex flex-wrap gap-1.5">
          {picked.map((day) => (
            <RemovableChip
              key={day}
              label={formatDayMonth(day)}
              onRemove={() => onChange({ picked: form.picked.filter((one) => one !== day) })}
            />
          ))}
        </div>
      )}
      <p data-testid="strategy-days-summary" className="text-dense text-muted-foreground">
        {count && <strong className="font-semibold text-foreground">{count}</strong>}
        {text}
      </p>
      {warning && (
        <p data-testid="strategy-conflict" className="flex gap-2 rounded-control bg-warning/11 px-3 py-2 text-dense">
          <TriangleAlert aria-hidden className="mt-0.5 size-4 shrink-0 text-warning" />
          {warning}
        </p>
      )}
    </section>
  )
}

/** A date after the phase, when the coach wants one of their own. */
const USUAL_EXTRA_DAYS = 14

function RecurrenceFields({
  form,
  onChange,
  calendar: { today, phaseEnd },
}: Pick<StrategyDaysSectionProps, 'form' | 'onChange' | 'calendar'>) {
  // Built anew on each render, so the `unshift` below cannot add the phase option twice.
  const ends: { value: StrategyFormState['until']; label: string }[] = [
    { value: 'date', label: 'A date…' },
    { value: 'none', label: 'No end' },
  ]
  // Offered first, and just when the phase has an end to stop at.
  if (phaseEnd) ends.unshift({ value: 'phase', label: `End of phase · ${formatDayLabel(phaseEnd)}` })

  // Choosing a date suggests one, so the field does not open empty. A date entered before is kept,
  // even after a switch to another end and back.
  function setUntil(until: StrategyFormState['until']) {
    // The phase may have run over its end, and the recurrence may begin after it.
    const last: IsoDay = [phaseEnd ?? today, today, form.start].sort().at(-1)!
    // With today on 10 May, a phase that ended on 1 May and a start on 20 May, `last` is 20 May
    // and the suggestion is 3 June. An empty start sorts before any date, so it cannot win.
    const usual = shiftIsoDate(last, USUAL_EXTRA_DAYS)
    onChange({ until, ...(until === 'date' && !form.untilDate && { untilDate: usual }) })
  }

  return (
    <>
      <CalendarDayToggles initials value={form.wdays} onChange={(wdays) => onChange({ wdays })} />
      <div className="flex flex-wrap gap-3">
        <Field label="Until" className="min-w-48 flex-1">
          {(field) => (
            <ChoiceSelect
              {...field}
              data-testid="strategy-until"
              value={form.until}
              options={ends}
              onChange={setUntil}
            />
          )}
        </Field>
        {form.until === 'date' && (
          <Field label="Last day" className="min-w-36 flex-1">
            {(field) => (
              <Input
                {...field}
                type="date"
                data-testid="strategy-until-date"
                min={form.start || today}
                value={form.untilDate}
                onChange={(event) => onChange({ untilDate: event.target.value })}
              />
            )}
          </Field>
        )}
      </div>
      {!form.start && <p className="text-muted-foreground text-xs">Pick the first day on the calendar.</p>}
    </>
  )
}
