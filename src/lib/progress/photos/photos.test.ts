/*
 * Checks the logic around a client's progress photos: sorting entries into days and pose slots,
 * suggesting days to compare, laying out before and after images, and formatting the texts and
 * grids that go with them. Entries are partial objects cast to their type, holding just what a
 * case needs. Days are "yyyy-MM-dd" strings, whose alphabetical order is also their order in time,
 * and the code under test relies on that.
 */
import { expect, test } from 'vitest'
import type { MediaEntry } from '../media'
import { beforeAfterFileName, beforeAfterLayout, captionColumns } from './beforeAfter'
import { defaultComparePair, type ProgressPhotoMark, quickComparePairs } from './marks'
import { photoInSlot, photoSetsOf, showablePhotos } from './photoSets'
import { formatWeightChange, formatWeightKg, retriedUrl, weeksApart } from './texts'
import { photoGrid, tileGrid } from './tiles'

const POSES = ['Front', 'Side', 'Back'].map((name) => ({ id: name.toLowerCase(), name }))

test('photos are sorted into days and poses; what is gone, unknown or missing keeps its place', () => {
  const entry = (id: string, day: string, pose_id: string | null, storage_path = `https://photos.example/${id}.jpg`) =>
    ({ id, pose_id, storage_path, recorded_date: `${day}T00:00:00Z`, media_type: 'photo' }) as MediaEntry
  // Nobody used Side, so it gets no slot, while Back gets one on both days. Of the two Front
  // photos on one day the later in the list wins, and the other appears nowhere, not even among
  // the photos without a pose. A pose that is not in the list counts as none.
  const { photoSets, slotNames } = photoSetsOf(
    'anna',
    [
      entry('newest', '2025-02-01', 'front'),
      entry('first', '2025-01-05', 'front'),
      entry('second', '2025-01-05', 'front'),
      entry('relative', '2025-01-05', 'back', 'progress/back.jpg'),
      entry('loose', '2025-01-05', null),
      entry('ofDeletedPose', '2025-01-05', 'gone'),
    ],
    POSES,
  )
  expect(slotNames).toEqual(['Front', 'Back'])
  const told = photoSets.map(({ id, photos }) => [id, ...photos.map((one) => `${one.slotNameSnapshot}: ${one.id}`)])
  expect(told).toEqual([
    ['2025-02-01', 'Front: newest', 'Back: missing-2025-02-01-back'],
    ['2025-01-05', 'Front: second', 'Back: relative', 'Uncategorized: loose', 'Uncategorized: ofDeletedPose'],
  ])
  const [, older] = photoSets
  // `unavailable` tells an upload that can't be shown from an empty slot, which is `missing` but
  // leaves that field unset.
  expect(older!.photos[1]).toMatchObject({ url: '', missing: true, unavailable: true })
  expect(showablePhotos(older!).map(({ id }) => id)).toEqual(['second', 'loose', 'ofDeletedPose'])
  expect(photoInSlot(older, 'Back')).toBeNull()
  expect(photoInSlot(older, 'Uncategorized')?.id).toBe('loose')
})

test('an analysis that found nobody is not one that never happened', () => {
  const bodyOf = (ai_meta_json: MediaEntry['ai_meta_json']) => {
    const entry = { id: 'a', storage_path: 'https://a.example/a.jpg', recorded_date: '2025-01-05', ai_meta_json }
    // With no poses given, the entry lands among the photos without one, so it is the first photo
    // of the only set.
    return photoSetsOf('anna', [entry as MediaEntry], []).photoSets[0]!.photos[0]!.body
  }
  expect([null, {}, { body: 'no' }, { body: { ok: false } }, { body: { ok: true } }].map(bodyOf)).toEqual([
    undefined,
    undefined,
    undefined,
    null,
    { ok: true },
  ])
})

const [JAN, FEB, MAR] = ['2025-01-01', '2025-02-01', '2025-03-01'] as const
const favourites = (...days: string[]): ProgressPhotoMark[] =>
  days.map((recorded_date) => ({ recorded_date, kind: 'favourite' }))
const pin = (recorded_date: string): ProgressPhotoMark => ({ recorded_date, kind: 'pin' })

// In the first case the favourite on the latest day gets no pair with itself, but it does produce
// a second pair from the pin to that day. Duplicates are dropped by their two days, so the earlier
// label "Pinned Feb 1 vs latest" stays. The last two cases give nothing: a pin on the latest day
// has no partner, and marks on days without photos are ignored.
test.each([
  [
    [...favourites(JAN, MAR), pin(FEB)],
    [
      [FEB, MAR, 'Pinned Feb 1 vs latest'],
      [JAN, MAR, '★ Jan 1 vs latest'],
      [JAN, FEB, '★ Jan 1 vs pinned'],
    ],
  ],
  [
    [...favourites(FEB), pin(JAN)],
    [
      [JAN, MAR, 'Pinned Jan 1 vs latest'],
      [FEB, MAR, '★ Feb 1 vs latest'],
      [JAN, FEB, 'Pinned vs ★ Feb 1'],
    ],
  ],
  [[pin(MAR)], []],
  [[pin('2024-01-01'), ...favourites('2024-01-01')], []],
])('marks suggest comparisons: %j', (marks, pairs) => {
  expect(quickComparePairs([JAN, FEB, MAR], marks)).toEqual(pairs)
})

