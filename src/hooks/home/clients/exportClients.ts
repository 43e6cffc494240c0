import { toast } from '@/hooks/toast'
import type { Client } from '@/lib/client/records'
import { clientsCsv } from '@/lib/home/clients/csv'

/** Downloads clients as a table for spreadsheets. */
export function exportClientsCsv(clients: Client[]) {
  const address = URL.createObjectURL(new Blob([clientsCsv(clients)], { type: 'text/csv' }))
  const link = document.createElement('a')
  link.href = address
  link.download = 'clients-export.csv'
  link.click()
  URL.revokeObjectURL(address)
  toast.success(`Exported ${clients.length} clients`)
}
