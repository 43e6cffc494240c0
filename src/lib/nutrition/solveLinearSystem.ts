/** Below this a pivot counts as zero. */
const SMALLEST_PIVOT = 1e-9

/** Solves `matrix × x = vector` by elimination; null when the equations don't settle every unknown. */
export function solveLinearSystem(matrix: readonly number[][], vector: readonly number[]): number[] | null {
  const rows = matrix.map((row, index) => [...row, vector[index]!])
  for (let column = 0; column < rows.length; column++) {
    let best = column
    for (let row = column + 1; row < rows.length; row++) {
      if (Math.abs(rows[row]![column]!) > Math.abs(rows[best]![column]!)) best = row
    }
    const pivot = rows[best]!
    if (Math.abs(pivot[column]!) < SMALLEST_PIVOT) return null
    rows[best] = rows[column]!
    rows[column] = pivot
    for (const row of rows) {
      if (row === pivot) continue
      const factor = row[column]! / pivot[column]!
      for (let at = column; at < row.length; at++) row[at]! -= factor * pivot[at]!
    }
  }
  return rows.map((row, index) => row.at(-1)! / row[index]!)
}
