// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { afterEach, describe, expect, it, vi } from 'vitest'
import { Avatar } from './Avatar'
import { ExpandButton, FocusCard, FocusLayout } from './board/FocusLayout'
import { WidgetCard } from './board/WidgetCard'
import { Calendar, type DateRange } from './Calendar'
import { ConfirmDialog } from './ConfirmDialog'
import { weekTickFormatter } from './chartStyle'
import { Dialog, DialogContent, DialogTitle } from './Dialog'
import { DropdownMenu, DropdownMenuContent, DropdownMenuItem, DropdownMenuTrigger } from './DropdownMenu'
import { EmptyState } from './EmptyState'
import { LoadingDialog } from './LoadingDialog'
import { VirtualList } from './lists/VirtualList'

// Dialogs and menus left on the page would be found by the queries of the next test.
afterEach(cleanup)

/**
 * Keeps the range as a real parent would, because the second click has to be understood together
 * with the first.
 */
function RangePicker({ onRange }: { onRange: (range?: DateRange) => void }) {
  const [range, setRange] = useState<DateRange>()
  const handleSelect = (next?: DateRange) => {
    setRange(next)
    onRange(next)
  }
  return <Calendar mode="range" defaultMonth={new Date(2026, 5, 1)} selected={range} onSelect={handleSelect} />
}

/**
 * The dialog stands beside the menu and not inside it, so it stays when the menu closes. The item
 * that was clicked is gone by then and cannot take the focus back.
 */
function MenuWithDialog() {
  const [isOpen, setIsOpen] = useState(false)
  return (
    <>
      <DropdownMenu>
        <DropdownMenuTrigger>Actions</DropdownMenuTrigger>
        <DropdownMenuContent>
          <DropdownMenuItem onSelect={() => setIsOpen(true)}>Delete</DropdownMenuItem>
        </DropdownMenuContent>
      </DropdownMenu>
      <ConfirmDialog open={isOpen} onOpenChange={setIsOpen} title="Delete?" onConfirm={() => {}} />
    </>
  )
}

/**
 * `autoFocus` moves the focus into the field as it appears, so the dialog has to know by other
 * means which button had it before.
 */
function ButtonWithForm() {
  const [isOpen, setIsOpen] = useState(false)
  return (
    <>
      <button type="button" onClick={() => setIsOpen(true)}>
        Rename
      </button>
      <Dialog open={isOpen} onOpenChange={setIsOpen}>
        <DialogContent aria-describedby={undefined}>
          <DialogTitle>Name</DialogTitle>
          <input aria-label="New name" autoFocus />
        </DialogContent>
      </Dialog>
    </>
  )
}

const press = (name: string | RegExp) => userEvent.click(screen.getByRole('button', { name }))

describe('ConfirmDialog', () => {
  it('waits for what it confirms, stays after a failure and closes after success', async () => {
    // Each confirmation leaves its promise's two ends here, so the test decides when and how it
    // settles: entry 0 is the first attempt, entry 1 the second.
    const settle: { resolve: () => void; reject: (error: Error) => void }[] = []
    const onConfirm = () => new Promise<void>((resolve, reject) => settle.push({ resolve, reject }))
    const onOpenChange = vi.fn()
    render(
      <ConfirmDialog open onOpenChange={onOpenChange} title="Delete?" confirmLabel="Delete" onConfirm={onConfirm} />,
    )
    await press('Delete')
    await userEvent.keyboard('{Escape}')
    // The first promise is still open, so neither the click nor Escape may have closed the dialog.
    expect(onOpenChange).not.toHaveBeenCalled()
    settle[0]!.reject(new Error('no connection'))
    // The button can be pressed again once the failure has been dealt with; only then does it mean
    // something that the dialog is still open.
    await waitFor(() => expect(screen.getByRole('button', { name: 'Delete' })).toHaveProperty('disabled', false))
    expect(onOpenChange).not.toHaveBeenCalled()
    await press('Delete')
    settle[1]!.resolve()
    // Exactly once over the whole test, so this also covers the failed attempt.
    await waitFor(() => expect(onOpenChange).toHaveBeenCalledExactlyOnceWith(false))
  })
})

it('after a dialog that a menu opened, the keyboard goes on from the menu’s button', async () => {
  render(<MenuWithDialog />)
  await press('Actions')
  await userEvent.click(screen.getByRole('menuitem', { name: 'Delete' }))
  await screen.findByRole('alertdialog')
  await press('Cancel')
  // Waited for, since the focus may return only after the dialog has closed.
  await waitFor(() => expect(document.activeElement).toBe(screen.getByRole('button', { name: 'Actions' })))
})

it('after a dialog whose field takes the focus itself, the keyboard goes on from where it was opened', async () => {
  render(<ButtonWithForm />)
  await press('Rename')
  expect(document.activeElement).toBe(screen.getByLabelText('New name'))
  await userEvent.keyboard('{Escape}')
  await waitFor(() => expect(document.activeElement).toBe(screen.getByRole('button', { name: 'Rename' })))
})

