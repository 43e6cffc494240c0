// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { afterEach, expect, test } from 'vitest'
import { completeTypedYears } from './typedYears'

/**
 * Shows a date field whose value lives in React state, and repeats that state in an output, so the
 * tests see what the form has learnt and not just what the field displays. The listeners are put
 * on the window once for all tests; each then types a value, leaves the field or presses Enter,
 * and reads the output.
 */
function BirthDate({ type = 'date' }) {
  const [value, setValue] = useState('')
  return (
    <>
      <input aria-label="Day" type={type} value={value} onChange={(event) => setValue(event.target.value)} />
      <output>{value}</output>
    </>
  )
}

completeTypedYears()
afterEach(cleanup)

// 85 becomes 2085, more than 20 years ahead, and so 1985; this holds until the year 2064.
test.each([
  ['0026-12-20', '2026-12-20'],
  ['0085-03-01', '1985-03-01'],
  ['1926-12-20', '1926-12-20'],
  ['', ''],
])('%s is meant as %s, which the form learns', (typed, meant) => {
  render(<BirthDate />)
  const field = screen.getByLabelText('Day')
  fireEvent.change(field, { target: { value: typed } })
  // Testing Library sends focusout along with blur, and the listener waits for focusout.
  fireEvent.blur(field)
  expect(screen.getByRole('status').textContent).toBe(meant)
})

test('Enter sends the whole year, and texts stay as they are', () => {
  render(<BirthDate />)
  fireEvent.change(screen.getByLabelText('Day'), { target: { value: '0026-12-20' } })
  fireEvent.keyDown(screen.getByLabelText('Day'), { key: 'Enter' })
  expect(screen.getByRole('status').textContent).toBe('2026-12-20')
  cleanup()
  render(<BirthDate type="text" />)
  // This text fits the pattern of a short year too; only the field's type keeps it from becoming
  // 2030-694.
  fireEvent.change(screen.getByLabelText('Day'), { target: { value: '0030-694' } })
  fireEvent.blur(screen.getByLabelText('Day'))
  expect(screen.getByRole('status').textContent).toBe('0030-694')
})
