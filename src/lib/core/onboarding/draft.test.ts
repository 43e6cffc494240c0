/*
 * Checks how a typed onboarding form is turned into what is sent, and which of its answers are
 * refused first. Most cases lay a few changes over a fresh draft and look at the result in
 * centimetres and kilograms, at the fields out of range, or at whether a step is complete. Today's
 * date and the moment of an offset are handed in, so those results don't depend on the clock.
 */
import { expect, it } from 'vitest'
import { timeZoneOffsetLabel } from '@/lib/base/timeZones'
import { ApiError } from '../apiError'
import { isStepComplete, newDraft, type OnboardingDraft, rangeErrors, submissionOf } from './draft'
import { onboardingEndOf } from './end'
import { isPlausibleHeight, isPlausibleWeight } from './ranges'

/**
 * The drafts are metric unless a case says otherwise, because the info names no unit system. The
 * last name starts empty, which the step test relies on.
 */
const draft = (changes: Partial<OnboardingDraft>) => ({
  ...newDraft({ first_name: 'Anna', brand: { name: 'Northside' } }),
  ...changes,
})

// Empty inches count as 0, so 5 ft alone are 5 × 30.48 = 152.4 cm. Zero and unreadable text both
// end as null, and a decimal comma is read like a point.
it.each<[Partial<OnboardingDraft>, number | null, number | null]>([
  [{ unitSystem: 'imperial', heightFeet: '5', heightInches: '', weight: '150' }, 152.4, 68.04],
  [{ unitSystem: 'imperial', heightFeet: '0', heightInches: '0', weight: '0' }, null, null],
  [{ heightCm: '171,5', weight: '68.5' }, 171.5, 68.5],
  [{ heightCm: 'tall', weight: '' }, null, null],
  // Typed for the other units, and not meant any more.
  [{ unitSystem: 'metric', heightFeet: '5', heightCm: '180', weight: '80' }, 180, 80],
])('sends %o as %s cm and %s kg', (changes, height_cm, weight_kg) => {
  expect(submissionOf(draft(changes))).toMatchObject({ height_cm, weight_kg })
})

// Both ends of a range belong to it: 50 cm, 400 kg and a birth today pass. "82..5" is read as 0
// and so falls below 20 kg. 5 ft 70 in fail because inches must stay under 12, and 1 ft 7 in are
// 48.26 cm.
it.each<[Partial<OnboardingDraft>, string[]]>([
  [{}, []],
  [{ heightCm: '1.80', weight: '825', dateOfBirth: '0090-04-12' }, ['dateOfBirth', 'height', 'weight']],
  [{ heightCm: '50', weight: '400', dateOfBirth: '2026-06-10' }, []],
  [{ weight: '82..5', dateOfBirth: '2026-06-11' }, ['dateOfBirth', 'weight']],
  [{ unitSystem: 'imperial', heightCm: '1.80', heightFeet: '5', heightInches: '11,5', weight: '825' }, []],
  [{ unitSystem: 'imperial', heightFeet: '5', heightInches: '70', weight: '43' }, ['height', 'weight']],
  [{ unitSystem: 'imperial', heightFeet: '1', heightInches: '7' }, ['height']],
])('in %o finds out of range: %j', (changes, fields) => {
  // The order of the names counts here: rangeErrors sets the birth date first, then height, then
  // weight.
  expect(Object.keys(rangeErrors(draft(changes), '2026-06-10'))).toEqual(fields)
})

it.each([
  ['1', '8', '44'],
  ['8', '11', '880'],
])('%s ft %s in and %s lbs, the ends of the ranges, are stored', (heightFeet, heightInches, weight) => {
  const typed = draft({ unitSystem: 'imperial', heightFeet, heightInches, weight })
  // 44 lbs become about 19.96 kg, which isPlausibleWeight accepts although the plain kilogram
  // range begins at 20.
  const { height_cm, weight_kg } = submissionOf(typed)
  expect(rangeErrors(typed, '2026-06-10')).toEqual({})
  expect([isPlausibleHeight(height_cm ?? 0), isPlausibleWeight(weight_kg ?? 0)]).toEqual([true, true])
})

it('lets the client go on when nothing needed is missing', () => {
  expect(isStepComplete(0, draft({ lastName: ' ' }))).toBe(false)
  expect(isStepComplete(0, draft({ lastName: 'Berg' }))).toBe(true)
  // A weight of "0" completes the step, since only blank text counts as missing; the range is
  // judged elsewhere.
  const body = { gender: 'other', dateOfBirth: '1990-01-01', weight: '0', heightCm: '180' } as const
  expect(isStepComplete(1, draft(body))).toBe(true)
  // The 180 cm don't help here: in imperial units the step looks at the feet, which are empty.
  expect(isStepComplete(1, draft({ ...body, unitSystem: 'imperial' }))).toBe(false)
  expect(isStepComplete(2, draft({}))).toBe(false)
})

it('names the offset of a time zone at the moment asked for', () => {
  const [winter, summer] = [new Date('2026-01-15T12:00:00Z'), new Date('2026-07-15T12:00:00Z')]
  const labels = [
    ['America/St_Johns', winter],
    ['America/St_Johns', summer],
    ['UTC', winter],
    ['Asia/Tokyo', winter],
    ['Mars/Olympus', winter],
  ] as const
  expect(labels.map(([zone, moment]) => timeZoneOffsetLabel(zone, moment))).toEqual([
    'GMT-03:30',
    'GMT-02:30',
    'GMT+00:00',
    'GMT+09:00',
    '',
  ])
})

it('tells a link that ran out while the client was typing from one that was used, or works again later', () => {
  const failure = (status: number, reason?: string) =>
    new ApiError('', status, { success: false, data: null, reason } as never)
  const reasons = ['completed', 'suspended', 'expired', undefined]
  // A 410 without a reason counts as expired.
  expect(reasons.map((reason) => onboardingEndOf(failure(410, reason)))).toEqual([...reasons.slice(0, 3), 'expired'])
  expect([failure(500), new Error(), null].map(onboardingEndOf)).toEqual([null, null, null])
})
