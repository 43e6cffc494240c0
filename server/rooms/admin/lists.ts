import { z } from 'zod'
import { startOfDayIn } from '@/lib/base/clientDates'
import { csvTable } from '@/lib/base/csv'
import { shiftIsoDate } from '@/lib/base/dates'
import { isTimeZone } from '@/lib/base/timeZones'
import type { Call } from '../../app'
import { isoDay } from '../../fields'

/** The page that a list is asked for. What makes no sense in a URL counts as not given. */
export function pageAsked({ query }: Call, usual = 25) {
  const whole = (most: number, otherwise: number) => z.coerce.number().int().min(1).max(most).catch(otherwise)
  const page = whole(1_000_000, 1).parse(query.page)
  const per_page = whole(200, usual).parse(query.per_page)
  return { page, per_page, limit: per_page, offset: (page - 1) * per_page }
}

/** From the first moment of one day to the last of another. A list that shows local days names their zone. */
export function daysAsked({ query }: Call) {
  const [from, to] = [query.from, query.to].map((text) => isoDay.safeParse(text).data)
  const zone = zoneAsked(query)
  if (zone === 'UTC') return { from: from ?? '', to: to && `${to}~` }
  const justBefore = (moment: string) => new Date(Date.parse(moment) - 1).toISOString()
  return {
    from: from ? startOfDayIn(zone, from) : '',
    to: to && justBefore(startOfDayIn(zone, shiftIsoDate(to, 1))),
  }
}

export const zoneAsked = ({ time_zone: zone }: Call['query']) => (zone && isTimeZone(zone) ? zone : 'UTC')

/** Without this mark at the beginning some spreadsheets garble Greek names. */
const UTF8_MARK = '\uFEFF'

/** A table for spreadsheets, in which no text that somebody typed can act as a formula. */
export const csvFile = (rows: (string | number | null | undefined)[][]) =>
  new Response(UTF8_MARK + csvTable(rows), {
    headers: { 'content-type': 'text/csv; charset=utf-8', 'cache-control': 'no-store' },
  })
