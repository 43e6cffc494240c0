/*
 * Turns the lines of a coach's text into blocks for layout, in one pass. A line is tried as a week
 * first, then as a heading, and is otherwise a labelled or plain line. Weeks and lines join the
 * last block if it is of their kind, so the order of the input decides the grouping.
 */
import { LABEL_LINE_PATTERN, WEEK_LINE_PATTERN } from '@/lib/base/textLines'

export interface ProgramWeek {
  label: string
  tag: string | null
  deload: boolean
  text: string
}

export interface ProgramLine {
  label: string | null
  text: string
}

/** The parts of a coach's text about a program, as they are laid out. */
export type ProgramTextBlock =
  | { kind: 'heading'; text: string }
  | { kind: 'weeks'; caption: string | null; weeks: ProgramWeek[] }
  | { kind: 'lines'; lines: ProgramLine[] }

/**
 * Counts the colon too. A longer line that ends with one goes on to the label test.
 */
const LONGEST_HEADING = 80

export function parseProgramTextBlocks(lines: string[]): ProgramTextBlock[] {
  const blocks: ProgramTextBlock[] = []
  for (const raw of lines) {
    const line = raw.trim()
    // An empty line closes no block: weeks on both sides of it share one list.
    if (!line) continue
    const last = blocks.at(-1)
    const week = weekOf(line)
    if (week) {
      if (last?.kind === 'weeks') last.weeks.push(week)
      // A heading above weeks is their caption.
      else if (last?.kind === 'heading') blocks.splice(-1, 1, { kind: 'weeks', caption: last.text, weeks: [week] })
      else blocks.push({ kind: 'weeks', caption: null, weeks: [week] })
    } else if (line.length <= LONGEST_HEADING && line.endsWith(':')) {
      blocks.push({ kind: 'heading', text: line.slice(0, -1) })
    } else {
      const found = LABEL_LINE_PATTERN.exec(line)
      const item = found ? { label: found[1]!.trim(), text: found[2]! } : { label: null, text: line }
      if (last?.kind === 'lines') last.lines.push(item)
      else blocks.push({ kind: 'lines', lines: [item] })
    }
  }
  return blocks
}

function weekOf(line: string): ProgramWeek | null {
  const found = WEEK_LINE_PATTERN.exec(line)
  if (!found) return null
  const tag = found[2]?.trim() || null
  const text = found[3]!.trim().replace(/\.$/, '')
  return {
    label: found[1]!.replace(/\s+/g, ' ').replace(/^week/i, 'Week'),
    tag,
    deload: /deload/i.test(tag ?? '') || /^deload/i.test(text),
    text,
  }
}

/** "3x6 at 75%" is shown as "3x6" over "75%". */
export function splitWeekText(text: string): [main: string, detail: string] {
  // The lookbehind lets a run of spaces match only from its first one. Without an "at" the detail
  // is empty.
  const [main = '', ...rest] = text.split(/(?<!\s)\s+at\s+/i)
  return [main, rest.join(' at ')]
}
