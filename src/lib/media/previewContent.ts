import { sanitizeHtml } from '@/lib/base/sanitizeHtml'
import type { LoadedPreviewKind, PreviewFile } from './previewKinds'

export const PREVIEW_MAX_SHEET_ROWS = 2000

export interface PreviewSheet {
  name: string
  /** The cells as the sheet shows them. */
  rows: string[][]
  /** There are more rows than these. */
  truncated: boolean
}

export type PreviewContent =
  { type: 'text'; text: string } | { type: 'html'; html: string } | { type: 'sheets'; sheets: PreviewSheet[] }

/** Turns a file's bytes into something to show. Each reader loads with the first file of its kind. */
export async function convertForPreview(
  bytes: ArrayBuffer,
  file: Pick<PreviewFile, 'name' | 'mime_type'>,
  kind: LoadedPreviewKind,
): Promise<PreviewContent> {
  if (kind === 'text') return { type: 'text', text: textOf(bytes) }
  if (kind === 'markdown') {
    const { marked } = await import('marked')
    return { type: 'html', html: await sanitizeHtml(await marked.parse(textOf(bytes))) }
  }
  if (kind === 'docx') {
    const { default: mammoth } = await import('mammoth')
    const { value } = await mammoth.convertToHtml({ arrayBuffer: bytes })
    return { type: 'html', html: await sanitizeHtml(value) }
  }
  const isCsv = file.name.toLowerCase().endsWith('.csv') || file.mime_type === 'text/csv'
  return { type: 'sheets', sheets: await readSheets(bytes, isCsv) }
}

const textOf = (bytes: ArrayBuffer) => new TextDecoder().decode(bytes)

async function readSheets(bytes: ArrayBuffer, isCsv: boolean): Promise<PreviewSheet[]> {
  const { read, utils } = await import('@e965/xlsx')
  // Reading stops early in long sheets. Twice as many as are shown, since blank rows are dropped.
  const limits = { sheetRows: PREVIEW_MAX_SHEET_ROWS * 2 }
  const workbook = isCsv ? read(textOf(bytes), { type: 'string', raw: true, ...limits }) : read(bytes, limits)
  return workbook.SheetNames.map((name) => {
    const sheet = workbook.Sheets[name] ?? {}
    const rows = utils.sheet_to_json<string[]>(sheet, { header: 1, raw: false, defval: '', blankrows: false })
    const wasCutWhileReading = Boolean(sheet['!fullref'] && sheet['!fullref'] !== sheet['!ref'])
    return {
      name,
      rows: rows.slice(0, PREVIEW_MAX_SHEET_ROWS),
      truncated: rows.length > PREVIEW_MAX_SHEET_ROWS || wasCutWhileReading,
    }
  })
}
