/*
 * Checks how the lines of a coach's text are grouped into blocks, and how a week's text is split
 * for display.
 */
import { expect, test } from 'vitest'
import { parseProgramTextBlocks, splitWeekText } from './programText'

test('weeks under a heading stand together, with their deload', () => {
  const text = 'Progression:\nWeek 1 (base): 3x8 at 70%\n\nweek  2-3: 3x6 at 75%.\nWeek 4 (Deload): 2x8'
  expect(parseProgramTextBlocks(text.split('\n'))).toEqual([
    {
      kind: 'weeks',
      caption: 'Progression',
      weeks: [
        { label: 'Week 1', tag: 'base', deload: false, text: '3x8 at 70%' },
        { label: 'Week 2-3', tag: null, deload: false, text: '3x6 at 75%' },
        { label: 'Week 4', tag: 'Deload', deload: true, text: '2x8' },
      ],
    },
  ])
  // Only the first "at" divides. The rest is joined again, so a tempo after the load stays in the
  // detail.
  expect(splitWeekText('3x6 at 75% at 31X0')).toEqual(['3x6', '75% at 31X0'])
})

test('labels, plain lines and headings are told apart', () => {
  // "Main lifts:" ends up as a caption, so no heading block remains. The week has no tag and
  // counts as a deload through its text.
  const blocks = parseProgramTextBlocks(['Focus: tempo', 'Done.', 'Main lifts:', 'Week 1: deload all'])
  expect(blocks).toEqual([
    {
      kind: 'lines',
      lines: [
        { label: 'Focus', text: 'tempo' },
        { label: null, text: 'Done.' },
      ],
    },
    {
      kind: 'weeks',
      caption: 'Main lifts',
      weeks: [{ label: 'Week 1', tag: null, deload: true, text: 'deload all' }],
    },
  ])
})
