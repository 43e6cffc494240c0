import { normalizeSearchText } from '@/lib/base/search'
import { letterOf } from './analysis/layout'
import { namesOf, readTable, type SheetCells, type SheetTable } from './analysis/tables'
import { findPeople, plainName } from './people'
import type { Situation } from './situation'

const SAYS_CLIENT = /client|athlete|member|πελάτ|πελατ|αθλητ/i

/** The table of a sheet. In a diary of the client whom the coach has named, names of nobody say something else. */
export function tableOf(sheet: SheetCells, { job, clients }: Situation): SheetTable | null {
  const table = readTable(sheet)
  const { client_name } = job.context
  const { client, date, email, phone, birth } = table?.roles ?? {}
  const isDiary = date !== undefined && (email ?? phone ?? birth) === undefined
  if (!table || !client_name || client === undefined || !isDiary || SAYS_CLIENT.test(table.headers[client]!))
    return table
  const names = [...new Set(namesOf(table))].filter(Boolean)
  const found = findPeople(
    names.map((label) => ({ label, rows: 1 })),
    clients,
    [client_name],
  )
  const isSubject = (name: string) => plainName(name) === plainName(client_name)
  if (names.some(isSubject) || found.some(({ match_kind }) => match_kind !== 'none')) return table
  return { ...table, roles: { ...table.roles, client: undefined, surname: undefined }, namesNobody: letterOf(client) }
}

const GENERIC = /^(sheet|tabelle|hoja|φύλλο|φυλλο|feuil)\s*\d*$/i

/** Whose data a sheet without a column of names holds: the coach said so, or the sheet or the file is called that. */
function usualLabel({ name }: SheetCells, { job, clients }: Situation): string {
  const file = job.original_filename.replace(/\.[^.]*$/, '').replace(/[_-]+/g, ' ')
  const clientIn = (text: string) =>
    clients.find(({ full_name }) => normalizeSearchText(text).includes(normalizeSearchText(full_name)))?.full_name
  return job.context.client_name || clientIn(name) || clientIn(file) || (GENERIC.test(name) ? file : name)
}

/** Whose each row is; empty where a column of names leaves it open. */
export function labelsOf(sheet: SheetCells, table: SheetTable, situation: Situation): string[] {
  const usual = usualLabel(sheet, situation)
  const names = namesOf(table)
  return table.rows.map((_, at) => (names ? names[at] || situation.job.context.client_name : usual))
}
