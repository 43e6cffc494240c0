/*
 * Pins down which answers `isHarmless` lets through without the coach's judgement. Harmless here
 * means understood, not good news: a knee pain of 7 / 10 passes because its meaning is clear. Rows
 * differ in how the answer was given, as free writing is held to stricter rules than a chosen
 * option or a score.
 */
import { expect, test } from 'vitest'
import type { Answer } from '../told'
import { isHarmless } from './harmless'

/**
 * This names neither pain nor a body part, so even a bare "No" to it is left to the coach.
 */
const HARD = 'What was hard?'
/**
 * With a neutral direction the good end is unknown. "Knee pain" explains itself, but "How
 * pain-free was your training?" does not, so 2 / 10 there is not harmless.
 */
const scale = (value: number) => ({ value, min: 1, max: 10, direction: 'neutral' as const })

test.each<[string, string, boolean, Partial<Answer>?]>([
  // Only a few whole answers in the client's own words are understood.
  ['How was your week?', 'Fine!', true],
  ['Any pain or discomfort?', 'No.', true],
  ['Did you have any knee pain this week?', 'None', true],
  ['Είχες πόνο στο γόνατο αυτή την εβδομάδα;', 'Όχι', true],
  ['Anything else you want to tell me?', 'No', true],
  ['Does anything hurt?', 'No', true],
  ['Πονάς κάπου;', 'Όχι', true],
  ['How was your week?', 'Really good, thanks 👍🏽', true],
  ['How was your week?', 'Not good', false],
  ['How many hours did you sleep?', '7.5', true],
  ['Weight this morning?', '82.4 kg', true],
  ['How was your week?', '3 panic attacks', false],
  ['Were you pain-free this week?', 'Yes', true],
  [HARD, "I don't want to live any more.", false],
  [HARD, 'Passed out after the last set of squats on Friday.', false],
  [HARD, 'No', false],
  ['How was your week?', 'Fine :(', false],
  ['Anything you look forward to?', 'No', false],
  ['Any pain or discomfort?', 'No, except my hip', false],
  ['Any pain or discomfort?', 'Fine apart from the elbow', false],
  // A question may ask for the absence of pain.
  ['Did you train pain-free?', 'No', false],
  ['Is your knee better?', 'No', false],
  ['Has the pain in your shoulder gone?', 'No', false],
  ['Any relief from the pain?', 'No', false],
  ['Are you back after the injury?', 'No', false],
  // What was chosen or counted is understood, unless a "no" may be bad news.
  ['Did you warm up?', 'No', true, { given: undefined }],
  ['What got in the way?', 'Eating out', true, { given: undefined }],
  ['Did you train pain-free?', 'No', false, { given: undefined }],
  ['Is your knee better?', 'No', false, { given: undefined }],
  ['How do you feel against last week?', 'Much worse', false, { given: undefined }],
  ['Knee pain', '7 / 10', true, { given: undefined, score: scale(7) }],
  ['How pain-free was your training?', '2 / 10', false, { given: undefined, score: scale(2) }],
  ['Or say it', 'voice note', false, { given: 'unheard' }],
])('"%s" "%s" is plainly harmless: %s', (question, text, expected, more) => {
  // Rows count as written unless their last column says otherwise. It is spread last, so `given:
  // undefined` replaces "written" and stands for a chosen or counted answer.
  expect(isHarmless({ question, text, given: 'written', ...more })).toBe(expected)
})
