import type { IsoDay } from '@/lib/base/dates'
import { dayOf, formatShortDay, storedDay } from './dates'
import type { DemoClientSubscription, DemoProduct } from './records'

/** For whoever chooses "Auto-charge". */
export const NOTHING_CHARGED = 'Nothing is charged here: a reminder for yourself'

export const planNameOf = ({ productId }: DemoClientSubscription, products: readonly DemoProduct[]) =>
  products.find(({ id }) => id === productId)?.name ?? 'Unknown'

/** What is planned for a subscription. It is only recorded: nothing happens by itself when the day comes. */
export function scheduleLines(subscription: DemoClientSubscription): { text: string; tone: 'warning' | 'danger' }[] {
  const { scheduledPauseDate, pauseStartDate, pauseEndDate, scheduledCancelDate, cancelAtPeriodEnd } = subscription
  const lines: ReturnType<typeof scheduleLines> = []
  if (scheduledPauseDate) lines.push({ text: `Pause: ${formatShortDay(scheduledPauseDate)}`, tone: 'warning' })
  if (pauseStartDate && pauseEndDate) {
    lines.push({ text: `Pause: ${formatShortDay(pauseStartDate)} - ${formatShortDay(pauseEndDate)}`, tone: 'warning' })
  }
  if (scheduledCancelDate) lines.push({ text: `Cancel: ${formatShortDay(scheduledCancelDate)}`, tone: 'danger' })
  if (cancelAtPeriodEnd) lines.push({ text: 'Cancel at period end', tone: 'danger' })
  return lines
}

/** A subscription in its sheet. */
export interface SubscriptionForm {
  billingType: DemoClientSubscription['billingType']
  nextBilling: IsoDay | ''
  notes: string
  pause: 'none' | 'now' | 'on-date' | 'between-dates'
  pauseDate: IsoDay | ''
  pauseStart: IsoDay | ''
  pauseEnd: IsoDay | ''
  cancel: 'none' | 'now' | 'on-date' | 'at-period-end'
  cancelDate: IsoDay | ''
}

const dayOrNone = (date: string | undefined) => (date ? dayOf(date) : '')

/** The sheet opens with what is planned, so that saving a note leaves the plan alone. */
export function subscriptionForm(subscription: DemoClientSubscription): SubscriptionForm {
  const { scheduledPauseDate, pauseStartDate, pauseEndDate, scheduledCancelDate, cancelAtPeriodEnd } = subscription
  const isPausedBetween = pauseStartDate && pauseEndDate
  return {
    billingType: subscription.billingType,
    nextBilling: dayOf(subscription.nextBillingDate),
    notes: subscription.notes ?? '',
    pause: scheduledPauseDate ? 'on-date' : isPausedBetween ? 'between-dates' : 'none',
    pauseDate: dayOrNone(scheduledPauseDate),
    pauseStart: dayOrNone(pauseStartDate),
    pauseEnd: dayOrNone(pauseEndDate),
    cancel: scheduledCancelDate ? 'on-date' : cancelAtPeriodEnd ? 'at-period-end' : 'none',
    cancelDate: dayOrNone(scheduledCancelDate),
  }
}

/** What the sheet changes. A choice without its dates plans nothing; an emptied billing date stays as it was. */
export function subscriptionChanges(
  form: SubscriptionForm,
  before: DemoClientSubscription,
): Partial<DemoClientSubscription> {
  const { pause, pauseDate, pauseStart, pauseEnd, cancel, cancelDate } = form
  const isBetween = pause === 'between-dates' && pauseStart && pauseEnd
  // A moment that shows the same day is kept, with its time.
  const isBillingKept = !form.nextBilling || form.nextBilling === dayOf(before.nextBillingDate)
  return {
    billingType: form.billingType,
    notes: form.notes,
    nextBillingDate: isBillingKept ? before.nextBillingDate : storedDay(form.nextBilling),
    scheduledPauseDate: pause === 'on-date' && pauseDate ? storedDay(pauseDate) : undefined,
    pauseStartDate: isBetween ? storedDay(pauseStart) : undefined,
    pauseEndDate: isBetween ? storedDay(pauseEnd) : undefined,
    scheduledCancelDate: cancel === 'on-date' && cancelDate ? storedDay(cancelDate) : undefined,
    cancelAtPeriodEnd: cancel === 'at-period-end',
    ...(pause === 'now' && { status: 'Paused' }),
    ...(cancel === 'now' && { status: 'Cancelled' }),
  }
}

/** What was chosen without its dates, so that saving plans nothing for it. */
export function undatedPlan(form: SubscriptionForm): 'pause' | 'cancellation' | undefined {
  const { pause, pauseDate, pauseStart, pauseEnd, cancel, cancelDate } = form
  if (pause === 'on-date' && !pauseDate) return 'pause'
  if (pause === 'between-dates' && !(pauseStart && pauseEnd)) return 'pause'
  if (cancel === 'on-date' && !cancelDate) return 'cancellation'
}