test('a comparison opens with the oldest favourite, else the oldest day, against the latest', () => {
  const days = [JAN, FEB, MAR]
  expect(defaultComparePair(days, favourites(FEB, MAR))).toEqual([FEB, MAR])
  expect(defaultComparePair(days, favourites(MAR))).toEqual([JAN, MAR])
  expect(defaultComparePair([JAN], [])).toEqual([JAN, JAN])
  expect(defaultComparePair([], [])).toBeNull()
  // Ten days round to one week and eleven to two, and the later day may come first.
  expect([weeksApart('2025-01-11', '2025-01-01'), weeksApart('2025-01-01', '2025-01-12')]).toEqual([1, 2])
})

test('weights are rounded like everywhere else: halves go up, whatever the binary number', () => {
  // Neither 68.45 nor 0.35 has an exact binary form, so rounding the raw number can fall on the
  // wrong side. A loss rounds by its size, from 0.35 to 0.4.
  expect([formatWeightKg((68.8 + 68.1) / 2), formatWeightChange(-0.35)]).toEqual(['68.5 kg', '−0.4 kg'])
})

const ALL = { date: true, phase: true, weight: true, diff: true }

test('before and after images keep their texts clear of the photos, in every format', () => {
  const usual = beforeAfterLayout('4:5', 1, ALL, '−2.0 kg')
  // The height is 1350, which leaves 960 for the row and would allow a cell 720 wide; the column
  // limit (1080 − 112 − 14) / 2 = 477 decides instead. With three rows in 9:16 the height decides:
  // 1502 / 3 × 3 / 4 = 375.5.
  expect(usual).toMatchObject({ cellWidth: 477, cellHeight: 636, top: 207, rowTops: [277], columns: [56, 547] })
  expect(usual.pill).toMatchObject({ top: 1232, height: 58 })
  expect(beforeAfterLayout('9:16', 3, ALL, '−2.0 kg').cellWidth).toBeCloseTo(375.5)
  // The difference is switched on, but without a text for it there is no pill.
  const bare = beforeAfterLayout('1:1', 1, { date: false, phase: false, weight: false, diff: true })
  expect([bare.captionsTop, bare.pill]).toEqual([null, null])

  // The tag of a small photo stays clear of the face in its middle, and texts below it are not squeezed.
  const small = beforeAfterLayout('4:5', 3, ALL, '−2.0 kg')
  expect((14 + 118) * small.tagScale).toBeCloseTo(0.4 * small.cellWidth)
  expect(usual.tagScale).toBe(1)
  expect(captionColumns(477, 300).middles).toEqual([56 + 477 / 2, 547 + 477 / 2])
  // The text is wider than the photo, so the middles move (240 + 14) / 2 = 127 away from 540 on
  // either side.
  expect(captionColumns(165, 240)).toEqual({ width: 240, middles: [413, 667] })
  expect(captionColumns(165, 900).width).toBe(477)

  expect(beforeAfterFileName('Front Relaxed', '4:5')).toBe('before-after_front-relaxed_4x5.png')
  // Characters outside a–z and 0–9 become one dash, which is then trimmed, so this name keeps an
  // empty part between two underscores.
  expect(beforeAfterFileName('Μπροστά', '9:16')).toBe('before-after__9x16.png')
  expect(beforeAfterFileName(null, '1:1')).toBe('before-after_all-poses_1x1.png')
})

test('tiles and photos fit the room that they have', () => {
  expect(tileGrid(900, 300, 3)).toEqual({ tileW: 82, tileH: 146, ready: true })
  expect(tileGrid(900, 300, 9)).toEqual({ tileW: 82, tileH: 146, ready: true })
  expect(tileGrid(360, 90, 3, true)).toEqual({ tileW: 114, tileH: 202, ready: true })
  expect(tileGrid(0, 0, 3).ready).toBe(false)
  expect(photoGrid(1000, 700, 5)).toMatchObject({ columns: 4, compact: false })
  expect(photoGrid(340, 300, 7)).toMatchObject({ columns: 2, compact: true, rowHeight: 220 })
  expect(retriedUrl('/a.png?size=2', 1)).toBe('/a.png?size=2&r=1')
})
