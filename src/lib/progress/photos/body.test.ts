/*
 * Checks the path from a pose model's points to aligned photos: points become body lines, a
 * segmentation becomes a small background mask, and body lines decide how photos are scaled and
 * shifted. The point lists are made up here. The photo size and the frame share one shape, so a
 * fitted photo starts at scale 1.
 */
import { expect, test } from 'vitest'
import { alignmentLandmarks, findAlignment, isBeyondResolution, placePhoto } from './alignment'
import { type BodyAnalysis, bodyLines, downsampleBodyMask, type Landmark, noBody } from './bodyAnalysis'

/** Somebody who stands upright and shows all of themselves, apart from what is said otherwise. */
function standing(others: Record<number, Partial<Landmark>> = {}): Landmark[] {
  const heights: Record<number, number> = { 0: 0.12, 11: 0.25, 12: 0.25, 23: 0.5, 24: 0.5, 25: 0.72, 26: 0.72 }
  return Array.from({ length: 33 }, (_, index) => ({
    x: 0.5,
    y: heights[index] ?? 0.1,
    visibility: 1,
    ...others[index],
  }))
}
const hidden = { visibility: 0.4 }

// Several values sit at a limit: a knee visibility of 0.74 is just under 0.75, knees at 0.98 fail
// because they must lie above that height, and a torso of 0.26 − 0.25 = 0.01 does not exceed 0.02.
test.each<[string, Record<number, Partial<Landmark>>, object | null]>([
  ['everything shows', {}, { cx: 0.5, sh: 0.25, hp: 0.5, kn: 0.72, face: [0.5, 0.12] }],
  ['the head is turned away', { 0: hidden, 7: hidden, 8: hidden }, { face: null }],
  ['one ear is enough for a face', { 0: hidden, 7: hidden }, { face: [0.5, 0.12] }],
  ['a knee is covered', { 25: { visibility: 0.74 } }, { kn: null, sh: 0.25 }],
  ['the knees are guessed below the edge', { 25: { y: 0.98 }, 26: { y: 0.98 } }, { kn: null }],
  ['a shoulder is covered', { 11: hidden }, null],
  ['the hips are as high as the shoulders', { 23: { y: 0.26 }, 24: { y: 0.26 } }, null],
])('a body is read off its points: %s', (_, others, expected) => {
  const lines = bodyLines(standing(others))
  if (expected) expect(lines).toMatchObject(expected)
  else expect(lines).toBeNull()
})

test('a segmentation shrinks to a small mask of the background, with the box of the person', () => {
  const person = downsampleBodyMask((pixel) => pixel % 320 >= 160, 320, 640)
  // Each small pixel stands for a block of 4 × 4, sampled at every second row and column. The last
  // samples are x = 318 and y = 638, so the exclusive edges end at 319 and 639.
  expect([person.width, person.height, person.bbox]).toEqual([80, 160, [0.5, 0, 319 / 320, 639 / 640]])
  expect([person.alpha[0], person.alpha[79]]).toEqual([255, 0])
  const nobody = downsampleBodyMask(() => false, 3000, 4000)
  expect([nobody.width, nobody.height, nobody.bbox]).toEqual([120, 160, null])
  expect(nobody.alpha.every((value) => value === 255)).toBe(true)
})

const size = { width: 300, height: 400 }
const frame = { W: 300, H: 400 }
const shoulderLine = ({ y, h }: { y: number; h: number }, sh: number) => y + h * sh

test('photos from different distances come to one shoulder line and one size, and fill their frames', () => {
  const near = { sh: 0.2, hp: 0.5, cx: 0.5 }
  const far = { sh: 0.4, hp: 0.55, cx: 0.42 }
  const alignment = findAlignment(
    [near, far].map((landmarks) => ({ landmarks, size })),
    frame,
  )
  // The near torso needs T = 0.3 to keep its frame filled, which leaves it at scale 1 and doubles
  // the far photo. Its shoulders then cap the common line at 0.2, short of the usual 0.22.
  const placed = [near, far].map((landmarks) => placePhoto(size, landmarks, alignment, frame, 1))
  expect(shoulderLine(placed[0]!, near.sh)).toBeCloseTo(shoulderLine(placed[1]!, far.sh))
  expect(placed[0]!.h * 0.3).toBeCloseTo(placed[1]!.h * 0.15)
  for (const { x, y, w, h } of placed) {
    expect(Math.max(x, y)).toBeLessThanOrEqual(1e-9)
    expect(Math.min(x + w - 300, y + h - 400)).toBeGreaterThanOrEqual(-1e-9)
  }
  // Who stands at the very edge would have to be enlarged beyond all measure.
  expect(findAlignment([{ landmarks: { sh: 0.2, hp: 0.5, cx: 0.02 }, size }], frame)).toBeNull()
  // Without its early return, an empty list would pass `every` and yield an alignment at the first
  // step.
  expect(findAlignment([], frame)).toBeNull()
})

test('only a photo with a whole torso is aligned, and one enlarged more than twice says so', () => {
  const body: BodyAnalysis = { ...noBody('test', 300, 400), ok: true, sh: 0.25, hp: 0.5 }
  expect(alignmentLandmarks(body)).toEqual({ sh: 0.25, hp: 0.5, cx: 0.5 })
  for (const change of [{ ok: false }, { hp: 0.27 }, { cx: 0 }]) {
    expect(alignmentLandmarks({ ...body, ...change })).toBeNull()
  }
  // Photo and frame are equally large, so the zoom is also the enlargement; exactly 2 is still
  // allowed.
  const zoomed = (zoom: number) => isBeyondResolution(placePhoto(size, null, null, frame, zoom))
  expect([zoomed(2), zoomed(2.1)]).toEqual([false, true])
})
