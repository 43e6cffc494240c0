import { format } from 'date-fns'
import { clientLocalDate } from '@/lib/base/clientDates'
import { fromIsoDate, type IsoDay, shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import { formatMonthDay } from '@/lib/base/dayTexts'
import { median, roundTo } from '@/lib/base/numbers'
import type { CoachFigures } from '@/lib/home/performance'
import { hoursSince } from '@/lib/home/reminders'
import { weekStartKey } from '@/lib/training-log/weeks'
import { CHART_WEEKS, type Clock } from './clock'
import { insightsFrom } from './insights'
import { percentages, statusWithin } from './numbers'
import { type WorkedHour, workFigures } from './workHours'

/** Medians are taken over so many days, and compared with as many before them. */
const WINDOW_DAYS = 28
/** The first day of what these figures are made from. Who wrote last week may have waited since the week before. */
export const readFrom = (now: Date) => shiftIsoDate(toIsoDate(now), -2 * WINDOW_DAYS - 7)
/** Clients who write expect an answer on the same day. */
const REPLY_TARGET_HOURS = 12
const ON_TIME_GOOD = 80
const ON_TIME_WATCH = 60

/** What a coach's figures are worked out from. */
export interface CoachWork {
  clients: number
  targetHours: number
  /** Check-ins that came in, with the moment that anybody dealt with them; null for a coach who may not see them. */
  checkIns: { sentAt: string; handledAt: string | null }[] | null
  /** Check-ins that this coach was the first to answer or tick off. */
  reviews: { sentAt: string; handledAt: string }[]
  /** Check-ins that were or will be due. */
  planned: { day: IsoDay; isSent: boolean; isOnTime: boolean }[]
  /** Clients' messages that got an answer from this coach. */
  replies: { askedAt: string; answeredAt: string }[]
  worked: WorkedHour[]
}

const round = (value: number | null, decimals = 2) => (value === null ? null : roundTo(value, decimals))

export function coachFigures(work: CoachWork, clock: Clock): CoachFigures {
  const { now } = clock
  const { targetHours, planned } = work
  const today = clientLocalDate(clock.timeZone, now)

  const windowStart = new Date(now.getTime() - WINDOW_DAYS * 86_400_000).toISOString()
  const earlierStart = new Date(now.getTime() - 2 * WINDOW_DAYS * 86_400_000).toISOString()
  const isRecent = (moment: string) => moment >= windowStart
  const isEarlier = (moment: string) => moment < windowStart && moment >= earlierStart

  const handled = work.reviews.map(({ sentAt, handledAt }) => ({
    handledAt,
    hours: hoursSince(sentAt, new Date(handledAt)),
  }))
  const recentlyHandled = handled.filter((one) => isRecent(one.handledAt)).map((one) => one.hours)
  const reviewHours = median(recentlyHandled)
  const earlierReviewHours = median(handled.filter((one) => isEarlier(one.handledAt)).map((one) => one.hours))

  const replyHours = (isIn: (moment: string) => boolean) =>
    median(
      work.replies
        .filter((one) => isIn(one.answeredAt))
        .map((one) => hoursSince(one.askedAt, new Date(one.answeredAt))),
    )
  const reply = replyHours(isRecent)

  const waiting = work.checkIns?.filter((one) => !one.handledAt).map((one) => hoursSince(one.sentAt, now))
  const oldest = waiting?.length ? Math.max(...waiting) : null

  const [within, between, over] = percentages([
    recentlyHandled.filter((hours) => hours <= targetHours).length,
    recentlyHandled.filter((hours) => hours > targetHours && hours <= 2 * targetHours).length,
    recentlyHandled.filter((hours) => hours > 2 * targetHours).length,
  ]) as [number, number, number]

  const weeks = checkInWeeks(work, clock)
  const thisWeek = weeks.at(-1)!
  const worked = workFigures(work.worked, clock)

  const figures: Omit<CoachFigures, 'insights'> = {
    window_days: WINDOW_DAYS,
    clients: work.clients,
    kpis: {
      review_time: {
        hours: round(reviewHours),
        previous_hours: round(earlierReviewHours),
        target_hours: targetHours,
        status: statusWithin(reviewHours, targetHours),
      },
      reply_time: {
        hours: round(reply),
        previous_hours: round(replyHours(isEarlier)),
        status: statusWithin(reply, REPLY_TARGET_HOURS),
      },
      waiting: {
        count: waiting?.length ?? null,
        oldest_hours: round(oldest),
        status: waiting ? statusWithin(oldest ?? 0, targetHours) : 'none',
      },
      work_hours: worked.kpi,
      ...(waiting && { on_time: onTime(planned, today) }),
    },
    weeks,
    review_split: {
      target_hours: targetHours,
      reviewed: recentlyHandled.length,
      within,
      between,
      over,
      this_week_reviewed: thisWeek.reviewed,
      this_week_sent: thisWeek.sent,
    },
    next_seven_days: Array.from({ length: 7 }, (_, ahead) => {
      const date = shiftIsoDate(today, ahead)
      const count = planned.filter(({ day, isSent }) => day === date && !isSent).length
      return { date, day: format(fromIsoDate(date), 'EEEE'), label: format(fromIsoDate(date), 'EEE'), count }
    }),
    work_time: worked.time,
  }
  return { ...figures, insights: insightsFrom(figures) }
}

/** The check-ins of the last weeks, the running one included: due, sent and reviewed. */
function checkInWeeks({ checkIns, planned }: CoachWork, { now, timeZone, weekStart }: Clock): CoachFigures['weeks'] {
  const today = clientLocalDate(timeZone, now)
  const current = weekStartKey(today, weekStart)
  const starts = Array.from({ length: CHART_WEEKS }, (_, index) => shiftIsoDate(current, 7 * (index + 1 - CHART_WEEKS)))
  // Of years of check-ins only the last ones need a day; it may be another one in Greenwich.
  const since = shiftIsoDate(starts[0]!, -2)
  const sentOn = (checkIns ?? [])
    .filter(({ sentAt }) => sentAt >= since)
    .map(({ sentAt, handledAt }) => ({ day: clientLocalDate(timeZone, new Date(sentAt)), handledAt }))
  return starts.map((start) => {
    const end = shiftIsoDate(start, 6)
    const isThen = ({ day }: { day: IsoDay }) => day >= start && day <= end
    const sent = sentOn.filter(isThen)
    return {
      start,
      label: formatMonthDay(start),
      due: planned.filter((one) => one.day <= today && isThen(one)).length,
      sent: sent.length,
      reviewed: sent.filter((one) => one.handledAt).length,
    }
  })
}

/** Of the check-ins that were due in the last four weeks, the share that came on time; those due today still have some. */
function onTime(planned: CoachWork['planned'], today: IsoDay): CoachFigures['kpis']['on_time'] {
  const share = (from: IsoDay, to: IsoDay) => {
    const due = planned.filter(({ day }) => day >= from && day < to)
    const sent = due.filter(({ isSent }) => isSent).length
    const punctual = due.filter(({ isOnTime }) => isOnTime).length
    return { due: due.length, sent, percent: due.length > 0 ? Math.round((100 * punctual) / due.length) : null }
  }
  const start = shiftIsoDate(today, -WINDOW_DAYS)
  const { percent, sent, due } = share(start, today)
  const status =
    percent === null ? 'none' : percent >= ON_TIME_GOOD ? 'good' : percent >= ON_TIME_WATCH ? 'watch' : 'behind'
  return { percent, previous_percent: share(shiftIsoDate(start, -WINDOW_DAYS), start).percent, sent, due, status }
}