it('a dialog that takes the place of "Loading…" returns the focus to who opened that one', async () => {
  const close = vi.fn()
  // One page in three steps: the button alone, with the loading dialog, and with the real dialog
  // in its place. The button stays the same element throughout, so the focus can return to it.
  const page = (step?: 'loading' | 'loaded') => (
    <>
      <button type="button">Squat Day</button>
      {step === 'loading' && <LoadingDialog onClose={close} />}
      {step === 'loaded' && (
        <Dialog open>
          <DialogContent aria-describedby={undefined}>
            <DialogTitle>Squat Day</DialogTitle>
          </DialogContent>
        </Dialog>
      )}
    </>
  )
  const { rerender } = render(page())
  const opener = screen.getByRole('button')
  // Focused by hand, as no click opens the dialogs here.
  opener.focus()
  rerender(page('loading'))
  const loading = await screen.findByRole('dialog')
  // The loading dialog must really hold the focus before it is replaced; otherwise the handover
  // would not be tested.
  await waitFor(() => expect(loading.contains(document.activeElement)).toBe(true))
  rerender(page('loaded'))
  const dialog = await screen.findByRole('dialog', { name: 'Squat Day' })
  await waitFor(() => expect(dialog.contains(document.activeElement)).toBe(true))
  rerender(page())
  await waitFor(() => expect(document.activeElement).toBe(opener))
})

it('on a phone a dialog focuses a search and nothing else', () => {
  // Makes the window as narrow as a phone's.
  const width = vi.spyOn(window, 'innerWidth', 'get').mockReturnValue(390)
  // The placeholder is also the key, so the second dialog is mounted anew and chooses its focus
  // again.
  const dialog = (placeholder: string) => (
    <Dialog open key={placeholder}>
      <DialogContent aria-describedby={undefined}>
        <DialogTitle>Clients</DialogTitle>
        <input placeholder={placeholder} />
      </DialogContent>
    </Dialog>
  )
  const { rerender } = render(dialog('Name'))
  // An ordinary field is passed over, and the dialog itself has the focus.
  expect(document.activeElement).toBe(screen.getByRole('dialog'))
  rerender(dialog('Search clients...'))
  expect(document.activeElement).toBe(screen.getByPlaceholderText('Search clients...'))
  // The window is shared by the tests of this file, so its width is given back.
  width.mockRestore()
})

describe('Calendar', () => {
  it('is walked by keys from month to month and picks with Enter', async () => {
    const onSelect = vi.fn()
    // Months count from 0: this is 31 January, and the expected month 2 is March. `autoFocus` lets
    // the keys reach the calendar without a click.
    render(<Calendar autoFocus selected={new Date(2026, 0, 31)} onSelect={onSelect} />)
    await userEvent.keyboard('{ArrowDown}{PageDown}{Home}{Enter}')
    // 31 Jan, 7 Feb, 7 Mar, Monday 2 Mar
    expect(onSelect).toHaveBeenCalledExactlyOnceWith(new Date(2026, 2, 2))
    expect(screen.getByText('March 2026')).toBeTruthy()
  })

  it('makes a range of two days in either order; a third begins a new one', async () => {
    const ranges: (DateRange | undefined)[] = []
    render(<RangePicker onRange={(range) => ranges.push(range)} />)
    // The space before the number matters: without it, 9 June would also match 19 and 29 June.
    for (const day of [/ 18 June/, / 9 June/, / 20 June/]) await press(day)
    const june = (day: number) => new Date(2026, 5, day)
    // 18 begins a range, the earlier 9 becomes its start with 18 as the end, and 20 begins again
    // without an end.
    expect(ranges).toEqual([{ from: june(18) }, { from: june(9), to: june(18) }, { from: june(20) }])
  })
})

it('a picture that fails gives way to initials until there is another', () => {
  const { rerender } = render(<Avatar initials="AK" name="Anna Keller" src="/broken.jpg" />)
  // jsdom loads no pictures by itself, so the failure is sent by hand.
  fireEvent.error(screen.getByRole('img', { name: 'Anna Keller' }))
  expect(screen.getByText('AK')).toBeTruthy()
  // A new address gets its own chance, although the component was not remounted.
  rerender(<Avatar initials="AK" name="Anna Keller" src="/good.jpg" />)
  expect(screen.getByRole('img', { name: 'Anna Keller' })).toBeTruthy()
})

it('an empty state offers to clear filters only when that can be done', () => {
  // Filters are active, but there is no handler that could clear them.
  const { rerender } = render(<EmptyState icon="" title="None" hasActiveFilters />)
  expect(screen.queryByRole('button')).toBeNull()
  rerender(<EmptyState icon="" title="None" hasActiveFilters onClearFilters={() => {}} />)
  expect(screen.getByRole('button', { name: 'Clear all filters' })).toBeTruthy()
})

