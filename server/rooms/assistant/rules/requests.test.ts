/*
 * Holds the reading of questions to the wording that users are shown. The prompts come from the
 * panel's source and the examples from the help text, so a change of wording in either place fails
 * here until both agree. A table adds what is taken as the subject, and near misses that must stay
 * null.
 */
import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { readQuestion, whatCanBeAsked } from './requests'
import { readTask } from './tasks'

test('each prompt of the panel is understood as it is printed', () => {
  // The path starts at the working directory, and the pattern counts on prompts indented by two
  // spaces, in single quotes, one to a line.
  const panel = readFileSync('src/components/assistant/AssistantPrompts.tsx', 'utf8')
  const prompts = [...panel.matchAll(/^ {2}'(.*)',$/gm)].map(([, prompt]) => prompt!.replace('...', 'Άννα'))
  expect(prompts.map((prompt) => readQuestion(prompt)?.kind)).toEqual([
    'needs-me',
    'no-check-ins',
    'brief',
    'stalled',
    'what-works',
    'month',
    'said',
    'injuries',
    'nutrition',
  ])
})

test('what is offered where nothing was understood is understood', () => {
  const offered = [...whatCanBeAsked(false).matchAll(/“([^”]*)”/g)].map(([, words]) => words!.replace('…', 'Anna'))
  const unknown = offered.filter((words) => !readQuestion(words) && !readTask(words))
  // The count keeps the test from passing on an empty list. “Agent” is a label in the help text,
  // not a request.
  expect([offered.length, unknown]).toEqual([14, ['Agent']])
})

test.each([
  ['who needs me today', { kind: 'needs-me', about: '' }],
  ['Brief of Anna Keller', { kind: 'brief', about: 'Anna Keller' }],
  ['Brief του Νίκου', { kind: 'brief', about: 'Νίκου' }],
  ['What did we say about Creatine?', { kind: 'said', about: 'Creatine' }],
  ['What did we say about her shoulder pain?', { kind: 'said', about: 'her shoulder pain' }],
  ['Τι είχαμε πει για τον πόνο;', { kind: 'said', about: 'τον πόνο' }],
  // Word for word: what else stands there may say of whom, or when.
  ['Who needs me tomorrow?', null],
  ['Summary of the last month of Boris', null],
  ['Brief της', null],
  ["Anna's knee hurts", null],
  ['Is she in pain?', null],
])('%s', (message, question) => expect(readQuestion(message)).toEqual(question))
