/*
 * Turns a coach's computed figures into short sentences of advice. The checks run from top to
 * bottom and push into one list, so their order in the code is the order of the result. A null
 * figure gives no sentence, and a closing one is added when no check has found anything, so the
 * list is never empty.
 */
import { toTenth } from '@/lib/base/numbers'
import { pluralize } from '@/lib/base/text'
import type { CoachFigures } from '@/lib/home/performance'

const hours = (value: number) => {
  // Days are rounded to whole ones: 61.5 hours become "3 days".
  if (value >= 48) return `${Math.round(value / 24)} days`
  const rounded = value < 10 ? toTenth(value) : Math.round(value)
  return value < 1 ? 'under an hour' : pluralize(rounded, 'hour')
}
const checkIns = (count: number) => pluralize(count, 'check-in')

/** A change that is worth a sentence. */
const hasMoved = (now: number, before: number) => Math.abs(now - before) > Math.max(0.5, 0.2 * before)

/** What stands out in a coach's figures, the most urgent first. */
export function insightsFrom(figures: Omit<CoachFigures, 'insights'>): string[] {
  const { review_time, reply_time, waiting, on_time, work_hours } = figures.kpis
  const found: string[] = []

  if (waiting.count && waiting.oldest_hours !== null && waiting.oldest_hours > review_time.target_hours) {
    const rest = waiting.count > 1 ? `, the oldest for ${hours(waiting.oldest_hours)}` : ''
    found.push(
      rest
        ? `${checkIns(waiting.count)} wait for a review${rest}. Start with that one.`
        : `A check-in has waited for ${hours(waiting.oldest_hours)}, longer than your target.`,
    )
  }

  // Without a starting value reduce throws on an empty list, so there has to be at least one day.
  // On a tie the earlier day stays.
  const busiest = figures.next_seven_days.reduce((most, day) => (day.count > most.count ? day : most))
  if (busiest.count >= 3) {
    found.push(`${busiest.day} brings the most check-ins of the coming week: ${busiest.count}. Keep some time free.`)
  }

  for (const [what, { hours: now, previous_hours: before, status }] of [
    ['Check-ins get your review', review_time],
    ['Messages get your reply', reply_time],
  ] as const) {
    if (now === null) continue
    // From 48 hours down to 30 the change of 18 exceeds a fifth of 48, which is 9.6, so it is
    // told. A told change replaces the sentence about the status, even when the figure is still
    // over its target.
    if (before !== null && hasMoved(now, before)) {
      const change = now < before ? 'faster than' : 'slower than'
      found.push(`${what} after ${hours(now)}, ${change} four weeks ago (${hours(before)}).`)
    } else if (status !== 'good') found.push(`${what} after ${hours(now)}, which keeps clients waiting.`)
  }

  if (on_time?.percent != null && on_time.status !== 'good') {
    found.push(`Only ${on_time.percent}% of the check-ins due in four weeks came on time. A reminder helps.`)
  }

  const { last_week_hours: lastWeek, avg_week_hours: usual } = work_hours
  // Both limits must be passed: 5.5 hours against a usual 4 is over a quarter more, yet only 1.5
  // hours, and stays untold.
  if (lastWeek !== null && usual !== null && lastWeek > usual * 1.25 && lastWeek - usual > 2) {
    found.push(`Last week took ${hours(lastWeek - usual)} more than your usual week.`)
  }
  if (found.length === 0) {
    const hasFigures = review_time.hours !== null || reply_time.hours !== null
    found.push(
      hasFigures
        ? 'Reviews and replies are within your targets. Keep it up.'
        : 'Insights appear once clients send check-ins and messages.',
    )
  }
  return found
}