it('a widget folds when it becomes empty, and stays as the coach leaves it', async () => {
  // The content tells the card that it is empty through `data-widget-empty`; the card gets no prop
  // for it.
  const card = (isEmpty: boolean) => (
    <WidgetCard title="Sleep">
      <p data-widget-empty={isEmpty}>Nights</p>
    </WidgetCard>
  )
  // The title names what a click would do, so "Expand the card" means that it is folded now.
  const fold = () => screen.getByTitle(/the card$/).title
  const { rerender } = render(card(true))
  expect(fold()).toBe('Expand the card')
  expect(screen.getByText('· no entries')).toBeTruthy()
  await userEvent.click(screen.getByTitle('Expand the card'))
  // Still empty, which is no change: the card stays as the click left it.
  rerender(card(true))
  expect(fold()).toBe('Collapse the card')
  // Filled and emptied again: becoming empty is a change, and it folds the card despite the
  // earlier click.
  rerender(card(false))
  rerender(card(true))
  expect(fold()).toBe('Expand the card')
  // Content coming back does not unfold the card; only the words about missing entries go.
  rerender(card(false))
  expect(fold()).toBe('Expand the card')
  expect(screen.queryByText('· no entries')).toBeNull()
})

it('a card takes over its layout and gives it back where the coach was', async () => {
  render(
    <div data-center-scroll="" data-testid="scroll">
      <FocusLayout>
        {['Volume', 'Effort'].map((title) => (
          <FocusCard key={title} id={title} title={title}>
            {(isFocused) => (
              <>
                {title} {isFocused ? 'large' : 'small'}
                <ExpandButton />
              </>
            )}
          </FocusCard>
        ))}
      </FocusLayout>
    </div>,
  )
  const scroll = screen.getByTestId('scroll')
  // A place other than the top, so that both the jump to 0 and the return can be seen.
  scroll.scrollTop = 240
  await press('Expand Effort')
  expect(screen.getByText('Effort large')).toBeTruthy()
  // Neither the large card nor the other one offers to expand now.
  expect(screen.queryByRole('button', { name: /Expand/ })).toBeNull()
  await waitFor(() => expect(scroll.scrollTop).toBe(0))
  expect(document.activeElement).toBe(screen.getByRole('button', { name: 'Back' }))
  await press('Back')
  await waitFor(() => expect(scroll.scrollTop).toBe(240))
  expect(screen.getByText('Effort small')).toBeTruthy()
  // The focus returns to the button that was pressed, not merely to the page.
  expect(document.activeElement).toBe(screen.getByRole('button', { name: 'Expand Effort' }))
})

it('names "Now" and every third week counted from the last', () => {
  // Seven consecutive days stand in for weeks; only their places in the list matter for the
  // spacing.
  const weeks = Array.from({ length: 7 }, (_, at) => ({ week_start: `2026-03-0${at + 1}` }))
  const label = weekTickFormatter(weeks, '2026-03-07')
  // Counted back from the last, place 6: it is "Now", places 3 and 0 get their dates, and the
  // others stay empty.
  expect(weeks.map((week) => label(week.week_start))).toEqual(['Mar 1', '', '', 'Mar 4', '', '', 'Now'])
  // A date that is not in the list gets an empty label.
  expect(label('2020-01-01')).toBe('')
})

it('a long list renders a part of its rows, and arrow keys reach the others', async () => {
  const rows = Array.from({ length: 1000 }, (_, at) => `Row ${at}`)
  render(
    <VirtualList
      items={rows}
      rowHeight={50}
      fixed
      getKey={(row) => row}
      renderItem={(row) => <button type="button">{row}</button>}
    />,
  )
  const rendered = screen.getAllByRole('listitem')
  // Far below 1000, with room for the rows that are rendered beyond the visible ones.
  expect(rendered.length).toBeLessThan(60)
  // The full length is still announced, though most rows are not in the page.
  expect(rendered[0]!.getAttribute('aria-setsize')).toBe('1000')
  screen.getByRole('button', { name: 'Row 0' }).focus()
  // From row 0 to 1, to 2 and back to 1. Going both ways shows that the focus moves by single
  // rows.
  await userEvent.keyboard('{ArrowDown}{ArrowDown}{ArrowUp}')
  expect(document.activeElement?.textContent).toBe('Row 1')
})

it('scrolling a long list looks only at the rows that come by', () => {
  const rows = Array.from({ length: 10_000 }, (_, at) => `Row ${at}`)
  const getKey = vi.fn((row: string) => row)
  render(<VirtualList items={rows} rowHeight={50} fixed getKey={getKey} renderItem={(row) => row} />)
  // The first render may look at every row; only the calls made by scrolling are counted.
  getKey.mockClear()
  // 250,000 pixels at 50 a row bring row 5000 to the top.
  fireEvent.scroll(window, { target: { scrollY: 250_000 } })
  expect(screen.queryByText('Row 5000')).not.toBeNull()
  // A pass over the whole list would make 10,000 calls.
  expect(getKey.mock.calls.length).toBeLessThan(200)
  // The scroll position belongs to the shared window, so it is put back.
  fireEvent.scroll(window, { target: { scrollY: 0 } })
})
