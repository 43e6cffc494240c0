import type { IsoDay } from '@/lib/base/dates'

interface PlannedCheckIn {
  status: 'pending' | 'completed' | 'skipped'
  scheduled_date: IsoDay
}

/** The check-in that makes a client late: the first one missed since the last that was sent or skipped. */
export function overdueCheckIn<Planned extends PlannedCheckIn>(planned: Planned[], today: IsoDay): Planned | undefined {
  const settled = planned.filter((one) => one.status !== 'pending').map((one) => one.scheduled_date)
  const last = settled.sort().at(-1) ?? ''
  return planned
    .filter((one) => one.status === 'pending' && one.scheduled_date < today && one.scheduled_date > last)
    .reduce<Planned | undefined>(
      (first, one) => (first && first.scheduled_date <= one.scheduled_date ? first : one),
      undefined,
    )
}
