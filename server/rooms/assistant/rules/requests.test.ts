import { expect, test } from 'vitest'
import { namesOtherTime, readRequest } from './requests'

test.each([
  ['Ποιος με χρειάζεται σήμερα;', { kind: 'needs-me' }],
  ['Who needs me today?', { kind: 'needs-me' }],
  ['Who needs my attention?', { kind: 'needs-me' }],
  ['Who has not checked in for a month?', { kind: 'no-check-ins' }],
  ['Can you give me a brief on Marta?', { kind: 'brief', who: 'Marta' }],
  ['Set calories to 2,200 and tell her why', { kind: 'half-understood' }],
  ['Ποιοι δεν έχουν στείλει check-in τον τελευταίο μήνα;', { kind: 'no-check-ins' }],
  ["Who hasn't sent a check-in in the last month?", { kind: 'no-check-ins' }],
  ['Brief της Ελένης', { kind: 'brief', who: 'Ελένης' }],
  ['Brief of Anna Keller', { kind: 'brief', who: 'Anna Keller' }],
  ['Brief me on Groß Weiß', { kind: 'brief', who: 'Groß Weiß' }],
  ['Ποιοι σε cut έχουν κολλήσει 2 εβδομάδες;', { kind: 'stalled' }],
  ['Who on a cut has been stuck for 2 weeks?', { kind: 'stalled' }],
  ['Τι δουλεύει στους πελάτες μου;', { kind: 'what-works' }],
  ['What works for my clients?', { kind: 'what-works' }],
  ['Σύνοψη του τελευταίου μήνα', { kind: 'month' }],
  ['Summary of the last month', { kind: 'month' }],
  ['Τι είχαμε πει για το γόνατο;', { kind: 'said', about: 'το γόνατο' }],
  ['What did we say about Creatine?', { kind: 'said', about: 'Creatine' }],
  ['Ιστορικό τραυματισμών και ενοχλήσεων', { kind: 'injuries' }],
  ['History of injuries and pain', { kind: 'injuries' }],
  ['Πώς πάει η διατροφή του σε σχέση με τον στόχο;', { kind: 'logged', daily: ['calories'] }],
  ['How is his nutrition against the goal?', { kind: 'logged', daily: ['calories'] }],
  ['How much does Ivo eat?', { kind: 'logged', daily: ['calories'] }],
  ['How much protein does Ivo eat?', { kind: 'logged', daily: ['protein'] }],
  ['Πόση πρωτεΐνη τρώει ο Ίβο;', { kind: 'logged', daily: ['protein'] }],
  ['Does she get enough fat and fibre?', { kind: 'logged', daily: ['fats', 'fiber'] }],
  ['How did he sleep last month?', { kind: 'logged', daily: ['sleep'] }],
  ["What is Ivo's weight?", { kind: 'logged', daily: ['weight'] }],
  ['Did she hit her step goal?', { kind: 'logged', daily: ['steps'] }],
  ['Is she losing weight?', { kind: 'logged', daily: ['weight'] }],
  ['How much weight does Ivo lift?', null],
  ['How much salt does Ivo eat?', null],
  ['Πόσο αλάτι τρώει;', null],
  ['Any allergies?', { kind: 'said', about: 'allergies' }],
  // About one client, so the list of all is no answer.
  ['No check-in from her?', null],
  ['Is her cut stuck?', null],
  ['What works for Ivo?', null],
  ['What time does he work?', null],
  // And these are about nobody alone.
  ['Who sleeps badly?', null],
  ['How much do my clients weigh?', null],
  // They have sent one.
  ['Who sent a check-in today?', null],
  ['Which clients have recent check-ins?', null],
  ["Who hasn't replied to my check-in feedback?", null],
  // What was eaten in a day answers none of these.
  ['Can she eat peanuts?', null],
  ['How much protein was in her breakfast?', null],
  ['How many calories did she burn?', null],
  ['How is his weight training going?', null],
  ['Tell me a joke', null],
])('%s', (message, request) => expect(readRequest(message)).toEqual(request))

test.each([
  ['What did Jo weigh on 3 March?', true],
  ['How much did Jo weigh in may', true],
  ['How much may Jo weigh?', false],
  ['What did she weigh two weeks ago?', true],
  ['What did she weigh yesterday?', false],
  ["Who hasn't checked in this week?", true],
  ["Who hasn't checked in for the last month?", false],
  ['Ποιοι δεν έστειλαν check-in αυτή την εβδομάδα;', true],
  ['Summary of last week', true],
  ['Any pain last week?', false],
])('"%s" asks for a time that the answer cannot pick out: %s', (message, isOther) =>
  expect(namesOtherTime(message, readRequest(message)!)).toBe(isOther),
)

test.each([
  'set protein to 30%',
  'set calories to 1800 or 1900',
  'set calories to 1800-1900',
  'add 200 kcal to dinner',
  'add 20 g protein to breakfast',
  'change calories by 200',
  'set calories to -200',
  'change calories +200',
  'lower calories +200',
  'adjust calories 10%',
  'lower the goal',
  'set protein to 1.8',
  'lower fat % to 20',
])('"%s" is no daily goal of so much', (message) => expect(readRequest(message)).toEqual({ kind: 'half-understood' }))

const food = (food: string, direction: string, amount: number, more = {}) => ({
  kind: 'food',
  food,
  direction,
  amount,
  isWeighed: true,
  meal: undefined,
  ...more,
})

test.each([
  [
    'raise the breakfast oats by 30 g and update the nutrition goal',
    [food('oats', 'up', 30, { meal: 'breakfast' }), { kind: 'goal-of-plan' }],
  ],
  ['Αύξησε τη βρώμη στο πρωινό κατά 30 γρ', [food('βρωμη', 'up', 30, { meal: 'breakfast' })]],
  ['Set the chicken breast to 180 g', [food('chicken breast', 'to', 180)]],
  ['lower the rice to 150g', [food('rice', 'to', 150)]],
  ['set the rice to 0.050 kg', [food('rice', 'to', 50)]],
  ['Reduce eggs by 1', [food('eggs', 'down', 1, { isWeighed: false })]],
  ['Set calories to 2,200', [{ kind: 'goal', macro: 'calories', direction: 'to', amount: 2200 }]],
  ['Lower calories by 10%', [{ kind: 'goal', macro: 'calories', direction: 'down', amount: 10, isShare: true }]],
  ['raise protein by 20 g', [{ kind: 'goal', macro: 'protein', direction: 'up', amount: 20 }]],
  [
    'Set calories to 2200 and protein to 160, please',
    [
      { kind: 'goal', macro: 'calories', direction: 'to', amount: 2200 },
      { kind: 'goal', macro: 'protein', direction: 'to', amount: 160 },
    ],
  ],
  ['Set the rice of meal 2 to 120 g', [food('rice', 'to', 120, { said: 'set the rice of meal 2' })]],
  ['add 20 g protein powder', [food('protein powder', 'up', 20)]],
  ['Note: Away in July, back on the 3rd', [{ kind: 'note', content: 'Away in July, back on the 3rd' }]],
])('the task "%s"', (message, tasks) => expect(readRequest(message)).toMatchObject({ kind: 'tasks', tasks }))
