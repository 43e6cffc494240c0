import { holdSaves } from '@/hooks/editing/pendingText'
import { saveFile } from '@/hooks/saveFile'
import { toast } from '@/hooks/toast'
import type { DemoExpense } from '@/lib/business/records'

/** All records of this browser share about 5 MB. */
const MAX_INVOICE_BYTES = 1_000_000

/** The file as a data URL, to be kept in the expense; null when it can't be taken. A form around it waits. */
export function readInvoice(file: File): Promise<string | null> {
  if (file.size > MAX_INVOICE_BYTES) {
    toast.error('This file is too large', { description: 'An invoice or receipt can have up to 1 MB.' })
    return Promise.resolve(null)
  }
  const reading = new Promise<string | null>((resolve) => {
    const reader = new FileReader()
    reader.onload = () => resolve(String(reader.result))
    reader.onerror = () => {
      toast.error('This file could not be read')
      resolve(null)
    }
    reader.readAsDataURL(file)
  })
  holdSaves(reading)
  return reading
}

/** Hands the attached file back as a download, under its own name. */
export function downloadInvoice({ invoiceFile = '', invoiceFileName }: DemoExpense) {
  const [head = '', data = ''] = invoiceFile.split(',')
  const bytes = Uint8Array.from(atob(data), (character) => character.charCodeAt(0))
  saveFile(new Blob([bytes], { type: /^data:([^;]+)/.exec(head)?.[1] }), invoiceFileName || 'invoice')
}
