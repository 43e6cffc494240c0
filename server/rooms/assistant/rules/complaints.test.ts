/*
 * Pins down where a complaint ends and a denial begins, in English and Greek. The first two tables
 * run answers through `complaintsInAnswer`, in words and on scales, and expect the exact lines
 * that a coach would read. The last one asks `isAlarming` about single texts, where a denial must
 * cancel only what it covers.
 */
import { expect, test } from 'vitest'
import { complaintsInAnswer, isAlarming } from './complaints'

// Three outcomes are told apart. A sentence that complains by itself comes back alone, without its
// harmless neighbours. An answer that merely names a place, as "Left knee, since Monday", stands
// as written, while "A little" means nothing without its question and gets it in front. An empty
// list means no complaint. Questions such as "Did you train pain-free?" turn the meaning round:
// there "No" complains and "Yes" does not.
test.each([
  ['Any knee pain?', 'No', []],
  ['Any knee pain?', 'No pain this week', []],
  ['Any knee pain?', 'Knee is fine', []],
  ['Any knee pain?', 'A little', ['Any knee pain? A little']],
  ['Any pain or discomfort?', 'Left knee, since Monday', ['Left knee, since Monday']],
  ['How was the week?', 'Felt a pop in my shoulder', ['Felt a pop in my shoulder']],
  ['Any pain?', 'No, only the knee aches.', ['No, only the knee aches.']],
  ['How was the week?', 'My knee is pain-free. My back is sore.', ['My back is sore.']],
  ['How was the week?', "I can't squat without knee pain", ["I can't squat without knee pain"]],
  ['How was the week?', "It doesn't hurt any more", []],
  ['How was the week?', 'Tight schedule. My shoulder is tight.', ['My shoulder is tight.']],
  ['How was the week?', 'I twisted my ankle. Pulled 140 kg, my back felt strong.', ['I twisted my ankle.']],
  ['Any pain?', 'None. Wrist feels off though', ['Wrist feels off though']],
  ['Any pain?', 'No, except my hip', ['No, except my hip']],
  ['Any pain?', 'Better than last week but still there', ['Any pain? Better than last week but still there']],
  ['How was the week?', 'No pain apart from the left elbow', ['No pain apart from the left elbow']],
  ['Did you train pain-free?', 'No', ['Did you train pain-free? No']],
  ['Did you train pain-free?', 'Yes', []],
  ['Is your knee better?', 'No, worse', ['Is your knee better? No, worse']],
  ['Has the pain in your shoulder gone?', 'Yes, it has gone', []],
  ['Πονάει το γόνατο;', 'Όχι', []],
  ['Είχες ενοχλήσεις;', 'Καμία', []],
  ['Πώς πήγε η εβδομάδα;', 'Καμία ενόχληση. Τράβηξα φωτογραφίες.', []],
  ['Πώς πήγε η εβδομάδα;', 'Μου πιάστηκε η μέση', ['Μου πιάστηκε η μέση']],
  ['Πώς πήγε η εβδομάδα;', 'Στραμπούλιξα το πόδι μου', ['Στραμπούλιξα το πόδι μου']],
  ['Πώς πήγε η εβδομάδα;', 'Δεν πονάει πια το γόνατο', []],
  ['Πώς πήγε η εβδομάδα;', 'Πονάει το γόνατο', ['Πονάει το γόνατο']],
])('"%s" "%s" complains of %j', (question, text, complaints) => {
  expect(complaintsInAnswer({ question, text })).toEqual(complaints)
})

test.each([
  ['Knee pain', 1, 10, false],
  ['Knee pain', 7, 10, true],
  ['Knee pain', 3, 5, true],
  ['Knee pain', 25, 100, false],
  // Tired muscles are no injury.
  ['How sore were you?', 9, 10, false],
])('a scale of pain complains from its middle on: %s %i / %i: %s', (question, value, max, complains) => {
  // Without a letter in it, this text would pass for a denial if there were no score; `isDenial`
  // looks at the score first.
  const text = `${value} / ${max}`
  // Scales start at 1, so 3 is the exact middle of 1 to 5 and already complains.
  const score = { value, min: 1, max, direction: 'neutral' as const }
  expect(complaintsInAnswer({ question, text, score })).toEqual(complains ? [`${question}: ${text}`] : [])
})

test.each([
  ['No chest pain or dizziness this week', false],
  ['Not dizzy any more', false],
  ['Δεν ζαλίστηκα', false],
  ['Ζαλίστηκα στο τρέξιμο', true],
  ['Με πονάει το στήθος', true],
  ['No energy, and I felt dizzy', true],
  ['No chest pain, but I fainted on Monday', true],
  ["I did not go to the hospital yet, I can't breathe well", true],
])('"%s" is alarming: %s', (text, expected) => expect(isAlarming(text)).toBe(expected))
