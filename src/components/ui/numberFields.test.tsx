// @vitest-environment jsdom
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { NumberField } from './NumberField'

afterEach(cleanup)

/** Where numbers are typed without the number field, and why. */
const OTHERWISE: Record<string, string> = {
  'components/admin/ai/SpendLimitCell.tsx':
    'Emptied it means no limit, and a wrong amount is refused in place of changed.',
  'components/core/onboarding/controls.tsx':
    'Clients load no more of the kit than they need, and their height and weight stay far below a thousand.',
  'components/forms/builder/FormFieldInput.tsx': 'Shows how a client is asked; the answer stays a text.',
  'components/home/performance/ReviewTargetEditor.tsx': 'Refuses in words what is not from 1 to 168.',
  'components/program/progressions/WeekBox.tsx': 'Takes ranges such as 8-10 too.',
  'components/settings/ai/BoundedNumberInput.tsx': 'Reports nothing for a number outside its bounds.',
  'components/workout/phone/RowTechnique.tsx': 'Takes ranges such as 8-10 too.',
}

/**
 * Two folders up from this one, so the paths found below start with `components/`, as the keys of
 * `OTHERWISE` do.
 */
const src = join(import.meta.dirname, '../..')
const sources = readdirSync(src, { recursive: true, encoding: 'utf8' })
  .filter((file) => file.endsWith('.tsx') && !file.endsWith('.test.tsx') && !file.endsWith('/NumberField.tsx'))
  .map((file) => ({ file, text: readFileSync(join(src, file), 'utf8') }))

/** What each number field in the file says about how its text is read. Where that depends, it counts as said. */
const numberFieldsIn = (text: string) =>
  Array.from(text.matchAll(/<(?:NumberField|SettingNumber)\b.*?\/>/gs), ([tag]) => {
    // A bare `decimals` gives true, `step={0.5}` gives 0.5, and `hours={inHours}` gives true,
    // because the value is caught only when it is a plain number.
    const said = tag.matchAll(/\s(decimals|hours|step)\b(?:=\{([\d.]+)\})?/g)
    return Object.fromEntries(Array.from(said, ([, name, value]) => [name, value ? Number(value) : true]))
  })

it('every number field reads 9,500 as nine and a half thousand', () => {
  const fields = sources.flatMap(({ file, text }) => numberFieldsIn(text).map((settings) => ({ file, settings })))
  // Renders a field with each set of settings found and enters the text in one change. A field
  // that never calls `onChange` has no last call and so counts as wrong too. The cleanup in each
  // round leaves a single spinbutton for the next query to find.
  const wrong = fields.filter(({ settings }) => {
    const onChange = vi.fn()
    render(<NumberField {...settings} value={null} onChange={onChange} />)
    fireEvent.change(screen.getByRole('spinbutton'), { target: { value: '9,500' } })
    cleanup()
    return onChange.mock.lastCall?.[0] !== 9500
  })
  // Without this, a pattern that no longer matches the tags would find no fields, and the empty
  // list of wrong ones would pass.
  expect(fields.length).toBeGreaterThan(50)
  expect(wrong).toEqual([])
})

it('numbers are typed into number fields', () => {
  // Also finds an `inputMode` chosen in braces, such as `{whole ? 'numeric' : 'decimal'}`.
  const asksForNumber = /type="number"|role="spinbutton"|inputMode=("|\{[^}]*')(decimal|numeric)/
  const found = sources.filter(({ text }) => asksForNumber.test(text)).map(({ file }) => file)
  // The keys come in the order they are written, so `OTHERWISE` must stay sorted by path. A file
  // that no longer matches has to leave it, just as a new one has to join.
  expect(found.toSorted()).toEqual(Object.keys(OTHERWISE))
})
