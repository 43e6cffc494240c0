import { z } from 'zod'
import { csvTable } from '@/lib/base/csv'
import type { Call } from '../../app'
import { isoDay } from '../../fields'

/** The page that a list is asked for. What makes no sense in a URL counts as not given. */
export function pageAsked({ query }: Call, usual = 25) {
  const whole = (most: number, otherwise: number) => z.coerce.number().int().min(1).max(most).catch(otherwise)
  const page = whole(1_000_000, 1).parse(query.page)
  const per_page = whole(200, usual).parse(query.per_page)
  return { page, per_page, limit: per_page, offset: (page - 1) * per_page }
}

/** From the first moment of one day to the last of another. */
export function daysAsked({ query }: Call) {
  const day = (text: string | undefined) => isoDay.safeParse(text).data
  const to = day(query.to)
  return { from: day(query.from) ?? '', to: to && `${to}~` }
}

/** Without this mark at the beginning some spreadsheets garble Greek names. */
const UTF8_MARK = '\uFEFF'

/** A table for spreadsheets, in which no text that somebody typed can act as a formula. */
export const csvFile = (rows: (string | number | null | undefined)[][]) =>
  new Response(UTF8_MARK + csvTable(rows), {
    headers: { 'content-type': 'text/csv; charset=utf-8', 'cache-control': 'no-store' },
  })
