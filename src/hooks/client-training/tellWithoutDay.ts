import { toast } from '@/hooks/toast'
import { pluralize } from '@/lib/base/text'
import { namesAndMore } from '@/lib/import/jobs/result'

/** Names the workouts for which a program had no day left as it was laid on the calendar. */
export function tellWithoutDay(names: string[] = []) {
  if (names.length === 0) return
  toast.warning(`No day was left for ${pluralize(names.length, 'workout')}`, {
    description: `${namesAndMore(names, 6)}. You can add ${names.length === 1 ? 'it' : 'them'} in the calendar while this is the main program.`,
    duration: 20_000,
  })
}
