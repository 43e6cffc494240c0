// @vitest-environment jsdom
import { cleanup, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { keepFocusInLists } from '@/hooks/screen/neighbourFocus'
import { useListSelection } from '@/hooks/useListSelection'
import { ConfirmDialog } from './ConfirmDialog'
import { BulkActionBar } from './library/BulkActionBar'

beforeEach(keepFocusInLists)
afterEach(cleanup)

/**
 * Items can vanish in two ways: `removed` grows by a press inside the component, while `gone`
 * comes from a rerender that no press caused. Both thin out `names`, which the selection is built
 * on.
 */
function People({ gone = [] }: { gone?: string[] }) {
  const [removed, setRemoved] = useState<string[]>([])
  const [asked, setAsked] = useState<string>()
  const names = ['Anna', 'Ben', 'Cleo', 'Dan'].filter((name) => !removed.includes(name) && !gone.includes(name))
  const selection = useListSelection(names)
  // Takes several names in one call because `removed` is the value of this render: a second call
  // in the same render would overwrite the first.
  const remove = (...some: string[]) => setRemoved([...removed, ...some])
  return (
    <>
      <input aria-label="Search" />
      <ul>
        {names.map((name) => (
          <li key={name}>
            <button type="button" aria-label={`Select ${name}`} onClick={() => selection.toggle(name)} />
            <button type="button" aria-label={`Hide ${name}`} onClick={() => remove(name)} />
            <button type="button" aria-label={`Delete ${name}`} onClick={() => setAsked(name)} />
          </li>
        ))}
      </ul>
      <BulkActionBar
        count={selection.selectedCount}
        onClear={selection.clear}
        onArchive={() => remove(...selection.selectedIdList)}
      />
      <ConfirmDialog
        open={Boolean(asked)}
        onOpenChange={() => setAsked(undefined)}
        title="Delete?"
        onConfirm={() => asked && remove(asked)}
      />
    </>
  )
}

const press = (name: string) => userEvent.click(screen.getByRole('button', { name }))
/**
 * Waits, since the focus may move only some time after the press that removed the item.
 */
const expectFocusOn = (label: string) =>
  waitFor(() => expect(document.activeElement).toBe(screen.getByLabelText(label)))

// Each case gives the presses and then the label that must have the focus. Hiding Ben leaves Anna,
// Cleo and Dan, so Cleo follows; hiding Dan leaves nothing after it, so Cleo before it is taken.
// The focus also lands on the same kind of button: Hide leads to Hide, Delete to Delete.
test.each([
  ['the next item', ['Hide Ben'], 'Hide Cleo'],
  ['the item before the last', ['Hide Dan'], 'Hide Cleo'],
  ['the neighbour after a confirmation', ['Delete Ben', 'Confirm'], 'Delete Cleo'],
  ['the first item left after a bulk action', ['Select Anna', 'Select Ben', 'Archive'], 'Select Cleo'],
  ['the last ticked item when the selection is cleared', ['Select Ben', 'Clear'], 'Select Ben'],
])('the focus goes to %s', async (_, presses, focused) => {
  render(<People />)
  for (const name of presses) await press(name)
  await expectFocusOn(focused)
})

test('an item that disappears late hands on the focus, unless the coach has moved on', async () => {
  const { rerender } = render(<People />)
  await press('Select Anna')
  // Anna goes by a rerender here, while her button still has the focus from the press before.
  rerender(<People gone={['Anna']} />)
  await expectFocusOn('Select Ben')

  // The focus leaves Ben's button before Ben vanishes, so his going must not pull it out of the
  // search field. The typed letter shows this: it goes to whatever has the focus.
  await userEvent.click(screen.getByLabelText('Search'))
  rerender(<People gone={['Anna', 'Ben']} />)
  await userEvent.keyboard('x')
  expect(screen.getByLabelText<HTMLInputElement>('Search').value).toBe('x')
})
