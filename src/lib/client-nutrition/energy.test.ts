/*
 * Checks how a PAL finds its band, how an activity level is looked up, and how typed numbers are
 * read.
 */
import { describe, expect, it } from 'vitest'
import {
  ACTIVITY_LEVELS,
  activityLevelByKey,
  PAL_BANDS,
  palBandFor,
  parseNonNegative,
  parseNumberOrNull,
} from './energy'

describe('what a PAL means', () => {
  // 1.1 and 2.6 lie beyond the bands and get the nearest one. 1.345 must round up to 1.35 although
  // its binary product falls just short.
  it.each([
    [1.1, 1.2],
    [1.345, 1.35],
    [1.49, 1.45],
    [1.695, 1.7],
    [2.195, 2.2],
    [2.4, 2.2],
    [2.6, 2.2],
  ])('%d is in the band that starts at %d', (pal, min) => expect(palBandFor(pal).min).toBe(min))

  it('every step of a slider has a band that holds it', () => {
    // Counts in whole hundredths, since adding 0.01 repeatedly would pile up binary errors.
    for (let pal = 120; pal <= 240; pal++) {
      const band = palBandFor(pal / 100)
      expect([band.min <= pal / 100, pal / 100 <= band.max], String(pal)).toEqual([true, true])
    }
    expect(PAL_BANDS.filter((band) => band.warning)).toEqual([PAL_BANDS[0]])
  })

  it('an unknown level reads as the second one', () => {
    expect(activityLevelByKey('athlete')).toBe(ACTIVITY_LEVELS[1])
  })
})

it.each([
  ['', null, null],
  ['  ', null, null],
  ['1,5', null, null],
  ['abc', null, null],
  [' 1.5 ', 1.5, 1.5],
  ['-3', -3, null],
  ['0', 0, 0],
])('the calculator reads "%s" as %s, and as %s where nothing is negative', (text, number, nonNegative) => {
  // Zero is a valid number in both readings; only negatives set them apart.
  expect([parseNumberOrNull(text), parseNonNegative(text)]).toEqual([number, nonNegative])
})
