/*
 * Lets the user choose the weekdays, the interval and the span of a repetition, and previews how
 * many items that makes. The dialog keeps no state: the caller owns the choice, and each control
 * hands back a full copy with one field replaced. The preview is worked out from the same props on
 * each render, so it follows an edit only once the caller passes the new choice back in.
 */
import { Button } from '@/components/ui/Button'
import { Dialog, DialogContent, DialogFooter, DialogHeader, DialogTitle } from '@/components/ui/Dialog'
import { ChoiceSelect } from '@/components/ui/Select'
import { daysText } from '@/lib/program/vocabulary'
import { CalendarDayToggles } from '../CalendarDayToggles'

export interface RepeatChoice {
  everyWeeks: number
  /** In the order of the week. */
  days: number[]
  /**
   * The span in weeks, not the number of rounds: with everyWeeks at 2, a span of 5 takes in weeks
   * 1, 3 and 5, which is three rounds.
   */
  repeatWeeks: number
}

interface RepeatOptionsDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  choice: RepeatChoice
  onChange: (choice: RepeatChoice) => void
  /** In the phase. */
  weeksLeft: number
  /**
   * Receives no values, so the caller has to apply the choice it already holds.
   */
  onApply: () => void
}

/**
 * Select values are strings, so numbers are turned into text here and back with Number in the
 * change handlers. numbersTo(3) gives "1", "2" and "3"; numbersTo(0) gives an empty list.
 */
const numbersTo = (last: number) =>
  Array.from({ length: last }, (_, at) => ({ value: String(at + 1), label: String(at + 1) }))

/** On which days, how often and for how long something is repeated. */
export function RepeatOptionsDialog({ choice, onChange, weeksLeft, onApply, ...dialog }: RepeatOptionsDialogProps) {
  const { everyWeeks, days, repeatWeeks } = choice

  // The preview rounds up because an interval that has begun still gets its round: 5 weeks, every
  // 2, on 3 days is ceil(2.5) * 3 = 9 items.
  return (
    <Dialog {...dialog}>
      <DialogContent aria-describedby={undefined} className="max-w-sm">
        <DialogHeader>
          <DialogTitle>Repeat Options</DialogTitle>
        </DialogHeader>
        <fieldset>
          <legend className="mb-1.5 font-medium text-dense">Repeat On</legend>
          <CalendarDayToggles required initials value={days} onChange={(next) => onChange({ ...choice, days: next })} />
        </fieldset>
        <div className="grid grid-cols-2 gap-3 text-dense">
          <div>
            <p className="mb-1.5 font-medium">Interval</p>
            <div className="flex items-center gap-2">
              Every
              <ChoiceSelect
                aria-label="Every so many weeks"
                className="w-18"
                value={String(everyWeeks)}
                options={numbersTo(4)}
                onChange={(value) => onChange({ ...choice, everyWeeks: Number(value) })}
              />
              week(s)
            </div>
          </div>
          <div>
            <p className="mb-1.5 font-medium">Duration</p>
            <div className="flex items-center gap-2">
              For
              <ChoiceSelect
                aria-label="For so many weeks"
                className="w-18"
                value={String(repeatWeeks)}
                options={numbersTo(weeksLeft)}
                onChange={(value) => onChange({ ...choice, repeatWeeks: Number(value) })}
              />
              week(s)
            </div>
          </div>
        </div>
        <p className="rounded-control bg-muted px-3 py-2 text-dense">
          {`Creates ${Math.ceil(repeatWeeks / everyWeeks) * days.length} scheduled item(s) on ${daysText(days)}`}
        </p>
        <DialogFooter>
          <Button onClick={onApply}>Apply</Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
