// @vitest-environment jsdom
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import { addOption, rewordOption } from '@/lib/daily-data/questionSettings'
import { QuestionOptions } from './QuestionOptions'

// The mock never passes new options back, so "Chocolate" can stay in the field only through the
// chip's own draft. Calls made while typing are filtered out; exactly one must remain, from
// leaving the field.
it('an answer of a question that is off is renamed in one go, and keeps its text until the library has it', async () => {
  const options = ['None', 'Sweet'].map((label, index) => ({ value: label.toLowerCase(), label, numeric_value: index }))
  const onChange = vi.fn()
  const view = render(<QuestionOptions options={options} onChange={onChange} />)
  const field = screen.getAllByRole<HTMLInputElement>('textbox', { name: 'Option' })[1]!
  await userEvent.clear(field)
  await userEvent.type(field, 'Chocolate')
  await userEvent.tab()
  expect(field.value).toBe('Chocolate')
  const renamed = [options[0], { ...options[1], label: 'Chocolate' }]
  expect(onChange.mock.calls.filter(([, isTyping]) => !isTyping)).toEqual([[renamed]])

  // First the parent confirms the new label, then it returns to the old one. The draft must be
  // gone by then, or it would cover "Sweet".
  view.rerender(<QuestionOptions options={renamed as typeof options} onChange={onChange} />)
  view.rerender(<QuestionOptions options={options} onChange={onChange} />)
  expect(field.value).toBe('Sweet')
})

// In the last pair only the sign differs: a value built from letters and digits alone would be the
// same for both.
it.each([
  ['Often', 'Never'],
  ['Συχνά', 'Ποτέ'],
  ['Πάνω από 2', 'Κάτω από 2'],
  ['😢', '😡'],
  ['< 2 L', '> 2 L'],
])('an answer added in the place of "%s" takes over nothing that was recorded under it', (removed, added) => {
  // Removal is played by passing on only the kept option, so the second `addOption` cannot see the
  // value that is gone.
  const [kept, gone] = addOption(addOption([], 'Tea'), removed)
  expect(addOption([kept!], added)[1]!.value).not.toBe(gone!.value)
})

it('an answer recorded under its very words leaves them to the past when it gets others', () => {
  const options = addOption(addOption([], 'Ίσως'), 'ποτέ')
  // The number 2 stays with the second place although the value changes. Unchanged words must
  // leave the list as it was.
  const [, never] = rewordOption(options, 1, 'ποτέ', 'σπάνια')
  expect(never).toMatchObject({ label: 'σπάνια', numeric_value: 2 })
  expect(never!.value).not.toBe(options[1]!.value)
  expect(rewordOption(options, 1, 'ποτέ', 'ποτέ')).toEqual(options)
})
