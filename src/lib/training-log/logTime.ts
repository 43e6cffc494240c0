const clocks = new Map<string, Intl.DateTimeFormat>()

/** Making a formatter is slow and zones are few. Throws for an unknown zone. */
function clockOf(timeZone: string): Intl.DateTimeFormat {
  let clock = clocks.get(timeZone)
  if (!clock) {
    clock = new Intl.DateTimeFormat('en-GB', {
      timeZone,
      hour12: false,
      year: 'numeric',
      month: 'numeric',
      day: 'numeric',
      hour: 'numeric',
      minute: 'numeric',
      second: 'numeric',
    })
    clocks.set(timeZone, clock)
  }
  return clock
}

/** The zone's offset from UTC at an instant, in milliseconds, positive east of it. Throws for an unknown zone. */
export function timeZoneOffsetMs(instant: Date, timeZone: string): number {
  const part = Object.fromEntries(
    clockOf(timeZone)
      .formatToParts(instant)
      .map(({ type, value }) => [type, value]),
  )
  const hour = Number(part.hour) % 24
  const wallClock = Date.UTC(
    Number(part.year),
    Number(part.month) - 1,
    Number(part.day),
    hour,
    Number(part.minute),
    Number(part.second),
  )
  return wallClock - Math.floor(instant.getTime() / 1000) * 1000
}

/** The calendar date of an instant in a zone, "yyyy-MM-dd"; the UTC date when the zone is unknown. */
function dayInZone(instant: Date, timeZone: string): string {
  try {
    return new Date(instant.getTime() + timeZoneOffsetMs(instant, timeZone)).toISOString().slice(0, 10)
  } catch {
    return instant.toISOString().slice(0, 10)
  }
}

/** The moment of a clock time ("18:05") on a day where somebody lives. Throws for an unknown zone. */
export function momentOnDay(day: string, time: string, timeZone: string): string {
  const shown = new Date(`${day}T${time}Z`)
  const guess = new Date(shown.getTime() - timeZoneOffsetMs(shown, timeZone))
  // The offset at the guess settles days on which the clocks change.
  return new Date(shown.getTime() - timeZoneOffsetMs(guess, timeZone)).toISOString()
}

/** The time stored for a log of a chosen day: now for today, else noon of that day where the client lives. */
export function logTimestampForDay(day: string, timeZone: string, now = new Date()): string {
  if (dayInZone(now, timeZone) === day) return now.toISOString()
  try {
    return momentOnDay(day, '12:00', timeZone)
  } catch {
    return momentOnDay(day, '12:00', 'UTC')
  }
}
