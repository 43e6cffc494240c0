/** People type their own names, and a spreadsheet runs what begins like a formula: an apostrophe makes it text. */
const FORMULA_START = /^[=+\-@\t\r]/

/** Texts are made harmless; numbers stay numbers, negative ones too. */
export function csvField(value: string | number | null | undefined): string {
  if (typeof value === 'number') return String(value)
  const text = value ?? ''
  const harmless = FORMULA_START.test(text) ? `'${text}` : text
  return /[",\r\n]/.test(harmless) ? `"${harmless.replaceAll('"', '""')}"` : harmless
}

export function csvTable(rows: (string | number | null | undefined)[][]): string {
  return rows.map((row) => row.map(csvField).join(',')).join('\n')
}
