/** The sets that a text such as "3x8 | 2x10" describes; null when it describes none. */
export function setsSchemeTotal(text: string): number | null {
  const parts = text
    .split('|')
    .map((part) => part.trim())
    .filter(Boolean)
  const counts = parts.map((part) => /^(\d+)\s*[x×]\s*\S/i.exec(part)?.[1])
  if (parts.length === 0 || counts.some((count) => count === undefined)) return null
  return counts.reduce((sum, count) => sum + Number(count), 0)
}
