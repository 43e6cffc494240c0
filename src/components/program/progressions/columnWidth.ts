/*
 * Derives one column width from the texts of the cells, measured on a canvas instead of in the
 * page's layout.
 */
import { progressionCellLines } from '@/lib/program/progressions/cellLines'
import { isEditable, type ProgressionRow } from '@/lib/program/progressions/rows'
import { cellOf, type ProgressionOverrides } from '@/lib/program/progressions/values'

/**
 * The bold face is for a cell's first line, the other for the rest; the order must match the two
 * sets in columnWidth.
 */
const FACES = ['600 12px', '400 12px'] as const
const PADDING = 28
const LIMITS = { wide: [88, 128], narrow: [68, 92] } as const

/** The width that the longest line of all cells asks for, within limits. */
export function columnWidth(
  rows: ProgressionRow[],
  columns: { index: number }[],
  values: ProgressionOverrides,
  isNarrow: boolean,
): number {
  // Sets, so a text that many cells repeat is measured once.
  const lines = [new Set<string>(), new Set<string>()] as const
  const add = (cell: string[]) => {
    cell.forEach((line, at) => lines[at === 0 ? 0 : 1].add(line))
  }
  for (const row of rows) {
    if (isEditable(row)) {
      add(progressionCellLines(row))
      for (const { index } of columns) {
        const cell = cellOf(values, index, row.key)
        if (cell) add(progressionCellLines(row, cell))
      }
    } else if ('lines' in row) add(row.lines)
  }

  const [least, most] = LIMITS[isNarrow ? 'narrow' : 'wide']
  const context = document.createElement('canvas').getContext('2d')
  if (!context) return 96
  const family = getComputedStyle(document.body).fontFamily
  const widths = lines.flatMap((texts, at) => {
    context.font = `${FACES[at]} ${family}`
    return [...texts].map((text) => context.measureText(text).width)
  })
  // A longest line of 70.4 gives 98.4 with padding, so 98 on a wide screen and the limit of 92 on
  // a narrow one. Without any lines the least width applies.
  return Math.round(Math.min(most, Math.max(least, Math.max(0, ...widths) + PADDING)))
}
