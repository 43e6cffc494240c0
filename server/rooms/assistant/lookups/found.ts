/** What was read to answer a question, and what it says. `**` marks bold words. */
export interface Found {
  text: string
  /** Names the records that were really read. */
  lookups: string[]
}

export const NO_CHECK_INS = 'You may not see check-ins.'

const LONGEST_LIST = 12

/** Lines of a list, as long as one can still read them; the rest is counted. */
export function listOf(lines: string[], longest = LONGEST_LIST): string {
  const shown = lines.slice(0, longest).map((line) => `• ${line}`)
  const left = lines.length - shown.length
  return [...shown, ...(left > 0 ? [`…and ${left} more.`] : [])].join('\n')
}
