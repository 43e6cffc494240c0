import type { Client } from '@/lib/client/records'

/** Clients type their own names, and a spreadsheet runs what begins like a formula: an apostrophe makes it text. */
const FORMULA_START = /^[=+\-@\t\r]/

function csvField(value: string | null | undefined): string {
  const text = value ?? ''
  const harmless = FORMULA_START.test(text) ? `'${text}` : text
  return /[",\r\n]/.test(harmless) ? `"${harmless.replaceAll('"', '""')}"` : harmless
}

export function clientsCsv(clients: Pick<Client, 'full_name' | 'email' | 'status' | 'check_in_day'>[]): string {
  const rows = clients.map((client) => [client.full_name, client.email, client.status, client.check_in_day])
  return [['Name', 'Email', 'Status', 'Check-in Day'], ...rows].map((row) => row.map(csvField).join(',')).join('\n')
}
