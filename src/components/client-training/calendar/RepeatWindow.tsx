/*
 * Edits the rule by which an item repeats and previews the run of days it gives. There is no local
 * draft: each change goes to the parent at once as a complete rule. On every render the given rule
 * is first fitted to the start day and the program's end, and the fields, options and preview all
 * read that fitted rule.
 */
import { CalendarDayToggles } from '@/components/program/CalendarDayToggles'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogContent, DialogFooter, DialogHeader, DialogTitle } from '@/components/ui/Dialog'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import { ChoiceSelect } from '@/components/ui/Select'
import type { DialogProps } from '@/hooks/useDialog'
import { fromIsoDate, type IsoDay } from '@/lib/base/dates'
import { formatDayLabel } from '@/lib/base/dayLabel'
import type { RepeatRule } from '@/lib/client-training/activities/records'
import { expandRepeatRule, mondayIndex, repeatForLimit } from '@/lib/client-training/activities/repeat'

interface RepeatWindowProps extends DialogProps {
  rule: RepeatRule
  onChange: (rule: RepeatRule) => void
  /** The day that the run begins with. */
  day: IsoDay
  /** The last day of the client's program. */
  lastDay?: IsoDay
}

const FREQUENCIES = [
  { value: 'days', label: 'Daily' },
  { value: 'weeks', label: 'Weekly' },
  { value: 'months', label: 'Monthly' },
] as const
const UNITS = { days: 'day(s)', weeks: 'week(s)', months: 'month(s)' }
/**
 * Offered only without a `lastDay`; with one, each length up to the limit is listed.
 */
const USUAL_LENGTHS = [1, 2, 3, 4, 6, 8, 10, 12, 16]

/**
 * The select works with strings, so its handlers turn the choice back into a number.
 */
const optionsOf = (numbers: number[]) => numbers.map((one) => ({ value: String(one), label: String(one) }))

/** How one item becomes a run of days. The choices stay when it is closed; "Apply" puts them in force. */
export function RepeatWindow({ rule: given, onChange, day, lastDay, ...dialog }: RepeatWindowProps) {
  // Holds for the present frequency only, which is why the frequency switch asks for the limit
  // again with the new one.
  const longest = repeatForLimit(given.frequency, day, lastDay)
  // An empty choice of days becomes the weekday of `day`, and the length is capped: 12 with a
  // limit of 5 shows as 5. The parent's rule stays as it is until the next change carries these
  // values along.
  const rule: RepeatRule = {
    ...given,
    selectedDays: given.selectedDays.length > 0 ? given.selectedDays : [mondayIndex(day)],
    repeatFor: Math.min(given.repeatFor, longest),
  }
  const { frequency, interval, selectedDays, repeatFor } = rule
  // Starts from the fitted `rule`, not from `given`, so the parent receives what the window shows.
  const change = (changes: Partial<RepeatRule>) => onChange({ ...rule, ...changes })
  // Counts the rule as switched on, whatever `enabled` says so far, since the preview is wanted
  // before "Apply". For a run of one day the first and last are equal, and the `Set` in the text
  // below leaves a single label.
  const run = expandRepeatRule({ ...rule, enabled: true }, day, lastDay)
  // A limit of 5 gives 1, 2, 3, 4, 5.
  const lengths = lastDay ? Array.from({ length: longest }, (_, at) => at + 1) : USUAL_LENGTHS
  // Differs from `UNITS` for daily runs, whose length is counted in weeks: "Every 2 day(s)" goes
  // with "For 4 week(s)".
  const unit = frequency === 'months' ? 'month(s)' : 'week(s)'

  return (
    <Dialog {...dialog}>
      <DialogContent aria-describedby={undefined} className="max-w-sm">
        <DialogHeader>
          <DialogTitle>Repeat Options</DialogTitle>
        </DialogHeader>
        <SegmentedChoice
          aria-label="Frequency"
          value={frequency}
          options={FREQUENCIES}
          onChange={(next) =>
            change({ frequency: next, repeatFor: Math.min(repeatFor, repeatForLimit(next, day, lastDay)) })
          }
        />
        {frequency === 'weeks' && (
          <fieldset>
            <legend className="mb-1.5 font-medium text-dense">Repeat On</legend>
            <CalendarDayToggles
              required
              initials
              value={selectedDays}
              onChange={(days) => change({ selectedDays: days })}
            />
          </fieldset>
        )}
        {frequency === 'months' && <p className="text-dense">On day {fromIsoDate(day).getDate()} of the month</p>}
        <div className="grid gap-3 text-dense">
          <div>
            <p className="mb-1.5 font-medium">Interval</p>
            <div className="flex items-center gap-2">
              Every
              <ChoiceSelect
                aria-label="Interval"
                className="w-18"
                value={String(interval)}
                options={optionsOf([1, 2, 3, 4])}
                onChange={(value) => change({ interval: Number(value) })}
              />
              {UNITS[frequency]}
            </div>
          </div>
          <div>
            <p className="mb-1.5 font-medium">Duration</p>
            <div className="flex flex-wrap items-center gap-2">
              For
              <ChoiceSelect
                aria-label="Duration"
                className="w-18"
                value={String(repeatFor)}
                options={optionsOf(lengths)}
                onChange={(value) => change({ repeatFor: Number(value) })}
              />
              {unit}
              {lastDay && <span className="text-muted-foreground">({longest} = to the end of the program)</span>}
            </div>
          </div>
        </div>
        {run.length > 0 && (
          <p className="rounded-control bg-muted px-3 py-2 text-dense">
            Creates {run.length} scheduled item(s) ·{' '}
            {[...new Set([run[0]!, run.at(-1)!])].map(formatDayLabel).join(' → ')}
          </p>
        )}
        <DialogFooter>
          <Button
            onClick={() => {
              // Sends the whole fitted rule, so a capped length or a filled-in weekday takes
              // effect even if no field was touched. Closing in another way leaves `enabled` as it
              // was.
              change({ enabled: true })
              dialog.onOpenChange(false)
            }}
          >
            Apply
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
