/** One line of the table. */
export interface Figure {
  what: string
  figure: string
  target?: string
  /** The figure is worse than its target. */
  missed?: boolean
  /** What ten times the work does to the figure. */
  tenfold?: string
}

const COLUMNS = ['Measured', 'Figure', 'Target', 'Ten times the work']

export function printTable(figures: Figure[]) {
  const rows = figures.map(({ what, figure, target = '', missed, tenfold = '' }) => [
    what,
    figure,
    missed ? `${target}  MISSED` : target,
    tenfold,
  ])
  const widths = COLUMNS.map((title, column) => Math.max(title.length, ...rows.map((row) => row[column]!.length)))
  const line = (cells: string[]) =>
    cells
      .map((cell, column) => cell.padEnd(widths[column]!))
      .join('   ')
      .trimEnd()
  console.log(`\n${line(COLUMNS)}\n${widths.map((width) => '─'.repeat(width)).join('───')}`)
  for (const row of rows) console.log(line(row))
}

/** The value below which this share of the values lies. */
export function percentile(values: number[], share: number): number {
  const sorted = [...values].sort((a, b) => a - b)
  return sorted[Math.min(sorted.length - 1, Math.floor(sorted.length * share))]!
}

export const median = (values: number[]) => percentile(values, 0.5)

export const ms = (value: number) => `${value < 10 ? value.toFixed(1) : Math.round(value)} ms`

export const times = (large: number, small: number) => `× ${(large / small).toFixed(1)}`

/** What a slowed-down machine takes, against its target. */
export const slowedFigure = (what: string, tries: number[], atMost: number): Figure => ({
  what,
  figure: `slowed ${ms(median(tries))}`,
  target: `slowed ${ms(atMost)}`,
  missed: median(tries) > atMost,
})

/** A request that was sent several times, the first time to a server that had nothing in its cache. */
export function requestFigure(what: string, [first = 0, ...usual]: number[], atMost: number): Figure {
  const figure = `${ms(median(usual))}, first ${ms(first)}`
  return { what, figure, target: ms(atMost), missed: median(usual) > atMost }
}
