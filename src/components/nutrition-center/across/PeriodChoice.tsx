/*
 * Lets the user choose the length of the period, either from fixed numbers of weeks or as a number
 * of their own. The component holds no state: the parent owns the Period, gets a new one through
 * onPeriod, and turns it into a number with weeksOfPeriod.
 */
import { Button } from '@/components/ui/Button'
import { NumberField } from '@/components/ui/NumberField'
import { cn } from '@/lib/base/classes'
import { MAX_WEEKS_BACK } from '@/lib/nutrition-center/diary'

/**
 * Thanks to as const, these numbers also form the type of a choice, so adding one here adds both a
 * button and an allowed value.
 */
const ACROSS_WEEKS_PERIODS = [4, 8, 12] as const
/**
 * The lower limit of the field, and also the length used while the field is empty.
 */
const LEAST_WEEKS = 2

export interface Period {
  choice: (typeof ACROSS_WEEKS_PERIODS)[number] | 'custom'
  /** What stands in the field of a custom period. */
  custom: number | null
}

/**
 * The 6 has no effect until Custom is chosen, when the field starts with it.
 */
export const FIRST_PERIOD: Period = { choice: 8, custom: 6 }

/**
 * An emptied field gives null and therefore 2 weeks, so callers get a number while the user is
 * still typing.
 */
export const weeksOfPeriod = ({ choice, custom }: Period) => (choice === 'custom' ? (custom ?? LEAST_WEEKS) : choice)

/** How many weeks the period has. */
export function PeriodChoice({ period, onPeriod }: { period: Period; onPeriod: (period: Period) => void }) {
  const { choice, custom } = period
  // Spreading the period keeps the custom number when a fixed length is chosen, so it is there
  // again on a return to Custom.
  const button = (value: Period['choice'], label: string) => (
    <Button
      key={value}
      size="sm"
      className={cn(
        'phone:px-2.5',
        choice === value ? 'bg-card shadow-hairline hover:bg-card dark:bg-input' : 'text-muted-foreground',
      )}
      variant="ghost"
      aria-pressed={choice === value}
      data-testid={value === 'custom' ? 'nc-period-custom' : undefined}
      onClick={() => onPeriod({ ...period, choice: value })}
    >
      {label}
    </Button>
  )
  return (
    <fieldset aria-label="Period" data-testid="nc-period" className="flex flex-wrap items-center gap-1.5">
      <span className="flex rounded-control bg-muted p-0.5">
        {ACROSS_WEEKS_PERIODS.map((weeks) => button(weeks, `${weeks} weeks`))}
        {button('custom', 'Custom')}
      </span>
      {choice === 'custom' && (
        <NumberField
          min={LEAST_WEEKS}
          max={MAX_WEEKS_BACK}
          value={custom}
          onChange={(weeks) => onPeriod({ ...period, custom: weeks })}
          aria-label={`Weeks, ${LEAST_WEEKS} to ${MAX_WEEKS_BACK}`}
          data-testid="nc-period-custom-weeks"
          className="h-8 w-16 touch:h-11"
        />
      )}
    </fieldset>
  )
}
