/*
 * Checks which failures get a common AI wording and when the server's own message is shown.
 */
import { expect, test } from 'vitest'
import { aiErrorText, errorMessageOr } from './errors'

// The 429 row also has the code 'upstream' and shows that the limit is tested first; the 502 row
// has no code and goes by status alone.
test.each([
  [{ status: 503, response: { code: 'not_configured' } }, 'The AI is not set up on this server.'],
  [{ status: 429, response: { code: 'upstream' } }, 'Too many AI requests just now.'],
  [{ status: 502, response: {} }, 'The AI provider returned an error.'],
  [new TypeError('Failed to fetch'), 'The server could not be reached.'],
  [{ status: 404, response: {} }, null],
])('an AI failure is worded the same everywhere: %j', (error, text) => expect(aiErrorText(error)).toBe(text))

// An ordinary `Error` has no `response`, so its own 'boom' is not shown.
test("the server's words win over the fallback, unless it has none", () => {
  expect(errorMessageOr({ response: { message: 'Muted' } }, 'Failed')).toBe('Muted')
  expect(errorMessageOr({ response: { message: '' } }, 'Failed')).toBe('Failed')
  expect(errorMessageOr(new Error('boom'), 'Failed')).toBe('Failed')
})
