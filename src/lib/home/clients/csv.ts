/*
 * Turns clients into CSV text with a header row; the order of the cells has to match the headings,
 * as nothing else ties them together.
 */
import { csvTable } from '@/lib/base/csv'
import type { Client } from '@/lib/client/records'

export function clientsCsv(clients: Pick<Client, 'full_name' | 'email' | 'status' | 'check_in_day'>[]): string {
  const rows = clients.map((client) => [client.full_name, client.email, client.status, client.check_in_day])
  return csvTable([['Name', 'Email', 'Status', 'Check-in Day'], ...rows])
}
