/** The zone of a client who has none, or none that this machine knows. */
export const DEFAULT_CLIENT_TIME_ZONE = 'Europe/Athens'

const dayFormats = new Map<string, Intl.DateTimeFormat>()

/** The calendar day ("yyyy-MM-dd") that a moment falls on where the client lives. */
export function clientLocalDate(timeZone?: string | null, moment: Date = new Date()): string {
  const parts = dayFormat(timeZone || DEFAULT_CLIENT_TIME_ZONE).formatToParts(moment)
  const part = (type: Intl.DateTimeFormatPartTypes) => parts.find((one) => one.type === type)?.value ?? ''
  return `${part('year').padStart(4, '0')}-${part('month')}-${part('day')}`
}

/** Making a format is slow and lists ask for hundreds of days: one is kept for each zone. */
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

/**
 * Date and clock time of a moment where the client lives. Without a zone, or with one that this machine doesn't know,
 * they are those of this machine.
 */
export function clientLocalNow(timeZone?: string | null, moment: Date = new Date()): { date: string; time: string } {
  const clock = (zone?: string) => {
    const parts = new Intl.DateTimeFormat('en', {
      timeZone: zone,
      year: 'numeric',
      month: '2-digit',
      day: '2-digit',
      hour: '2-digit',
      minute: '2-digit',
      hourCycle: 'h23',
    }).formatToParts(moment)
    const part = (type: Intl.DateTimeFormatPartTypes) => parts.find((one) => one.type === type)?.value ?? ''
    return { date: `${part('year')}-${part('month')}-${part('day')}`, time: `${part('hour')}:${part('minute')}` }
  }
  try {
    return clock(timeZone || undefined)
  } catch {
    return clock()
  }
}
