/*
 * Turns plain report data into titled sections, tables and bullet lists. Table cells and list
 * items are strings that go through one small inline parser, so backticks and asterisks work the
 * same way in both, while titles and column headers are printed as they come. Nothing here holds
 * state: data comes in through props and goes straight to markup.
 */
import type { ReactNode } from 'react'

/** `files` in a code face and *marked* words in bold. */
export const ReportText = ({ children }: { children: string }) =>
  children.split(/(`[^`]+`|\*[^*]+\*)/).map((part, index) => {
    // The capturing group in the split keeps the marked pieces in the array: "Run `x` now" becomes
    // "Run ", "`x`" and " now". Without the group the marked text would be lost.
    if (/^`.+`$/.test(part)) {
      return (
        <code key={index} className="wrap-anywhere font-mono text-[0.9em]">
          {part.slice(1, -1)}
        </code>
      )
    }
    // "src/data/*" stands for a whole folder; a lone asterisk marks nothing.
    return /^\*.+\*$/.test(part) ? <strong key={index}>{part.slice(1, -1)}</strong> : part
  })

export const AuditReportSection = ({ title, children }: { title: string; children: ReactNode }) => (
  <section className="mt-8 flex flex-col gap-3">
    <h2 className="border-border border-b pb-1.5 font-semibold text-lg">{title}</h2>
    {children}
  </section>
)

interface AuditReportTableProps {
  headers: string[]
  /**
   * The first cell is the React key of its row, so it must differ from row to row. Cells take
   * their key from the header at the same index, so a row must not be longer than the headers, and
   * headers must be distinct.
   */
  rows: string[][]
  isSmall?: boolean
}

export const AuditReportTable = ({ headers, rows, isSmall = false }: AuditReportTableProps) => (
  // biome-ignore lint/a11y/noNoninteractiveTabindex: what scrolls sideways must scroll by keyboard too
  <div className="overflow-x-auto" tabIndex={0} role="group" aria-label={headers.join(', ')}>
    <table className={isSmall ? 'w-full text-xs' : 'w-full text-sm'}>
      <thead>
        <tr className="border-border border-b">
          {headers.map((header) => (
            <th key={header} className="px-2 py-1.5 text-left font-semibold">
              {header}
            </th>
          ))}
        </tr>
      </thead>
      <tbody>
        {rows.map((row) => (
          <tr key={row[0]} className="border-border/50 border-b">
            {row.map((cell, index) => (
              <td key={headers[index]} className="px-2 py-1.5 align-top">
                <ReportText>{cell}</ReportText>
              </td>
            ))}
          </tr>
        ))}
      </tbody>
    </table>
  </div>
)

/**
 * The text of an item is also its key, so two equal items in one list would clash.
 */
export const ReportList = ({ items, isSmall = false }: { items: string[]; isSmall?: boolean }) => (
  <ul className={isSmall ? 'list-disc pl-5 text-sm' : 'list-disc pl-5'}>
    {items.map((item) => (
      <li key={item}>
        <ReportText>{item}</ReportText>
      </li>
    ))}
  </ul>
)
