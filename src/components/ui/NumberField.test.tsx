// @vitest-environment jsdom

import { act, cleanup, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { type ComponentProps, useState } from 'react'
import { afterEach, expect, it, vi } from 'vitest'
import { toTenth } from '@/lib/base/numbers'
import { NumberField } from './NumberField'

afterEach(cleanup)

/**
 * `store` stands for an owner that changes a number before keeping it; by default it is kept as
 * reported.
 */
type Settings = Partial<ComponentProps<typeof NumberField>> & { store?: (value: number | null) => number | null }

function Form({ value = null, store = (next) => next, onChange, ...settings }: Settings) {
  const [number, setNumber] = useState(value)
  return (
    <>
      <NumberField
        {...settings}
        value={number}
        onChange={(next) => {
          // Reported before `store` runs, so the tests see what the field sent and not what its
          // owner made of it.
          onChange?.(next)
          setNumber(store(next))
        }}
      />
      <button type="button" onClick={() => setNumber(7)}>
        Undo
      </button>
    </>
  )
}

/**
 * The caller's `onChange` is replaced by the mock. `reported` and `last` are functions because
 * they must read the calls made up to that moment.
 */
function open(settings: Settings = {}) {
  const onChange = vi.fn()
  render(<Form {...settings} onChange={onChange} />)
  const field = screen.getByRole<HTMLInputElement>('spinbutton')
  return { field, reported: () => onChange.mock.calls.map(([value]) => value), last: () => onChange.mock.lastCall?.[0] }
}

/**
 * Reading "2 doz" gives 2 * 12 = 24, and showing 24 gives "2 dozen".
 */
const DOZENS = { read: (text: string) => Number.parseFloat(text) * 12, show: (value: number) => `${value / 12} dozen` }

// Each row holds the keys, the settings, the text before leaving the field, the last number
// reported and the text afterwards. Separators depend on the settings: "1.234" with two decimals
// is 1234, as three digits follow the point, but "0,750" is 0.75, since no thousands group starts
// with a lone zero.
it.each<[string, Settings, string, number | null, string]>([
  ['2.5', { decimals: true }, '2.5', 2.5, '2.5'],
  ['2,50', { step: 0.1 }, '2,50', 2.5, '2.5'],
  ['-3', {}, '-3', -3, '-3'],
  ['80 kg', {}, '80', 80, '80'],
  ['150', { max: 100 }, '150', 100, '100'],
  ['2.500', {}, '2.500', 2500, '2500'],
  ['-1,500', {}, '-1,500', -1500, '-1500'],
  ['0.125', {}, '0.125', 0, '0'],
  ['1.234', { decimals: 2 }, '1.234', 1234, '1234'],
  ['1.234,56', { decimals: 2 }, '1.234,56', 1234.56, '1234.56'],
  ['1,234.56', { decimals: 2 }, '1,234.56', 1234.56, '1234.56'],
  ['120,5', { decimals: 2 }, '120,5', 120.5, '120.5'],
  ['0,750', { decimals: 2 }, '0,750', 0.75, '0.75'],
  ['0,', { decimals: true }, '0,', 0, '0'],
  ['7:30', { hours: true }, '7:30', 7.5, '7.5'],
  ['7,5', { hours: true }, '7,5', 7.5, '7.5'],
  ['2 doz', { texts: DOZENS }, '2 doz', 24, '2 dozen'],
])('typing %s', async (keys, settings, whileTyping, reported, afterwards) => {
  const { field, last } = open(settings)
  await userEvent.type(field, keys)
  // The number is already corrected while the text is left alone: "150" with a maximum of 100
  // reports 100 and turns into "100" on leaving.
  expect([field.value, last()]).toEqual([whileTyping, reported])
  await userEvent.tab()
  expect(field.value).toBe(afterwards)
})

it.each<[string, Settings, string]>([
  ['12,000', { decimals: true }, 'Counts as 12000, not 12'],
  ['72.125', { decimals: true }, 'Counts as 72.125, not 72125'],
  ['7.9', {}, 'Counts as 7: whole numbers only'],
  ['80..9', { decimals: true }, 'Counts as 80'],
  ['1:15', {}, 'Counts as 1'],
])('says in words what it made of %s, which can be read in two ways or in none', async (keys, settings, remark) => {
  const { field } = open(settings)
  await userEvent.type(field, keys)
  expect(screen.getByRole('status').textContent).toBe(remark)
  // The remark goes away once the field is left.
  await userEvent.tab()
  expect(screen.queryByRole('status')).toBeNull()
})

it('typing replaces a stored number that arrives when the field already has the focus', async () => {
  const { field, last } = open({ decimals: true })
  await userEvent.tab()
  // Without a click, which would take the focus.
  act(() => screen.getByRole('button', { name: 'Undo' }).click())
  expect(field.value).toBe('7')
  // The 7 must be replaced by the first key; otherwise its digit would remain among the new ones.
  await userEvent.keyboard('80.9')
  expect([field.value, last()]).toEqual(['80.9', 80.9])
})

it('typing replaces the old number, and an emptied field holds none', async () => {
  const { field, reported } = open({ value: 80 })
  await userEvent.tab()
  await userEvent.keyboard('95')
  expect(field.value).toBe('95')
  await userEvent.clear(field)
  // The first key replaces the whole 80, hence 9 and not 809; clearing reports null rather than 0.
  expect(reported()).toEqual([9, 95, null])
  await userEvent.tab()
  expect(field.value).toBe('')
})

it('is not rewritten while typing, though its owner rounds; but an undo shows at once', async () => {
  // `value &&` passes null through, which `toTenth` isn't given.
  const { field } = open({ store: (value) => value && toTenth(value) })
  await userEvent.type(field, '2.567')
  expect(field.value).toBe('2.567')
  // Without leaving the field, as by a key.
  screen.getByRole('button').dispatchEvent(new MouseEvent('click', { bubbles: true }))
  // The event is sent outside `act`, so the new value may be rendered only later and has to be
  // waited for.
  await vi.waitFor(() => expect(field.value).toBe('7'))
})

it('arrow keys go by steps within the bounds', async () => {
  const { field, reported } = open({ value: 0.1, step: 0.2, min: 0, max: 0.4 })
  await userEvent.click(field)
  await userEvent.keyboard('{ArrowUp}')
  expect(field.value).toBe('0.3')
  await userEvent.keyboard('{ArrowUp}{ArrowDown}{ArrowDown}{ArrowDown}')
  expect(reported()).toEqual([0.3, 0.4, 0.2, 0, 0])
})
