import { saveCsv } from '@/hooks/saveFile'
import { toast } from '@/hooks/toast'
import type { Client } from '@/lib/client/records'
import { clientsCsv } from '@/lib/home/clients/csv'

/** Downloads clients as a table for spreadsheets. */
export function exportClientsCsv(clients: Client[]) {
  saveCsv(clientsCsv(clients), 'clients-export.csv')
  toast.success(`Exported ${clients.length} clients`)
}
