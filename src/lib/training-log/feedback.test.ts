/*
 * Pins down how stored feedback questions are merged with the presets, when a score counts as low,
 * and how questions, authors and log times are worded. The cases call pure functions with literal
 * values, so they share nothing but the `question` builder.
 */
import { expect, it } from 'vitest'
import { clientWallClock } from '@/lib/base/clientDates'
import {
  FEEDBACK_PRESETS,
  type FeedbackQuestion,
  feedbackAuthorLabel,
  feedbackMetricShortName,
  isLowFeedbackScore,
  normalizeFeedbackQuestions,
} from './feedback'
import { clockOnDay } from './feedbackChips'

const question = (key: string, changes: Partial<FeedbackQuestion> = {}): FeedbackQuestion => ({
  key,
  label: key,
  type: 'scale',
  config: {},
  enabled: true,
  is_preset: false,
  ...changes,
})

it('gives an empty list the presets, all but one enabled', () => {
  const questions = normalizeFeedbackQuestions([])
  expect(questions.map(({ key }) => key)).toEqual(FEEDBACK_PRESETS.map(({ key }) => key))
  expect(questions.filter(({ enabled }) => !enabled).map(({ key }) => key)).toEqual(['focus'])
})

// The fixed key `overall_rating` and the custom question with a blank label are dropped. Two
// questions stay, and the five presets not among them are appended, which makes 7.
it('keeps what an organisation chose, in its order, under the wording of today', () => {
  const sleep = question('custom_1', { label: 'Sleep last night' })
  const questions = normalizeFeedbackQuestions([
    question('overall_rating'),
    sleep,
    question('custom_2', { label: '  ' }),
    question('rpe', { label: 'How hard?', enabled: false, short_name: '  RPE ', is_preset: true }),
  ])
  // For a preset only `enabled` and the trimmed short name survive from storage; the label "How
  // hard?" gives way to the preset's own.
  expect(questions.slice(0, 2)).toEqual([sleep, { ...FEEDBACK_PRESETS[0], enabled: false, short_name: 'RPE' }])
  expect(questions.map(({ key }) => key)).not.toContain('overall_rating')
  expect(questions).toHaveLength(7)
})

it('calls an answer low from 0.3 below the average, but never the effort', () => {
  // In floating point 4 - 3.7 comes out slightly below 0.3, so this case holds only through the
  // small tolerance in the comparison.
  expect(isLowFeedbackScore('focus', 3.7, 4)).toBe(true)
  expect(isLowFeedbackScore('focus', 3.8, 4)).toBe(false)
  expect(isLowFeedbackScore('rpe', 1, 5)).toBe(false)
  expect(isLowFeedbackScore('focus', null, 4)).toBe(false)
})

it('names questions and authors', () => {
  expect(feedbackMetricShortName({ key: 'custom_1', label: 'Sleep quality last night' })).toBe('night')
  // The Greek question mark is a semicolon and has to be stripped like the Latin one.
  expect(feedbackMetricShortName({ key: 'custom_1', label: 'Πώς ήταν ο ύπνος;' })).toBe('ύπνος')
  expect(feedbackMetricShortName({ key: 'custom_1', label: 'Sleep quality', short_name: ' Sleep ' })).toBe('Sleep')
  expect(feedbackMetricShortName({ key: 'performance', label: 'x' })).toBe('Perform.')
  expect(feedbackAuthorLabel('Edited', 'coach', null)).toBe('Edited by coach')
  expect(feedbackAuthorLabel('Logged', null, 'Ann')).toBeNull()
})

it('tells the hour of a log by the client’s clock, and only on its day', () => {
  // Months count from zero here, so this is 4 March. 01:30 UTC on the 5th is still 20:30 on the
  // 4th in New York, while 08:15 UTC is already the 5th there and gives no text.
  const day = new Date(2025, 2, 4)
  const inNewYork = (moment: string) => clientWallClock('America/New_York', moment)
  expect(clockOnDay(day, '2025-03-05T01:30:00Z', inNewYork)).toBe(' · 20:30')
  expect(clockOnDay(day, '2025-03-05T08:15:00Z', inNewYork)).toBe('')
  expect(clockOnDay(day, null, inNewYork)).toBe('')
})
