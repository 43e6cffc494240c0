/** Whether this machine knows a zone by that name. */
export const isTimeZone = (name: string) => offsetFormat(name) !== null

/** "GMT+02:00" for a zone at this moment; what it is called there when that is no offset; empty for an unknown zone. */
export function timeZoneOffsetLabel(zone: string, moment = new Date()): string {
  const parts = offsetFormat(zone)?.formatToParts(moment) ?? []
  const name = parts.find(({ type }) => type === 'timeZoneName')?.value ?? ''
  const offset = /^GMT([+-])?(\d{1,2})?(?::(\d\d))?$/.exec(name)
  if (!offset) return name
  const [, sign = '+', hours = '0', minutes = '00'] = offset
  return `GMT${sign}${hours.padStart(2, '0')}:${minutes}`
}

function offsetFormat(timeZone: string) {
  try {
    return new Intl.DateTimeFormat('en-US', { timeZone, timeZoneName: 'shortOffset' })
  } catch {
    return null
  }
}

/** Every zone that the platform can list, else a few to choose from. */
export function allTimeZones(): string[] {
  const zones = Intl.supportedValuesOf?.('timeZone') ?? []
  return zones.length > 0 ? zones : ['UTC', 'Europe/Athens', 'Europe/London', 'America/New_York']
}

/** The zone that the browser works in, by name; "UTC" when it can't say. */
export function browserTimeZone(): string {
  try {
    return Intl.DateTimeFormat().resolvedOptions().timeZone || 'UTC'
  } catch {
    return 'UTC'
  }
}
