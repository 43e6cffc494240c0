/*
 * Checks the calendar day, start of day and wall clock of moments in a client's zone. Fixed UTC
 * moments go in and known local results must come out, mostly right beside a midnight, a clock
 * change or the zone fallback.
 */
import { expect, test } from 'vitest'
import { clientLocalDate, clientWallClock, localDayFinder, startOfDayIn } from './clientDates'

// Athens is three hours ahead in summer, so 20:59:59.999Z is the last millisecond of 30 June
// there. An unknown zone is counted as Athens, so 21:00Z is already 1 July.
test.each([
  ['summer evening in Athens', 'Europe/Athens', '2026-06-30T20:59:59.999Z', '2026-06-30'],
  ['midnight in Athens', 'Europe/Athens', '2026-06-30T21:00:00.000Z', '2026-07-01'],
  ['late evening in New York', 'America/New_York', '2026-07-01T03:59:00.000Z', '2026-06-30'],
  ['half an hour off', 'Asia/Kolkata', '2026-01-01T18:30:00.000Z', '2026-01-02'],
  ['the night when clocks go forward', 'Europe/Berlin', '2026-03-28T23:00:00.000Z', '2026-03-29'],
  ['the night after', 'Europe/Berlin', '2026-03-29T21:59:59.000Z', '2026-03-29'],
  ['the night after, past midnight', 'Europe/Berlin', '2026-03-29T22:00:00.000Z', '2026-03-30'],
  ['Greenwich itself', 'UTC', '2026-03-29T23:59:59.999Z', '2026-03-29'],
  ['an unknown zone', 'Nowhere/Land', '2026-06-30T21:00:00.000Z', '2026-07-01'],
])('the day of a moment: %s', (_name, zone, moment, day) => {
  expect(clientLocalDate(zone, new Date(moment))).toBe(day)
  expect(localDayFinder(zone)(moment)).toBe(day)
})

// In UTC no midnight falls inside a Greenwich day, so this row takes the fallback.
test.each([
  ['Asia/Tokyo', '2026-12-28', '2026-12-27T15:00:00.000Z'],
  ['America/Los_Angeles', '2026-12-28', '2026-12-28T08:00:00.000Z'],
  ['Europe/Berlin', '2026-03-30', '2026-03-29T22:00:00.000Z'],
  ['UTC', '2026-12-28', '2026-12-28T00:00:00.000Z'],
])('in %s the day %s begins at %s', (zone, day, moment) => {
  expect(startOfDayIn(zone, day)).toBe(moment)
})

// Null means Athens: 21:30Z becomes 00:30 the next day.
test.each([
  ['Pacific/Auckland', '2026-06-15T21:05:00.000Z', '2026-06-16T09:05'],
  ['America/Los_Angeles', '2026-06-16T05:30:00.000Z', '2026-06-15T22:30'],
  [null, '2026-06-16T21:30:00.000Z', '2026-06-17T00:30'],
])('a check-in is shown at the hour where the client lives: %s', (zone, moment, local) => {
  expect(clientWallClock(zone, moment)).toEqual(new Date(local))
})
