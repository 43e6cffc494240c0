/*
 * Checks where days, weeks and axis values land in a chart frame. `frameOf` builds one that starts
 * on a Monday, with weeks that begin on Monday too, so a first week of seven days is never cut at
 * its start. A test passes what it wants different in `more`, then reads ticks, scales or margins
 * off the result.
 */
import { expect, test } from 'vitest'
import { isoToDayNumber } from './dayNumbers'
import { buildChartFrame, niceStep, paddedValueRange, weekSlot } from './frame'

const spec = { format: 'decimal', decimals: 1, scaleMax: 0 } as const
const monday = isoToDayNumber('2024-03-04')
const frameOf = (W: number, days: number, more = {}) =>
  buildChartFrame({
    W,
    H: 280,
    range: { from: monday, to: monday + days - 1 },
    weekStartsOn: 1 as const,
    spec,
    lo: 57.6,
    hi: 92.4,
    ...more,
  })

test('the axis has round values with some air around what is drawn', () => {
  // The exact steps are 6.96, 2.5 and 0.64; each becomes the next round one that isn't smaller.
  expect([niceStep(34.8, 5), niceStep(12.5, 5), niceStep(3.2, 5)]).toEqual([10, 2.5, 1])
  expect(paddedValueRange(70, 74, 1)).toEqual({ lo: 69.5, hi: 74.5 })
  expect(frameOf(600, 90).yTicks.map(({ label }) => label)).toEqual(['60', '70', '80', '90'])
  const whole = { spec: { format: 'int', decimals: 0, scaleMax: 0 } as const }
  const named = (lo: number, hi: number) => frameOf(600, 90, { ...whole, lo, hi }).yTicks.map(({ label }) => label)
  // A span of 11.5 gives a step of 2.5, cut to 2 for whole numbers.
  expect(named(47, 58.5)).toEqual(['48', '50', '52', '54', '56', '58'])
  expect(named(0, 1250)).toEqual(['0', '250', '500', '750', '1k', '1.25k'])
  const upsideDown = frameOf(600, 90, { invert: true })
  expect(upsideDown.sy(60)).toBeLessThan(upsideDown.sy(90))
})

test('a day has its slot, and only so many weeks are named as there is room for', () => {
  const { sx, pxDay, L, R, W, xTicks } = frameOf(600, 365)
  expect([sx(monday) - pxDay / 2, sx(monday + 364) + pxDay / 2]).toEqual([expect.closeTo(L), expect.closeTo(W - R)])
  // A week is about 8.9 pixels wide here and a label takes 54, so one border in seven is named.
  expect(xTicks.flatMap(({ label }, index) => (label ? index : [])).slice(0, 3)).toEqual([0, 7, 14])
  expect([frameOf(480, 30).R, frameOf(500, 30).R]).toEqual([12, 92])
})

test('a week that the period cuts off has a bar as wide as its days', () => {
  const frame = frameOf(600, 8)
  const range = { from: monday, to: monday + 7 }
  const [whole, cut] = [weekSlot(frame, monday, range), weekSlot(frame, monday + 7, range)]
  expect(cut.width).toBeCloseTo(whole.width / 7)
  expect(cut.x - cut.width / 2).toBeGreaterThan(whole.x + whole.width / 2)
})
