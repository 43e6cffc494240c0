// @vitest-environment jsdom
import { cleanup, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { Dumbbell } from 'lucide-react'
import { afterEach, expect, it, vi } from 'vitest'
import { ActiveFilterChips } from './ActiveFilterChips'
import { BulkActionBar } from './BulkActionBar'
import { TemplateCard } from './TemplateCard'

// Unmounts what a test rendered, so that the page-wide `screen` queries of the next test find no
// second "Delete" button.
afterEach(cleanup)

const press = (name: string | RegExp) => userEvent.click(screen.getByRole('button', { name }))

it('a card opens by a click, but not by its check box, its menu or the question behind "Delete"', async () => {
  const onClick = vi.fn()
  const onDelete = vi.fn()
  const onSelectedChange = vi.fn()
  // Five tags are enough for the card to fold two of them into the "+2" expected below.
  const tags = ['a', 'b', 'c', 'd', 'e'].map((name) => ({ id: name, name }))
  render(
    <TemplateCard
      icon={Dumbbell}
      name="Push"
      tags={tags}
      selectable
      onClick={onClick}
      onDelete={onDelete}
      onSelectedChange={onSelectedChange}
    />,
  )
  expect(screen.getByText('+2')).toBeTruthy()

  await userEvent.click(screen.getByRole('checkbox', { name: 'Select Push' }))
  await press('Actions for Push')
  await userEvent.click(screen.getByRole('menuitem', { name: 'Delete' }))
  // The menu item only opens the question. The next press looks for the role `button`, so it hits
  // the confirmation and not the menu item of the same name.
  expect(onDelete).not.toHaveBeenCalled()
  await press('Delete')
  // One deletion, one change of selection and no opening: none of the clicks before this reached
  // the card's own handler.
  expect([onDelete, onSelectedChange, onClick].map((one) => one.mock.calls.length)).toEqual([1, 1, 0])
  // A string name has to match as a whole, so this does not find "Actions for Push".
  await press('Push')
  expect(onClick).toHaveBeenCalledOnce()
})

it('offers everything only while something is left to select, and says what is deleted', async () => {
  const props = { onClear: vi.fn(), onSelectAll: vi.fn(), onDelete: vi.fn(), entityLabel: 'template', totalCount: 3 }
  const { rerender } = render(<BulkActionBar count={1} {...props} />)
  expect(screen.getByText('1 template selected')).toBeTruthy()
  expect(screen.getByRole('button', { name: 'Select all 3' })).toBeTruthy()
  // The count now equals `totalCount`, so nothing is left to select. `queryByRole` gives null
  // here, where `getByRole` would throw.
  rerender(<BulkActionBar count={3} {...props} />)
  expect(screen.queryByRole('button', { name: /Select all/ })).toBeNull()
  await press('Delete')
  expect(screen.getByRole('alertdialog', { name: 'Delete 3 templates?' })).toBeTruthy()
  // Takes the bar away together with its open question, so that a count of 0 is tried on a fresh
  // mount.
  cleanup()
  render(<BulkActionBar count={0} {...props} />)
  expect(screen.queryByRole('toolbar')).toBeNull()
})

it('a filter whose option is gone can still be taken away', async () => {
  const onToggle = vi.fn()
  // With no options there is no label for "old-tag", so the chip has to be named by the bare
  // value.
  render(<ActiveFilterChips sections={[{ id: 'tags', label: 'Tags', options: [], selected: ['old-tag'], onToggle }]} />)
  await press('Remove filter old-tag')
  expect(onToggle).toHaveBeenCalledWith('old-tag')
})
