// @vitest-environment jsdom
import { render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { use } from 'react'
import { expect, test } from 'vitest'
import { OpenFormContext } from '@/hooks/editing/keptForm'
import { type DialogProps, useDialog } from '@/hooks/useDialog'
import { resetOnClose } from './resetOnClose'

/**
 * Lets the test decide when the request is answered. Once resolved, the promise stays so, and a
 * later Save is answered right away.
 */
let answer = () => {}
const saved = new Promise<void>((resolve) => {
  answer = resolve
})

/**
 * Save keeps the onOpenChange of the render in which it was pressed, which is how a late answer
 * still belongs to its own opening. `hidden` takes the buttons out of the role queries when the
 * dialog is closed.
 */
const Note = resetOnClose(({ name, open, onOpenChange }: DialogProps & { name: string }) => (
  <div hidden={!open}>
    <p>About {name}</p>
    <button type="button" onClick={() => void saved.then(() => onOpenChange(false))}>
      Save
    </button>
    <button type="button" onClick={() => onOpenChange(false)}>
      Close
    </button>
  </div>
))

function Notes() {
  const note = useDialog<string>()
  return (
    <>
      <button type="button" onClick={() => note.show('Anna')}>
        Anna
      </button>
      <button type="button" onClick={() => note.show('Boris')}>
        Boris
      </button>
      <Note {...note.props} name={note.subject ?? ''} />
    </>
  )
}

test('an answer that comes after the dialog was opened for somebody else leaves that one open', async () => {
  render(<Notes />)
  const press = (name: string) => userEvent.click(screen.getByRole('button', { name }))
  // Anna is opening 1 and Boris opening 2; the save sent in 1 is still waiting.
  for (const name of ['Anna', 'Save', 'Close', 'Boris']) await press(name)
  answer()
  await saved
  // Lets the handlers waiting on the promise, and any render they cause, run before the check.
  await new Promise((resolve) => setTimeout(resolve))
  // Throws if the late answer has hidden the dialog.
  screen.getByRole('button', { name: 'Close' })
  expect(screen.getByText('About Boris')).toBeTruthy()
  // Its own answer closes it.
  await press('Save')
  await waitFor(() => expect(screen.queryByRole('button', { name: 'Close' })).toBeNull())
})

test('what was typed in the evening belongs to the same dialog in the morning, but not to that of another day', () => {
  const subjects: (string | undefined)[] = []
  const Entry = resetOnClose((_: { date: string; today: string; defaultStart: string }) => {
    subjects.push(use(OpenFormContext)?.subject)
    return null
  })
  // The first two rows differ only in the current day, which is no part of the subject. The third
  // has another date, which is.
  for (const [date, now] of [
    ['2026-03-02', '2026-03-01'],
    ['2026-03-02', '2026-03-02'],
    ['2026-03-03', '2026-03-02'],
  ] as const)
    render(<Entry date={date} today={now} defaultStart={now} />)
  expect(subjects[1]).toBe(subjects[0])
  expect(subjects[2]).not.toBe(subjects[1])
})
