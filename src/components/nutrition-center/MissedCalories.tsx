import { cn } from '@/lib/base/classes'
import { formatSignedValue } from '@/lib/base/signed'

/** How far a day was from its goal, in the colour of too much or too little. */
export const MissedCalories = ({ difference }: { difference: number }) => (
  <b className={cn('font-semibold', difference > 0 ? 'text-warning' : 'text-destructive')}>
    {formatSignedValue(difference, 'kcal')}
  </b>
)
