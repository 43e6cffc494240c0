import { toast } from '@/hooks/toast'
import type { Client } from '@/lib/client/records'
import { clientsCsv } from '@/lib/home/clients/csv'

/** Without this mark at the beginning some spreadsheets take the file for an older encoding and garble Greek names. */
const UTF8_MARK = '\uFEFF'

/** Downloads clients as a table for spreadsheets. */
export function exportClientsCsv(clients: Client[]) {
  const url = URL.createObjectURL(new Blob([UTF8_MARK, clientsCsv(clients)], { type: 'text/csv' }))
  const link = document.createElement('a')
  link.href = url
  link.download = 'clients-export.csv'
  link.click()
  URL.revokeObjectURL(url)
  toast.success(`Exported ${clients.length} clients`)
}
