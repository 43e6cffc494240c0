/*
 * Shows content that was already converted, choosing the markup by its `type`: plain text keeps
 * its line breaks, a document is inserted as HTML, and sheets become a table. A workbook with
 * several sheets also gets a row of buttons, whose choice is held as an index in `SheetsPreview`.
 * The chosen sheet's rows go to `SheetTable`, which measures all of them once for the column
 * widths and leaves the drawing of rows to `VirtualTableBody`.
 */
import { useMemo, useState } from 'react'
import { cn } from '@/lib/base/classes'
import { PREVIEW_MAX_SHEET_ROWS, type PreviewContent, type PreviewSheet } from '@/lib/media/previewContent'
import { VirtualTableBody } from '../lists/VirtualTableBody'
import '../richText/richText.css'

/** The content of a text, a document or a spreadsheet, read in the browser. */
export function ConvertedPreview({ content }: { content: PreviewContent }) {
  // Sheets leave early because they bring their own scrolling area, which the padded box below
  // would wrap in a second one.
  if (content.type === 'sheets') return <SheetsPreview sheets={content.sheets} />
  return (
    <div className="min-h-0 flex-1 overflow-auto p-4 md:p-8">
      {content.type === 'text' ? (
        <pre className="whitespace-pre-wrap break-words font-mono text-dense leading-5">{content.text}</pre>
      ) : (
        // biome-ignore lint/security/noDangerouslySetInnerHtml: sanitised when it was converted
        <div className="rich-text mx-auto max-w-3xl" dangerouslySetInnerHTML={{ __html: content.html }} />
      )}
    </div>
  )
}

function SheetsPreview({ sheets }: { sheets: PreviewSheet[] }) {
  const [chosen, setChosen] = useState(0)
  // The index can outlast the sheets it was chosen from, so one beyond the end falls back to the
  // first. The buttons compare with `sheet` and not with `chosen`, so the highlight follows this
  // fallback. Only an empty list leaves `sheet` undefined.
  const sheet = sheets[chosen] ?? sheets[0]
  if (!sheet) return <p className="p-8 text-center text-muted-foreground text-sm">Empty spreadsheet.</p>
  return (
    <div className="flex min-h-0 flex-1 flex-col">
      {sheets.length > 1 && (
        <div className="scrollbar-none flex shrink-0 gap-1.5 overflow-x-auto border-border border-b p-2">
          {sheets.map(({ name }, at) => (
            <button
              key={at}
              type="button"
              aria-pressed={sheets[at] === sheet}
              onClick={() => setChosen(at)}
              className={cn(
                'h-7 shrink-0 rounded-full bg-muted px-3 font-medium text-xs touch:h-11',
                sheets[at] === sheet && 'bg-foreground text-background',
              )}
            >
              {name}
            </button>
          ))}
        </div>
      )}
      <div className="min-h-0 flex-1 overflow-auto">
        {sheet.rows.length === 0 ? (
          <p className="p-8 text-center text-muted-foreground text-sm">This sheet is empty.</p>
        ) : (
          <SheetTable rows={sheet.rows} />
        )}
        {sheet.truncated && (
          <p className="sticky left-0 p-3 text-muted-foreground text-xs">
            Showing the first {PREVIEW_MAX_SHEET_ROWS} rows. Download the file to see the rest.
          </p>
        )}
      </div>
    </div>
  )
}

/**
 * Given to `VirtualTableBody` and set on each `tr`; the two must agree, or the rows would not lie
 * where they are reckoned to be.
 */
const ROW_HEIGHT = 26
/**
 * The column of row numbers. It is also the start of the sum for the table's width: columns of 100
 * and 56 make 52 + 100 + 56 = 208.
 */
const NUMBER_WIDTH = 52

/** Only the rows in view are rendered, so the columns take their widths from the longest text of all rows. */
function SheetTable({ rows }: { rows: string[][] }) {
  const widths = useMemo(() => columnWidths(rows), [rows])
  return (
    <table
      className="table-fixed border-separate border-spacing-0 text-xs"
      style={{ width: widths.reduce((sum, width) => sum + width, NUMBER_WIDTH) }}
    >
      <colgroup>
        <col style={{ width: NUMBER_WIDTH }} />
        {widths.map((width, column) => (
          <col key={column} style={{ width }} />
        ))}
      </colgroup>
      <VirtualTableBody
        items={rows}
        rowHeight={ROW_HEIGHT}
        fixed
        getKey={(_, row) => row}
        renderRow={(cells, rowProps) => {
          // Counted from 0: row 0 is styled as a heading and shows the number 1.
          const row = rowProps['data-index']
          return (
            <tr {...rowProps} className={cn(row === 0 && 'bg-muted font-semibold')} style={{ height: ROW_HEIGHT }}>
              <th className="sticky left-0 border-border border-r border-b bg-muted px-2 text-right font-normal text-muted-foreground tabular-nums">
                {row + 1}
              </th>
              {cells.map((cell, column) => (
                <td key={column} title={cell} className="truncate border-border border-r border-b px-2">
                  {cell}
                </td>
              ))}
            </tr>
          )
        }}
      />
    </table>
  )
}

const CHARACTER_WIDTH = 8
const MIN_WIDTH = 56
const MAX_WIDTH = 320

function columnWidths(rows: string[][]): number[] {
  const longest: number[] = []
  for (const cells of rows) {
    cells.forEach((cell, column) => {
      // Rows may differ in length; a column first met in a later row starts from 0.
      longest[column] = Math.max(longest[column] ?? 0, cell.length)
    })
  }
  // 10 characters give 10 × 8 + 20 = 100. 3 give 44 and are raised to 56; 40 give 340 and are cut
  // to 320, where the cell truncates and its title has the whole text.
  return longest.map((length) => Math.min(MAX_WIDTH, Math.max(MIN_WIDTH, length * CHARACTER_WIDTH + 20)))
}
