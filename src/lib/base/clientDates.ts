import { shiftIsoDate } from './dates'

/** The zone of a client who has none, or none that this machine knows. */
export const DEFAULT_CLIENT_TIME_ZONE = 'Europe/Athens'

const dayFormats = new Map<string, Intl.DateTimeFormat>()

/** The calendar day ("yyyy-MM-dd") that a moment falls on where the client lives. */
export const clientLocalDate = (timeZone?: string | null, moment: Date = new Date()): string =>
  localDayFinder(timeZone)(moment.toISOString())

/** The same for many moments of one client, written as the server stores them ("2026-03-29T21:30:00.000Z"). */
export function localDayFinder(timeZone?: string | null): (moment: string) => string {
  const zone = timeZone || DEFAULT_CLIENT_TIME_ZONE
  const days = daysOfZones.get(zone) ?? new Map<string, LocalDays>()
  daysOfZones.set(zone, days)
  return (moment) => {
    const greenwichDay = moment.slice(0, 10)
    let local = days.get(greenwichDay)
    if (!local) {
      if (days.size >= MOST_DAYS) days.clear()
      local = localDaysWithin(zone, greenwichDay)
      days.set(greenwichDay, local)
    }
    return moment < local.midnight ? local.before : local.after
  }
}

/** A day in Greenwich as a client sees it: their midnight within it, and the days before and after. */
interface LocalDays {
  midnight: string
  before: string
  after: string
}

const daysOfZones = new Map<string, Map<string, LocalDays>>()
const MOST_DAYS = 4000
const MINUTE_MS = 60_000

/** Lists ask for the day of thousands of moments, and formatting each is slow: their midnight is looked for once. */
function localDaysWithin(zone: string, greenwichDay: string): LocalDays {
  let start = Date.parse(`${greenwichDay}T00:00:00.000Z`)
  let midnight = start + 1440 * MINUTE_MS
  const before = formattedDay(zone, start)
  const after = formattedDay(zone, midnight - 1)
  // Without a midnight inside both days are the same, and any place will do.
  while (before !== after && midnight - start > MINUTE_MS) {
    const middle = start + Math.floor((midnight - start) / 2 / MINUTE_MS) * MINUTE_MS
    if (formattedDay(zone, middle) === before) start = middle
    else midnight = middle
  }
  return { midnight: new Date(midnight).toISOString(), before, after }
}

/** The moment at which a calendar day begins in a zone. */
export function startOfDayIn(zone: string, day: string): string {
  const around = [shiftIsoDate(day, -1), day].map((greenwichDay) => localDaysWithin(zone, greenwichDay))
  return around.find(({ before, after }) => before < day && after >= day)?.midnight ?? `${day}T00:00:00.000Z`
}

function formattedDay(zone: string, time: number): string {
  const parts = dayFormat(zone).formatToParts(time)
  const part = (type: Intl.DateTimeFormatPartTypes) => parts.find((one) => one.type === type)?.value ?? ''
  return `${part('year').padStart(4, '0')}-${part('month')}-${part('day')}`
}

/** Making a format is slow: one is cached for each zone. */
function dayFormat(timeZone: string): Intl.DateTimeFormat {
  let format = dayFormats.get(timeZone)
  if (!format) {
    try {
      format = new Intl.DateTimeFormat('en', { timeZone, year: 'numeric', month: '2-digit', day: '2-digit' })
    } catch {
      format = dayFormat(DEFAULT_CLIENT_TIME_ZONE)
    }
    dayFormats.set(timeZone, format)
  }
  return format
}

const clockFormats = new Map<string, Intl.DateTimeFormat | null>()

/** The clock time of a moment where the client lives, "18:05"; null when that can't be told. */
export function clientClockTime(timeZone: string | null | undefined, moment: string | null | undefined): string | null {
  const zone = timeZone || DEFAULT_CLIENT_TIME_ZONE
  if (!clockFormats.has(zone)) clockFormats.set(zone, clockFormat(zone))
  const date = new Date(moment ?? '')
  return Number.isNaN(date.getTime()) ? null : (clockFormats.get(zone)?.format(date) ?? null)
}

function clockFormat(timeZone: string) {
  try {
    return new Intl.DateTimeFormat('en', { timeZone, hour: '2-digit', minute: '2-digit', hourCycle: 'h23' })
  } catch {
    return null
  }
}

/**
 * Date and clock time of a moment where the client lives. Without a zone, or with one that this machine doesn't know,
 * they are those of this machine.
 */
export function clientLocalNow(timeZone?: string | null, moment: Date = new Date()): { date: string; time: string } {
  const parts = momentFormat(timeZone || '').formatToParts(moment)
  const part = (type: Intl.DateTimeFormatPartTypes) => parts.find((one) => one.type === type)?.value ?? ''
  return { date: `${part('year')}-${part('month')}-${part('day')}`, time: `${part('hour')}:${part('minute')}` }
}

/** A moment to be formatted: its day and hour are those where the client lives. */
export function clientWallClock(timeZone: string | null | undefined, moment: string): Date {
  const { date, time } = clientLocalNow(timeZone || DEFAULT_CLIENT_TIME_ZONE, new Date(moment))
  return new Date(`${date}T${time}`)
}

const momentFormats = new Map<string, Intl.DateTimeFormat>()

/** Of this machine for an empty text. Cached, as a form may ask with every letter typed. */
function momentFormat(timeZone: string): Intl.DateTimeFormat {
  let format = momentFormats.get(timeZone)
  if (!format) {
    try {
      format = new Intl.DateTimeFormat('en', {
        timeZone: timeZone || undefined,
        year: 'numeric',
        month: '2-digit',
        day: '2-digit',
        hour: '2-digit',
        minute: '2-digit',
        hourCycle: 'h23',
      })
    } catch {
      format = momentFormat('')
    }
    momentFormats.set(timeZone, format)
  }
  return format
}
