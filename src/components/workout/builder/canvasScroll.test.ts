import { expect, test } from 'vitest'
import { edgePull } from './canvasScroll'

/** From 100 to 900 on the screen, with 300 px pinned at the top. */
const area = {
  style: { scrollPaddingTop: '300px' },
  getBoundingClientRect: () => ({ top: 100, bottom: 900 }),
} as unknown as HTMLElement

test.each<[string, number, number]>([
  ['in the middle', 600, 0],
  ['near the lower edge', 876, 0.5],
  ['below it', 950, 1],
  ['near the pinned part', 424, -0.5],
  ['on the pinned part', 200, -1],
])('something dragged %s', (_name, y, pull) => {
  expect(edgePull(area, y)).toBeCloseTo(pull)
})
